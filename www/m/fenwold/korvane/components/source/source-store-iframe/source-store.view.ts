import { Consts } from '@/consts';
import InputGuard from '@/ui/core/input-guard';
import {
  getCairnelIframeId,
  getCairnelMenuId,
  isInCurrentContext,
  NO_SERVER,
  type CatalogueOptions,
  type Steering,
} from '@/corvex/helpers/source-catalogue';
import { Events } from '@/events';
import { loadClassicUnit } from '@/lib/classic';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { korvaneChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

const LONGEST_START = 15_000;

/** Holds the frame with the catalogue of one server, and steers it. */
export default class SourceStoreView extends View<CatalogueOptions> {
  declare private isReady: boolean;
  /** What was asked of a frame that hadn't shown its first page yet. */
  declare private waiting?: Steering;

  initialize() {
    this.isReady = false;
    this.listenTo(ventChannel, 'sourceStore:navigate', (steering) => {
      if (isInCurrentContext(this.el)) this.navigateInCairnelStore(steering);
    });
    this.listenTo(korvaneChannel, `frontEndLoaded_${this.getCairnelIframeId()}`, this.onFrameNavigated);
    // What tells its height shows something, if only why it can't start.
    this.listenTo(
      korvaneChannel,
      Events.IFRAME_RESIZE_HEIGHT,
      (frame: string) => frame === `#${this.getCairnelIframeId()}` && this.endWaiting(),
    );
    const guard = this.own(new InputGuard(this.el));
    const noteChange = (isUnsaved: boolean, frame: Element | null) => {
      if (!this.el.contains(frame)) return;
      if (isUnsaved) guard.noteInput();
      else guard.noteSave();
    };
    this.listenTo(korvaneChannel, `formChanged_${this.getCairnelIframeId()}`, noteChange);
    const noteSending = (saving: Promise<unknown>, frame: Element | null) => {
      // Its form tells of a failure.
      if (this.el.contains(frame)) guard.send(saving).catch(() => {});
    };
    this.listenTo(korvaneChannel, `formSent_${this.getCairnelIframeId()}`, noteSending);
  }

  get serverId(): Id {
    return this.options.serverId || NO_SERVER;
  }

  className() {
    const { hidden, isOrbelle } = this.options;
    return ['cairnel-menu', hidden && 'hidden', isOrbelle && 'orbelle-store'].filter(Boolean).join(' ');
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    if (!this.options.isOrbelle) return html`<span class="cairnel-menu__waiting" zelk-spinner></span>`;
    return html`<div id="${this.getCairnelIframeId()}"></div>
      <p>${t('korvane:cairnel:store.no-catalogue')}</p>`;
  }

  onRender() {
    this.el.id = this.getCairnelMenuId();
  }

  onAttach() {
    this.buildCairnelStore().catch(console.error);
    // A frame that shows no catalogue by then says why.
    this.runLater(() => this.endWaiting(), LONGEST_START);
  }

  onFrameNavigated() {
    const { waiting } = this;
    this.isReady = true;
    this.waiting = undefined;
    this.endWaiting();
    // Not in the middle of the navigation that reports its end.
    if (waiting) this.runLater(() => this.navigateInCairnelStore(waiting), 0);
  }

  endWaiting() {
    this.$('.cairnel-menu__waiting').remove();
  }

  getCairnelMenuId(serverId = this.serverId): string {
    return getCairnelMenuId(serverId);
  }

  getCairnelIframeId(serverId = this.serverId): string {
    return getCairnelIframeId(serverId);
  }

  async buildCairnelStore(): Promise<void> {
    if (this.options.isOrbelle) return;
    const { ViewBridge } = await this.whileAlive(loadClassicUnit('qivViewBridge'));
    ViewBridge.createViewIframe({
      url: this.options.url || 'sourcecat',
      app: Consts.APP_CAIRNEL,
      title: t('korvane:cairnel:store.title'),
      target: this.el,
      serverId: this.serverId,
      id: this.getCairnelIframeId(),
    });
  }

  /** The last wish counts, also while the frame is still starting or on its way elsewhere. */
  navigateInCairnelStore(steering: Steering): void {
    const { serverId, route, ids } = steering;
    if (String(serverId) !== String(this.serverId) || !route || !ids) return;
    if (!this.isReady) {
      this.waiting = steering;
      return;
    }
    this.el.querySelector('iframe')?.contentWindow?.ventChannel?.trigger(Events.STATES_NAVIGATE, {
      route,
      ids,
      forceNavigation: true,
      // What the frame shows needn't be the parent of what comes next.
      absolute: true,
      ...(route.includes(Consts.TYPE_SOURCE_FORM) && { cfg: { useCache: false } }),
    });
  }
}
