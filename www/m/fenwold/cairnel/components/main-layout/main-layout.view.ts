import App from '@/app';
import { Consts } from '@/consts';
import LoaderView from '@/corvex/components/loader/views/loader.view';
import { followModals } from '@/corvex/components/modal-generic/follow-modals';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { View, type AnyView } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { host, isAside } from '@/fenwold/cairnel/host';
import CairnelBreadcrumbView from '@/fenwold/cairnel/components/breadcrumb/breadcrumb.view';

/** The catalogue's one layout. In a frame it has the page give that the height of its content. */
export default class CairnelLayoutView extends View {
  /** An alert needs more room than a row of cards has. */
  declare private showsAlert: boolean;

  initialize() {
    this.showsAlert = false;
    // It stands in a page of the main application, whose controls are this small.
    document.documentElement.toggleAttribute('dense', App.isEmbeddedApp());
    followModals(() => this.onAlertClosed());
    this.listenTo(ventChannel, {
      [Events.STATES_DISPLAY_INNER_LAYOUT_MAIN_VIEW]: this.displayInnerLayoutMainView,
      [Events.STATES_UPDATE_AFTER_NAVIGATE]: () => this.resizeCairnelIframe(),
      [Events.SHOW_LOADER]: this.showAppLoader,
      [Events.HIDE_LOADER]: this.hideAppLoader,
      [Events.SHOW_MODAL]: this.onAlert,
      [Events.CAIRN_SHOW_SNACKBAR]: this.showSnackbar,
    });
  }

  className() {
    return 'sourcestore';
  }

  regions() {
    return { main: '#childView', loader: '#loader-main', breadcrumb: '.sourcestore-breadcrumb' };
  }

  template() {
    return html`<div class="sourcestore-breadcrumb"></div>
      <div id="childView" ${!App.isEmbeddedApp() && html`role="main"`}></div>
      <div id="loader-main" hidden></div>`;
  }

  onRender() {
    this.showChildView('breadcrumb', new CairnelBreadcrumbView({ displayHistory: false }));
    this.showChildView('loader', new LoaderView({ main: true }));
    // Texts wrap anew when the pane gets another width, and when the fonts come.
    const observer = new ResizeObserver(() => {
      // A navigation tells the height at its end.
      if (this.$('#loader-main').prop('hidden')) this.resizeCairnelIframe();
    });
    observer.observe(this.el);
    this.own(observer, 'observer');
  }

  onAlert() {
    this.showsAlert = true;
    this.resizeCairnelIframe();
  }

  onAlertClosed() {
    this.showsAlert = false;
    // A frame whose first page has failed would stay empty.
    if (mainChannel.request('states:getCurrentContext')) this.resizeCairnelIframe();
    else ventChannel.trigger(Events.GO_HOME);
  }

  displayInnerLayoutMainView(mainView: AnyView): void {
    this.showChildView('main', mainView);
  }

  resizeCairnelIframe(): void {
    const state = mainChannel.request('states:getCurrentContext')?.type;
    const isFullscreen = this.showsAlert || state === Consts.TYPE_SOURCE_FORM;
    const height = Math.ceil(this.el.getBoundingClientRect().height);
    // A frame that is hidden has no height to tell.
    if (!isFullscreen && (!state || height === 0)) return;
    // It gets its size back with its view, and tells it then.
    if (isAside()) return;
    const frame = `#${App.getEmbeddedAppId()}`;
    host()?.korvaneChannel.trigger(Events.IFRAME_RESIZE_HEIGHT, frame, !isFullscreen && `${height}px`);
  }

  showAppLoader(): void {
    this.$('#loader-main').prop('hidden', false);
  }

  hideAppLoader(): void {
    this.$('#loader-main').prop('hidden', true);
  }

  showSnackbar({ message, type }: { message: string; type: 'success' | 'error' }): void {
    SnackBarModule().open(message, null, { type });
  }
}
