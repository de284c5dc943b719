import { Consts } from '@/consts';
import type UserRequest from '@/corvex/models/user-request.model';
import type { SearchParams } from '@/corvex/state-modules/meta-search/meta-search';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { ventChannel } from '@/message-channels';

/** Opens the search page. */
export function search(cfg: SearchParams): void {
  ventChannel.trigger(Events.STATES_NAVIGATE, {
    route: [Consts.TYPE_META_SEARCH],
    ids: null,
    cfg: cfg as object,
  });
}

/** Lets the user have the new results of a saved search by e-mail. */
export async function displayUserRequestSendMailDialog(
  model: UserRequest,
  needRefresh?: boolean,
): Promise<void> {
  const [{ default: Dialog }, { default: SendMailForm }] = await Promise.all([
    import('@/ui/Dialog/Dialog.view'),
    import('@/corvex/components/metasearch/user-requests/user-request-send-mail-form.view'),
  ]);
  const form = new SendMailForm({ daddyModel: model, userRequestId: model.id!, needRefresh });
  const dialog = new Dialog({
    title: t('harrowby:meta-search.sendByMail'),
    confirmLabel: t('main:dialog.validate'),
    maxWidth: 800,
    waitOnConfirm: true,
    childView: form,
  });
  form.on('onFormSubmitted', () => dialog.close());
}
