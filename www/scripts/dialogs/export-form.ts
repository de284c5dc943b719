import type { DialogForm } from './form-dialog';
import { downloadBy } from './tell-failure';

type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

/** What was chosen for a file that the server refused, by the page that the dialog shows: the next try begins with it. */
const refused = new Map<string, object[]>();

const fieldsOf = (form: HTMLFormElement) => [
  ...form.querySelectorAll<Field>('input:not([type="hidden"], [type="file"]), select, textarea'),
];

/** For a dialog that closes while the server makes the file. */
export function downloadFrom({ path }: DialogForm, form: HTMLFormElement): void {
  const choices = fieldsOf(form).map((field) => ({
    value: field.value,
    ...('checked' in field && { checked: field.checked }),
  }));
  refused.delete(path);
  downloadBy(form, () => refused.set(path, choices));
}

/** Runs once the dialog's form is in the page. */
export function takeUpChoices(dialog: DialogForm): void {
  const form = dialog.getForm();
  const choices = refused.get(dialog.path);
  if (form && choices)
    for (const [index, field] of fieldsOf(form).entries()) Object.assign(field, choices[index]);
}
