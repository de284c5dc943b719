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

/** Where the entry stands among the others; nothing for one that the page hasn't answered yet. */
const orderOfEntry = () => (window.history.state as { order?: number } | null)?.order;

const entryBefore = () => window.navigation?.entries()[(getPlaceInHistory() ?? 0) - 1];

/** Whether the entry before this place belongs to another page. */
const isEntrance = () => !entryBefore()?.sameDocument;

// One that was loaded again before it was answered stands behind the others all the same: they can't have more steps.
let order = orderOfEntry() ?? (isEntrance() ? 0 : getPlaceInHistory()!);
/** Where the browser counts the entry that was written last. */
let writtenAt = getPlaceInHistory();
/** The last entry that is known: "forward" ends there. */
let lastOrder = order;

/** What stands before this entry of the browser's history, if the page has written both. It outlives a reload. */
const addressBefore = () => (window.history.state as { before?: string } | null)?.before;

/** Entries of the browser's history with the same address: it tells the router nothing of the way between them. */
function answerHiddenStep({ state }: PopStateEvent): void {
  // Entries that the page has just made have no state yet.
  if (!state || history.isBrowserAhead()) return;
  written = answered = undefined;
  history.loadUrl();
}

/** A step that left the address as it was can be taken back, too: "back" would leave the application otherwise. */
function addHiddenStep(): void {
  addStep({ order: ++order });
  window.addEventListener('popstate', answerHiddenStep);
}

/** The address bar: what the application wrote there, and what the user did since. */
export const address = {
  /**
   * Whether the user typed an address, followed a link, or went back or forth. The first navigation that asks
   * answers him.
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
    // Who went on before the first page was there has left an entry that nobody has answered.
    return (getPlaceInHistory() ?? Infinity) < (writtenAt ?? 0);
  },

  /** Whether "forward" has led there. */
  isAhead: () => (orderOfEntry() ?? order) > order,

  /** Where "back" leads, if the page has been there. */
  before: addressBefore,

  /** Whether "back" leads to a place of the portal; one that a link was followed from isn't noted. */
  isBackWithin: () => addressBefore() !== undefined || (written !== undefined && !isEntrance()),

  /** Whether "back" would leave the application. */
  isFirst(): boolean {
    const reached = orderOfEntry();
    return reached === undefined ? isEntrance() : reached === 1;
  },

  isLast: () => orderOfEntry()! >= lastOrder,

  /**
   * What the page goes on to by itself is no step of the user's: he doesn't come back to what was before. Holds for the
   * navigation that follows.
   */
  goOn(): void {
    isGoingOn = true;
  },

  /** That navigation keeps it until its page is there: others may come before, and it may never take place. */
  takeGoingOn(): boolean {
    const isTaken = isGoingOn;
    isGoingOn = false;
    return isTaken;
  },

  /** He has thought better of leaving. What "back" had led to stays behind the page; an address that he typed doesn't. */
  stay(): void {
    if (!window.history.state) return;
    written = history.getKnownFragment();
    writtenDepth = 0;
  },

  /**
   * Writes where the user is now, and how many states lead there. The answer to a change of his takes its place in the
   * browser's history.
   */
  write(url: string, depth: number): void {
    // He has gone on meanwhile: the next navigation answers that.
    if (history.isBrowserAhead()) return;
    // The page around a frame has the steps for both.
    const isStep = !isGoingOn && history.getKnownFragment() === written && !App.isEmbeddedApp();
    history.navigate(url, { replace: !isStep });
    const shown = history.getKnownFragment();
    if (isStep && depth > writtenDepth && shown === written) addHiddenStep();
    // "Back" would show the same once more. What a link was followed from, only the browser knows.
    const isBefore = shown === addressBefore() || entryBefore()?.url === window.location.href;
    const isReturning = isGoingOn && isBefore;
    if (isReturning) returnToEntryBefore();
    if (isStep && shown !== written) noteStep({ before: written, order: order + 1 });
    else if (orderOfEntry() === undefined) {
      const isRepeated = shown === written;
      noteStep({ order: order + 1, isRepeated });
      // A wrong address has led to nothing new: "back" takes away what tells so.
      if (isRepeated) window.addEventListener('popstate', answerHiddenStep);
    }
    order = orderOfEntry()!;
    writtenAt = getPlaceInHistory();
    // A new step cuts off what was ahead.
    lastOrder = isStep ? order : Math.max(order, lastOrder);
    // The browser gets there a moment later.
    if (isReturning) order -= 1;
    isGoingOn = false;
    written = answered = shown;
    writtenDepth = depth;
  },

  /** Where the user was, when the page hadn't written it yet before he went on: "back" leads there. */
  leaveBehind(url: string): void {
    if (!App.isInKORVANEContext() && history.getKnownFragment() === written) this.write(url, writtenDepth);
  },
};

/**
 * Leaves an editor that is done with, or a page whose subject has gone, for where the user came from. What comes takes its
 * place: the browser's "back" doesn't lead there again.
 */
export function leaveForGood(go: () => unknown = () => ventChannel.trigger(Events.STATES_GO_BACK)): void {
  address.goOn();
  go();
}

/** Leaves the editor of an item, which shows next if it is new, or if the user has come from nowhere. */
export function leaveEditor(type: TypeName, { id }: { id?: Id }, isNew = false): void {
  const isAlone = mainChannel.request('states:getRoutePathContext').length < 2;
  const open = () => ventChannel.trigger(Events.STATES_REPLACE, { route: [type], ids: { [type]: id } });
  leaveForGood(id && (isNew || isAlone) ? open : undefined);
}
