import { Consts, type TypeName } from './consts';
import { consumeNotice, displayNotice } from './corvex/helpers/notices';
import type { StateContainer } from './corvex/state-modules/store';
import { Events } from './events';
import { lazy } from './lib/lazy';
import { loadModule } from './lib/modules';
import { $, Application, history, MnObject, Region, type AnyCollection, type ModelClass } from './lib/mvc';
import { modelRegistry } from './lib/mvc/registry';
import { readAddressPath } from './lib/navigation/address-path';
import type { RoutingDefinitionGraph } from './lib/navigation/definitions';
import { askAhead } from './lib/navigation/fetching';
import { followScrolling } from './lib/navigation/scrolling';
import { isScreenFromBreakpoint } from './lib/screen';
import { readJson } from './lib/start/read-json';
import { loadApplicationStyles } from './lib/start/styles';
import { askForTexts, loadApplicationTexts, startTexts } from './lib/start/texts';
import { mainChannel, ventChannel } from './message-channels';
import type StateHandler from './states';
import Platform from './ui/zelk/plugins/Platform';
import { addPathName, addQuery, getFrameId, getProxyRestUrl, getQivRestUrl } from './lib/helpers-urls';

type CollectionClass = new (...args: never[]) => AnyCollection;

/** The server's configuration, in sections that are read by dotted path. */
export type QivConfig = Record<string, unknown>;

const loadStateHandler = lazy(() => import('./states'));
const loadPopups = lazy(() => import('./corvex/helpers/actions/popups'));

const NOTIFICATION_CHECK_INTERVAL = 20_000;

/** The one application object: the registries, the server's configuration, the state of the page and its start. */
class KorvaneApplication extends Application {
  declare readonly Models: Record<string, ModelClass>;
  declare readonly Collections: Record<string, CollectionClass>;
  /** Notifications about the page itself. */
  declare readonly eventAggregator: MnObject;
  declare qivConfig: QivConfig;
  /** All shared state by name; its module sets it. */
  declare $store: StateContainer;
  /** Knows where the user is; an application without states has none. */
  declare stateHandler?: StateHandler;
  declare isStarted: boolean;
  declare isInEditMode: boolean;
  declare private readonly loadedSubModules: Map<string, Promise<void>>;
  declare private pageRegion?: Region;
  declare private inClassicPage: boolean;
  declare private externalDocuments: boolean;
  declare private embeddedAppServerId?: string;
  declare private lastNotifCheck: number;
  /** The request for it, while that is under way. */
  declare private configuration?: Promise<QivConfig>;

  preinitialize() {
    Object.assign(this, {
      Models: {},
      Collections: {},
      eventAggregator: new MnObject(),
      qivConfig: {},
      isStarted: false,
      isInEditMode: false,
      loadedSubModules: new Map(),
      inClassicPage: false,
      externalDocuments: false,
      lastNotifCheck: 0,
    });
  }

  initialize() {
    this.eventAggregator.on('domchange:title', (title: string) => (document.title = title));
  }

  // Registries

  /** Makes model classes known by name: to relations, and to the factory by their type. */
  setModels(models: Record<string, ModelClass>): void {
    Object.assign(this.Models, models);
    modelRegistry.register(models);
  }

  setCollections(collections: Record<string, CollectionClass>): void {
    Object.assign(this.Collections, collections);
  }

  // The page and its surroundings

  /** Where the application's main layout shows. */
  getRegion(): Region {
    this.pageRegion ??= new Region({
      el: document.getElementById('app') ?? document.body.appendChild(document.createElement('div')),
    });
    return this.pageRegion;
  }

  isInKORVANEContext(): boolean {
    return this.inClassicPage;
  }

  setKORVANEContext(inClassicPage: boolean): void {
    this.inClassicPage = inClassicPage;
  }

  /** Whether a classic page shows the application in a frame. */
  isEmbeddedApp(): boolean {
    return this.getEmbeddedAppId() !== '';
  }

  /** The id of that frame. */
  getEmbeddedAppId(): string {
    return getFrameId();
  }

  getEmbeddedAppServerId(): string | undefined {
    return this.embeddedAppServerId;
  }

  setEmbeddedAppServerId(serverId: string): void {
    this.embeddedAppServerId = serverId;
  }

  /** Whether the window is as narrow as a phone's. */
  isMobileSize(): boolean {
    return !isScreenFromBreakpoint('sm');
  }

  isMobile(): boolean {
    return Platform.is.mobile === true;
  }

  inDebugMode(): boolean {
    return localStorage.getItem('debug') === '1';
  }

  toggleEditMode(isInEditMode: boolean): void {
    this.isInEditMode = isInEditMode;
    $('.js-editmode-element').toggleClass('hidden', !isInEditMode);
    $('.js-editmode-element-hide').toggleClass('hidden', isInEditMode);
  }

  /** Whether a check for notifications may run now: they come from everywhere, and one every 20 seconds is enough. */
  canCheckNotifications(): boolean {
    const now = Date.now();
    if (now - this.lastNotifCheck < NOTIFICATION_CHECK_INTERVAL) return false;
    this.lastNotifCheck = now;
    return true;
  }

  // Search

  getMetasearchDefaultType(): string {
    const settings = this.qivConfig.metasearch as { defaultType?: string } | undefined;
    return settings?.defaultType ?? Consts.TYPE_CAPITALIZED_DOCUMENT;
  }

  /** Whether lists of indexed documents show those of other platforms. */
  useExternalDocuments(): boolean {
    return this.externalDocuments;
  }

  setExternalDocuments(external: boolean): void {
    this.externalDocuments = external;
  }

  /** Goes back to the last search, with its filters. */
  restorePreviousSearchContext(): void {
    const type: TypeName = Consts.TYPE_META_SEARCH;
    const search = mainChannel.request('states:getRoutePathHistory').findLast((entry) => entry.type === type);
    ventChannel.trigger(Events.STATES_NAVIGATE, { route: [type], cfg: search?.cfg });
  }

  // Start

  /** Fetches the server's configuration, or the one part of it that is fetched apart. */
  loadQivConfig(part?: 'ArchiveQuery', index?: number): Promise<QivConfig> {
    const root = getQivRestUrl('/config');
    if (part) return this.fetchConfig(root, part, index);
    // All who need it share one answer; a failed request can be tried again.
    if (!this.configuration) {
      this.configuration = this.fetchConfig(root);
      this.configuration.catch(() => (this.configuration = undefined));
    }
    return this.configuration;
  }

  /** The configuration of the server that a source catalogue works on. */
  loadDistantQivConfig(part?: 'ArchiveQuery', index?: number): Promise<QivConfig> {
    return this.fetchConfig(addPathName(getProxyRestUrl(), 'config'), part, index);
  }

  private fetchConfig(root: string, part?: 'ArchiveQuery', index?: number): Promise<QivConfig> {
    const url = part === 'ArchiveQuery' ? addPathName(root, 'archive-query') : root;
    return readJson(addQuery(addQuery(url, index === undefined ? '' : `idx=${index}`), useCacheVersion()));
  }

  /** Loads another application into the page. The states stay those of the running one. */
  loadSubModuleApp(appName = APP_NAME, loadI18n = true, _loadStates = true, loadCss = true): Promise<void> {
    let loading = this.loadedSubModules.get(appName);
    if (!loading) {
      if (loadCss) loadApplicationStyles(appName);
      const steps = [loadModule(`fenwold/${appName}/main`)];
      if (loadI18n) steps.push(loadApplicationTexts(appName));
      loading = Promise.all(steps).then(() => {});
      loading.catch(() => this.loadedSubModules.delete(appName));
      this.loadedSubModules.set(appName, loading);
    }
    return loading;
  }

  private askForUser() {
    // There is no page yet on which an alert could show: the start itself fails.
    return mainChannel.request('store:user:getCurrent', {
      error: (_user, _response, event) => event.preventDefault(),
    });
  }

  private async loadI18n(): Promise<void> {
    const user = await this.askForUser();
    await startTexts(user.get('lang'));
    await loadApplicationTexts(APP_NAME);
  }

  private startStates(Handler: typeof StateHandler, states: RoutingDefinitionGraph | undefined): void {
    if (states && Object.keys(states).length > 0) {
      this.stateHandler ??= new Handler(states);
    }
  }

  /** Whether the running application navigates between states. */
  withStates(): boolean {
    return this.stateHandler !== undefined;
  }

  /** Brings the application to the point where it can start. */
  async initAll(): Promise<void> {
    const configuration = this.loadQivConfig();
    const application = this.loadSubModuleApp(APP_NAME, false, false);
    const firstStage = Promise.all([configuration, application]);
    // The second stage takes these answers under way.
    void this.askForUser();
    const states = Promise.all([
      loadStateHandler(),
      loadModule<RoutingDefinitionGraph | undefined>(`fenwold/${APP_NAME}/state_definition`),
    ]);
    // The first screen's code and data travel with the configuration and the texts.
    Promise.all([states, application])
      .then(([[, graph = {}]]) =>
        askAhead(graph, readAddressPath(location.hash.slice(1).split('?')[0]!, graph) ?? {}),
      )
      .catch(() => {});
    askForTexts();

    const notice = consumeNotice();
    mainChannel.request('controller:initBrowserInformation');
    [this.qivConfig] = await firstStage;
    await Promise.all([this.loadI18n(), states.then((loaded) => this.startStates(...loaded))]);
    if (!notice) return;
    const display = () => void displayNotice(notice).catch(console.error);
    // The portal draws its first page over everything.
    if (APP_NAME === Consts.APP_BRIGHTFOLD) ventChannel.once(Events.STATES_UPDATE_AFTER_NAVIGATE, display);
    else setTimeout(display);
  }

  /** Follows the address from now on. */
  doStart(): void {
    if (!this.inClassicPage) followScrolling();
    history.start();
    this.isStarted = true;
    window.dispatchEvent(new Event('frontEndLoaded'));
    const { SSOUser, isNewUser } = (this.qivConfig.global ?? {}) as {
      SSOUser?: boolean;
      isNewUser?: boolean;
    };
    if (SSOUser && isNewUser) {
      loadPopups()
        .then((actions) => actions.displayNewSSOUserProfile())
        .catch(console.error);
    }
    mainChannel.on('application:toggleEditMode', this.toggleEditMode, this);
  }
}

export const App = new KorvaneApplication();
window.App = App;

export default App;

declare module './message-channels' {
  interface MainNotifications {
    'application:toggleEditMode'(isInEditMode: boolean): void;
  }
}
