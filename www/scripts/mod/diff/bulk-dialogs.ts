/*
 * Opens the dialogs for actions on several documents at once, and removes documents from the open
 * basket. For a dialog, showActionDialog() looks up the action in a table, lets the server draw
 * the form with the id "global", and hands the press of the button to the validation named there.
 * Most validations pass through onDialogConfirm(), which sends the form and renews the list; the
 * others download a file, call a function that the dialog's script put on the window, or upload.
 * Removal from a basket needs no form, so it asks a plain question and updates the list itself.
 */
import { whenStarted } from '@classic/bridges/front-end';
import { downloadFrom, takeUpChoices } from '@classic/dialogs/export-form';
import { createQIVDialog, type DialogForm, type FormValidation } from '@classic/dialogs/form-dialog';
import type { DialogOptions } from '@classic/dialogs/dialog-panel';
import { showConfirmDialog } from '@classic/dialogs/messages';
import { NEWSLETTER_EDITOR, showChangedDocuments } from '@classic/document/list/follow-documents';
import { change } from '@classic/shell/io/ask';
import { serializeForm, stringifyRequest, type Fields } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { byId } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import { pageView } from '@classic/page/page-view';
import { isWrittenOn } from '@/corvex/helpers/written-on';
import tellUploaded from '@classic/widget/upload-notice';
import { getConfig } from '@/lib/helpers/helpers';
import { hashtagValueOf, validateHashtagValue } from '@/lib/helpers/helpers-string';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { openBasket } from './basket';
import { mayTakeAway, onDialogConfirm, refreshBaskets } from './confirm';

declare global {
  /** Each comes with the dialog whose form it sends. */
  interface Window {
    fprintDocuments?(): unknown;
    ValidForm?(): unknown;
    ValidateForm?(): unknown;
  }
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'diff.ag_remove_from_basket': { fields: { f_doc: string; id_basket?: Id } };
  }
}

/**
 * What sets one dialog apart from the others; showActionDialog() supplies the rest.
 */
interface BulkDialog {
  page: 'ajax.php' | 'mod.php';
  /** The label of the button that does it. */
  does: string;
  /**
   * Runs with the dialog as `this`, so the functions used here cannot be arrow functions if they
   * need it.
   */
  validate: FormValidation;
  /** It changes what is entered, and nothing else. */
  isEmptyAtFirst?: boolean;
  /**
   * Spread after the common options, so an entry here overrides them.
   */
  options?: DialogOptions;
}

/**
 * onDialogConfirm() closes the dialog itself on success, and shows a failure in it.
 */
function confirm(this: DialogForm) {
  return onDialogConfirm(this);
}

/**
 * Answers at once, without waiting for the download.
 */
function saveFile(this: DialogForm) {
  const form = byId<HTMLFormElement>('global');
  if (form) downloadFrom(this, form);
  return true;
}

/** The dialog stays while its own script works, and when that says no. */
const byScript = (name: 'fprintDocuments' | 'ValidForm' | 'advAction') => async () =>
  (await window[name]?.()) !== false;

/** The lines of the list look as before. */
async function attach() {
  // The script may return nothing: only an explicit false counts as a refusal.
  const isDone = await byScript('ValidForm')();
  if (isDone) SnackBarModule().success(t('diff:diff_changed'));
  return isDone;
}

function confirmTags(this: DialogForm) {
  const fieldIn = (row: Element, name: string) => row.querySelector<HTMLInputElement>(`[name="${name}"]`);
  const rows = [...(byId('global')?.querySelectorAll('div.dynlist_item') ?? [])];
  // Only rows marked as a new value hold typed text; tags picked from the existing ones are not
  // checked.
  const typed = rows
    .filter((row) => fieldIn(row, 'tag_value_id[]')?.value === 'qiv_new_tag_value')
    .flatMap((row) => fieldIn(row, 'tag_value[]') ?? []);
  // The cleaned value is written back into the field, because onDialogConfirm() serializes the
  // form and would otherwise send the text as typed.
  for (const field of typed) field.value = hashtagValueOf(field.value);
  const wrong = typed.find(({ value }) => !validateHashtagValue(value));
  if (!wrong) return onDialogConfirm(this);
  wrong.focus();
  return this.showProblem(
    getConfig('tags.hasHashtags')
      ? htmlLabel('tag_invalid_hashtag_value')
      : htmlLabel('tag_invalid_tag_value'),
  );
}

async function upload(this: DialogForm) {
  // Stricter than byScript(): here an answer of undefined also stops the upload.
  if (!window.ValidateForm?.()) return false;
  let outcome: string | undefined;
  // Has to be set before submit(), which is when the answer arrives.
  this.onSuccess = ({ YUIParam }) => (outcome = YUIParam?.message);
  await this.submit();
  // The page moves to the list only if the dialog's owner still lives and isWrittenOn() says no.
  // Otherwise the page stays where it is, and is refreshed only if it already shows this module.
  if (!this.owner.hasEnded && !isWrittenOn()) pageView.requestContent('mod=diff');
  else if (settings.CURRENT_MODULE === 'diff') pageView.refresh();
  // Not awaited: if the notice fails, the upload still counts as done.
  tellUploaded(outcome).catch(console.warn);
  return true;
}

/** The dialogs that the server draws, by their action. */
const DIALOGS = {
  ag_remove: { page: 'ajax.php', does: 'main_delete', validate: confirm },
  ag_status: { page: 'ajax.php', does: 'main_change', validate: confirm },
  ag_affect: { page: 'ajax.php', does: 'main_assign', validate: confirm },
  ag_detail: { page: 'mod.php', does: 'main_change', validate: confirm, isEmptyAtFirst: true },
  ag_set_tag: { page: 'mod.php', does: 'main_add', validate: confirmTags, options: { style: { top: '50' } } },
  ag_export: { page: 'ajax.php', does: 'main_export', validate: saveFile },
  ag_export_office: { page: 'ajax.php', does: 'main_export', validate: saveFile },
  print_dialog: { page: 'ajax.php', does: 'main_print', validate: byScript('fprintDocuments') },
  ag_attach: { page: 'mod.php', does: 'main_save', validate: attach },
  ag_analyse: { page: 'ajax.php', does: 'main_create', validate: byScript('advAction') },
  a_importxml: { page: 'mod.php', does: 'main_import', validate: upload },
} satisfies Record<string, BulkDialog>;

/**
 * Taken from the keys of the table, so a new entry there is at once a valid action here.
 */
export type DialogAction = keyof typeof DIALOGS;

/**
 * Values in `more` win over those in `base`, and over the action itself, as they are spread last.
 */
export function showActionDialog(action: DialogAction, base: Fields, more: Fields): void {
  // The annotation widens the entry, so that optional properties can be read from entries that
  // lack them.
  const { page, does, validate, isEmptyAtFirst, options }: BulkDialog = DIALOGS[action];
  const readForm = () => serializeForm({ id: 'global' });
  let untouched: string | undefined;
  function confirmInput(this: DialogForm) {
    // The form is compared as serialized text with its state at rendering. Entering something and
    // clearing it again therefore counts as nothing entered.
    return readForm() === untouched
      ? this.showProblem(htmlLabel('diff_nothing_entered'))
      : confirm.call(this);
  }
  const path = `${page}?${stringifyRequest({ ...base, action, ...more })}`;
  // Two of them at once would have two forms of one id.
  const dialog = createQIVDialog(path, isEmptyAtFirst ? confirmInput : validate, `diag_${action}`, {
    modal: true,
    validateLabel: htmlLabel(does),
    ...options,
  });
  // The id of the button is 'buttonValidate' followed by the key of the dialog, here
  // 'diag_ag_remove'.
  if (action === 'ag_remove') dialog.onRendering = () => byId('buttonValidatediag_ag_remove')?.focus();
  if (validate === saveFile) dialog.onRendering = () => takeUpChoices(dialog);
  // There is one onRendering for each dialog, and these three conditions exclude one another in
  // the table. An entry that met two of them would keep only the later function.
  if (isEmptyAtFirst) dialog.onRendering = () => (untouched = readForm());
  dialog.initAndShow();
}

export async function removeFromBasket(base: Fields, ids: string[]): Promise<void> {
  // Read before any waiting, so the question and the request concern the basket that was open at
  // the call.
  const basket = openBasket();
  if (!basket) return;
  await whenStarted();
  const remove = async () => {
    // A reader who keeps what is being written to one of the documents stops the removal before
    // anything is sent.
    if (!(await mayTakeAway(ids))) return false;
    await change('diff.ag_remove_from_basket', { ...base, f_doc: ids.join(','), id_basket: basket.id });
    // Follows the change, because the baskets are fetched anew and would otherwise still count the
    // removed documents.
    refreshBaskets();
    // The page may have moved on during the request. With another module, another basket or the
    // newsletter editor in view, the list is left alone.
    if (settings.CURRENT_MODULE !== 'diff' || openBasket()?.id !== basket.id || byId(NEWSLETTER_EDITOR))
      return true;
    const isEmpty = window.article_list?.articlelist.every((id) => ids.includes(id));
    // While isWrittenOn() says yes and lines remain, only the removed ones are dealt with, since
    // requesting the list would replace the whole pane.
    if (!isEmpty && isWrittenOn()) {
      showChangedDocuments(ids, true);
      return true;
    }
    const list = {
      mod: 'diff',
      basket_id: basket.id,
      basket_newsletter_id: basket.newsletterId,
      section: 'validate',
      action: 'basket',
    };
    pageView.requestContent(stringifyRequest(list), { pos: 'right' });
    return true;
  };
  const question = html`${t('diff:diff_remove_from_basket_confirm', { count: ids.length })}
  ${t('diff:diff_remove_from_basket_reworded')}`;
  showConfirmDialog(question, remove, htmlLabel('diff_remove_from_basket'), {
    validateLabel: htmlLabel('main_remove'),
  });
}
