import { make } from './dom';

export type Fields = Record<string, string | number | boolean | null | undefined | string[]>;

/** Empty values are left out; the empty elements of a list stay, which keeps several lists aligned. */
export function toEntries(fields: Fields): [name: string, value: string][] {
  return Object.entries(fields).flatMap(([name, value]): [string, string][] => {
    if (Array.isArray(value)) return value.map((item) => [`${name}[]`, item]);
    return value ? [[name, `${value}`]] : [];
  });
}

/** A hidden form that posts into the frame of our window. */
export function makeForm(id: string, action: string, fields: Fields): HTMLFormElement {
  return make(
    'form',
    { id, name: id, action, method: 'POST', target: 'qiv_frame', 'accept-charset': 'UTF-8', hidden: true },
    ...toEntries(fields).map(([name, value]) => make('input', { type: 'hidden', name, value })),
  );
}

/** A field may be called "submit", and then hides the form's own operation. */
export const submit = (form: HTMLFormElement) => HTMLFormElement.prototype.submit.call(form);
