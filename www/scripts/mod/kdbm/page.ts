/* What the knowledge-base pages are made of, and how they are asked for again. */
import { fetchAnswer } from '@classic/shell/io/ask';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { pageView } from '@classic/page/page-view';
import { noteInPlace, readPlace } from '@/corvex/helpers/classic-place';
import { givenFields, joinQueries, stringifyRequest } from '@classic/shell/io/query';

export const FORM = 'kdbadd';

export const getForm = () => byId<HTMLFormElement>(FORM);

/** A page shows only the fields that its kind of entry needs. */
export const fieldsOf = <Field extends HTMLElement = HTMLInputElement>(name: string): Field[] => [
  ...(getForm()?.querySelectorAll<Field>(`[name="${name}"]`) ?? []),
];

export const fieldOf = <Field extends HTMLElement = HTMLInputElement>(name: string): Field | undefined =>
  fieldsOf<Field>(name)[0];

export function setField(
  field: HTMLInputElement | null | undefined,
  value: string | number | undefined,
): void {
  if (field && value !== undefined) field.value = String(value);
}

/** The text of an element, such as a cell of the list. */
export const textOf = (id: string): string | undefined => byId(id)?.textContent.trim();

/** It travels with saves, exports and deletions. */
export const getContext = () => textOf('kdbmcontext');

/** What narrows the list, as the place keeps it. */
function readNarrowing(): string {
  const place = readPlace();
  const [letter, search] = ['letter', 'search'].map((name) => place.get(name) ?? undefined);
  return stringifyRequest(givenFields({ letter, search }));
}

/**
 * Sends a change, and shows the answer in both panes. Until the server has taken it the page stays as it is, with all
 * that was typed and ticked; and a reload doesn't send it again. The list stays as it was narrowed, unless something new
 * has to be seen in it.
 */
export async function sendChange(query: string, from: Element, isNew = false): Promise<void> {
  const context = pageView.getCurrentContext();
  const { signal } = ownerOf(from);
  const answer = await fetchAnswer('mod.php?', joinQueries('pos=both', query, isNew ? '' : readNarrowing()), {
    signal,
    changes: true,
  }).finally(showPageWaiting());
  if (isNew && context === pageView.getCurrentContext()) noteInPlace({ letter: '', search: '' });
  pageView.setContent('left', context?.id, answer.left ?? '');
  pageView.setContent('right', context?.id, answer.right ?? '');
}
