/*
 * Asks whether what a saved search finds goes out in one mail or in one for each document, and
 * requests the sending on `mainChannel`. A success shows a snack bar, opens the search again if
 * `needRefresh` is set, and then triggers `onFormSubmitted`. A failure is told through `notePlace`
 * instead, and `onSubmit` resolves to false without that event.
 */
import { search } from '@/corvex/helpers/helpers-search';
import type UserRequest from '@/corvex/models/user-request.model';
import { html } from '@/lib/html';
import { maybeSent } from '@/corvex/helpers/maybe-sent';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { parseQueryString } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import { notePlace } from '@/ui/core/refusals';
import Form from '@/ui/form/form.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

interface SendMailOptions {
  userRequestId: Id;
  /** Opens the search again after sending: the documents that were new no longer are. */
  needRefresh?: boolean;
  daddyModel: UserRequest;
}

type Mode = 'newsletter' | 'single';

/** Sends what a saved search finds, in one mail or in one for each document. Triggers "onFormSubmitted". */
export default class UserRequestSendMailForm extends Form<SendMailOptions> {
  schema() {
    return {
      mode: {
        type: 'Radio' as const,
        noLabel: true,
        options: [
          { val: 'newsletter', label: t('harrowby:meta-search.sendByMailNewsletterMode') },
          { val: 'single', label: t('harrowby:meta-search.sendByMailSingleMode') },
        ],
      },
    };
  }

  template() {
    return html`<p>${t('harrowby:meta-search.sendByMailDialogHeader')}</p>
      <div data-fields="mode"></div>`;
  }

  async onSubmit(): Promise<boolean> {
    const { userRequestId: id, needRefresh } = this.options;
    // A mode that is null or empty is sent as `newsletter`, so the request names a mode even if
    // nothing was picked.
    const mode = (this.getValue('mode') as Mode | null) || 'newsletter';
    const tell = notePlace(this.el);
    try {
      await mainChannel.request('store:user-request:sendByEmail', { data: { mode, id } });
      SnackBarModule().success(t('harrowby:meta-search.sendByMailSuccess'));
      if (needRefresh) this.openSearch();
    } catch (failure) {
      // What `maybeSent` makes of the failure goes first; the general alert text stands in when it
      // gives nothing.
      tell(failure, maybeSent(failure) || t('main:alertGeneric.alert-subtitle'));
      return false;
    }
    this.trigger('onFormSubmitted');
    return true;
  }

  private openSearch(): void {
    const { daddyModel, userRequestId: requestId } = this.options;
    const route = parseQueryString(daddyModel.get('config')?.portal_route);
    // `requestId` follows the spread, so it replaces one that the stored route may carry.
    search({ ...route, requestId });
  }
}
