/*
 * Opens the dialog that sets which users an analysis is shared with. On confirming, the list is
 * read afresh and the choice merged with it, then the store is asked to save, and only after that
 * the caller's callback gets the users that were really sent.
 */
import { fetchAnswer } from '@classic/shell/io/ask';
import { T } from '@classic/shell/labels';
import UserListFormView from '@/corvex/components/user/user-list-form.view';
import '@/corvex/stores/analyze.store';
import { t } from '@/lib/i18n';
import { mergeList, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';
import { notePlace } from '@/ui/core/refusals';
import type { AnalysisId } from '@classic/mod/nlyz/protocol';
import { LIST } from '@classic/mod/nlyz/requests';

interface ListPayload {
  data?: { raws: readonly { id: AnalysisId; users?: { shared?: readonly Id[] } }[] };
}

/** The chosen users, with those that others have added or taken off since the list was read. */
async function withOthers(
  id: AnalysisId,
  chosen: readonly Id[],
  before: readonly Id[],
): Promise<readonly Id[]> {
  try {
    const { YUIParam } = await fetchAnswer<ListPayload>('mod.php', LIST);
    // Ids may be numbers or text, so both sides are compared as text.
    const row = YUIParam.data?.raws.find((one) => String(one.id) === String(id));
    // An analysis that the fresh list lacks keeps the choice as it was made, just as after a
    // failed fetch.
    return row ? mergeList(chosen, before, row.users?.shared ?? []) : chosen;
  } catch {
    return chosen;
  }
}

/** Lets the user choose who sees an analysis. The dialog stays open until the server has agreed. */
export default function share(id: AnalysisId, ids: readonly Id[], onShared: (users: readonly Id[]) => void) {
  async function onFormSubmitted(chosen: readonly Id[]): Promise<boolean> {
    // Taken before the first await, so that it belongs to the moment of confirming.
    const tell = notePlace();
    const users = await withOthers(id, chosen, ids);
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
