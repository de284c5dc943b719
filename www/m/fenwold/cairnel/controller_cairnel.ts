import App from '@/app';
import { Consts, type TypeName } from '@/consts';
import { Events } from '@/events';
import type { StateConfig } from '@/lib/navigation/definitions';
import type { StateIds } from '@/lib/navigation/graph';
import { ventChannel } from '@/message-channels';
import CairnelLayoutView from './components/main-layout/main-layout.view';
import { applyDistantConfig } from './distant-config';
import { host, tellTree } from './host';

/** Turns the addresses of the catalogue into its screens. */
export default class CairnelController {
  showStartingScreen(route: [TypeName], ids: StateIds = {}, cfg: StateConfig = {}): void {
    // After the start, an address comes from the browser's Back and Forward, which the page's tree knows nothing of.
    if (App.getRegion().hasView()) tellTree(route[0], ids[route[0]]);
    else this.start();
    ventChannel.trigger(Events.STATES_NAVIGATE, { route, ids, cfg });
  }

  showSourceCategories(): void {
    this.showStartingScreen([Consts.TYPE_SOURCE_CATEGORIES]);
  }

  showSourceCategory(key: string): void {
    this.showStartingScreen([Consts.TYPE_SOURCE_CATEGORY], { [Consts.TYPE_SOURCE_CATEGORY]: key });
  }

  showSourceType(key: string): void {
    this.showStartingScreen([Consts.TYPE_SOURCE_TYPE], { [Consts.TYPE_SOURCE_TYPE]: key });
  }

  /** A key of nothing but digits is the id of a source. */
  showSourceForm(key = '', givenId?: string | null): void {
    const [sourceTypeKey, id] = /^\d+$/.test(key) ? ['', key] : [key, givenId];
    this.showStartingScreen([Consts.TYPE_SOURCE_FORM], id ? { [Consts.TYPE_SOURCE_FORM]: id } : {}, {
      sourceTypeKey,
    });
  }

  onRouteNotFound(): void {
    // At the start there is no layout yet in which the home page could show.
    if (App.getRegion().hasView()) ventChannel.trigger(Events.ROUTE_NOT_FOUND);
    else this.showSourceCategories();
  }

  private start(): void {
    applyDistantConfig();
    App.getRegion().show(new CairnelLayoutView());
    const frameId = App.getEmbeddedAppId();
    ventChannel.on(Events.STATES_UPDATE_AFTER_NAVIGATE, () =>
      host()?.korvaneChannel.trigger(`frontEndLoaded_${frameId}`, frameId),
    );
  }
}
