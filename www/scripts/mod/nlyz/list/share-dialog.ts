import { T } from '@classic/shell/labels';
import UserListFormView from '@/corvex/components/user/user-list-form.view';
import '@/corvex/stores/analyze.store';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';
import { notePlace } from '@/ui/core/refusals';
import type { AnalysisId } from '@classic/mod/nlyz/protocol';

/** Lets the user choose who sees an analysis. The dialog stays open until the server has agreed. */
export default function share(id: AnalysisId, ids: readonly Id[], onShared: (users: readonly Id[]) => void) {
  async function onFormSubmitted(users: readonly Id[]): Promise<boolean> {
    const tell = notePlace();
    try {
      await mainChannel.request('store:analyze:updateSharedUsers', { id, users });
    } catch (failure) {
      tell(failure, T('nlyz_share_failed'));
      return false;
    }
    onShared(users);
    return true;
  }
  return new Dialog({
    title: t('korvane:analyze.share-users-title'),
    confirmLabel: T('main_share'),
    childView: new UserListFormView({ ids, onFormSubmitted }),
    waitOnConfirm: true,
  });
}
