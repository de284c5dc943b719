import App from '@/app';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { Behavior } from '@/lib/mvc';
import type { ModalOptions } from '@/lib/shell/errors';
import { ventChannel } from '@/message-channels';
import type MainLayout from './main-layout.view';

const loadModal = lazy(() => import('@/corvex/components/modal-generic/views/modal-generic.view'));
const loadDialogs = lazy(() => import('@/corvex/helpers/helpers-dialogs'));
const loadPreferences = lazy(() => import('@/corvex/components/user-preferences/user-preferences.view'));
const loadHelp = lazy(() => import('@/corvex/components/help/views/help.view'));

/** What covers a contribution for a while and leaves it as it is: the waiting sign, alerts, preferences and help. */
export default class Overlays extends Behavior<object, MainLayout> {
  events() {
    return { 'click .js-close-help': () => this.toggleHelp(false) };
  }

  initialize() {
    this.listenTo(ventChannel, {
      [Events.SHOW_LOADER]: () => this.view.$('.js-loader').prop('hidden', false),
      [Events.HIDE_LOADER]: () => this.view.$('.js-loader').prop('hidden', true),
      [Events.SHOW_MODAL]: (options: ModalOptions) => void this.showModal(options).catch(console.error),
      [Events.HIDE_MODAL]: () => this.view.getRegion('modal').empty(),
      [Events.EDIT_PROFILE]: () => void this.showPreferences().catch(console.error),
      [Events.DISPLAY_HELP]: () => void this.showHelp().catch(console.error),
      [Events.STATES_GO_BACK]: () => this.toggleHelp(false),
    });
  }

  private async showModal(options: ModalOptions): Promise<void> {
    const Modal = await this.whileAlive(loadModal());
    this.view.showChildView('modal', new Modal(options));
  }

  private async showPreferences(): Promise<void> {
    const isFullScreen = App.isMobileSize();
    const title = t(isFullScreen ? 'main:user-profile.dialog-title' : 'main:user-preferences.dialog-title');
    this.view.mdComponent.close();
    loadPreferences.preload();
    const { displayDialog } = await loadDialogs();
    await displayDialog(
      title,
      loadPreferences,
      {},
      { isFullScreen, className: 'user-pref-dialog row no-wrap' },
    );
  }

  private async showHelp(): Promise<void> {
    const Help = await this.whileAlive(loadHelp());
    this.view.showChildView('help', new Help());
    this.toggleHelp(true);
  }

  private toggleHelp(isShown: boolean): void {
    if (!isShown) this.view.getRegion('help').empty();
    this.view.$('.js-help-section').prop('hidden', !isShown);
    this.view.$('.js-tabs').prop('hidden', isShown);
  }
}
