import { Events } from '@/events';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

/** A page of the preferences, as callers name the one that opens first. */
export type PreferencesPage = 'profile' | 'notifications' | 'mobile' | 'apiKeys';

/** What every page gets from whoever opened the dialog. */
export interface PreferencesOptions {
  action?: PreferencesPage;
  /** Whose profile and phone it is about, when an administrator looks after somebody else. */
  userId?: Id;
  /** The profile page's own title. */
  title?: string;
  /** Both keys are filled in once they are needed. */
  apiKey?: string;
  apiKeyMobile?: string;
}

/** The frame of a page: its title, which a phone has in the dialog's own bar, its content and its buttons. */
export default abstract class PreferencesPageView extends View<PreferencesOptions> {
  abstract title(): string;
  abstract content(): Html;

  className() {
    return 'preferences-page';
  }

  events(): Record<string, string> {
    return { 'click .js-close': '_onClickClose' };
  }

  template() {
    return html`<h3 class="preferences-page__title phone-hide">${this.title()}</h3>
      <div class="preferences-page__content">${this.content()}</div>
      <div class="preferences-page__actions" data-dialog-actions>${this.actions()}</div>`;
  }

  actions(): Html {
    return html`<button class="btn btn-flat js-close" type="button">${t('main:dialog.close')}</button>`;
  }

  _onClickClose(): void {
    ventChannel.trigger(Events.DIALOG_CLOSE);
  }
}
