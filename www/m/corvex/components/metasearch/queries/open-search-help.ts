import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';

/** Explains the query language. */
export async function openSearchHelpDialog(): Promise<void> {
  const [user, { default: Dialog }, { default: SearchHelpView }] = await Promise.all([
    mainChannel.request('store:user:getCurrent'),
    import('@/ui/Dialog/Dialog.view'),
    import('./search-help.view'),
  ]);
  new Dialog({
    title: t('main:search-help.dialog-title'),
    draggable: true,
    confirmLabel: t('main:search-help.close'),
    cancelButton: false,
    maxWidth: 800,
    childView: new SearchHelpView({ lang: user.get('lang') }),
  });
}
