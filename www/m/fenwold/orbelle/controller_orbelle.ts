import App from '@/app';
import { Consts, type TypeName } from '@/consts';
import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import type { StateConfig } from '@/lib/navigation/definitions';
import type { StateIds } from '@/lib/navigation/graph';
import { parseQueryString } from '@/lib/helpers-urls';
import { ventChannel } from '@/message-channels';
import MainLayoutView from './components/main-layout/main-layout.view';

/** Turns the addresses of the media search into its screens. */
export default class AppController {
  showStartingScreen(route: TypeName[] = [], ids: StateIds = {}, cfg: StateConfig = {}): void {
    // All that is found here comes from outside of the platform.
    App.setExternalDocuments(true);
    const request = { route: route.length > 0 ? route : [Consts.TYPE_META_SEARCH], ids, cfg };
    // The frame of the page stays while the user goes back and forth.
    if (App.getRegion().currentView instanceof MainLayoutView) {
      ventChannel.trigger(Events.STATES_NAVIGATE, request);
      return;
    }
    ventChannel.trigger(Events.SHOW_LOADER);
    App.getRegion().show(new MainLayoutView());
    ventChannel.trigger(Events.HIDE_LOADER);
    ventChannel.trigger(Events.STATES_INIT, request);
  }

  onRouteNotFound(): void {
    // At the start there is no page yet that could show a message.
    if (App.isStarted) ventChannel.trigger(Events.ROUTE_NOT_FOUND);
    else this.showStartingScreen();
  }

  showDefaultScreen(): void {
    this.showStartingScreen();
  }

  showIndexedDocument(document: Id): void {
    this.showStartingScreen([Consts.TYPE_INDEXED_DOCUMENT], { [Consts.TYPE_INDEXED_DOCUMENT]: document });
  }

  showMetasearch(query?: string | null): void {
    this.showStartingScreen([Consts.TYPE_META_SEARCH], {}, parseQueryString(query));
  }
}
