import type Widget from '@/corvex/models/widget/widget.model';
import { mainChannel } from '@/message-channels';
import Form, { type Schema, type Values } from '@/ui/form/form.view';

/** The name that stands above a widget. */
export const NAME_FIELD: Schema = { item_name: { title: 'korvane:widget.name' } };

/** The base of the forms that configure widgets: they save by themselves, and then close their dialog. */
export default class WidgetConfigView extends Form<object, Widget> {
  /** What is saved: the changes, and those that the kind adds to them. */
  getData(): Values {
    return this.getChanges();
  }

  onSubmit(): unknown {
    if (this.validate()) return false;
    const { model } = this;
    const saving = mainChannel.request('store:widget:update-config', {
      data: this.getData(),
      context: this,
      model,
      id: model.id,
      success: () => {
        model.onAfterRefresh();
        this.triggerMethod('dialog:close');
      },
    });
    // The store tells of a failure, and the form stays as it is.
    return Promise.resolve(saving).catch(() => false);
  }
}
