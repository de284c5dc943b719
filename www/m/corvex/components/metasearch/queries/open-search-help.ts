/*
 * Loads the current user, the dialog and the help view side by side, and builds the dialog from
 * them through openLate. If one of the three fails, Promise.all rejects and there is nothing to
 * build from.
 */
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { openLate } from '@/lib/navigation/leaving';
import { mainChannel } from '@/message-channels';

const loadDialog = lazy(() => import('@/ui/Dialog/Dialog.view'));
const loadHelp = lazy(() => import('./search-help.view'));

/** Explains the query language. */
export async function openSearchHelpDialog(): Promise<void> {
  // Started together, so the wait is that of the slowest, not the sum.
  const loading = Promise.all([mainChannel.request('store:user:getCurrent'), loadDialog(), loadHelp()]);
  await openLate(
    loading,
    ([user, Dialog, SearchHelpView]) =>
      new Dialog({
        title: t('main:search-help.dialog-title'),
        draggable: true,
        confirmLabel: t('main:search-help.close'),
        cancelButton: false,
        maxWidth: 800,
        childView: new SearchHelpView({ lang: user.get('lang') }),
      }),
  );
}
