/*
 * Form step for the reply address, the recipients outside the portal and the subscription link,
 * with a list of the portal's subscribers below. `updateSchema` adapts the fields before the form
 * is built from them, and changes of the recipients are written back to the working copy at once.
 * The link comes from the saved newsletter behind the working copy: it is fetched at the start and
 * again when the first save brings an id. An instant mail has no such link, and several methods
 * branch on that.
 */
import { Consts } from '@/consts';
import '@/corvex/components/autocomplete-list/views/email/autocomplete-email.editor';
import { forcedFrequency } from '@/corvex/helpers/newsletter-modes';
import type { NewsletterAttributes } from '@/corvex/models/newsletter.model';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { DeepModel } from '@/lib/mvc';
import '@/ui/form/editors/view-wrapper.editor';
import type { Schema } from '@/ui/form/schema';
import { findLostRecipients } from '@/corvex/components/newsletter-wizard/lost-recipients';
import NewsletterFormView from '@/corvex/components/newsletter-wizard/newsletter-form.view';
import { note } from '@/corvex/components/newsletter-wizard/pieces';
import ShareSubscribeLinkView from './share-subscribe-link.view';

/** Whom the newsletter comes from, and who gets it. */
export default class AddressesView extends NewsletterFormView {
  initialize() {
    this.learnLink();
  }

  className() {
    return `${super.className()} newsletterWizard_addressesBlock`;
  }

  triggers() {
    return { 'change [name="presentation_reply_to"]': 'changeOnForm' };
  }

  modelEvents() {
    // A new newsletter gets its id with the first save, which is when there is a link to show.
    return { 'change:id': 'showLink' };
  }

  /** Of a mail that goes out once, nothing else has to be filled in here. */
  onAttach() {
    if (this.isInstant()) this.getEditor('programmation.dest_ext')?.focus();
    // Reports them as server errors at their fields; a path that has no field in this form is
    // skipped.
    for (const { propertyPath, message } of findLostRecipients(this.model as DeepModel))
      this.fields[propertyPath!]?.setError({ type: 'server', message });
  }

  template() {
    // Those without a name come last, since `Number(!name)` is 1 for them and 0 for the others.
    // The rest are sorted regardless of case, but accents count: "bob", a nameless one and "Ann"
    // become "Ann", "bob", nameless. `toSorted` copies, so the model's own list keeps its order.
    const subscribers = this.subscribers().toSorted(
      (one, other) =>
        Number(!one.name) - Number(!other.name) ||
        (one.name ?? '').localeCompare(other.name ?? '', undefined, { sensitivity: 'accent' }),
    );
    const names = subscribers.map(
      ({ name, email }, index) => html`${index > 0 && ', '}<span title="${email}">${name || email}</span>`,
    );
    const nobody = this.isInstant() ? 'no-subscribers-instant' : 'no-subscribers';
    return html`${this.isSwitchedOff() && note(t('korvane:newsletter-wizard.inactive'), 'warning')}
      ${super.template()}
      <div data-fieldsets></div>
      <dl class="newsletter-subscribers">
        <dt>${t('korvane:newsletter-wizard.subscribers-from-portal')}</dt>
        <dd>${names.length ? names : t(`korvane:newsletter-wizard.${nobody}`)}</dd>
      </dl>`;
  }

  updateSchema(schema: Schema): Schema {
    const {
      'presentation.reply_to': replyTo,
      'programmation.dest_ext': recipients,
      subscribePermalink,
    } = schema;
    if (replyTo) {
      const defaultEmail = getConfig('global.emailSender');
      const message = 'korvane:newsletter-wizard.form-validation-email-invalid';
      replyTo.help = t('korvane:newsletter-wizard.form-email-helptext', { defaultEmail });
      // Appended to a new array, so validators that the schema brought along remain in force.
      replyTo.validators = [...(replyTo.validators ?? []), { type: 'email', message }];
    }
    if (subscribePermalink) subscribePermalink.editorAttrs = { readonly: true };
    // Without the recipients field the link keeps its plain read-only input from the line above.
    // With it, the link is replaced below by a view with a copy button, even if the schema had no
    // such field.
    if (!recipients) return schema;
    schema['programmation.dest_ext'] = {
      ...recipients,
      type: 'AutocompleteEmail',
      autocompleteOptions: { onlyWithEmail: true },
      onChangeCallback: () => this.formOnChangeCallback(),
      isEmailsCountValid: (count) => this.isEmailsCountValid(count),
    };
    schema.subscribePermalink = {
      type: 'ViewWrapper',
      childView: ShareSubscribeLinkView,
      title: 'main:newsletter.form.label.subscribe-permalink',
      help: this.linkAdvice(),
    };
    return schema;
  }

  formOnChangeCallback(): void {
    this.model.set(this.getValue());
  }

  /**
   * The order matters: `learnLink` puts the link into the model, from which the field is then
   * filled. The help text is removed because it announced the link for later, which no longer
   * holds.
   */
  showLink(): void {
    this.learnLink();
    const field = this.fields.subscribePermalink;
    if (!field || this.isInstant()) return;
    field.setValue(this.model.get('subscribePermalink'));
    field.el.querySelector('.help-block')?.remove();
  }

  /** Whether so many people outside the portal may get it, beside those who subscribed there. */
  isEmailsCountValid(outside: number): boolean {
    // The list counts if it has entries, otherwise the stored number does. With 40 subscribers and
    // a limit of 100, 60 outside addresses pass and 61 don't.
    const subscribed = this.subscribers().length || Number(this.model.get('subscribersCount') ?? 0);
    return subscribed + outside <= getConfig('global.emailLimit');
  }

  private isInstant(): boolean {
    return this.options.newsletterMode === Consts.NEWSLETTER_MODE_INSTANT;
  }

  private isSwitchedOff(): boolean {
    // Anything but true counts as off, so a newsletter whose `isActivated` was never set gets the
    // warning too. Modes with a forced frequency don't.
    return !forcedFrequency(this.options.newsletterMode) && this.model.get('isActivated') !== true;
  }

  /** The first save has brought it; the working copy stays open if the sending after that is refused. */
  private learnLink(): void {
    const saved = (this.model as DeepModel).originalModel;
    // The comparison with false also rules out a missing original, for which `isNew` gives
    // undefined.
    if (saved?.isNew() === false && !this.isInstant())
      this.model.set({ subscribePermalink: saved.get('subscribePermalink') });
  }

  /**
   * Returns a translation key, not a text. Once the newsletter is saved there is nothing to
   * explain, hence undefined.
   */
  private linkAdvice(): string | undefined {
    if (this.isInstant()) return 'korvane:newsletter-wizard.subscribe-permalink-never';
    return this.model.isNew() ? 'korvane:newsletter-wizard.subscribe-permalink-later' : undefined;
  }

  private subscribers() {
    return (this.model.get('subscribersList') as NewsletterAttributes['subscribersList']) ?? [];
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'global.emailSender': string;
  }
}
