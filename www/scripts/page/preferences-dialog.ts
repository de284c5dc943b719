/*
 * Opens the dialog for a user's or group's preferences and saves its form. `showPreferences` gives
 * the dialog a callback that leads to `savePreferences`. That sends the form, and once the server
 * has answered it brings the shared `settings` and `currentUser` up to date, closes the dialog and
 * tells the rest of the page through the hub.
 */
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { fetchAnswer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { inVelquorContext } from '@classic/shell/page-state';
import { pageView } from './page-view';
import { currentUser, isOn, settings } from '@classic/shell/settings';
import { lazy } from '@/lib/lazy';
import { mainChannel } from '@/message-channels';
import type { DialogOptions, DialogPanel } from '@classic/dialogs/dialog-panel';
import { showInformDialog } from '@classic/dialogs/messages';
import { createQIVDialogTabbed } from '@classic/dialogs/tabbed-dialog';

const loadSnackBars = lazy(() => import('@/ui/SnackBar/SnackBar.module'));

/** The preferences of the signed-in user, of another one, or, for an id below 0, of a group. */
export function showPreferences(
  tab?: string | null,
  options?: DialogOptions | null,
  userId?: string | number,
): void {
  // Without an id this compares NaN, which isn't below 0, so it stays with the user: -5 gives
  // `edit_group`, 12 and undefined give `edit_user`.
  const action = Number(userId) < 0 ? 'edit_group' : 'edit_user';
  const query = stringifyRequest({
    mod: 'main',
    action,
    ...(tab && { tab }),
    ...(userId && { id_user: userId }),
  });
  // An id of 0 counts as none, here as in the query. Both sides become strings, so that 7 and "7"
  // are the same user.
  const isOwn = !userId || String(userId) === String(currentUser.id);
  // Reads `dialog` only when it is called, so it can stand before the dialog that needs it.
  const save = () => savePreferences(dialog, dialog.getData(), isOwn);
  const dialog = createQIVDialogTabbed(`ajax.php?${query}`, save, 'EditUser', {
    modal: true,
    validateLabel: htmlLabel('main_save'),
    ...options,
    resizable: true,
  });
  dialog.onRendering = () => offerFewerFields(dialog);
  dialog.initAndShow();
}

/** Closes the dialog once the server has accepted its form. Somebody else's choice changes nothing on the user's page. */
export async function savePreferences(
  dialog: DialogPanel,
  data = dialog.getData(),
  isOwn = true,
): Promise<void> {
  if (isOn(settings.isDemo)) {
    dialog.destroy();
    return showInformDialog(htmlLabel('demo_limitation'));
  }
  const form = dialog.getForm()!;
  // Inputs left empty are taken out of the form, so that no blank skills are sent with it.
  for (const skill of form.querySelectorAll<HTMLInputElement>('.f_skills_list .f_skills_item input')) {
    if (!skill.value) skill.remove();
  }
  // Only a plain `false` stops the saving: without that script, or with no result from it, the
  // form is sent.
  if (window.HT_DynamicList?.checkAllList('#edit_form') === false) return;
  // If this rejects, nothing below runs: the dialog stays open with what was typed, and the
  // settings keep their values.
  await fetchAnswer('ajax.php?', '', { form: { id: form }, changes: true });
  if (isOwn && data._CF_doc_prop !== undefined)
    settings.docPref = { ...settings.docPref, doc_prop: String(data._CF_doc_prop) };
  // Without its close hook, which may be what saves.
  dialog.destroy();
  // Otherwise the front-end's profile form would show, and save again, the former values.
  void mainChannel.request('store:user:getCurrent', {
    useCache: false,
    success({ attributes: { name, email = '' } }) {
      Object.assign(currentUser, { name, email });
    },
  });
  hub.fire(ClassicEvents.ON_USER_PREFERENCES_SAVED);
  if (!inVelquorContext()) pageView.refresh();
  // Whoever has left the dialog meanwhile is told so once.
  await loadSnackBars()
    .then((SnackBarModule) =>
      SnackBarModule().success(T(isOwn ? 'main_user_pref_saved' : 'main_other_pref_saved')),
    )
    .catch(console.warn);
}

function offerFewerFields(dialog: DialogPanel): void {
  if (!isOn(settings.mod?.main?.preferences?.toggle_non_mandatory_fields)) return;
  const body = dialog.getBody();
  const toggle = body.querySelector('.toggle_non_mandatory');
  const fields = body.querySelector<HTMLElement>('.non_mandatory_fields');
  const told = body.querySelector<HTMLInputElement>('[name="_CF_f_hide_non_mandatory"]');
  toggle?.addEventListener('click', (event) => {
    event.preventDefault();
    if (!fields) return;
    // The computed style also sees fields that a stylesheet hides, where `fields.style.display`
    // would be empty. The first click on hidden fields thus gives `show` = true, "block" and a
    // hidden-flag of "0".
    const show = getComputedStyle(fields).display === 'none';
    fields.style.display = show ? 'block' : 'none';
    toggle.textContent = show ? T('main_user_pref_less_fields') : T('main_user_pref_more_fields');
    toggle.setAttribute('aria-expanded', String(show));
    if (told) told.value = show ? '0' : '1';
    dialog.updateSizeAndPosition();
  });
}
