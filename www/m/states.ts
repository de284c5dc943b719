import App from './app';
import { Consts, type TypeName } from './consts';
import type Dashboard from './corvex/models/dashboard.model';
import { Events } from './events';
import { getConfig, saveUserPref } from './lib/helpers/helpers';
import { isDeleted, MnObject, Model, noteChange } from './lib/mvc';
import { address, leaveForGood } from './lib/navigation/address';
import { RouteContext, type ContextEntry } from './lib/navigation/context';
import type { RoutingDefinitionGraph } from './lib/navigation/definitions';
import { getFailure, isMissing, NoAnswerError, reportFailure } from './lib/navigation/failures';
import { StateRequestError } from './lib/navigation/fetching';
import { RoutingGraph } from './lib/navigation/graph';
import { getNavbarLabel, getNavbarSubLabel, getPageTitle } from './lib/navigation/labels';
import { Navigator, type IsWanted } from './lib/navigation/navigator';
import type { RouteNode } from './lib/navigation/route-path';
import type {
  DisplayModes,
  NavigationRequest,
  StartParameters,
  StateRequest,
} from './lib/navigation/requests';
import { noteLeaving } from './lib/navigation/leaving';
import { returnToPlace, saveScrolling, scrollToPlace, takeReturnPlace } from './lib/navigation/scrolling';
import { runStateAction } from './lib/navigation/run-state-action';
import { leavePlace, returnToEntryBefore } from './lib/navigation/steps';
import { StateViews, type ShowOptions } from './lib/navigation/state-views';
import { tellOldLink } from './lib/shell/errors';
import { mainChannel, ventChannel } from './message-channels';

const EDITORS = new Set<TypeName | undefined>([
  Consts.TYPE_DASHBOARD_EDIT,
  Consts.TYPE_COMPANY_EDIT,
  Consts.TYPE_NEWSLETTER_EDIT,
]);

/** One navigation. A newer one takes its place: what then still arrives for the older one changes nothing. */
interface Run extends ShowOptions {
  /** The state that was asked for. */
  target: TypeName | undefined;
  /** Where the page was scrolled when the user left the state, if he comes back to it. */
  returnsTo?: number;
  /** No alert shows until it has ended. */
  isSilent?: boolean;
  /** The page goes there by itself. */
  goesOn?: boolean;
  /** For a way back: goes further, when others have deleted what it leads to. */
  passOver?(): void;
}

/** In a classic page, the portal's pages lie over its panes, which keep what they hold. */
const confirmLeaving = () =>
  mainChannel.request('states:confirmLeaving', App.isInKORVANEContext() ? 'view' : 'page');

const hasDeletedPart = ({ ids = {} }: NavigationRequest) =>
  Object.entries(ids ?? {}).some(([type, id]) => isDeleted(type, id));

/** The browser's "back" has led to what isn't there any more. */
function goFurtherBack(): void {
  if (address.isFirst()) ventChannel.trigger(Events.GO_HOME);
  else window.history.back();
}

/** Turns every request to navigate into states with data and views, and knows where the user is. */
export default class StateHandler {
  /** Whether the navigation that is running wants no alerts. */
  silentError = false;
  /** Whether the user is on his way to another page. */
  isNavigating = false;
  private modes: DisplayModes = {};
  private run: Run | undefined;
  /** Whether the user was told that what he goes back to has gone, and hasn't arrived anywhere yet. */
  private isPassingOver = false;
  /** What others have deleted, and he has been told of. */
  private readonly missed = new Set<string>();
  private readonly graph: RoutingGraph;
  private readonly context = new RouteContext();
  private readonly navigator: Navigator;
  private readonly views = new StateViews();
  /** The state that the page was last named after. */
  private announced: RouteNode | undefined;
  /** Hears the models of the current path. */
  private readonly listener = new MnObject();

  constructor(states: RoutingDefinitionGraph) {
    this.graph = new RoutingGraph(states);
    this.navigator = new Navigator(this.graph, this.context);
    this.answerRequests();
    mainChannel.on('states:resetRoutePathHistory', () =>
      this.context.restore({ ...this.context, history: [] }),
    );
    mainChannel.on('states:leave', this.leave, this);
    ventChannel.on(Events.STATES_INIT, this.initAppStates, this);
    ventChannel.on(Events.STATES_NAVIGATE, this.stateNavigate, this);
    ventChannel.on(Events.STATES_REPLACE, this.stateReplace, this);
    ventChannel.on(Events.STATES_GO_BACK, this.goBackToPreviousStates, this);
    ventChannel.on(Events.STATES_TRIGGER_STATE_ACTION, (request) => {
      runStateAction(request, this.views.currentStateViews);
      ventChannel.trigger(Events.STATES_AFTER_STATE_ACTION);
    });
  }

  private answerRequests(): void {
    const { context, graph, navigator, views } = this;
    mainChannel
      .reply('states:setNavigationStates', async (request) => {
        await navigator.navigate(request, () => true);
        return context.entries;
      })
      .reply('states:replaceCurrentState', async (route, ids, cfg) => {
        await navigator.replaceCurrentState({ route, ids, cfg }, () => true);
        return context.entries;
      })
      .reply('states:fetchDataFromType', (options) => navigator.fetchDataFromType(options))
      .reply('states:getPathTo', (request) => navigator.getPathTo(request))
      .reply('states:getCurrentContext', () => context.current)
      .reply('states:getRoutePathContext', () => context.entries)
      .reply('states:getContextFromType', (type) => context.find(type))
      .reply('states:isInContextOf', (type) => context.find(type) !== undefined)
      .reply('states:getRoutePathHistory', () => context.history)
      .reply(
        'states:isNavigatingThroughHistory',
        () => this.isNavigating && this.run?.returnsTo !== undefined,
      )
      .reply('states:getHomeState', () => graph.getHomeState())
      .reply('states:getRoutingDefinitionGraph', () => graph.definitions)
      .reply('states:getPageTitleFromContext', () => getPageTitle(context.current))
      .reply('states:getNavbarLabel', () => getNavbarLabel(context.current))
      .reply('states:getNavbarSubLabel', () => getNavbarSubLabel(context.entries))
      .reply('states:getCurrentModule', () => views.currentModule)
      .reply('states:isInPrintMode', () => this.modes.printMode === true)
      .reply('states:isInPdfExportMode', () => this.modes.pdfExportMode === true)
      .reply('states:isInIframeMode', () => this.modes.iframeMode === true)
      .reply('states:isInPopupMode', () => this.modes.popupMode === true);
  }

  // Start

  private initAppStates(parameters: StartParameters): void {
    const { adminMode, printMode, pdfExportMode, iframeMode, popupMode } = parameters;
    this.modes = { adminMode, printMode, pdfExportMode, iframeMode, popupMode };
    this.views.forgetPage();
    document.documentElement.classList.toggle('page-print-A4', printMode === true);
    for (const element of document.querySelectorAll('.home-layout-inner')) {
      element.classList.toggle('element-print-static', printMode === true);
    }
    ventChannel.trigger(Events.APP_START_MAIN_LAYOUT, parameters);
  }

  private leave(): void {
    this.run = undefined;
    this.silentError = false;
    if (this.isNavigating) this.release();
    this.listener.stopListening();
    this.views.forgetPage();
    this.announced = undefined;
    this.context.restore({ entries: [], history: [] });
    mainChannel.trigger('controller:setPageTitle');
  }

  // Navigation

  private async stateNavigate(request: NavigationRequest, replayed?: ContextEntry): Promise<void> {
    // The address has changed already: the page follows it, wherever it was going.
    const isFromAddress = address.takeChange();
    const goesOn = address.takeGoingOn() && !isFromAddress;
    const question = isFromAddress ? leavePlace() : confirmLeaving();
    if (question && !(await question)) {
      // The address may name the place that he didn't go to.
      if (isFromAddress) address.stay();
      mainChannel.trigger('controller:updateUrl');
      return;
    }
    // Nobody wants to hear that what he has deleted himself can't be found.
    const isBack = isFromAddress && address.isBehind();
    if (isBack && hasDeletedPart(request)) return goFurtherBack();
    if (isFromAddress && address.isAhead() && hasDeletedPart(request)) {
      if (address.isLast()) leaveForGood(() => mainChannel.trigger('controller:updateUrl'));
      else window.history.forward();
      return;
    }
    if (this.isNavigating && !request.forceNavigation && !isFromAddress) return;
    this.isNavigating = true;
    this.noteLeaving(request);
    ventChannel.trigger(Events.SHOW_LOADER);
    const run = {
      target: request.route.at(-1),
      isSilent: request.silentError,
      goesOn,
      force: request.forceNavigation,
      componentContext: request.componentContext,
      returnsTo: request.returnsTo ?? replayed?.scrollTop ?? takeReturnPlace(),
      passOver: replayed ? this.passOver(goesOn, replayed) : isBack ? goFurtherBack : undefined,
    };
    await this.perform(run, (isWanted) => {
      if (replayed) return this.navigator.replay(replayed, isWanted);
      return this.navigator.navigate(isFromAddress ? { ...request, absolute: true } : request, isWanted);
    });
  }

  private async stateReplace(request: StateRequest): Promise<void> {
    const goesOn = address.takeGoingOn();
    const question = confirmLeaving();
    if (question && !(await question)) return;
    this.noteLeaving(request);
    const passOver = goesOn ? this.passOver(goesOn) : undefined;
    await this.perform({ target: request.route.at(-1), goesOn, passOver }, (isWanted) =>
      this.navigator.replaceCurrentState(request, isWanted),
    );
  }

  /** A page that is read again, or a search with another filter, is no other place. */
  private noteLeaving({ route, ids }: StateRequest): void {
    const { current } = this.context;
    const type = route.at(-1)!;
    const isSame =
      current?.type === type && String(current.node.entityId ?? '') === String(ids?.[type] ?? '');
    if (current && !isSame) noteLeaving();
  }

  /** The way to what stands before a state of the path, which is the current one unless it is given. */
  private passOver(goesOn: boolean, entry = this.context.current) {
    return () => {
      const before = this.context.entries.indexOf(entry!) - 1;
      if (before < 0 && App.isInKORVANEContext()) ventChannel.trigger(Events.STATES_GO_BACK_TO_KORVANE);
      else {
        if (goesOn) address.goOn();
        void this.goBackToPreviousStates(before);
      }
    };
  }

  private async goBackToPreviousStates(index?: number | false): Promise<void> {
    const { entries } = this.context;
    const given = Number.parseInt(String(index), 10);
    let target = Number.isNaN(given) ? entries.length - 2 : given;
    while (entries[target]?.node.nodeDefinition.state.ghostState) target--;
    const entry = entries[target];
    // On a phone, what a search found stands alone: leaving it for good leads to the search, not home.
    const isAtTop = !entry || entry.type === this.graph.getHomeState();
    if (isAtTop && address.before() !== undefined && address.takeGoingOn()) {
      returnToEntryBefore();
      return;
    }
    if (!entry) {
      ventChannel.trigger(Events.GO_HOME);
      return;
    }
    await this.stateNavigate({ route: [entry.type], cfg: entry.cfg, forceNavigation: true }, entry);
  }

  /** Runs a navigation. Whatever happens, it ends: the loader goes, and the next click counts. */
  private async perform(run: Run, reach: (isWanted: IsWanted) => Promise<void>): Promise<void> {
    this.run = run;
    this.silentError = run.isSilent === true;
    // Others may have deleted it while he was at work on it.
    if (EDITORS.has(this.context.current?.type)) noteChange();
    const isWanted = () => this.run === run;
    await this.reachAndShow(run, reach, isWanted);
    if (isWanted() || !this.run) this.silentError = false;
  }

  private async reachAndShow(
    run: Run,
    reach: (isWanted: IsWanted) => Promise<void>,
    isWanted: IsWanted,
  ): Promise<void> {
    const { entries, history } = this.context;

    const failure = await getFailure(reach(isWanted));
    if (!isWanted()) return;
    const isReached = this.context.entries !== entries;
    if (run.passOver && isMissing(failure)) {
      this.release();
      if (!this.isPassingOver && !this.missed.has(failure.subject)) tellOldLink();
      this.isPassingOver = true;
      this.missed.add(failure.subject);
      run.passOver();
      return;
    }
    if (failure) this.endFailed(run, failure);
    else if (!isReached) this.release();
    // What was reached before a failure is shown, so that the page is where the context says.
    if (!isWanted() || !isReached) return;

    saveScrolling();
    const problem = await getFailure(this.views.show(this.context.entries, run, isWanted));
    if (!isWanted()) return;
    if (problem) {
      this.context.restore({ entries, history });
      this.endFailed(run, problem);
    } else {
      this.end(run);
    }
  }

  private release(): void {
    this.isNavigating = false;
    ventChannel.trigger(Events.HIDE_LOADER);
  }

  private end({ returnsTo = 0, goesOn }: Run): void {
    this.release();
    this.isPassingOver = false;
    if (goesOn) address.goOn();
    mainChannel.trigger('controller:updateUrl');
    mainChannel.trigger('controller:setPageTitle', getPageTitle(this.context.current));
    if (returnsTo) returnToPlace(returnsTo);
    else scrollToPlace(0);
    // Whoever comes back to a page is told by it, also when the page was never scrolled.
    saveScrolling(returnsTo);
    const { adminMode = false, printMode = false, iframeMode = false, popupMode = false } = this.modes;
    const current = this.context.current!;
    this.announced = current.node;
    ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, {
      type: current.type,
      currentContext: current,
      adminMode,
      printMode,
      iframeMode,
      popupMode,
    });
    this.followNames();
    this.updateNavigationUserPref().catch(console.warn);
  }

  /** The title, the bar and the breadcrumb follow what they are named after. */
  private followNames(): void {
    const { context, listener } = this;
    const readNames = () =>
      JSON.stringify([
        getPageTitle(context.current),
        getNavbarLabel(context.current),
        context.entries.map(({ label }) => label),
      ]);
    let names = readNames();
    const update = () => {
      if (this.isNavigating || names === readNames()) return;
      names = readNames();
      mainChannel.trigger('controller:setPageTitle', getPageTitle(context.current));
      ventChannel.trigger(Events.STATES_AFTER_STATE_ACTION);
    };
    listener.stopListening();
    for (const { data } of context.entries) {
      if (data instanceof Model)
        listener.listenTo(data, { change: update, destroy: () => context.forget(data) });
    }
  }

  private endFailed(run: Run, failure: unknown): void {
    // What it still waits for comes too late.
    if (failure instanceof NoAnswerError) this.run = undefined;
    const shown = this.context.current?.node;
    // This navigation had taken over before the last one could end, and now the page stays with that one.
    if (shown && shown !== this.announced && this.views.isShown(shown)) this.end({ target: shown.type });
    else {
      this.release();
      if (shown) mainChannel.trigger('controller:updateUrl');
    }
    mainChannel.trigger(
      'states:failed',
      failure instanceof StateRequestError ? failure.response?.status : undefined,
    );
    reportFailure(failure, run.target === this.graph.getHomeState());
  }

  /** The portal opens the user's own dashboard again that he saw last. */
  private async updateNavigationUserPref(): Promise<void> {
    const { type, data } = this.context.current!;
    if (type !== Consts.TYPE_DASHBOARD) return;
    const dashboard = data as Dashboard;
    if (getConfig('global.myLastDashboard') === dashboard.id) return;
    const user = await mainChannel.request('store:user:getCurrent');
    if (dashboard.isAnOwner(user.id!)) saveUserPref('myLastDashboard', dashboard.id);
  }
}

declare module './message-channels' {
  interface MainNotifications {
    /** A classic page has taken the layout away: the user is in no state, and what is under way is dropped. */
    'states:leave'(): void;
    /** A navigation has ended without its page; with the status of the request, if that was why. */
    'states:failed'(status?: number): void;
  }
}
