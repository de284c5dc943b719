import { byId } from '@classic/shell/nodes';

/** Forms inside the dialog must not override the request's own fields. */
const RESERVED = ['', 'action', 'id', 'mod'];

type Control = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

function valueOf(control: Control): string | undefined {
  if (control instanceof HTMLSelectElement && control.multiple) {
    return Array.from(control.selectedOptions, ({ value }) => encodeURIComponent(value)).join(',');
  }
  if (control instanceof HTMLInputElement && control.type === 'checkbox') return String(control.checked);
  if (control instanceof HTMLInputElement && control.type === 'radio' && !control.checked) return undefined;
  return encodeURIComponent(control.value);
}

/** The form with a widget's settings as a query, in which a check box says "true" or "false". */
export function getEditFormParams(): string {
  const controls = [...(byId('edit_form')?.querySelectorAll<Control>('input, select, textarea') ?? [])];
  const pieces = controls.map((control) => {
    const value = RESERVED.includes(control.name) ? undefined : valueOf(control);
    return value === undefined ? '' : `&${control.name}=${value}`;
  });
  return pieces.join('');
}
