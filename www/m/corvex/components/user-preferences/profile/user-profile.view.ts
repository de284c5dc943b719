/*
 * Loads a user into a `UserForm` and supplies the cancel and validate buttons that act on it.
 * Validating submits the form; once that is saved, its `form:submitted` event closes the dialog,
 * and a changed language also leads to a reload of the page. If other input would be lost by that,
 * the reload is offered in a snackbar instead.
 */
import type User from '@/corvex/models/user.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { endPage } from '@/lib/navigation/leaving';
import { mainChannel, ventChannel } from '@/message-channels';
import PreferencesPageView from '@/corvex/components/user-preferences/preferences-page.view';
import { abandonFrom } from '@/ui/core/dialog-life';
import { isInputAtStake } from '@/ui/core/input-guard';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import UserForm from './user-form.view';

const TIME_TO_DECIDE = 20_000;

/** The user's name, address, language and picture; with a `userId`, those of somebody else. */
export default class UserProfileView extends PreferencesPageView {
  regions() {
    return { form: '.preferences-page__content' };
  }

  events() {
    // The map of the parent class is left out on purpose of the buttons: `actions` below replaces
    // the close button, so there is no `.js-close` to listen to.
    return { 'click .js-cancel': '_onClickCancel', 'click .js-validate': '_onClickValidate' };
  }

  childViewEvents() {
    return { 'form:submitted': '_closeAndReload' };
  }

  title() {
    const { title, userId } = this.options;
    // Classic pages name it after the user's own.
    return (!userId && title) || t('main:user-profile.dialog-title');
  }

  content() {
    return html``;
  }

  actions() {
    return html`<button class="btn btn-flat js-cancel" type="button">${t('main:dialog.cancel')}</button>
      <button class="btn btn-raised btn-primary mdc-dialog__button--default js-validate" type="button">
        ${t('main:dialog.validate')}
      </button>`;
  }

  onRender() {
    const { userId } = this.options;
    const request = {
      context: this,
      // The form is created only when the model has arrived; until then the `form` region is
      // empty.
      success: (model: User) => this.showChildView('form', new UserForm({ model })),
    };
    if (userId) void mainChannel.request('store:user:getItem', { ...request, id: userId });
    else void mainChannel.request('store:user:getCurrent', request);
  }

  _onClickValidate(): void {
    // A press before the form is there does nothing, thanks to the optional call.
    (this.getChildView('form') as UserForm | undefined)?.onSubmit();
  }

  _onClickCancel(): void {
    abandonFrom(this.el, () => this._onClickClose());
  }

  _closeAndReload(mustReload: boolean): void {
    ventChannel.trigger(Events.DIALOG_CLOSE_ON_SUCCESS, mustReload);
    // The dialog's own input counts until it has closed, right after this.
    if (mustReload) setTimeout(showNewLanguage);
  }
}

/** Whoever is writing something else chooses when the page speaks the new language. */
function showNewLanguage(): void {
  const reload = () => window.location.reload();
  // Asked after the dialog's turn is over, so what counts here is input elsewhere on the page. If
  // there is some, the reload waits for the snackbar's action.
  if (!isInputAtStake()) return reload();
  SnackBarModule().open(t('main:user-profile.new-language'), t('main:start.reload'), {
    type: 'success',
    duration: TIME_TO_DECIDE,
    onClickAction: () => endPage(reload),
  });
}
