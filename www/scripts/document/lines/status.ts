/*
 * Checks a change of status, saves it on the server, then brings the places up to date that show
 * it: the document's own field, its line in the list, its author and date, and the counts of the
 * trees. A refused check ends the run without a request or a message from here. A rejected request
 * skips the whole refresh and ends in the teller that changeStatut attaches.
 */
import { fetchAnswer } from '@classic/shell/io/ask';
import { sendInTurn } from '@classic/shell/io/in-turn';
import { stringifyRequest } from '@classic/shell/io/query';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import type { Id } from '@/lib/mvc';
import { diffChannel } from '@/message-channels';
import { refusalTeller } from './refusal';
import { mayChangeStatus, PUBLISHED } from './status-check';

async function saveStatus(id: Id, value: string): Promise<void> {
  if (!(await mayChangeStatus([id], value))) return;
  if (window.mailerView) window.mailerView.updateAuthor = value === PUBLISHED;
  const query = stringifyRequest({ mod: 'diff', action: 'saveStatus', id_art: id, value });
  // The key holds the id, so saves of two different documents don't share one.
  const answer = await sendInTurn(`status ${id}`, () =>
    fetchAnswer(`ajax.php?${query}`, '', { changes: true }),
  );
  const [display, field] = [byId(`status_${id}`), byId<HTMLInputElement>(`status_hidden_${id}`)];
  if (display) showFragment(display, asHtml(answer.html));
  display?.classList.add('inplace');
  if (field) field.value = value;
  window.mailerView?.updateMailerViewLine(id, ['status', 'publish']);
  window.documentViewer?.getAuthorAndDate(id);
  // The search may be narrowed to some statuses.
  diffChannel.trigger('controller:refreshTreeStats', { clearCaches: true });
}

/** Gives one document another status. Until the server has accepted, the former one shows. */
export function changeStatut(id: Id, value: string): void {
  saveStatus(id, value).catch(refusalTeller(id));
}
