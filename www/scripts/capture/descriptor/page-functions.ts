/** What the platform's own pages for writing descriptors call from their markup. */

declare global {
  /** The pop-up window that was opened last. */
  var neo: Window | null;
}

export const tab = '\t';

export function openPopup(address: string, width: number, height: number, options = ''): void {
  const [top, left] = [(screen.height - height) / 2, (screen.width - width) / 2];
  window.neo = window.open(
    address,
    'PopUp',
    `top=${top},left=${left},width=${width},height=${height},${options}`,
  );
  window.neo?.focus();
}

export function look(value: string, id: string): void {
  document.getElementById(id)?.setAttribute('background', value);
}

export function RAS(): void {
  const field = document.forms.namedItem('pageform')?.elements.namedItem('debug');
  if (field && 'value' in field) field.value = '';
}

export function textareaSize(area?: HTMLTextAreaElement | null): void {
  if (!area) return;
  const lines = area.value.split(/[\n\r]/).length;
  area.rows = lines > 8 ? lines + 1 : 15;
}

/** Tab indents; Shift and Tab still lead out of the field, so that the keyboard isn't caught in it. */
export function checkTabEvent(event: KeyboardEvent): true {
  const area = event.target as HTMLTextAreaElement;
  if (event.key === 'Tab' && !event.shiftKey) {
    event.preventDefault();
    const { selectionStart: start, selectionEnd: end } = area;
    const indented = tab + area.value.slice(start, end).replaceAll('\n', `\n${tab}`);
    // As if it had been typed, so that it can be undone.
    document.execCommand('insertText', false, indented);
    area.setSelectionRange(start + tab.length, start + indented.length);
  }
  textareaSize(area);
  return true;
}

function fold(id: string, isOpen: boolean): void {
  for (const [prefix, isShown] of [
    ['', isOpen],
    ['fd', isOpen],
    ['fh', !isOpen],
  ] as const) {
    const style = document.getElementById(prefix + id)?.style;
    if (style)
      Object.assign(style, {
        display: isShown ? 'block' : 'none',
        visibility: isShown ? 'visible' : 'hidden',
      });
  }
}

export const showList = (id: string) => fold(id, true);
export const hideList = (id: string) => fold(id, false);
