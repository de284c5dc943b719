import { decodeText } from '@/lib/helpers-urls';
import { byId } from '@classic/shell/nodes';

type Value = string | number | boolean | null | undefined;

/** The fields of a request. One without a value is sent empty. */
export type Fields = Record<string, Value | readonly Value[]>;

export interface FormOption {
  id: string | HTMLFormElement;
  /** Sends its files too. */
  upload?: boolean;
  useDisabled?: boolean;
}

const pair = (name: string, value: Value) => `${encodeURIComponent(name)}=${encodeURIComponent(value ?? '')}`;
const decode = (text: string) => decodeText(text.replaceAll('+', ' '));
const piecesOf = (query: string) => query.split('&').filter(Boolean);
const nameOf = (piece: string) => decode(piece.split('=')[0]!);

export const joinQueries = (...queries: (string | undefined)[]) =>
  queries.flatMap((query) => piecesOf(query ?? '')).join('&');

/** Of several fields with one name, the platform keeps the last, unless the name says that it is a list. */
const nameFor = (name: string, { length }: readonly Value[]) =>
  length > 1 && !name.endsWith(']') ? `${name}[]` : name;

export const stringifyRequest = (fields: Fields) =>
  Object.entries(fields)
    .flatMap(([name, value]) => {
      const items = [value].flat();
      return items.map((item) => pair(nameFor(name, items), item));
    })
    .join('&');

/** For fields that are only sent when they have a value. */
export const givenFields = (fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));

/** The fields of a query, or of the address of a dynamic page. */
export function readQuery(text: string): Record<string, string> {
  const pairs = piecesOf(text.replace(/^[^?]*(?:mod|ajax)\.php\?/, ''))
    .map((piece) => piece.split('='))
    .filter(([name, value]) => name && value !== undefined);
  return Object.fromEntries(pairs.map(([name, value]) => [decode(name!), decode(value!)]));
}

/** The same for the server's scripts, which get "false" as false. */
export function parseQueryString(text?: string | null): Record<string, string | false> | undefined {
  if (!text) return undefined;
  const fields = Object.entries(readQuery(text));
  return Object.fromEntries(fields.map(([name, value]) => [name, value !== 'false' && value]));
}

/** One query of two; where both have a name, the second one holds. */
export function mergeQueryString(base: string, query: string): string {
  const names = new Set(piecesOf(query).map(nameOf));
  return joinQueries(...piecesOf(base).filter((piece) => !names.has(nameOf(piece))), query);
}

/** The lists of a query, of which `readQuery` keeps the last values, as far as the request still has them. */
export const listsIn = (text: string, request: object): string =>
  piecesOf(text)
    .filter((piece) => nameOf(piece).endsWith('[]') && nameOf(piece) in request)
    .join('&');

/** What a form would send. Throws when there is no such form. */
export function readForm({ id, useDisabled }: FormOption): FormData {
  const form = typeof id === 'string' ? byId(id) : id;
  if (!(form instanceof HTMLFormElement))
    throw new Error(`There is no form "${typeof id === 'string' && id}"`);
  const disabled = useDisabled ? [...form.querySelectorAll('[disabled]')] : [];
  for (const field of disabled) field.removeAttribute('disabled');
  const data = new FormData(form);
  for (const field of disabled) field.setAttribute('disabled', '');
  return data;
}

/** The fields of a form as a query, behind another one. */
export function serializeForm(form: FormOption, base = ''): string {
  const fields = [...readForm(form)].map(([name, value]) =>
    typeof value === 'string' ? pair(name, value) : '',
  );
  return joinQueries(base, ...fields);
}
