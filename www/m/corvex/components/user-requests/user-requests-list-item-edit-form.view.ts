/*
 * Edits one saved search and sends the store the fields that have changed. The schema describes
 * the fields, the template places them, and onRender settles whether the alert block and the send
 * mode are shown. On submit the form validates, puts together the data, waits for the store and
 * then triggers its event, so that whoever opened it can close the dialog.
 */
import type UserRequest from '@/corvex/models/user-request.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import Form from '@/ui/form/form.view';
import type { Schema } from '@/ui/form/schema';

interface EditOptions {
  hasTooManyAlerts: boolean;
  /** Of how many searches the new results can be sent. */
  maxAlerts: number;
}

/** The name of a saved search, and how its new results are sent. Triggers "onFormSubmitted" when it is saved. */
export default class UserRequestEditForm extends Form<EditOptions, UserRequest> {
  schema(): Schema {
    const label = t('harrowby:search-history.edit-dialog-field-alert');
    return {
      name: {
        type: 'Text',
        title: 'harrowby:search-history.edit-dialog-field-name',
        validators: [{ type: 'required', message: 'main:formErrorGeneric.error-required' }],
      },
      isAlert: {
        type: 'Checkbox',
        titleHTML: html`<i class="icon icon-bell-alt" aria-hidden="true"></i> ${label}`,
      },
      isGroupedMail: {
        type: 'Radio',
        title: 'harrowby:search-history.edit-dialog-field-sendmode',
        options: [
          { val: true, label: t('harrowby:meta-search.sendByMailNewsletterMode') },
          { val: false, label: t('harrowby:meta-search.sendByMailSingleMode') },
        ],
      },
    };
  }

  template() {
    const { maxAlerts } = this.options;
    return html`<p class="help-block" global-data-error role="alert"></p>
      <div data-fields="name"></div>
      <div class="user-requests-edit-form-send-mail" data-fields="isAlert, isGroupedMail"></div>
      <p class="user-requests-edit-form-hint">
        ${t('harrowby:search-history.edit-dialog-hint2', { maxAlerts })}
      </p>`;
  }

  onRender() {
    // A search that is an alert already keeps its switch at the limit, so that it can be turned
    // off. Another one has the whole block hidden then.
    const isOffered = this.model.get('isAlert') || !this.options.hasTooManyAlerts;
    this.$('.user-requests-edit-form-send-mail').toggleClass('hidden', !isOffered);
    // A value that was never set counts as false here, so that one of the two radios is chosen.
    if (this.model.get('isGroupedMail') !== true) this.setValue({ isGroupedMail: false });
    this.showSendMode();
    this.on('isAlert:change', () => this.showSendMode());
  }

  /** Answers false when the user has to look at the form again. */
  async onSubmit(): Promise<boolean> {
    // The model takes the values when the server has.
    if (this.validate()) return false;
    // The send mode is taken out, as it goes along for an alert alone, and then when it or the
    // switch has changed. Renaming a plain search sends just the name; switching the alert on adds
    // isGroupedMail: false, though nobody has touched the radio.
    const { isGroupedMail: sendMode, ...changes } = this.getChanges();
    const isAlert = Boolean(this.getValue('isAlert'));
    const data = {
      ...changes,
      ...(isAlert &&
        (sendMode !== undefined || 'isAlert' in changes) && {
          isGroupedMail: this.getValue('isGroupedMail') === true,
        }),
    };
    try {
      await mainChannel.request('store:user-request:update', {
        id: this.model.id!,
        data: data as Partial<UserRequest['attributes']>,
      });
    } catch {
      // A refused update gives false instead of a rejection, and no event, so the opener doesn't
      // close the dialog.
      return false;
    }
    // The form may have been closed while the request ran.
    if (!this.isDestroyed()) this.trigger('onFormSubmitted');
    return true;
  }

  private showSendMode(): void {
    this.toggleField('isGroupedMail', Boolean(this.getValue('isAlert')));
  }
}
