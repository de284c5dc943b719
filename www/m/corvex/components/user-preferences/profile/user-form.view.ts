/*
 * Describes the fields of a user's profile and saves what was changed in them through the user
 * store. A submit validates first, then sends the changes; success is passed on as an event, while
 * a refusal leaves the form open with its input.
 */
import '@/corvex/components/upload/avatar-uploader.editor';
import type User from '@/corvex/models/user.model';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { offeredLanguages } from '@/lib/languages';
import { mainChannel } from '@/message-channels';
import { sendFrom } from '@/ui/core/dialog-life';
import Form from '@/ui/form/form.view';
import type { Schema } from '@/ui/form/schema';

/** Who somebody is. Triggers "form:submitted" once it is saved, with whether the page speaks another language now. */
export default class UserForm extends Form<object, User> {
  schema(): Schema {
    return {
      name: { title: 'main:user-profile.name', validators: ['required'] },
      email: {
        title: 'main:user-profile.email',
        hint: 'main:user-profile.email-function',
        editorAttrs: { type: 'email', autocomplete: 'email' },
        validators: ['email'],
      },
      lang: {
        type: 'Select',
        title: 'main:user-profile.lang',
        options: offeredLanguages.map((value) => ({ value, label: t(`main:languages.${value}`) })),
      },
      avatar: {
        type: 'AvatarUploader',
        title: 'main:user-profile.upload-avatar-title',
        cropType: 'avatar',
        cropPathProperty: 'avatarCropPath',
        viewport: { width: 200, height: 200 },
        boundary: { width: 300, height: 300 },
      },
    };
  }

  template() {
    // Both settings must be set for the welcome line: a new user who didn't come by single sign-on
    // gets the plain form.
    const isNew = Boolean(getConfig('global.SSOUser') && getConfig('global.isNewUser'));
    return html`${isNew && html`<p>${t('main:user-profile.token-welcome-dialog-subtitle')}</p>`}
      <p class="preferences-page__hint">${t('main:form.star-required')}</p>
      ${super.template()}`;
  }

  onSubmit(): void {
    // The page shows the user's name and picture: they change when the server has them.
    if (this.validate()) return;
    const data = this.getChanges();
    // It goes by the presence of the key among the changes, not by its value. A changed name alone
    // gives `false`, a changed language gives `true`, and the parent view reloads the page for the
    // latter.
    const mustReload = 'lang' in data;
    const saving = mainChannel.request('store:user:update', {
      data,
      context: this,
      model: this.model,
      // `mustReload` was worked out before the request, so it still describes what was sent, even
      // if the fields have been edited since.
      success: () => this.triggerMethod('form:submitted', mustReload),
    });
    // The store says why it is refused.
    void sendFrom(saving, this.el).catch(() => {});
  }
}
