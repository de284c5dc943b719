import type Widget from '@/corvex/models/widget/widget.model';
import { restUrl, type ViewOptions } from '@/lib/mvc';
import { ask } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import { mayReplace } from '@/ui/core/may-replace';
import Form, { type Schema, type Values } from '@/ui/form/form.view';

/** The name that stands above a widget. */
export const NAME_FIELD: Schema = { item_name: { title: 'korvane:widget.name' } };

/** The base of the forms that configure widgets: they save by themselves, and then close their dialog. */
export default class WidgetConfigView extends Form<object, Widget> {
  /** The widget may be read again while the form is open. */
  declare private began: object;

  constructor(options?: ViewOptions<Widget>) {
    super(options);
    this.began = { ...this.model.attributes };
  }

  /** What is saved: the changes, and those that the kind adds to them. */
  getData(): Values {
    return this.getChanges();
  }

  onSubmit(): unknown {
    if (this.validate()) return false;
    // The store tells of a failure, and the form stays as it is.
    return this.save(this.getData()).catch(() => false);
  }

  private async save(data: Values): Promise<unknown> {
    const { model } = this;
    let present: object = {};
    const read = async () => (present = await ask<object>(restUrl(model.path(), { with_content: true })));
    const isMeant = await mayReplace({ ...this.began }, data, read);
    // Whoever gives up, now or after a failure, finds the newer version in the form when he opens it again.
    model.set(model.parse(present) ?? {});
    if (!isMeant) {
      // The page shows it, too. Were it to read it once more, that could come after what he saves next.
      model.onAfterConfiguration();
      return false;
    }
    return mainChannel.request('store:widget:update-config', {
      data,
      model,
      id: model.id,
      // The page is to show it, also when the form was closed meanwhile.
      success: () => {
        model.onAfterConfiguration();
        if (!this.isDestroyed()) this.triggerMethod('dialog:close');
      },
    });
  }
}
