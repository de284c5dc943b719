import type { StorePromise, StoreRequest } from '@/corvex/stores/store';
import type Dialog from '@/ui/Dialog/Dialog.view';
import type { DialogContent } from '@/ui/Dialog/Dialog.view';
import Form from '@/ui/form/form.view';
import { onRefusal } from '@/fenwold/korvane/components/grouped-list/refusals';
import { displaySnackbar } from '@/fenwold/korvane/components/hashtags/messages';

/** A form in a dialog, which stays until the server has taken its values. */
export default abstract class EditForm<O extends object, M, C>
  extends Form<O, M, C>
  implements DialogContent
{
  declare parentDialog?: Dialog;

  protected abstract save(request: Pick<StoreRequest, 'error'>): StorePromise<unknown>;
  protected abstract savedMessage(): string;
  /** Brings the screen up to date, even when the dialog was closed meanwhile. */
  protected abstract afterSave(): void;

  onSubmit(): void {
    if (this.validate()) return;
    this.parentDialog?.setWaiting(true);
    const error = onRefusal((violations) => {
      if (!this.isDestroyed()) {
        this.parentDialog?.setWaiting(false);
        this.setApiErrors(violations);
      } else if (violations[0]) displaySnackbar(violations[0].message, 'error');
    });
    void this.save({ error }).done(() => {
      this.trigger('dialog:close');
      displaySnackbar(this.savedMessage(), 'success');
      this.afterSave();
    });
  }
}
