import App from '@/app';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { PreferencesPage } from './preferences-page.view';

const loadDialogs = lazy(() => import('@/corvex/helpers/helpers-dialogs'));
const loadPreferences = lazy(() => import('./user-preferences.view'));

/** Opens the user's own settings in a dialog. A phone shows one page of them alone, and is told which. */
export async function openPreferences(page?: PreferencesPage, title?: string): Promise<void> {
  const isFullScreen = App.isMobileSize();
  const name = isFullScreen ? 'main:user-profile.dialog-title' : 'main:user-preferences.dialog-title';
  loadPreferences.preload();
  const { displayDialog } = await loadDialogs();
  await displayDialog(
    title ?? t(name),
    loadPreferences,
    { action: page },
    { isFullScreen, className: 'user-pref-dialog row no-wrap' },
  );
}
