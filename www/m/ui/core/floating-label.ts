/** Lets the label that lies in a field name the field's control, since neither of the two holds the other. */
export function nameByLabel(control: HTMLElement, label: HTMLElement | null, id: string): void {
  if (!label) return;
  label.id ||= id;
  control.setAttribute('aria-labelledby', label.id);
}
