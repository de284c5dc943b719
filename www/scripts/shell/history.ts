import { noteLeaving } from '@/lib/navigation/leaving';
import { returnToPlace } from '@/lib/navigation/scrolling';
import { mergeQueryString, readQuery } from './io/query';
import { addStep, leavePlace, noteLook, noteStep, readLook } from '@/lib/navigation/steps';

/* The page keeps one address. Its places are steps of the browser's history all the same: "back" leads to the last one. */

export interface Step {
  index: number;
  context: string;
  /** The query of what the panes show. */
  params: string;
  /** What the module needs to know, beside the query, to show the place as it was. */
  kept?: object;
  /** Names the page of the portal that lay over the panes, for after a reload. */
  page?: object;
  /** What is open there, as further fields of the query. Another one makes no other place. */
  opened?: string;
  /** How far the right pane was scrolled. */
  scrollTop?: number;
  /** How its parts were left, such as the order of a table. */
  looks?: Record<string, unknown>;
}

/** A context and the query of what it shows. */
interface Shown {
  id: string;
  params: string;
}

/** Shows the page of the portal that lay over the panes. */
type ShowPage = () => void;

const USER_EVENTS = ['click', 'keydown', 'change'];
const SCROLLING_DELAY = 150;
/** How long a page may take until it is as high as it was. */
const LOADING_TIME = 15_000;

/** By the index of their steps, for as long as the document lives. */
const pages: (ShowPage | undefined)[] = [];
let showNamedPage: ((page: object) => void) | undefined;
let current: Step | undefined;
let shownBefore: string | undefined;
let pageBefore: object | undefined;
let scrolledBefore: number | undefined;
/** Of the place that the user comes back to. */
let looksBefore: Record<string, unknown> = {};
let hasActed = false;
/** What scrolls the right pane. */
let pane: HTMLElement | undefined;
let scrollingTimer: number | undefined;
/** The step to which the browser has gone, while the user is asked whether he leaves the one that shows. */
let asked: Step | undefined;

const contentOf = ({ context, params, kept, page }: Step) =>
  JSON.stringify([context, fieldsOf(params), kept, page]);

/** Something that was closed, or is done with, leaves two steps that show the same. */
const isSameStep = (one: Step, other: Step) => contentOf(one) === contentOf(other);

const stepOf = (state: unknown) => (state as { step?: Step } | null)?.step;

/** The query that shows a place as it was left. */
export const queryOf = ({ params, opened }: Step) => mergeQueryString(params, opened ?? '');

const lookOf = ({ opened, scrollTop, looks }: Step) => ({ opened, scrollTop, looks });

const fieldsOf = (query: string) => query.split('&').toSorted().join('&');

/** What the page goes on to by itself is no step of the user's: he doesn't come back to what was before. */
function record(place: Omit<Step, 'index'>, page: ShowPage | undefined, isNew: boolean): void {
  if (!current) return;
  if (isNew && scrollingTimer) noteScrolling();
  stopScrolling();
  const index = current.index + Number(isNew);
  current = { ...place, index };
  if (isNew) pages.length = index;
  pages[index] = page;
  hasActed = false;
  (isNew ? addStep : noteStep)({ step: current });
}

/**
 * The context shows something else from now on. What is `within` the same page, such as another group of a list, may come
 * long after the press that it comes of: it takes no window away that the user has asked for since.
 */
export function noteContent({ id, params }: Shown, { within = false } = {}): void {
  if (!current) return;
  // Whoever asks for a page anew sees it as it begins.
  if (hasActed) looksBefore = {};
  const isSameModule = readQuery(current.params).mod === readQuery(params).mod;
  const left = hasActed ? undefined : { ...lookOf(current), ...(isSameModule && { kept: current.kept }) };
  // The same list with another document open is no other place.
  const isAgain =
    current.context === id && fieldsOf(queryOf({ ...current, params })) === fieldsOf(queryOf(current));
  // A new context is empty at first.
  const hasContent = Boolean(current.params);
  const isNew = hasActed && hasContent && !(isAgain && !pages[current.index]);
  record({ context: id, params, ...left }, undefined, isNew);
  if (isNew && !within) noteLeaving();
}

/** The panes show the same under another query. */
export function renameContent({ id, params }: Shown): void {
  if (current?.context === id) record({ ...current, params }, pages[current.index], false);
}

export function keepWithStep(values: Pick<Step, 'kept' | 'opened' | 'scrollTop' | 'looks'>): void {
  if (!current) return;
  current = { ...current, ...values };
  // Until the user has left, the browser is at another step already.
  if (!asked) noteStep({ step: current });
}

/** Whether an element belongs to a place: what a dialog shows ends with that. */
export const isInPlace = (element: Element | null | undefined) =>
  Boolean(element?.closest('.context, .widget__body'));

/** Keeps how a part of the place shows its content. The portal, which shows some parts too, has places of its own. */
export function keepLook(part: string, look: unknown): void {
  if (current) keepWithStep({ looks: { ...current.looks, [part]: look } });
  else noteLook(part, look);
}

/** How a part was left when the user comes back to its place, once. */
export function takeLook(part: string): unknown {
  if (!current) return readLook(part);
  const { [part]: look, ...others } = looksBefore;
  looksBefore = others;
  return look;
}

/** What moves from now on is another place. */
function stopScrolling(): void {
  window.clearTimeout(scrollingTimer);
  scrollingTimer = undefined;
}

function noteScrolling(): void {
  stopScrolling();
  if (pane) keepWithStep({ scrollTop: pane.scrollTop });
}

/** Keeps with each step how far this element was scrolled. */
export function followScrolling(element: HTMLElement): void {
  pane = element;
  const note = () => {
    stopScrolling();
    scrollingTimer = window.setTimeout(noteScrolling, SCROLLING_DELAY);
  };
  element.addEventListener('scroll', note, { passive: true });
}

/** The place that the user has come back to is being shown: scrolls to where he was, as soon as there is so much. */
export function returnToScrolling(scrollTop = scrolledBefore): void {
  scrolledBefore = undefined;
  if (pane && scrollTop !== undefined) returnToPlace(scrollTop, pane, LOADING_TIME);
}

/** A page of the portal lies over the panes, or none any more. */
export function notePage(showPage?: ShowPage, page?: object, isArrival = false): void {
  if (current) record({ ...current, page }, showPage, hasActed && !isArrival);
}

/** Tells how to show a page by its name alone. */
export function showPagesBy(show: (page: object) => void): void {
  showNamedPage = show;
}

function pageOf({ index, page }: Step): ShowPage | undefined {
  return pages[index] ?? (page && showNamedPage && (() => showNamedPage!(page)));
}

/** The query with which the page begins: of what this tab showed before a reload. Nothing when it comes from elsewhere. */
export const getShownBefore = () => shownBefore;

/** The page of the portal that lay over the panes before a reload does so again, after the module's own first page. */
export function showPageBefore(): void {
  const page = pageBefore;
  if (page) queueMicrotask(() => showNamedPage?.(page));
}

/** Follows the browser's "back" and "forward". */
export function followHistory(show: (step: Step, showPage?: ShowPage) => void): void {
  const before = stepOf(window.history.state);
  const { index = 0 } = before ?? {};
  const noteBefore = (step: Step) => {
    [shownBefore, pageBefore, scrolledBefore] = [queryOf(step), step.page, step.scrollTop];
    looksBefore = step.looks ?? {};
  };
  if (before) noteBefore(before);
  current = { context: '', params: '', index, ...(before && lookOf(before)) };
  for (const type of USER_EVENTS) document.addEventListener(type, () => (hasActed = true), true);

  /** What lies over the panes comes or goes alone, or another context shows: they keep what is typed there. */
  const keepsPanes = (step: Step, { page, ...shown }: Step) =>
    step.context !== shown.context || isSameStep({ ...step, page }, { ...shown, page });

  async function follow(): Promise<void> {
    const hasLeft = (await leavePlace(keepsPanes(asked!, current!))) ?? true;
    const step = asked!;
    asked = undefined;
    if (hasLeft) {
      const way = step.index - current!.index;
      // Whoever jumps over what lies between them wants to be there.
      const isNothingNew = Math.abs(way) === 1 && isSameStep(step, current!);
      current = step;
      // While the page starts, it has nothing to show it with yet.
      noteBefore(step);
      hasActed = false;
      if (isNothingNew) return window.history.go(way);
      noteLeaving();
      return show(step, pageOf(step));
    }
    // Behind the step to which he wanted to go, the one that he stays with comes again.
    const page = pages[current!.index];
    current = { ...current!, index: step.index };
    record(current, page, true);
  }

  window.addEventListener('popstate', ({ state }) => {
    stopScrolling();
    const isAsking = asked !== undefined;
    asked = stepOf(state) ?? asked;
    if (asked && !isAsking) void follow();
  });
}
