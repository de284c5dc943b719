/*
 * Keeps the display of a document's joined files in step with the server and asks it to join a PDF
 * version. An accepted upload leads to a refresh event for the attachments, then to the new count
 * on the label and the list icon.
 */
import { showInformDialog } from '@classic/dialogs/messages';
import type { JsonAnswer } from '@classic/shell/io/answer';
import { fetchAnswer } from '@classic/shell/io/ask';
import { htmlLabel, TF } from '@classic/shell/labels';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { korvaneChannel } from '@/message-channels';
import { setShown } from './elements';
import { refusalTeller } from './lines/refusal';
import type { FilesPayload } from './protocol';

export function refreshAttachments(id: Id): void {
  korvaneChannel.trigger(Events.DOCUMENT_VIEWER_REFRESH_ATTACHMENTS, { id });
}

export function labelJoinedFiles(id: Id, count: number): void {
  byId(`jf_${id}`)?.querySelector('span')?.replaceChildren(TF('diff_joined', count));
}

export function onJoinedFilesChange(id: Id, given: number | string): void {
  if (!window.mailerView) return;
  // The count may come as a string; Number turns '0' into 0, so that the comparison below hides
  // the icon.
  const [count, icon] = [Number(given), byId(`nb_contrib_list_${id}`)];
  labelJoinedFiles(id, count);
  setShown(icon, count !== 0);
  icon?.setAttribute('title', TF('diff_joined', count));
  icon?.querySelector('.join_file_number')?.replaceChildren(String(count));
}

/** Answers whether the file was taken. */
export function onJoinedFileUploaded(answer: JsonAnswer<FilesPayload>, id: Id): boolean {
  if (!answer.YUIParam || !answer.html) {
    showInformDialog(htmlLabel('diff_join_file_error'));
    return false;
  }
  refreshAttachments(id);
  // An answer without a count is taken as 0 files.
  onJoinedFilesChange(id, answer.YUIParam.nb_joined_files ?? 0);
  return true;
}

export function joinPDFVersionToDocument(id: Id): void {
  const form = byId<HTMLFormElement>(`joined_files_form_${id}`);
  // ariaBusy serves as the lock: while it is 'true' another call returns at once, and finally sets
  // it back to null after success and failure alike.
  if (!form || form.ariaBusy) return;
  const field = form.querySelector<HTMLInputElement>('[id="f_html_dl"]');
  const former = field?.value ?? '';
  const tell = refusalTeller(id);
  const stopWaiting = showPageWaiting();
  form.ariaBusy = 'true';
  // Set to 1 just for the fetchAnswer call, which has to read the form before it returns, since
  // the former value goes back without waiting for the answer.
  if (field) field.value = '1';
  fetchAnswer<FilesPayload>('mod.php?', '', {
    form: { id: form, upload: true, useDisabled: true },
    changes: true,
  })
    .then((answer) => onJoinedFileUploaded(answer, id))
    .catch((error: unknown) => tell(error, htmlLabel('diff_join_file_error')))
    .finally(() => {
      form.ariaBusy = null;
      stopWaiting();
    });
  // The form's next file isn't to be taken for a PDF version.
  if (field) field.value = former;
}
