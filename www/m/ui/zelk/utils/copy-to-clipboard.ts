/** Puts a text on the clipboard; rejects when the browser refuses. */
export default function copyToClipboard(text: string): Promise<void> {
  // Pages that are not served over HTTPS have no clipboard interface.
  if (navigator.clipboard) return navigator.clipboard.writeText(text);
  const area = document.createElement('textarea');
  area.value = text;
  area.style.position = 'fixed';
  document.body.append(area);
  area.focus();
  area.select();
  const done = document.execCommand('copy');
  area.remove();
  return done ? Promise.resolve() : Promise.reject(new Error('The browser refused to copy'));
}
