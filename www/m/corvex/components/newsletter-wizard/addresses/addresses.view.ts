import '@/corvex/components/autocomplete-list/views/email/autocomplete-email.editor';
import type { NewsletterAttributes } from '@/corvex/models/newsletter.model';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import '@/ui/form/editors/view-wrapper.editor';
import type { Schema } from '@/ui/form/schema';
import NewsletterFormView from '@/corvex/components/newsletter-wizard/newsletter-form.view';
import ShareSubscribeLinkView from './share-subscribe-link.view';

/** Whom the newsletter comes from, and who gets it. */
export default class AddressesView extends NewsletterFormView {
  className() {
    return `${super.className()} newsletterWizard_addressesBlock`;
  }

  triggers() {
    return { 'change [name="presentation_reply_to"]': 'changeOnForm' };
  }

  template() {
    const subscribers = this.subscribers().toSorted(
      (one, other) =>
        Number(!one.name) - Number(!other.name) ||
        (one.name ?? '').localeCompare(other.name ?? '', undefined, { sensitivity: 'accent' }),
    );
    const names = subscribers.map(
      ({ name, email }, index) => html`${index > 0 && ', '}<span title="${email}">${name || email}</span>`,
    );
    return html`${super.template()}
      <div data-fieldsets></div>
      <dl class="newsletter-subscribers">
        <dt>${t('korvane:newsletter-wizard.subscribers-from-portal')}</dt>
        <dd>${names.length ? names : t('korvane:newsletter-wizard.no-subscribers')}</dd>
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
      replyTo.validators = [...(replyTo.validators ?? []), { type: 'email', message }];
    }
    if (subscribePermalink) subscribePermalink.editorAttrs = { readonly: true };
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
      help: this.model.isNew() ? 'korvane:newsletter-wizard.subscribe-permalink-later' : undefined,
    };
    return schema;
  }

  formOnChangeCallback(): void {
    this.model.set(this.getValue());
  }

  /** Whether so many people outside the portal may get it, beside those who subscribed there. */
  isEmailsCountValid(outside: number): boolean {
    const subscribed = this.subscribers().length || Number(this.model.get('subscribersCount') ?? 0);
    return subscribed + outside <= getConfig('global.emailLimit');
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
