import type { Id } from '@/lib/mvc';
import { isOutOfSight } from '@/lib/screen';
import { mainChannel, uiChannel } from '@/message-channels';

/*
 * What opens over a page gets an entry of its own in the browser's history, so that "back" can close it, on the page's
 * very first place too. Both entries stand for one place, and the user never stops between them: [ ] is where he is,
 * w' the second entry of the topic w.
 *
 *   home  [w]               a topic
 *   home   w  [w']          a document opens over it, and a picture over that: one entry is enough for both
 *   home   w  [w']          "back" reaches w: the picture closes, and the page returns to w' for the document
 *   home  [w]  w'           "back" reaches w: the document closes
 *   home   w  [w']          another one opens, and closes by its cross: its entry stays
 *   home   w   w'  [s]      a search
 *   home   w  [w']  s       "back" shows the topic again
 *  [home]  w   w'   s       "back" reaches w, which is the same topic, and goes on
 *
 * Browsers pass over entries that a page adds before the user has done anything, so `addCoverStep` waits for that.
 */

/** Something that lies over the page until the user closes it: a dialog, a picture, a panel. */
export interface Cover {
  /**
   * Closes it for the browser's "back", and answers whether it has closed: the user may stay with what he writes there.
   * The answer is a promise only if he has to be asked.
   */
  goBack(): boolean | Promise<boolean>;
  /** It belongs to one of the parallel views of a classic page, and stays there while another one shows. */
  isInView?: boolean;
  /** While this element is out of sight, as in a tab that doesn't show, "back" passes over the cover. */
  element?: Element;
}

/** What an entry of the browser's history holds. */
interface Step {
  /** The same in both entries of a place. */
  place?: number;
  isCover?: boolean;
  order?: number;
  /** A wrong address led here: it shows what the entry before it shows. */
  isRepeated?: boolean;
}

const USER_EVENTS = ['click', 'keydown', 'change'];
const STILL_MODES = ['states:isInPrintMode', 'states:isInPdfExportMode', 'states:isInIframeMode'] as const;

const covers: Cover[] = [];
/** The entry of the page that shows. The browser may be at the other entry of the place, while a cover closes. */
let here = (window.history.state ?? {}) as Step;
/** The address of the page that shows. */
let address = window.location.href;
/** The address that the place's other entry had when "back" or "forward" reached it, before `writeStep` changed it. */
let reachedAddress: string | undefined;
let hasActed = false;
/** The browser is at another place already, but the user is still asked. A new entry would remove that of this page. */
let isLeaving = false;
/** The address that `replacePage` opens once the browser is at the place's first entry. */
let successor: string | undefined;

const shownCovers = () => covers.filter(({ element }) => !isOutOfSight(element));

function forget(cover: Cover): void {
  const index = covers.indexOf(cover);
  if (index >= 0) covers.splice(index, 1);
}

function addCoverStep(): void {
  if (here.isCover || shownCovers().length === 0 || !hasActed || isLeaving) return;
  if (STILL_MODES.some((mode) => mainChannel.request(mode))) return;
  const place = here.place ?? Date.now();
  noteStep({ place });
  here = { ...here, isCover: true };
  window.history.pushState(here, '');
}

/** Covers that end with the page's former content have closed by then. */
function addCoverStepLater(): void {
  if (covers.length > 0) setTimeout(addCoverStep);
}

/** Gives what has just opened over the page a step in the browser's history. Call the answer once it has closed. */
export function coverPage(cover: Cover): () => void {
  covers.push(cover);
  addCoverStep();
  return () => forget(cover);
}

/** For the phone's own back button: closes what lies on top. Answers whether something lay over the page. */
export function closeCover(): boolean {
  const cover = shownCovers().at(-1);
  if (cover?.goBack() === true) forget(cover);
  return cover !== undefined;
}

/**
 * The browser has reached another place: asks the user whether he leaves this one, if that loses input, and closes what
 * lies over it. Answers whether the page may follow; nothing, when there is nothing to lose or to close.
 */
export function leavePlace(keepsView = false): Promise<boolean> | undefined {
  isLeaving = true;
  const question = mainChannel.request('states:confirmLeaving', keepsView ? 'view' : 'page');
  const findOpen = () => shownCovers().findLast(({ isInView }) => !(keepsView && isInView));
  if (question || findOpen()) return closeAll(findOpen, question).finally(() => (isLeaving = false));
  isLeaving = false;
  return undefined;
}

async function closeAll(findOpen: () => Cover | undefined, question?: Promise<boolean>): Promise<boolean> {
  if (question && !(await question)) return false;
  for (let cover = findOpen(); cover; cover = findOpen()) {
    if (!(await cover.goBack())) return false;
    forget(cover);
  }
  return true;
}

function readAddress(): void {
  address = window.location.href;
}

// Without `url` the address stays. An empty text would lead older browsers to the page's base: in the phone app, the server.
function writeStep(values: object, url?: string): void {
  here = { ...here, ...values };
  window.history.replaceState({ ...(window.history.state as object | null), ...values }, '', url);
  readAddress();
}

/** Keeps values with the current entry of the browser's history. */
export const noteStep = (values: object) => writeStep(values);

const readLooks = () => (window.history.state as { looks?: Record<string, unknown> } | null)?.looks ?? {};

/** What `noteLook` has kept of a part of the page, after "back", "forward" or a reload. */
export const readLook = <T>(part: string) => readLooks()[part] as T | undefined;

/**
 * Keeps what the user has chosen in a part of the page, such as an order, with the current entry: a new visit begins without
 * it. The part is named by what it is and the id of its widget.
 */
export function noteLook(part: string, look: unknown): void {
  noteStep({ looks: { ...readLooks(), [part]: look } });
}

/** For a widget with new settings. The names of its parts end with its id, after a space or, in classic graphics, "_". */
export function forgetLooks(widgetId: Id): void {
  const isAnother = (part: string) => part.split(/[ _]/).at(-1) !== String(widgetId);
  const others = Object.entries(readLooks()).filter(([part]) => isAnother(part));
  noteStep({ looks: Object.fromEntries(others) });
}

/** Whether a new place may be added now: what lies over the page needs an entry there, too, for which the user must act. */
export const mayAddStep = () => hasActed || shownCovers().length === 0;

/** Adds a place to the browser's history. */
export function addStep(values = {}): void {
  here = values;
  window.history.pushState(values, '');
  addCoverStepLater();
}

/** The browser's own count of the place's first entry, which includes other pages. Not every browser tells it. */
export function getPlaceInHistory(): number | undefined {
  const { index } = window.navigation?.currentEntry ?? {};
  return index === undefined ? undefined : index - Number(here.isCover ?? false);
}

/** Goes to the entry before this place, also when a cover has given the place a second one. */
export function returnToEntryBefore(): void {
  window.history.go(here.isCover ? -2 : -1);
}

/** Opens another page of the platform in place of this one: neither "back" nor "forward" leads here again. */
export function replacePage(url: string): void {
  if (!here.isCover) return window.location.replace(url);
  successor = url;
  window.history.replaceState(null, '', url);
  window.history.back();
}

function closeTop(): void {
  const cover = shownCovers().at(-1)!;
  const reached = here;
  // A question that `goBack` asks needs no entry of its own.
  here = { ...here, isCover: true };
  const isClosed = cover.goBack() === true;
  if (isClosed) forget(cover);
  if (isClosed && shownCovers().length === 0) here = reached;
  else window.history.forward();
}

// The first listener of the page: it keeps from the others what happens within a place.
window.addEventListener('popstate', (event) => {
  if (successor) {
    event.stopImmediatePropagation();
    return window.location.replace(successor);
  }
  const left = here;
  const reached = (event.state ?? {}) as Step;
  here = reached;
  reachedAddress = undefined;
  // An entry without a state is new, as after a link: nobody has gone back or forward.
  if (event.state) {
    hasActed = false;
    uiChannel.trigger('page:back');
  }
  if (!reached.place || reached.place !== left.place) {
    const isBefore = reached.order! < left.order!;
    // The message about a wrong address has closed, and the entry before it shows the same page.
    if (left.isRepeated && isBefore && window.location.href === address && shownCovers().length === 0) {
      event.stopImmediatePropagation();
      return window.history.back();
    }
    readAddress();
    return addCoverStepLater();
  }

  event.stopImmediatePropagation();
  reachedAddress = window.location.href;
  // The page may have changed its address since the place got its second entry.
  writeStep({ ...left, isCover: reached.isCover }, address);
  if (Boolean(reached.isCover) === Boolean(left.isCover)) return;
  if (reached.isCover) {
    if (shownCovers().length === 0) window.history.forward();
  } else if (shownCovers().length === 0) window.history.back();
  else closeTop();
});

// The router mustn't follow the address that the reached entry had.
window.addEventListener('hashchange', (event) => {
  if (event.newURL !== reachedAddress) return;
  event.stopImmediatePropagation();
  reachedAddress = undefined;
});
uiChannel.on('page:address', readAddress);

for (const type of USER_EVENTS) {
  document.addEventListener(
    type,
    () => {
      hasActed = true;
      addCoverStepLater();
    },
    true,
  );
}

declare module '@/message-channels' {
  interface UiNotifications {
    /** The browser has gone back or forward. What lies over the page may still ask the user. */
    'page:back'(): void;
  }
}
