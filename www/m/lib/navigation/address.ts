import App from '@/app';
import type { TypeName } from '@/consts';
import { Events } from '@/events';
import { history, type Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { addStep, getPlaceInHistory, noteStep, returnToEntryBefore } from './steps';

let written: string | undefined;
let isGoingOn = false;
let writtenDepth = 0;
let answered: string | undefined;

/** The `order` of the browser's current entry: nothing until `write` has given it one. */
const orderOfEntry = () => (window.history.state as { order?: number } | null)?.order;

const entryBefore = () => window.navigation?.entries()[(getPlaceInHistory() ?? 0) - 1];

/** Whether no entry of this document stands before this place. */
const isEntrance = () => !entryBefore()?.sameDocument;

// After a reload that came before `write`, the entry has no order. Those before it have none above the browser's own count.
let order = orderOfEntry() ?? (isEntrance() ? 0 : getPlaceInHistory()!);
/** The browser's own count of the entry that `write` wrote last. */
let writtenAt = getPlaceInHistory();
/** The order of the last entry: "forward" ends there. */
let lastOrder = order;

/** The address of the entry before this one, if `write` wrote both. The browser keeps it over a reload. */
const addressBefore = () => (window.history.state as { before?: string } | null)?.before;

/** Between two entries with the same address, the router hears nothing from the browser: it is told here. */
function answerHiddenStep({ state }: PopStateEvent): void {
  // An entry without a state is new: nobody has gone back or forward.
  if (!state || history.isBrowserAhead()) return;
  written = answered = undefined;
  history.loadUrl();
}

/** A state that opens under the same address gets an entry, too: "back" would leave the application otherwise. */
function addHiddenStep(): void {
  addStep({ order: ++order });
  window.addEventListener('popstate', answerHiddenStep);
}

/** The address bar: what the application wrote there, and what the user did since. */
export const address = {
  /**
   * Whether the user has changed the address himself: typed one, followed a link, gone back or forth. Only the first
   * navigation that asks is told so.
   */
  takeChange(): boolean {
    if (App.isInKORVANEContext()) return false;
    const isChanged = history.getKnownFragment() !== answered;
    answered = history.getKnownFragment();
    return isChanged;
  },

  /** Whether "back" has led to where the browser is now. */
  isBehind(): boolean {
    const reached = orderOfEntry();
    if (reached !== undefined) return reached < order;
    // An entry that the user left before its page had come has no order.
    return (getPlaceInHistory() ?? Infinity) < (writtenAt ?? 0);
  },

  /** Whether "forward" has led there. */
  isAhead: () => (orderOfEntry() ?? order) > order,

  /** The address to which "back" leads, if `write` wrote it. */
  before: addressBefore,

  /** Whether "back" would leave the application. */
  isFirst(): boolean {
    const reached = orderOfEntry();
    return reached === undefined ? isEntrance() : reached === 1;
  },

  isLast: () => orderOfEntry()! >= lastOrder,

  /**
   * The next navigation gets no entry of its own, but replaces the current one: the page goes on by itself, and "back"
   * mustn't lead to what it has left.
   */
  goOn(): void {
    isGoingOn = true;
  },

  /** Ends what `goOn` began, and answers whether it had. A navigation calls `goOn` again once its page is there. */
  takeGoingOn(): boolean {
    const isTaken = isGoingOn;
    isGoingOn = false;
    return isTaken;
  },

  /**
   * The user has changed the address, but stays with the page. `write` then adds the page behind the entry to which "back"
   * has led; an address that he typed is replaced.
   */
  stay(): void {
    if (!window.history.state) return;
    written = history.getKnownFragment();
    writtenDepth = 0;
  },

  /**
   * Writes the address of the page that shows; `depth` is the number of its states. If the user has changed the address
   * himself, the page takes over that entry of the browser's history. Otherwise it gets a new one.
   */
  write(url: string, depth: number): void {
    // The user has changed the address again: the navigation that follows writes it.
    if (history.isBrowserAhead()) return;
    // In a frame, the page around it adds the entries.
    const isStep = !isGoingOn && history.getKnownFragment() === written && !App.isEmbeddedApp();
    history.navigate(url, { replace: !isStep });
    const shown = history.getKnownFragment();
    if (isStep && depth > writtenDepth && shown === written) addHiddenStep();
    // If the entry before has the same address, "back" would show the page twice. `before` is missing after a link.
    const isBefore = shown === addressBefore() || entryBefore()?.url === window.location.href;
    const isReturning = isGoingOn && isBefore;
    if (isReturning) returnToEntryBefore();
    if (isStep && shown !== written) noteStep({ before: written, order: order + 1 });
    else if (orderOfEntry() === undefined) {
      const isRepeated = shown === written;
      noteStep({ order: order + 1, isRepeated });
      // After a wrong address the former page shows, with a message: "back" closes that.
      if (isRepeated) window.addEventListener('popstate', answerHiddenStep);
    }
    order = orderOfEntry()!;
    writtenAt = getPlaceInHistory();
    // A new entry removes those ahead of it.
    lastOrder = isStep ? order : Math.max(order, lastOrder);
    // `returnToEntryBefore` takes effect later.
    if (isReturning) order -= 1;
    isGoingOn = false;
    written = answered = shown;
    writtenDepth = depth;
  },

  /** Writes the address of a page that the user leaves before it was written, so that "back" leads there. */
  leaveBehind(url: string): void {
    if (!App.isInKORVANEContext() && history.getKnownFragment() === written) this.write(url, writtenDepth);
  },
};

/**
 * Leaves an editor that is done with, or a page whose subject was deleted. The page that follows replaces its entry in the
 * browser's history: "back" doesn't lead there again.
 */
export function leaveForGood(go: () => unknown = () => ventChannel.trigger(Events.STATES_GO_BACK)): void {
  address.goOn();
  go();
}

/** Leaves the editor of an item for the page before. A new item shows instead, and so does one without a page before. */
export function leaveEditor(type: TypeName, { id }: { id?: Id }, isNew = false): void {
  const isAlone = mainChannel.request('states:getRoutePathContext').length < 2;
  const open = () => ventChannel.trigger(Events.STATES_REPLACE, { route: [type], ids: { [type]: id } });
  leaveForGood(id && (isNew || isAlone) ? open : undefined);
}
