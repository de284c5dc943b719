/*
 * Shows a form in which the user asks for a feed to be made for a site, checks it and sends it.
 * The dialog's button runs the check first; only a form that passes is saved, and only a save that
 * succeeds closes the dialogs and refreshes the module behind them.
 */
import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { createQIVDialog } from '@classic/dialogs/form-dialog';
import { showFieldProblem } from '@classic/dialogs/messages';
import { change } from '@classic/shell/io/ask';
import { htmlLabel, T } from '@classic/shell/labels';
import { byId } from '@classic/shell/nodes';
import { html, type Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { displayModuleAgain } from './source-form';

declare module '@classic/shell/io/ask' {
  interface Actions {
    'sources.save_custom_feed': { fields: { section: 'navigate' } };
  }
}

const FORM = 'custom_source_form';
const MAIL = /^[\w.%+-]+@[a-z\d.-]+\.[a-z]{2,}$/i;

/**
 * The form must be in the document, since its fields are looked up without a check for null. The
 * first field that fails is the one reported, in the order name, url, mail.
 */
export function checkCustomParam(): boolean {
  const field = (name: string) => byId(FORM)!.querySelector<HTMLInputElement>(`[name="${name}"]`)!;
  const refuse = (name: string, message: Html) => {
    showFieldProblem(message, field(name));
    return false;
  };
  const missing = (label: string) => html`${htmlLabel('bm_alert_empty_field')} : ${label}`;
  if (!field('name').value.trim()) return refuse('name', missing(T('sources_custom_name')));
  if (!field('url').value.trim()) return refuse('url', missing(T('sources_custom_url')));
  const mail = field('mail').value.trim();
  // The mail is optional: blank text passes, and anything else must match the pattern once
  // trimmed.
  return !mail || MAIL.test(mail) || refuse('mail', htmlLabel('sources_incorrect_mail_syntax'));
}

const row = (id: string, label: string, control: Html) =>
  html`<div class="sep2 classic-field"><label for="${id}">${label}</label>${control}</div>`;

/**
 * The name attributes here are those that checkCustomParam looks up, so the two must change
 * together.
 */
const requestForm = (mail: string) =>
  html`<form id="${FORM}" class="edit_form" method="POST">
    <p class="sep2 classic-field">${T('sources_custom_header')}</p>
    ${row('custom_name', T('sources_custom_name'), html`<input id="custom_name" name="name" class="form-control" />`)}
    ${row('custom_url', T('sources_custom_url'), html`<textarea id="custom_url" name="url" class="form-control"></textarea>`)}
    ${row(
      'custom_description',
      T('sources_custom_description'),
      html`<textarea id="custom_description" name="description" class="form-control"></textarea>`,
    )}
    ${row('custom_mail', T('sources_custom_mail'), html`<input id="custom_mail" name="mail" class="form-control" value="${mail}" />`)}
  </form>`;

/** Asks the service to make a feed of a site that has none. */
export function showAskForCustomFeed(sourceId: Id, parentDialog?: DialogPanel | null, mail = ''): void {
  async function send() {
    if (!checkCustomParam()) return false;
    // The fields are taken from the form by its id, so the dialog must still be open here. If the
    // request is rejected, the lines below don't run and both dialogs stay as they are.
    await change('sources.save_custom_feed', { section: 'navigate' }, { form: { id: FORM } });
    dialog.handleClose();
    parentDialog?.handleClose();
    displayModuleAgain();
    SnackBarModule().success(T('sources_custom_sent'));
    return true;
  }
  const options = {
    modal: true,
    validateLabel: htmlLabel('report_send'),
    content: { html: requestForm(mail) },
  };
  // The source's id is part of the dialog's id, so requests for two sources don't share one.
  // `send` refers to this constant, which is set by the time the button can call it.
  const dialog = createQIVDialog(
    false,
    send,
    `customFeed${sourceId}`,
    htmlLabel('ask_for_custom_flux'),
    options,
  );
  dialog.set('banner_css', 'saasDialogBanner');
  dialog.initAndShow();
}
