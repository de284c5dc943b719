import App from '@/app';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { openLate } from '@/lib/navigation/leaving';
import { uiChannel } from '@/message-channels';
import type { PreferencesPage } from './preferences-page.view';

const loadDialogs = lazy(() => import('@/corvex/helpers/helpers-dialogs'));
const loadPreferences = lazy(() => import('./user-preferences.view'));

const PAGE_TITLES: Record<PreferencesPage, string> = {
  profile: 'main:user-profile.dialog-title',
  notifications: 'main:user-notifications.dialog-title',
  mobile: 'main:user-mobile.dialog-title',
  apiKeys: 'main:profile-api-keys.dialog-title',
};

/** Opens the user's own settings in a dialog. A phone shows one page of them alone, under that page's title. */
export async function openPreferences(page: PreferencesPage = 'profile', title?: string): Promise<void> {
  const isFullScreen = App.isMobileSize();
  const all = t('main:user-preferences.dialog-title');
  loadPreferences.preload();
  const dialog = await openLate(loadDialogs(), ({ displayDialog }) =>
    displayDialog(
      title ?? (isFullScreen ? t(PAGE_TITLES[page]) : all),
      loadPreferences,
      { action: page },
      { isFullScreen, className: 'user-pref-dialog row no-wrap' },
    ),
  );
  if (title) return;
  // A phone that is turned has room for the other pages, or none any more.
  dialog?.listenTo(uiChannel, 'page:resized', () => {
    const entry = dialog.el.querySelector('[aria-current="page"]');
    const shown = App.isMobileSize() && entry ? entry.textContent.trim() : all;
    dialog.el.querySelector('.mdc-dialog__title')!.textContent = shown;
  });
}
