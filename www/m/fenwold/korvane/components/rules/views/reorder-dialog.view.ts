/*
 * Shows a small form with the rule's present place and hands the number entered to the caller's
 * `move`. The dialog changes no model itself: it waits for the promise and closes only when that
 * is fulfilled, so a refused move leaves the form open for another try.
 */
import type Rule from '@/corvex/models/rule.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { sendFrom } from '@/ui/core/dialog-life';
import Form from '@/ui/form/form.view';
import MDCDialog, { type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';

interface ReorderDialogOptions extends MDCDialogOptions {
  /** How many rules there are. */
  totalNumbers: number;
  move(position: number): PromiseLike<unknown>;
}

/** Asks for a rule's new place. It closes with the action "accept" once the rule is there. */
export default class ReorderDialog extends MDCDialog<ReorderDialogOptions, Rule> {
  declare private form: Form;

  constructor(options: ReorderDialogOptions & { model: Rule }) {
    // The caller's options come last and can therefore override the default buttons.
    super({ createAcceptCancelActions: true, ...options });
  }

  className() {
    return 'rule-reorder';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { form: '.js-form' };
  }

  template() {
    const values = { name: this.model.get('name'), total: this.options.totalNumbers };
    return html`<h2 class="mdc-dialog__title">${t('korvane:rules.reorder-title')}</h2>
      <div class="mdc-dialog__content">
        <p>${t('korvane:rules.reorder-message', values)}</p>
        <div class="js-form"></div>
      </div>`;
  }

  onRender() {
    const { totalNumbers: max } = this.options;
    // One message serves all three validators. With 18 rules, 0 and 19 fail the range, while 2.5
    // lies within it and is stopped by the pattern, which takes digits alone.
    const message = t('korvane:rules.reorder-error', { total: max });
    this.form = new Form({
      data: { order: this.model.get('orderIndex') },
      schema: {
        order: {
          type: 'Number',
          title: 'korvane:rules.reorder-position',
          noLabel: true,
          editorAttrs: { min: 1, max, step: 1, autofocus: true },
          validators: [
            { type: 'required', message },
            { type: 'range', min: 1, max, message },
            { type: 'regexp', regexp: /^\d+$/, message },
          ],
        },
      },
    });
    this.listenTo(this.form, 'submit', this.accept);
    this.showChildView('form', this.form);
  }

  async accept(): Promise<void> {
    // `validate` answers with the errors, so a truthy result means that there is nothing to send.
    if (this.form.validate()) return;
    try {
      await sendFrom(this.options.move(Number(this.form.getValue('order'))), this.el);
      this.close('accept');
    } catch {
      // The store tells why, and the form stays.
    }
  }
}
