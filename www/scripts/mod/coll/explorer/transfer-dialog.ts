/*
 * Asks where to move or copy a subject or scenario, as a form in a modal dialog. The dialog opens
 * at once with an empty place, into which the tree is loaded and turned into a list of possible
 * holders. On validation the chosen holder and mode go to the caller's `transfer`, which does the
 * actual change.
 */
import { createQIVDialog, type DialogForm } from '@classic/dialogs/form-dialog';
import { fetchAnswer } from '@classic/shell/io/ask';
import { htmlLabel, T } from '@classic/shell/labels';
import { loadInto } from '@classic/shell/markup/waiting';
import { childrenOf, sameId, subtree, type DataNode, type TreePayload } from '@classic/tree/tree-data';
import { html, type Html } from '@/lib/html';
import { holderLevel, Level, type Item, type TransferMode } from './protocol';

function fields(item: DataNode, roots: DataNode[]): Html {
  // A scenario (6) is offered subjects (5), grouped under their subscriptions (4); a subject is
  // offered subscriptions, grouped under accounts (3).
  const level = holderLevel(Number(item.i));
  // The present holder is preselected, so confirming unchanged asks for a move to where the item
  // already is.
  const option = ({ r, n }: DataNode) =>
    html`<option value="${r}" ${sameId(r, item.parent ?? '') && html`selected`}>${n}</option>`;
  const groups = roots
    .flatMap(subtree)
    .filter(({ i }) => Number(i) === holderLevel(level))
    .map((group) => html`<optgroup label="${group.n}">${childrenOf(group).map(option)}</optgroup>`);
  const choice = (mode: TransferMode, label: string) =>
    html`<label class="radio"
      ><input type="radio" name="mode" value="${mode}" ${mode === 'move' && html`checked`} />${label}</label
    >`;
  return html`<label class="classic-field">
      ${level === Level.SUBJECT ? T('coll_transfer_subject') : T('coll_transfer_subscription')}
      <select class="form-control" name="target">
        ${groups}
      </select>
    </label>
    <div class="classic-choices" role="radiogroup" aria-label="${T('coll_transfer')}">
      ${choice('move', T('coll_move'))}${choice('copy', T('coll_copy'))}
    </div>`;
}

/** What dragging does, for the keyboard and the finger. It offers the whole tree, whatever the search has left. */
export function showTransferDialog(
  item: DataNode,
  treeUrl: string,
  transfer: (target: Item, mode: TransferMode) => Promise<void>,
): void {
  async function validate(this: DialogForm) {
    const valueOf = (selector: string) => this.getBody().querySelector<HTMLInputElement>(selector)?.value;
    const id = valueOf('select');
    // Without a choice, for example while the list is still loading, validation answers `false`
    // and nothing is transferred.
    if (!id) return false;
    // Awaited, so a failed transfer rejects the validation and never reaches `true`.
    await transfer(
      { level: holderLevel(Number(item.i)), id },
      valueOf('input:checked') === 'copy' ? 'copy' : 'move',
    );
    return true;
  }
  const title = htmlLabel('coll_transfer_title', item.n ?? '');
  const content = { html: html`<div class="coll-transfer"></div>` };
  const dialog = createQIVDialog(false, validate, 'coll_transfer', title, {
    modal: true,
    validateLabel: htmlLabel('coll_transfer'),
    content,
  });
  dialog.onRendering = () => {
    const place = dialog.getBody().querySelector('.coll-transfer')!;
    void loadInto(place, async ({ signal }) => {
      const { YUIParam } = await fetchAnswer<TreePayload>(treeUrl, '', { method: 'GET', signal });
      // The payload may hold one root, a list or none; flattening makes an array of each.
      return fields(item, [YUIParam.hrub ?? []].flat());
    }).then(() => place.querySelector('select')?.focus());
  };
  dialog.initAndShow();
}
