/*
 * Lets a page outside this view ask for the server of a source through ventChannel.
 * SourceEditFormView shows a SourceEditForm, which registers its submit function when it is made
 * and withdraws it when it is destroyed. A direct call of onSubmit and a request on the channel
 * give the same result.
 */
import { Events } from '@/events';
import { html } from '@/lib/html';
import { Model, View, type AnyModel, type Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import Form, { type Schema } from '@/ui/form/form.view';

interface Options {
  serverId: Id;
}

declare module '@/message-channels' {
  interface VentRequests {
    /** The model of the form that was made last; it rejects with the form's errors. */
    [Events.SOURCE_EDIT_SUBMIT](): Promise<AnyModel>;
  }
}

export class SourceEditForm extends Form<Options> {
  initialize() {
    const submit = () => this.onSubmit();
    ventChannel.reply(Events.SOURCE_EDIT_SUBMIT, submit);
    // The function is handed over as well, so that an older form withdraws only its own answer and
    // not that of a newer one.
    this.own(() => ventChannel.stopReplying(Events.SOURCE_EDIT_SUBMIT, submit));
  }

  schema(): Schema {
    return { serverId: { type: 'Hidden', title: String(this.options.serverId), noLabel: true } };
  }

  /**
   * The errors are the rejection value as they are. The id becomes text: 5 is answered as '5'.
   */
  onSubmit(): Promise<AnyModel> {
    const errors = this.commit();
    if (errors) return Promise.reject(errors);
    this.model.set({ serverId: String(this.options.serverId) });
    return Promise.resolve(this.model);
  }
}

/** A form that names the server of a source, for a classic page. */
export default class SourceEditFormView extends View<Options> {
  declare private form: SourceEditForm;

  regions() {
    return { form: '.js-form' };
  }

  template() {
    return html`<div class="js-form"></div>`;
  }

  onRender() {
    const { serverId } = this.options;
    this.form = this.showChildView('form', new SourceEditForm({ serverId, model: new Model() }));
  }

  onSubmit(): Promise<AnyModel> {
    return this.form.onSubmit();
  }
}
