/*
 * Leads to the search page by a navigation event, and opens the form that mails the results of a
 * saved search. The dialog's code is imported only when it is asked for.
 */
import { Consts } from '@/consts';
import type UserRequest from '@/corvex/models/user-request.model';
import type { SearchParams } from '@/corvex/state-modules/meta-search/search-state';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { openLate } from '@/lib/navigation/leaving';
import { ventChannel } from '@/message-channels';

const loadDialog = lazy(() => import('@/ui/Dialog/Dialog.view'));
const loadSendMailForm = lazy(
  () => import('@/corvex/components/metasearch/user-requests/user-request-send-mail-form.view'),
);

/** Opens the search page. */
export function search(cfg: SearchParams): void {
  ventChannel.trigger(Events.STATES_NAVIGATE, {
    route: [Consts.TYPE_META_SEARCH],
    ids: null,
    cfg,
  });
}

/** Lets the user have the new results of a saved search by e-mail. */
export async function displayUserRequestSendMailDialog(
  model: UserRequest,
  needRefresh?: boolean,
): Promise<void> {
  // Both imports run side by side, and nothing is built until both have arrived; if either fails,
  // the returned promise rejects.
  await openLate(Promise.all([loadDialog(), loadSendMailForm()]), ([Dialog, SendMailForm]) => {
    const form = new SendMailForm({ daddyModel: model, userRequestId: model.id!, needRefresh });
    const dialog = new Dialog({
      title: t('harrowby:meta-search.sendByMail'),
      confirmLabel: t('main:button.send'),
      maxWidth: 800,
      waitOnConfirm: true,
      childView: form,
    });
    // Confirming doesn't close the dialog by itself, because of waitOnConfirm; the form's event
    // does.
    form.on('onFormSubmitted', () => dialog.close());
  });
}
