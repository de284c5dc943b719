import type { StoreRequest } from '@/corvex/stores/store-request';
import { html, type HtmlValue } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { holdFor } from '@/ui/core/hold';
import InputGuard from '@/ui/core/input-guard';
import { offerPlace } from '@/ui/core/refusals';
import type { default as Form, Values } from '@/ui/form/form.view';
import { mayDrop } from '@/corvex/components/newsletter-wizard/may-drop';
import { nameError, type Design, type DesignOptions } from './designs';

/**
 * The base of the editors of a template and of a skin. The preview follows what is entered. It ends with its kind and
 * ":edit:cancel_submit" on the event bus; a saved design is then the newsletter's.
 */
export default abstract class DesignEditView<M extends Design, O extends object = object> extends View<
  O & DesignOptions,
  M
> {
  declare protected form?: Form;
  /** What the form held before the user wrote anything. */
  declare protected untouched: Values;

  protected abstract kind(): 'template' | 'skin';
  /** All of its kind. */
  protected abstract others(): readonly Design[];
  /** What the preview is to show in place of the stored design. */
  protected abstract draft(form: Form): object;
  protected abstract save(
    form: Form,
    request: Pick<StoreRequest<M>, 'success' | 'error' | 'context'>,
  ): PromiseLike<unknown>;

  className() {
    return 'design-edit';
  }

  regions() {
    return { form: '.js-form' };
  }

  events() {
    return { 'click .js-cancel': 'onCancel', 'click .js-save': 'onSubmit' };
  }

  template() {
    return html`<h2>
        ${t(`korvane:newsletter-wizard.${this.kind()}-${this.model.isNew() ? 'create' : 'update'}`)}
      </h2>
      ${this.hint()}
      <div class="js-form"></div>
      <div class="design-edit__buttons">
        <p class="dialog-problem" role="alert" hidden></p>
        <button class="btn btn-flat js-cancel" type="button">
          ${t('korvane:newsletter-wizard.template-item-edit-cancel')}
        </button>
        <button class="btn btn-raised btn-primary js-save" type="button">
          ${t('korvane:newsletter-wizard.template-item-edit-submit')}
        </button>
      </div>`;
  }

  onBeforeDestroy() {
    this.options.newsletter.unset(`${this.kind()}_configuration`);
  }

  checkName(value: unknown) {
    return nameError(value, this.model, this.others());
  }

  /** With "toggle" it only checks. */
  onSubmit(cause?: unknown): void {
    const { form } = this;
    if (!form || form.validate() || cause === 'toggle' || this.el.inert) return;
    this.refuse('');
    const saving = this.save(form, {
      context: this,
      success: ({ id }) => {
        this.options.newsletter.set(`presentation.${this.kind()}_source`, id);
        this.options.eventBus.trigger('design:chosen');
        this.leave();
      },
    });
    void holdFor(saving, [this.el]).catch(() => {});
  }

  /** In a message at the foot of the page, the reason would cover the buttons. */
  private refuse(reason: string): boolean {
    this.$('.dialog-problem').text(reason).prop('hidden', !reason);
    return true;
  }

  async onCancel(): Promise<void> {
    if (!this.form || (await mayDrop(this.form, this.untouched))) this.leave();
  }

  leave(): void {
    this.options.eventBus.trigger(`${this.kind()}:edit:cancel_submit`);
  }

  protected hint(): HtmlValue {
    return null;
  }

  protected showForm(form: Form): void {
    this.form = form;
    this.listenTo(form, 'change', this.showDraft);
    // It has a save of its own: the newsletter around it stays as it is.
    this.own(new InputGuard(this.el), 'guard');
    this.own(offerPlace({ element: this.el, refuse: (reason) => this.refuse(reason) }), 'refusals');
    this.listenTo(form, 'submit', this.onSubmit);
    this.showChildView('form', form);
    this.untouched = form.getValue();
    this.showDraft();
    form.focus();
  }

  protected showDraft(): void {
    this.options.newsletter.set(`${this.kind()}_configuration`, this.draft(this.form!));
    this.options.eventBus.trigger('template:refresh');
  }
}
