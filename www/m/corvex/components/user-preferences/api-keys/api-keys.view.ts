/*
 * Mounts the `ProfileAPIKeys` Vue component in the content area of a preferences page and passes
 * it the two keys from the view's options.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import ComponentInstanciate from '@/ui/behaviors/ComponentInstanciate';
import PreferencesPageView from '@/corvex/components/user-preferences/preferences-page.view';
import ProfileAPIKeys from './ProfileAPIKeys.vue';

/** Shows the user's API keys, which the dialog has fetched. */
export default class ApiKeysView extends PreferencesPageView {
  behaviors() {
    return { ComponentInstanciate };
  }

  title() {
    return t('main:profile-api-keys.dialog-title');
  }

  content() {
    // Nothing is drawn here, since the component is mounted on the content element that
    // `componentUi` names.
    return html``;
  }

  componentUi() {
    return { keys: '.preferences-page__content' };
  }

  componentClasses() {
    return { keys: ProfileAPIKeys };
  }

  componentPropsData() {
    const { apiKey, apiKeyMobile } = this.options;
    return { keys: () => ({ apiKey, apiKeyMobile }) };
  }
}
