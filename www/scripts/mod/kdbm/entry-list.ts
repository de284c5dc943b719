import { showConfirmDialog, showInformDialog } from '@classic/dialogs/messages';
import { downloadBy } from '@classic/dialogs/tell-failure';
import { platformUrl } from '@classic/shell/io/addresses';
import { fetchAnswer } from '@classic/shell/io/ask';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml } from '@classic/shell/markup/fragments';
import { tellTicked } from '@classic/shell/markup/ticked';
import { loadInto } from '@classic/shell/markup/waiting';
import { byId, whenPresent } from '@classic/shell/nodes';
import { noteInPlace } from '@/corvex/helpers/classic-place';
import { getContext, sendChange } from './page';

const LIST = 'frmlist';
const BOXES = 'input[type="checkbox"]';

/** Shows the list that an address answers. */
export function UpdateKdbmArea(url: string): void {
  whenPresent(`#${LIST}`, (list) => {
    void loadInto(list, async ({ signal }) =>
      asHtml((await fetchAnswer(url, '', { method: 'GET', signal })).html),
    ).then(showTicks);
  });
}

/** The list lives in the page's own document. */
export const GetFrameDoc = () => document;

/** Shows the entries of a letter, or those that hold the text of the search box. The place keeps which. */
export function Letter(furl: string, isletter: boolean, myletter?: string): void {
  const letter = isletter ? myletter : byId<HTMLInputElement>('letter')?.value;
  if (!isletter && !letter) return;
  noteInPlace({ letter, search: isletter ? undefined : 1 });
  const narrowing = letter && `${isletter ? '' : '&search'}&letter=${encodeURIComponent(letter)}`;
  UpdateKdbmArea(furl + (narrowing ?? ''));
}

const boxes = () => [...(byId(LIST)?.querySelectorAll<HTMLInputElement>(BOXES) ?? [])];

function tickAll(checked: boolean): void {
  for (const box of boxes()) box.checked = checked;
  showTicks();
}

export const CheckAll = () => tickAll(true);
export const UnCheckAll = () => tickAll(false);

export function selectit(button?: HTMLInputElement | null): void {
  if (button) button.checked = true;
}

export const EntityDecode = (text: string) => text.replaceAll('&amp;', '&');

const tickedIds = () =>
  boxes()
    .filter((box) => box.checked && !box.classList.contains('c_ont'))
    .map(({ value }) => value);

/** Tells the page's commands how many entries are ticked. The list calls it when one of its boxes changes. */
export const showTicks = () => tellTicked(byId('menu_action'), tickedIds().length);

function withSelection(url: string, ids: string[]): string {
  const context = getContext();
  const id = ids.length > 0 ? `&id=${ids.map(encodeURIComponent).join(',')}` : '';
  return url + id + (context === undefined ? '' : `&context=${encodeURIComponent(context)}`);
}

/** Exports the ticked entries; the server knows what to do when there are none. */
export function xExport(url: string): void {
  downloadBy(platformUrl(withSelection(url, tickedIds())));
}

export function Delete(url: string): void {
  const [ids, list] = [tickedIds(), byId(LIST)];
  if (!list || ids.length === 0) return showInformDialog(htmlLabel('ErrorCheckOntConcept', 1));
  const hasHashtags = ids.some((id) => Number(byId(`${id}_hashtagscount`)?.dataset.hashtagcount) > 0);
  // Ticks go with the list when another letter is chosen: the number tells.
  const question = hasHashtags
    ? htmlLabel('kdm_confirm_delete_with_hashtags', ids.length)
    : htmlLabel('kdm_confirm_delete', ids.length);
  const query = withSelection(url.replace(/^[^?&=]*\?/, ''), ids);
  const remove = () => sendChange(query, list).then(() => true);
  showConfirmDialog(question, remove, htmlLabel('main_delete'), { validateLabel: htmlLabel('main_delete') });
}
