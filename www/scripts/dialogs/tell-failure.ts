import { describeFailure, isAborted, refusalOf, RequestFailure } from '@classic/shell/io/failure';
import { T } from '@classic/shell/labels';
import { one } from '@classic/shell/nodes';
import { asHtml, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { Owner } from '@classic/shell/owner';
import App from '@/app';
import { cleanHtml, html } from '@/lib/html';
import { lazy, ModuleLoadError } from '@/lib/lazy';
import { download, reasonOf, ServerFailure } from '@/lib/server';
import { lastPressed } from '@/ui/core/last-press';
import { DialogFrame } from './dialog-frame';
import { findRefusedField, returnToField } from './refused-field';

const loadMessages = lazy(() => import('@/ui/SnackBar/SnackBar.module'));

/** Several requests often fail for one reason, which is told once. */
const showing = new Set<string>();
let count = 0;

/** The platform has said why, which is worth more than the caller's words. */
const hasReason = (error: unknown) =>
  refusalOf(error) !== undefined || reasonOf(error instanceof RequestFailure ? error.response : error) !== '';

/** The name of the parallel view in which the user had asked for it, if another one shows by now. */
function otherViewOf(error: unknown): string | undefined {
  const pressed = error instanceof RequestFailure ? error.response.pressed : undefined;
  const id = pressed?.closest('.inactive_context')?.getAttribute('context_id');
  return id ? one(`#contextTab [data-context="${id}"]`)?.textContent : undefined;
}

/**
 * Tells of a failure that has no place of its own: `save().catch(tellFailure)`. It looks like an information dialog,
 * and stands on the bare frame because those dialogs need it themselves. It names what it is `about`, where the page may show
 * something else of the kind by then.
 */
export function tellFailure(error: unknown, ownWords?: Markup, about = otherViewOf(error)): void {
  // A front-end that runs tells by itself of code that can't be had.
  if (isAborted(error) || (error instanceof ModuleLoadError && App.isStarted)) return;
  const refusal = refusalOf(error);
  const reason = ownWords && !hasReason(error) ? asHtml(ownWords) : describeFailure(error);
  const message = html`${Boolean(about) && html`<p>${about}</p>`}${reason}`;
  if (showing.has(message.text)) return;
  showing.add(message.text);
  const owner = new Owner();
  const field = findRefusedField(error, lastPressed()?.closest('form, [role="dialog"]'));
  if (field) owner.onEnd(() => returnToField(field));
  owner.onEnd(() => showing.delete(message.text));
  const close = () => owner.end();
  const frame = new DialogFrame(`failureDialog${++count}`);
  showFragment(frame.title, cleanHtml(refusal?.YUIParam?.label ?? T('main_error_title')));
  showFragment(frame.body, html`<div class="labelDialogInform">${message}</div>`);
  frame.announce();
  frame.setButtons([{ name: 'Validate', label: html`${T('main_close')}`, press: close }]);
  document.body.append(frame.container);
  frame.open(owner, { modal: true, resizable: false, closable: true, onClose: close });
}

/**
 * Has the browser save the file behind an address, or the one that answers a form. It shows nothing of its own until
 * the server has made the file.
 */
export function downloadBy(source: string | HTMLFormElement, onRefusal?: () => void): void {
  const notice = loadMessages().then((messages) => messages().open(T('downloading')));
  notice.catch(() => {});
  download(source, (response) => {
    notice.then((message) => message.dismiss()).catch(() => {});
    onRefusal?.();
    tellFailure(new ServerFailure(response));
  });
}
