import App from '@/app';
import { Events } from '@/events';
import { Behavior } from '@/lib/mvc';
import { coverPage, getPlaceInHistory } from '@/lib/navigation/steps';
import { isScreenFromBreakpoint } from '@/lib/screen';
import { mainChannel, uiChannel, ventChannel } from '@/message-channels';
import InputGuard from '@/ui/core/input-guard';
import { openLayer } from '@/ui/core/layers';
import type HomeLayout from './views/home.view';

/** The entries before this one are those of the applications that the phone has shown before. */
const start = getPlaceInHistory();

/** Which parts of the layout are in sight: the side menu, the list or the viewer, and their waiting signs. */
export default class Panes extends Behavior<object, HomeLayout> {
  declare private closeLayer?: () => void;

  events() {
    return { 'click .feed__scrim': () => ventChannel.trigger(Events.SIDEBAR_TOGGLE, false) };
  }

  initialize() {
    this.listenTo(ventChannel, {
      [Events.SIDEBAR_TOGGLE]: (state?: unknown) =>
        this.toggleSideBar(typeof state === 'boolean' ? state : !this.closeLayer),
      [Events.SHOW_LOADER]: (pane?: string) => this.toggleLoader(pane, true),
      [Events.HIDE_LOADER]: (pane?: string) => this.toggleLoader(pane, false),
      [Events.STATES_GO_BACK]: this.goBack,
    });
    this.listenTo(uiChannel, 'page:resized', () => {
      this.followWidth();
      this.coverList();
    });
  }

  onAttach() {
    this.followWidth();
  }

  onBeforeDestroy() {
    this.closeLayer?.();
  }

  /** Where one pane shows at a time, the focus goes with it. */
  onToggleArticleViewer(isShown: boolean) {
    const { classList } = this.view.el;
    if (classList.contains('feed--reading') === isShown) return;
    classList.toggle('feed--reading', isShown);
    if (!isShown) this.view.own(undefined, 'cover');
    if (!App.isMobileSize()) return;
    const pane = this.part(isShown ? '.js-viewer' : '.js-list');
    (pane.querySelector<HTMLElement>('.selected .js-article-title') ?? pane).focus({ preventScroll: true });
  }

  private toggleSideBar(isAsked: boolean): void {
    const isShown = isAsked && !isScreenFromBreakpoint('lg');
    if (isShown === Boolean(this.closeLayer)) return;
    this.view.el.classList.toggle('feed--menu', isShown);
    this.part('.feed__panes').inert = isShown;
    this.closeLayer?.();
    const close = () => ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    this.closeLayer = isShown ? openLayer({ onEscape: close, coversPage: true }) : undefined;
    // The store tells why the menu can't be had.
    if (isShown) this.view.showSidebar().catch(close);
    this.part(isShown ? '.feed__sidebar' : '.js-list').focus();
  }

  /** Without a pane's name, all of them. */
  private toggleLoader(pane: string | undefined, isShown: boolean): void {
    const loaders = this.view.el.querySelectorAll<HTMLElement>(
      `[data-pane${pane ? `="${pane}"` : ''}] > .feed__loader`,
    );
    for (const loader of loaders) loader.hidden = !isShown;
  }

  private followWidth(): void {
    if (!isScreenFromBreakpoint('lg')) return;
    if (this.closeLayer) ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    if (!this.view.getChildView('sidebarRegion')) this.view.showSidebar().catch(() => {});
  }

  /** On a phone that is turned, a document that stood beside the list fills the screen: Back leads to the list. */
  private coverList(): void {
    const { view } = this;
    const covers = App.isMobileSize() && view.el.classList.contains('feed--reading') && !view.cameFromList;
    const goBack = () => InputGuard.leave(this.part('.js-viewer'), () => view.closeArticle());
    view.own(covers ? coverPage({ goBack }) : undefined, 'cover');
  }

  /** The phone's back button takes away what lies on top, and leads from the first list to where the user was. */
  private goBack(): void {
    if (this.closeLayer) ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    else if (App.isMobileSize() && this.view.el.classList.contains('feed--reading'))
      ventChannel.trigger(Events.ARTICLE_HIDE, {});
    else if (getPlaceInHistory() === start) mainChannel.request('controller:leaveApplication');
    else window.history.back();
  }

  private part(selector: string): HTMLElement {
    return this.view.el.querySelector(selector)!;
  }
}
