import { dialogManager } from '@classic/dialogs/dialog-manager';
import { ClassicEvents } from '@classic/shell/events';
import { notePage, showPagesBy } from '@classic/shell/history';
import { hub } from '@classic/shell/hub';
import { htmlLabel, localization } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { showFailure, showWaiting } from '@classic/shell/markup/waiting';
import { toNode, type NodeOrSelector } from '@classic/shell/nodes';
import { ownerOf, Owner, removeNode } from '@classic/shell/owner';
import { inVelquorContext } from '@classic/shell/page-state';
import { settings } from '@classic/shell/settings';
import App from '@/app';
import { Consts } from '@/consts';
import { step, whenChangesEnd } from '@/corvex/stores/store';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { Model } from '@/lib/mvc';
import { address } from '@/lib/navigation/address';
import type { ContextEntry } from '@/lib/navigation/context';
import type { StateConfig } from '@/lib/navigation/definitions';
import type { StateIds } from '@/lib/navigation/graph';
import { leaveView, noteLeaving } from '@/lib/navigation/leaving';
import type { NavigationRequest } from '@/lib/navigation/requests';
import { getScrollTop, returnToPlace, scrollToAnchor, setScrollingArea } from '@/lib/navigation/scrolling';
import { isOutOfSight } from '@/lib/screen';
import { korvaneChannel, mainChannel, ventChannel } from '@/message-channels';
import InputGuard from '@/ui/core/input-guard';
import { lastPressed } from '@/ui/core/last-press';
import { noteSurroundings, returnFocusTo } from '@/ui/core/returning-focus';
import { whenStarted } from './front-end';
import { band } from './place';

declare module '@/message-channels' {
  interface KorvaneNotifications {
    /** A page of the portal shows in the place of the panes. */
    'panes:covered'(): void;
    /** The user has left it by its way back: the panes show again as they were. */
    'panes:uncovered'(): void;
    /** What he had changed there before he left it has been saved only now. */
    'panes:outdated'(): void;
  }
}

export interface StateViewOptions {
  /** The name of a member of `Consts`, such as "TYPE_ENTITY". */
  type?: keyof typeof Consts & `TYPE_${string}`;
  ids?: StateIds;
  cfg?: StateConfig;
  absolute?: boolean;
  app?: string;
  /** Shows the state inside this element, not in the place of the panes. */
  target?: NodeOrSelector | null;
  /** The name of a first link in the breadcrumb, which leads back to the classic page. */
  breadcrumbBackLabel?: string | false;
}

type Surroundings = Pick<StateViewOptions, 'app' | 'target' | 'breadcrumbBackLabel'>;

const BREADCRUMB = 'sub-app-breadcrumb';
const LAYOUT = 'sub-app-inner-layout';

let current: StateView | undefined;

/** What leads to the state that is shown, through the states above it. */
function requestOfPath(): NavigationRequest {
  const entries = mainChannel.request('states:getRoutePathContext');
  const ids: StateIds = {};
  for (const { type, data, cfg } of entries) {
    const id = data instanceof Model ? data.id : cfg.id;
    if (id) ids[type] = id;
  }
  return { route: entries.map(({ type }) => type), ids, cfg: entries.at(-1)?.cfg, absolute: true };
}

interface PageName {
  request: NavigationRequest;
  surroundings: Surroundings;
}

/** What is left of a page's request when the browser keeps it, which takes neither models nor functions. */
function nameOfPage({ route, ids, cfg }: NavigationRequest, surroundings: Surroundings): PageName {
  const plain = Object.entries(cfg ?? {}).filter(([, value]) => !(value instanceof Object));
  const filters: object | undefined = cfg?.filters && JSON.parse(JSON.stringify(cfg.filters));
  const kept = { ...Object.fromEntries(plain), ...(filters && { filters }) };
  const request = { route, ids, cfg: kept, absolute: true, returnsTo: 0 };
  const { app, breadcrumbBackLabel } = surroundings;
  return { request, surroundings: { app, breadcrumbBackLabel } };
}

/** The portal's breadcrumb and layout inside a classic page. There is one at a time. */
class StateView {
  readonly node = createNode(
    html`<div id="sub-app" class="state-view">
      <div id="${BREADCRUMB}" class="js-classic-breadcrumb"></div>
      <div class="state-view__notice"></div>
      <div id="${LAYOUT}" class="col"></div>
    </div>`,
  );
  readonly owner = ownerOf(this.node);
  private readonly notice = this.node.querySelector('.state-view__notice')!;
  private entry?: ContextEntry;
  private showAgain?: () => void;
  /** The first one counts twice: when it is asked for, and when it arrives. */
  private pagesSeen = 0;
  private place = '';

  constructor(private readonly surroundings: Surroundings) {
    const { node, owner } = this;
    const target = toNode(surroundings.target);
    const findOpener = noteSurroundings(document.activeElement as HTMLElement | null);
    if (target) showFragment(target, node);
    else {
      Object.assign(node, { role: 'main', tabIndex: 0 });
      // Over a full screen too, to which the way back then leads.
      band().after(node);
      korvaneChannel.trigger('panes:covered');
    }
    const scrolling = target ?? node;
    scrolling.classList.add('scrollable');
    setScrollingArea(scrolling);
    korvaneChannel.on(Events.VIEW_CANCEL, () => owner.end(), this);
    ventChannel.on(
      Events.STATES_GO_BACK_TO_KORVANE,
      () =>
        leaveView(() => {
          owner.end();
          if (target) return;
          notePage();
          noteLeaving();
          korvaneChannel.trigger('panes:uncovered');
        }),
      this,
    );
    ventChannel.on(Events.STATES_GO_TO_ANCHOR, (anchor) => scrollToAnchor(anchor), this);
    ventChannel.on(Events.STATES_GO_TO_FIRST_ANCHOR, () => scrollToAnchor('[id^="section-"]'), this);
    ventChannel.on(
      Events.STATES_UPDATE_AFTER_NAVIGATE,
      ({ currentContext }) => this.notePage(requestOfPath(), currentContext),
      this,
    );
    owner.onEnd(() => {
      if (this.entry) this.entry.scrollTop = getScrollTop();
      for (const channel of [korvaneChannel, ventChannel]) channel.off(null, null, this);
      scrolling.classList.remove('scrollable');
      setScrollingArea();
      removeNode(node);
      // The keyboard goes on in the panes below, where the user left them.
      if (document.activeElement === document.body) returnFocusTo(findOpener(), { preventScroll: true });
      current = undefined;
      mainChannel.trigger('states:leave');
      if (!target) void whenChangesEnd()?.then(() => korvaneChannel.trigger('panes:outdated'));
    });
  }

  async open(request: NavigationRequest): Promise<void> {
    this.notePage(request);
    // Where it leads on to another page, the navigation itself says so, before that arrives.
    if (!this.surroundings.target) noteLeaving();
    const retry = () => showState(request, this.surroundings);
    showWaiting(this.notice);
    try {
      await this.prepare();
      // Groups are known by their sections only.
      if (request.route.includes(Consts.TYPE_GROUP))
        await step((asked) => mainChannel.request('store:section:getCollection', asked));
    } catch (error) {
      if (this.owner.hasEnded) return;
      console.error(error);
      return showFailure(this.notice, htmlLabel('bridge_failed'), retry);
    }
    if (!this.owner.hasEnded) this.navigate(request, retry);
  }

  /** Ends it, and answers how to show its page again. One in a dialog belongs to no context, and stays. */
  putAside(): (() => void) | undefined {
    if (this.node.closest('.dialogQIV')) return undefined;
    this.owner.end();
    return this.showAgain;
  }

  /** The browser's "back" comes back to each page, unless it shows inside another one. */
  private notePage(request: NavigationRequest, entry?: ContextEntry): void {
    const { surroundings, pagesSeen, place } = this;
    const { route, ids, cfg } = request;
    this.entry = entry;
    this.place = JSON.stringify([route, ids, cfg?.filters]);
    // A page that is read again, such as the sections after one was moved, is no step.
    const isReadAgain = cfg?.useCache === false && this.place === place;
    // Neither is an editor that is done with, or a topic that was deleted.
    const takesPlace = entry !== undefined && address.takeGoingOn();
    this.showAgain = () =>
      showState(entry ? { ...request, returnsTo: entry.scrollTop ?? 0 } : request, surroundings);
    if (!surroundings.target)
      notePage(
        this.showAgain,
        nameOfPage(request, surroundings),
        pagesSeen === 1 || isReadAgain || takesPlace,
      );
    this.pagesSeen++;
  }

  private async prepare(): Promise<void> {
    const { app = Consts.APP_BRIGHTFOLD, breadcrumbBackLabel } = this.surroundings;
    await whenStarted();
    this.owner.signal.throwIfAborted();
    await Promise.all([
      App.loadSubModuleApp(app, true, true, false),
      this.showPart(BREADCRUMB, Consts.APP_KORVANE, 'breadcrumb', 'breadcrumb', {
        goBackButtonLabel: breadcrumbBackLabel || false,
      }),
      this.showPart(LAYOUT, Consts.APP_BRIGHTFOLD, 'main-layout', 'inner-layout'),
    ]);
  }

  private async showPart(
    regionId: string,
    module: string,
    component: string,
    view: string,
    viewOptions = {},
  ) {
    const el = this.node.querySelector<HTMLElement>(`#${regionId}`)!;
    const options = { regionId, el, module, component, view, viewOptions };
    const shown = await korvaneChannel.request('controller:showViewInKORVANE', options);
    this.owner.onEnd(() => shown.destroy());
  }

  /** The first page says in its own place why it doesn't show: behind an alert there would be nothing. */
  private navigate(request: NavigationRequest, retry: () => void): void {
    const arrival = new Owner(this.owner.signal);
    const arrive = () => {
      arrival.end();
      this.notice.replaceChildren();
      // The notice took room.
      if (request.returnsTo) returnToPlace(request.returnsTo);
      mainChannel.trigger('states:resetRoutePathHistory');
      if (document.activeElement === document.body) this.node.focus({ preventScroll: true });
    };
    const fail = (status?: number) => {
      if (status === 403) showFailure(this.notice, htmlLabel('bridge_refused'));
      else if (status === 404) showFailure(this.notice, htmlLabel('bridge_missing'));
      else showFailure(this.notice, htmlLabel('bridge_failed'), retry);
    };
    ventChannel.on(Events.STATES_UPDATE_AFTER_NAVIGATE, arrive, arrival);
    mainChannel.on('states:failed', fail, arrival);
    arrival.onEnd(() => {
      for (const channel of [mainChannel, ventChannel]) channel.off(null, null, arrival);
    });
    ventChannel.trigger(Events.STATES_NAVIGATE, { ...request, forceNavigation: true, silentError: true });
  }
}

function showState(request: NavigationRequest, surroundings: Surroundings): void {
  current?.owner.end();
  current = new StateView(surroundings);
  void current.open(request);
}

/** Not every browser gives the focus to what is pressed. A menu gives it back to what it belongs to. */
function actingPlace(): Element | null {
  const pressed = lastPressed();
  return pressed?.isConnected && !pressed.closest('[role="menu"]') ? pressed : document.activeElement;
}

/** Over the panes, a page would lie under the dialog that led to it. */
function leaveOpener(target: Surroundings['target'], go: () => void): void {
  const node = !target && actingPlace()?.closest<HTMLElement>('.dialogQIV');
  const dialog = node && dialogManager.findDialogAncestor(node);
  // One that must be answered, such as the terms, has led to nothing: it has come by itself.
  if (!dialog || !dialog.isClosable) return go();
  void InputGuard.leave(node, () => {
    dialog.destroy();
    go();
  });
}

/** Shows a page of the portal, until the user goes back or turns to another classic page. */
export function createStateView({
  type,
  ids = {},
  cfg = {},
  absolute = false,
  ...surroundings
}: StateViewOptions) {
  if (!type) return;
  const request = { route: [Consts[type]], ids, cfg, absolute };
  if (inVelquorContext()) ventChannel.trigger(Events.STATES_NAVIGATE, { ...request, forceNavigation: true });
  else
    leaveOpener(surroundings.target, () => {
      const show = () => showState(request, surroundings);
      // It takes the place of the one before, with what the user has written there.
      if (current) void InputGuard.leave(current.node, show);
      else show();
    });
}

/** True puts the place of the portal's pages over the panes; false takes it away with what it shows. */
export function toggleStateView(isShown = false): void {
  if (!isShown) current?.owner.end();
  else if (!inVelquorContext()) current ??= new StateView({});
}

/** Each context keeps the page of the portal that it showed, although only one of them is alive. */
export function followContexts(): void {
  showPagesBy((page) => {
    const { request, surroundings } = page as PageName;
    showState(request, surroundings);
  });
  const aside = new Map<string, (() => void) | undefined>();
  hub.listen(ClassicEvents.ON_CONTEXT_CHANGED, (oldId, newId) => {
    aside.set(oldId, current?.putAside());
    const showAgain = aside.get(newId);
    // After the context's module has come back, with its own first page.
    if (showAgain) queueMicrotask(showAgain);
  });
}

/** A view that leads on to a page of the portal gets a place for that page, with a way back. */
export function followNavigation(): void {
  ventChannel.on(Events.STATES_NAVIGATE, (request) => {
    // One in a pane may lie under a full screen. What it shows first, it asks for itself, without an alert.
    if (current && (request.silentError || !isOutOfSight(current.node))) return;
    const breadcrumbBackLabel =
      localization.find(`${settings.publicCurrentModule}_module_name`) ?? localization.T('bridge_back');
    const show = () => {
      mainChannel.trigger('states:leave');
      showState(request, { breadcrumbBackLabel });
    };
    // Once the navigation has begun, which has no layout yet.
    leaveView(() => queueMicrotask(show));
  });
}
