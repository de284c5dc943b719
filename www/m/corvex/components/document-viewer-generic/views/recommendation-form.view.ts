import '@/corvex/components/autocomplete-list/views/email/autocomplete-email.editor';
import { maybeSent } from '@/corvex/helpers/maybe-sent';
import { t } from '@/lib/i18n';
import type Dialog from '@/ui/Dialog/Dialog.view';
import Form, { type Schema } from '@/ui/form/form.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { notePlace } from '@/ui/core/refusals';

const GENERAL_ERROR = 'on-error-response';
/** Names take longer than a usual message, which may lie over buttons: this one can be closed. */
const TIME_TO_READ = 8000;

/** The field in which the recipients are chosen. */
export const recipientsField = (feature: string, onlyWithEmail: boolean): Schema => ({
  recipients: {
    type: 'AutocompleteEmail',
    title: `main:document-viewer:${feature}.recipients-label`,
    validators: ['required'],
    autocompleteOptions: {
      displayContactImport: false,
      askForUnknownContactRegistering: false,
      usersOnly: false,
      showAddFormDirectly: false,
      onlyWithEmail,
      placeholder: `main:document-viewer.${feature}.add-contact`,
    },
  },
});

/** What the forms share in which documents are recommended. They stay open until what they send has arrived. */
export default abstract class RecommendationForm<O extends object> extends Form<O> {
  declare parentDialog?: Dialog;

  /** Names its texts, and its dialog. */
  abstract feature(): string;

  /** Answers the server's word on those who got nothing, if it has any. */
  abstract send(): PromiseLike<string | undefined>;

  /** The text that tells of a success, and of a failure. */
  successKey(): string {
    return 'on-success-response';
  }

  errorKey(_error: unknown): string {
    return GENERAL_ERROR;
  }

  onRender() {
    this.parentDialog?.el.classList.add(`${this.feature()}-dialog`);
  }

  async onSubmit(): Promise<boolean> {
    if (this.validate()) return false;
    this.parentDialog?.setWaiting(true);
    const tell = notePlace();
    const say = (key: string) => t(`main:document-viewer:${this.feature()}.${key}`);
    let unreached: string | undefined;
    try {
      unreached = await this.send();
    } catch (error) {
      const key = this.errorKey(error);
      // What one may not do has words of its own.
      tell(key === GENERAL_ERROR ? error : undefined, maybeSent(error) || say(key));
      return false;
    }
    const done = say(this.successKey());
    if (unreached) {
      const close = t('main:dialog.close');
      SnackBarModule().open(`${done} ${unreached}`, close, { type: 'warning', duration: TIME_TO_READ });
    } else SnackBarModule().success(done);
    this.parentDialog?.close();
    return true;
  }
}
