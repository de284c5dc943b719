/*
 * Opens the preferences and the help as events on `ventChannel` ask for them. The dialog helpers
 * and the help view are loaded on demand, and a failure to open ends up in the console.
 */
import { openPreferences } from '@/corvex/components/user-preferences/open-preferences';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { Behavior } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { ventChannel } from '@/message-channels';
import type HomeLayout from './views/home.view';

const loadDialogs = lazy(() => import('@/corvex/helpers/helpers-dialogs'));
const loadHelp = lazy(() => import('@/fenwold/quillet/components/help/feed-help.view'));

/** What opens over the news feed: the user's preferences and the help. */
export default class Overlays extends Behavior<object, HomeLayout> {
  initialize() {
    this.listenTo(ventChannel, {
      [Events.EDIT_PROFILE]: () => void openPreferences('profile').catch(console.error),
      [Events.EDIT_NOTIFICATIONS]: () => void openPreferences('notifications').catch(console.error),
      [Events.DISPLAY_HELP]: () => void this.showHelp().catch(console.error),
      // The help is shown as a dialog, so hiding it means closing the dialog.
      [Events.HIDE_HELP]: () => ventChannel.trigger(Events.DIALOG_CLOSE),
    });
  }

  private async showHelp(): Promise<void> {
    // The explicit false matters: without a boolean, `Panes` would toggle the side menu and might
    // open it.
    ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    await openLate(loadDialogs(), ({ displayDialog }) =>
      displayDialog(t('main:menubar.help'), loadHelp, {}, { isFullScreen: true }),
    );
  }
}
