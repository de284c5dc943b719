/*
 * Acts on the layout it belongs to when the application's events ask for the waiting sign, the
 * preferences, the help or a step back. The help is loaded and put in its region before toggleHelp
 * reveals it. The tabs are merely hidden meanwhile, so their views stay in place, and all ways of
 * closing the help end in toggleHelp.
 */
import { openPreferences } from '@/corvex/components/user-preferences/open-preferences';
import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import { Behavior } from '@/lib/mvc';
import { coverPage } from '@/lib/navigation/steps';
import { mainChannel, ventChannel } from '@/message-channels';
import { noteSurroundings, returnFocusTo } from '@/ui/core/returning-focus';
import type MainLayout from './main-layout.view';

const loadHelp = lazy(() => import('@/corvex/components/help/views/help.view'));

/** What covers a contribution for a while and leaves it as it is: the waiting sign, preferences and help. */
export default class Overlays extends Behavior<object, MainLayout> {
  declare private findOpener?: ReturnType<typeof noteSurroundings>;

  events() {
    return { 'click .js-close-help': () => this.toggleHelp(false) };
  }

  initialize() {
    this.listenTo(ventChannel, {
      [Events.SHOW_LOADER]: () => this.view.$('.js-loader').prop('hidden', false),
      [Events.HIDE_LOADER]: () => this.view.$('.js-loader').prop('hidden', true),
      [Events.EDIT_PROFILE]: () => void this.showPreferences().catch(console.error),
      [Events.DISPLAY_HELP]: () => void this.showHelp().catch(console.error),
      [Events.STATES_GO_BACK]: () => this.goBack(),
    });
  }

  /** The help's own way back closes it; the phone's back button leads from a contribution to where the user was. */
  private goBack(): void {
    if (this.view.getChildView('help')) this.toggleHelp(false);
    else mainChannel.request('controller:leaveApplication');
  }

  private async showPreferences(): Promise<void> {
    this.view.mdComponent.close();
    await openPreferences();
  }

  private async showHelp(): Promise<void> {
    const Help = await this.whileAlive(loadHelp());
    this.view.showChildView('help', new Help());
    // Noted before toggleHelp hides the tabs, since an element that gets hidden loses the focus.
    this.findOpener = noteSurroundings(document.activeElement as HTMLElement | null);
    this.toggleHelp(true);
  }

  private toggleHelp(isShown: boolean): void {
    const goBack = () => {
      this.toggleHelp(false);
      return true;
    };
    // The cover exists just while the help shows, under one key, so closing gives it up. A step
    // back on it closes the help through the same method.
    this.own(isShown ? coverPage({ goBack }) : undefined, 'cover');
    if (!isShown) this.view.getRegion('help').empty();
    this.view.$('.js-help-section').prop('hidden', !isShown);
    this.view.$('.js-tabs').prop('hidden', isShown);
    // Comes last because the opener may lie in the tabs, and a hidden element cannot take the
    // focus.
    if (!isShown) returnFocusTo(this.findOpener?.());
  }
}
