import type { ItemRequest, StorePromise } from '@/corvex/stores/store';
import type { AnyModel } from '@/lib/mvc';
import type Dialog from '@/ui/Dialog/Dialog.view';
import Form from '@/ui/form/form.view';
import type { FieldSchema } from '@/ui/form/schema';

/** The name of a section or a group. */
export const nameField: FieldSchema = {
  type: 'Text',
  title: 'korvane:topic-wizard.name',
  validators: [{ type: 'required', message: 'korvane:topic-wizard.error-required' }],
};

/** A form in a dialog, which saves a part of the portal's tree and closes the dialog then. */
export default abstract class TreeItemForm<O extends object, M extends AnyModel> extends Form<O, M> {
  declare parentDialog?: Dialog;

  /** Creates or updates the model by its store. */
  protected abstract save(request: ItemRequest<M>): StorePromise<M>;

  protected onSaved(_saved: M): void {}

  /** Answers false when the user has to look at the form again. */
  async onSubmit(): Promise<boolean> {
    // The model takes the values when the server has: its cards show them at once.
    if (this.validate()) return false;
    try {
      const { model, opening } = this;
      const request = { data: this.getChanges(), opening, model, context: this };
      this.onSaved(await this.save(request as ItemRequest<M>));
      this.parentDialog?.close();
      return true;
    } catch {
      return false;
    }
  }
}
