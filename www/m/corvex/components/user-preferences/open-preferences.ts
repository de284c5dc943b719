import App from '@/app';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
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
  const name = isFullScreen ? PAGE_TITLES[page] : 'main:user-preferences.dialog-title';
  loadPreferences.preload();
  const { displayDialog } = await loadDialogs();
  await displayDialog(
    title ?? t(name),
    loadPreferences,
    { action: page },
    { isFullScreen, className: 'user-pref-dialog row no-wrap' },
  );
}
