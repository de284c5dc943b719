import App from '@/app';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { Behavior } from '@/lib/mvc';
import type { ModalOptions } from '@/lib/shell/errors';
import { ventChannel } from '@/message-channels';
import type HomeLayout from './views/home.view';

const loadModal = lazy(() => import('@/corvex/components/modal-generic/views/modal-generic.view'));
const loadDialogs = lazy(() => import('@/corvex/helpers/helpers-dialogs'));
const loadPreferences = lazy(() => import('@/corvex/components/user-preferences/user-preferences.view'));
const loadHelp = lazy(() => import('../help/feed-help.view'));

/** What opens over the news feed: alerts, the user's preferences and the help. */
export default class Overlays extends Behavior<object, HomeLayout> {
  initialize() {
    this.listenTo(ventChannel, {
      [Events.SHOW_MODAL]: (options: ModalOptions) => void this.showModal(options).catch(console.error),
      [Events.HIDE_MODAL]: () => this.view.getRegion('modalRegion').empty(),
      [Events.EDIT_PROFILE]: () => void this.showPreferences('profile').catch(console.error),
      [Events.EDIT_NOTIFICATIONS]: () => void this.showPreferences('notifications').catch(console.error),
      [Events.DISPLAY_HELP]: () => void this.showHelp().catch(console.error),
      [Events.HIDE_HELP]: () => ventChannel.trigger(Events.DIALOG_CLOSE),
    });
  }

  private async showModal(options: ModalOptions): Promise<void> {
    const Modal = await this.whileAlive(loadModal());
    this.view.showChildView('modalRegion', new Modal(options));
  }

  private async showPreferences(action: 'profile' | 'notifications'): Promise<void> {
    const { displayDialog } = await loadDialogs();
    const options = { isFullScreen: App.isMobileSize(), className: 'user-pref-dialog row no-wrap' };
    await displayDialog(t('main:user-preferences.dialog-title'), loadPreferences, { action }, options);
  }

  private async showHelp(): Promise<void> {
    ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    const { displayDialog } = await loadDialogs();
    await displayDialog(t('main:menubar.help'), loadHelp, {}, { isFullScreen: true });
  }
}
