import { openPreferences } from '@/corvex/components/user-preferences/open-preferences';
import type { PreferencesPage } from '@/corvex/components/user-preferences/preferences-page.view';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { Behavior } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import type HomeLayout from './views/home.view';

const loadDialogs = lazy(() => import('@/corvex/helpers/helpers-dialogs'));
const loadHelp = lazy(() => import('../help/feed-help.view'));

/** What opens over the news feed: the user's preferences and the help. */
export default class Overlays extends Behavior<object, HomeLayout> {
  initialize() {
    this.listenTo(ventChannel, {
      [Events.EDIT_PROFILE]: () => this.showPreferences('profile'),
      [Events.EDIT_NOTIFICATIONS]: () => this.showPreferences('notifications'),
      [Events.DISPLAY_HELP]: () => void this.showHelp().catch(console.error),
      [Events.HIDE_HELP]: () => ventChannel.trigger(Events.DIALOG_CLOSE),
    });
  }

  private showPreferences(page: PreferencesPage): void {
    openPreferences(page, t('main:user-preferences.dialog-title')).catch(console.error);
  }

  private async showHelp(): Promise<void> {
    ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    const { displayDialog } = await loadDialogs();
    await displayDialog(t('main:menubar.help'), loadHelp, {}, { isFullScreen: true });
  }
}
