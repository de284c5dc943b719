/*
 * Shows a widget's settings in a tabbed dialog and saves them. Unless the caller brings its own
 * `onSubmit`, submitting runs `save`, which checks the form, puts the new name on the widget and
 * sends the values through `updateWidget`. If that fails, the old name and title come back and the
 * error is thrown on to the dialog.
 */
import type { Validation } from '@classic/dialogs/dialog-panel';
import { showQIVDialogTabbed, type DialogFormTabbed } from '@classic/dialogs/tabbed-dialog';
import { getEditFormParams } from '@classic/shell/io/edit-form';
import { readQuery, stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { html } from '@/lib/html';
import { acceptPeriod } from './period';
import type { qivSpaceWidget } from './space-widget';

export const editDialogId = ({ id }: qivSpaceWidget) => `dialog${id}`;

/** Opens the server's form with the widget's settings. */
export function showEditDialog(widget: qivSpaceWidget, onSubmit?: Validation<DialogFormTabbed>): void {
  const query = stringifyRequest({ mod: 'space', action: 'ag_showEditBoxDialog', boxId: `Box_${widget.id}` });
  // A plain function, not an arrow, because the dialog is passed as `this`.
  function validate(this: DialogFormTabbed) {
    return save(widget, this.getBody());
  }
  const title = html`${htmlLabel('space_modify_item')} "${widget.name}" `;
  showQIVDialogTabbed(`ajax.php?${query}`, onSubmit ?? validate, editDialogId(widget), title, {
    modal: true,
    validateLabel: htmlLabel('main_save'),
  });
}

/** A refusal shows in the dialog, and the widget stays as it was. */
async function save(widget: qivSpaceWidget, body: HTMLElement): Promise<boolean> {
  // Enter in a list of sources chooses one of them.
  if (widget.cfg.type === 'MyPageDiff' && document.activeElement?.id.startsWith('bouquet_list')) return false;
  // Only a plain false stops the saving; a page without `HT_DynamicList` gives undefined and goes
  // on.
  if (body.querySelector('.ht_dynlist') && window.HT_DynamicList?.checkAllList('#edit_form') === false)
    return false;
  const values: Partial<Record<string, string>> = readQuery(getEditFormParams());
  // Without a name field in the form, the widget keeps its name.
  const { _CF_item_name: name = widget.name } = values;
  const [from, to, age] = ['from', 'to', 'age'].map((end) =>
    body.querySelector<HTMLInputElement>(`[name="${end}_dt_rg"]`),
  );
  if (!acceptPeriod(from, to, age)) return false;
  // Taken before the change, as these three are what a failure has to put back.
  const before = { name: widget.name, title: widget.title, titleClass: widget.titleClass };
  Object.assign(widget, { name, title: name, titleClass: 'space_title_0' });
  let failure: { error: unknown } | undefined;
  // `onFailure` comes after the form's values, so no field can replace it. The error is wrapped in
  // an object so that even an empty one counts as a failure.
  await widget.updateWidget(true, { ...values, onFailure: (error) => void (failure = { error }) });
  if (!failure) return true;
  Object.assign(widget, before);
  throw failure.error;
}
