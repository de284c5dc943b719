import { haveTexts, t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Ending } from '@/lib/navigation/requests';
import { isOutOfSight } from '@/lib/screen';
import { isWriting } from '@/lib/typing';
import { mainChannel, uiChannel } from '@/message-channels';
import type { Question } from '@/ui/Dialog/confirmed';
import { returnFocusTo } from './returning-focus';

const loadConfirmed = lazy(() => import('@/ui/Dialog/confirmed'));

/** What is entered there narrows a list, opens a tab, or is saved at once. */
const NO_INPUT = '[type="search"], .filter-input, [role="search"], [data-no-input]';
/** What is still there when the page has turned to something else; a classic page keeps its parallel views. */
const IN_OTHER_VIEW = '.inactive_context *';
const STAYING = `:is([role="dialog"], [role="alertdialog"]), ${IN_OTHER_VIEW}`;

/** The portal's pages in a classic one: a parallel view doesn't keep them while another one shows. */
const IN_ENDING_VIEW = ':is(.bridged-cover, .state-view):not(.dialogQIV *)';

const guards = new Set<InputGuard>();
/** What is on its way to the server: the input in parts of the page, or all that a guard takes care of. */
const sent = new Set<readonly (Element | InputGuard)[]>();
/** How much of it was refused so far. */
let failures = 0;
/** In milliseconds: a server that doesn't answer keeps nobody for longer. */
const LONGEST_WAIT = 10_000;
/** What the user says, or what has become of the save that he was asked to wait for. */
type Answer = boolean | 'saved' | 'refused';
/** The one that is open, and what it is about. */
let question:
  { answer: Promise<Answer>; about: InputGuard[]; isSending: boolean; end: AbortController } | undefined;

/**
 * Guards what the user has changed in a part of the page and not saved. Whatever would take it away asks him first: the
 * ways out of a dialog and of an editor (`leave`), a navigation (`leavePage`), the closing of the window.
 *
 * What is typed in the element counts by itself. Whatever else changes there, such as a list that is sorted, says
 * `noteInput`. While a save holds what was changed (`holdFor`), the question says that it is on its way.
 */
export default class InputGuard {
  /** Where something was changed, each with what it stands in: a step of a wizard goes, and its input stays. */
  private readonly places = new Map<Element | undefined | null, Element[]>();
  private isReleased = false;
  /**
   * What whoever has left the editor is told of a failure, where it isn't enough that his input wasn't saved. Empty when the
   * failure says it all.
   */
  tellLost?: (failure: unknown) => string | undefined;
  /** Where whoever keeps editing types on, if nobody but the editor hears him type. */
  resume?: () => void;
  /** What whoever leaves meanwhile is told, where more is under way than a save. */
  tellSending?: () => string | undefined;

  /**
   * A component gives its element once it is mounted. Null stands for what no part of the page holds, such as a text on
   * its way to the server. `holdsDraft` tells of input that nobody reports, such as a text that the editor opens with.
   */
  constructor(
    public element?: Element | null,
    private readonly holdsDraft: () => boolean = () => false,
  ) {
    guards.add(this);
    window.addEventListener('beforeunload', warnOfUnload);
  }

  /** Goes on at once, or asks first when something in the element isn't saved. False when the user stays, or `go` says so. */
  static leave(element: Element, go: () => unknown): boolean | Promise<boolean> {
    const held = findHeldIn(element);
    if (held.length > 0) return ask(held).then((hasAgreed) => hasAgreed && go() !== false);
    return go() !== false;
  }

  /** The editor that an element belongs to. */
  static elementAround(part: Element): Element | undefined {
    const around = [...guards].flatMap(({ element }) => (element?.contains(part) ? [element] : []));
    return around.find((element) => !around.some((other) => other !== element && element.contains(other)));
  }

  /** Without a place it is all of the element. */
  noteInput(place = this.element): void {
    if (isTypedWithin(place)) return;
    if (!this.places.has(place)) this.places.set(place, pathOf(place, this.element));
    this.isReleased = false;
    // The question must be at hand when the connection isn't.
    loadConfirmed.preload();
  }

  noteSave(): void {
    this.places.clear();
    typing = undefined;
    endQuestion();
  }

  /** Whether something was changed in that very place. */
  has(place: Element): boolean {
    return this.places.has(place);
  }

  /** The place holds again what it held. */
  forget(place: Element): void {
    this.places.delete(place);
  }

  /** For a save that takes all of it, and holds less: "Cancel" may stand there, or what can't be changed. */
  async send<T>(request: PromiseLike<T>): Promise<T> {
    const end = noteSending([this]);
    let hasFailed = true;
    try {
      const answer = await request;
      hasFailed = false;
      return answer;
    } finally {
      end(hasFailed);
    }
  }

  /** All that was changed there is on its way to the server. */
  isSending(): boolean {
    const places = this.places.size > 0 ? [...this.places.values()] : [[]];
    const isSent = (place = this.element) =>
      [...sent].some((parts) => parts.some((part) => part === this || (place && contains(part, place))));
    return places.every((path) => isSent(path.find(({ isConnected }) => isConnected)));
  }

  /**
   * The user has given his input up, and the further steps of his way out don't ask again. His next press does: the way
   * out has failed if the editor is still there.
   */
  release(): void {
    this.isReleased = true;
    const renew = () => (this.isReleased = false);
    for (const type of ['pointerdown', 'keydown'])
      document.addEventListener(type, renew, { capture: true, once: true });
  }

  isAtStake(): boolean {
    return !this.isReleased && (this.places.size > 0 || this.holdsDraft());
  }

  /**
   * For the editor's own ways out, which it goes by itself once it has saved. What is open within it may have a guard of
   * its own.
   */
  leave(go: () => void): void {
    this.askFor((one) => one === this || this.isAround(one), go);
  }

  /**
   * For a save of all that it guards itself, after which the element is drawn anew: what is open within it would go. The
   * texts say what that is, as the user isn't leaving. If that is being saved itself, this save follows it.
   */
  leaveInner(go: () => void, texts: Partial<Question>): void {
    this.askFor((one) => one !== this && this.isAround(one), go, true, texts);
  }

  private isAround({ element }: InputGuard): boolean {
    return this.element?.contains(element ?? null) === true;
  }

  private askFor(
    isMeant: (guard: InputGuard) => boolean,
    go: () => void,
    goesOn = false,
    texts?: Partial<Question>,
  ): void {
    const held = findHeld(isMeant);
    if (held.length > 0) void ask(held, goesOn, texts).then((hasAgreed) => hasAgreed && go());
    else go();
  }

  destroy(): void {
    guards.delete(this);
    lastFields.delete(this);
    endQuestion();
    if (guards.size === 0) window.removeEventListener('beforeunload', warnOfUnload);
  }
}

/**
 * For what no part of the page holds while it is sent, such as a file: the user may go on within the page, but is asked
 * before a sign-out or the closing of the window cuts it off.
 */
export async function sendGuarded<T>(request: PromiseLike<T>): Promise<T> {
  const guard = new InputGuard(null, () => true);
  loadConfirmed.preload();
  try {
    return await guard.send(request);
  } finally {
    guard.destroy();
  }
}

function guardAround(element: Element): InputGuard | undefined {
  for (let part: Element | null = element; part; part = part.parentElement) {
    const guard = [...guards].find((one) => one.element === part);
    if (guard) return guard;
  }
  return undefined;
}

/** The user has changed something there, typing or not. The innermost guard around the element takes care of it. */
export function noteInput(element: Element): void {
  if (!element.closest(NO_INPUT)) guardAround(element)?.noteInput(element);
}

/** It is again as it was before. */
export const forgetInput = (element: Element): void => guardAround(element)?.forget(element);

/** A part of a form whose text counts only once it is chosen, added or created there. */
export interface TypedPart {
  element: Element;
  /**
   * The form is about to be saved: takes the text as if the user had pressed the part's own button. No answer means that
   * there is nothing to take, and false that something can't be taken, which the part tells.
   */
  take(): PromiseLike<unknown> | undefined;
}

const typedParts = new Set<TypedPart>();

/** Answers what ends the part. */
export function offerTyped(part: TypedPart): () => void {
  typedParts.add(part);
  return () => void typedParts.delete(part);
}

/** For whoever saves a form. The answer tells whether he may go on; without one there is nothing to wait for. */
export function takeTyped(form: Element): Promise<boolean> | undefined {
  const taking = [...typedParts].flatMap((part) => (form.contains(part.element) && part.take()) || []);
  if (taking.length === 0) return undefined;
  // What an earlier try was refused for no longer holds.
  uiChannel.trigger('change:sent');
  return Promise.all(taking).then((answers) => !answers.includes(false));
}

function pathOf(place?: Element | null, end = place): Element[] {
  const path: Element[] = [];
  for (let part = place; part; part = part === end ? null : part.parentElement) path.push(part);
  return path;
}

const contains = (part: Element | InputGuard, place: Element) =>
  part instanceof Element && part.contains(place);

/**
 * What was entered in these parts is on its way to the server, until the answer is called: it is lost only if that fails,
 * which the user reads before he decides.
 */
export function noteSending(parts: readonly (Element | InputGuard)[]): (hasFailed?: boolean) => void {
  sent.add(parts);
  typing = undefined;
  return (hasFailed = false) => {
    sent.delete(parts);
    if (hasFailed) failures += 1;
    if (question?.isSending && !question.about.every((guard) => guard.isSending())) question.end.abort();
  };
}

/** For `whenSent`, where something may fail before there is time to wait. */
export const countFailures = () => failures;

/**
 * For a way out that loads another page: that would cut off what is on its way, and couldn't tell of a refusal. Waits for
 * its end, and answers whether the user may go.
 */
export async function whenSent(before = failures, longestWait = LONGEST_WAIT): Promise<boolean> {
  const latest = Date.now() + longestWait;
  while (isSending() && failures === before && Date.now() < latest)
    await new Promise((resolve) => setTimeout(resolve, 100));
  return failures === before;
}

const isSending = () => [...sent].some((parts) => parts.length > 0);

/**
 * For what shows, or sends to others, what the server holds: what is saved by itself meanwhile, such as the order of a
 * list, has to be there first, however long that takes. False after a refusal, which the user has to read. Without an
 * answer there is nothing to wait for.
 */
export const whenArrived = (): Promise<boolean> | undefined =>
  isSending() ? whenSent(failures, Infinity) : undefined;

/** For an editor that leads on to that, or saves and sends it: `takeTyped`, and then `whenArrived`. */
export function settle(editor: Element): Promise<boolean> | undefined {
  const taking = takeTyped(editor);
  return taking ? taking.then((isTaken) => isTaken && (whenArrived() ?? true)) : whenArrived();
}

const TEXT = 'textarea, input:is(:not([type]), [type="text"], [type="email"], [type="url"], [type="tel"])';

/**
 * The field in which the user types, with what it held before. Whoever deletes what he has just typed has entered nothing.
 * That ends with all that may have used the text: Enter, a press or a way elsewhere, a save.
 */
let typing: { field: Element; text: string; latest: string } | undefined;

/** A form tells the change of a field as its own while the field's event is still under way, which counts already. */
const isTypedWithin = (place?: Element | null) =>
  typing !== undefined &&
  place !== typing.field &&
  place?.contains(typing.field) === true &&
  window.event?.type === 'input' &&
  window.event.target === typing.field;

/**
 * Where he has entered something last in each editor, the latest last. Each with whether he has been in a text editor of its
 * view since: the page doesn't hear what is entered in its frame.
 */
const lastFields = new Map<InputGuard, { field: HTMLElement; isInFrame: boolean }>();

function noteField(field: HTMLElement): void {
  const guard = guardAround(field);
  if (!guard) return;
  lastFields.delete(guard);
  lastFields.set(guard, { field, isInFrame: false });
}

const valueOf = (field: Element) => (field as HTMLInputElement).value;

function beginTyping({ isTrusted, target }: Event): void {
  const field = target as Element;
  const text = valueOf(field);
  // Another text has been put there: the form has taken the one that was typed.
  if (!isTrusted || (typing?.field === field && typing.latest === text)) return;
  const isNew = field.matches(TEXT) && !guardAround(field)?.has(field);
  typing = isNew ? { field, text, latest: text } : undefined;
}

function hearTyping({ isTrusted, target }: Event): void {
  // Forms and rich texts send events of their own while they are set up, or emptied after a save.
  if (!isTrusted || !(target instanceof HTMLElement)) return;
  noteInput(target);
  if (!target.closest(NO_INPUT)) noteField(target);
  if (typing?.field !== target) return;
  typing.latest = valueOf(target);
  if (typing.latest === typing.text) guardAround(target)?.forget(target);
}

function endTyping({ target, type, key }: Event & { key?: string }): void {
  const isWithin = type === 'pointerdown' && target === typing?.field;
  if (!isWithin && (type !== 'keydown' || key === 'Enter')) typing = undefined;
}

document.addEventListener(
  'focusin',
  ({ target }) => {
    if (!(target instanceof HTMLIFrameElement)) return;
    for (const last of lastFields.values()) last.isInFrame ||= !last.field.matches(IN_OTHER_VIEW);
  },
  true,
);
document.addEventListener('beforeinput', beginTyping, true);
for (const type of ['input', 'change']) document.addEventListener(type, hearTyping, true);
for (const type of ['keydown', 'pointerdown', 'focusout', 'drop'])
  document.addEventListener(type, endTyping, true);

/** The browser would show a file that misses its field in place of the page. */
function keepPage(event: DragEvent): void {
  const { dataTransfer, defaultPrevented, target } = event;
  if (!dataTransfer || defaultPrevented || (target as Element).matches?.('input[type="file"]')) return;
  const { types } = dataTransfer;
  // A picture that is moved within a text is a file, too, and comes with its markup.
  if (!types.includes('Files') || types.includes('text/html')) return;
  event.preventDefault();
  dataTransfer.dropEffect = 'none';
}

for (const type of ['dragover', 'drop'] as const) window.addEventListener(type, keepPage);

const isInPage = ({ element }: InputGuard) => element !== null && !element?.matches(STAYING);

const IS_ENDING: Record<Ending, (guard: InputGuard) => boolean> = {
  page: isInPage,
  view: ({ element }) => Boolean(element?.closest(IN_ENDING_VIEW)),
  all: () => true,
};

const findHeld = (isEnding: (guard: InputGuard) => boolean) =>
  [...guards].filter((guard) => isEnding(guard) && guard.isAtStake());

const findHeldIn = (element: Element) =>
  findHeld((guard) => element.contains(guard.element ?? document.documentElement));

/** Whether `leave` would ask. */
export const isHeldIn = (element: Element) => findHeldIn(element).length > 0;

/** Whether input would be lost with the page, wherever it stands. */
export const isInputAtStake = () => findHeld(() => true).length > 0;

/** The editors of the page that hold unsaved input. A dialog tells by itself what becomes of its own. */
export const findOpenEditors = () => findHeld(isInPage);

/** The question that is open, if one is. What the user agrees to happens right after his answer. */
export const getOpenQuestion = () => question;

/** The user has given up all of it: the page ends without a further question. */
export const releaseInput = () => findHeld(() => true).forEach((guard) => guard.release());

function warnOfUnload(event: BeforeUnloadEvent): void {
  if (isInputAtStake()) event.preventDefault();
}

const isHeld = (guard: InputGuard) => guards.has(guard) && guard.isAtStake();

/** In a parallel view, or a tab, that the page keeps and doesn't show. A text makes way for its editor, which stands beside it. */
const isElsewhere = ({ element, resume }: InputGuard) =>
  element?.matches(IN_OTHER_VIEW) === true || isOutOfSight(resume ? element?.parentElement : element);

/** A slow save may end meanwhile: what it has taken can't be lost any more. */
function endQuestion(): void {
  if (question && !question.about.some(isHeld)) question.end.abort();
}

async function openQuestion(
  isSending: boolean,
  { signal }: AbortController,
  texts?: Partial<Question>,
): Promise<boolean> {
  const text = (name: string) => t(`main:unsaved-input.${name}`);
  // Whoever can't be asked is told why, and stays.
  const [confirmed, hasTexts] = await Promise.all([loadConfirmed().catch(() => undefined), haveTexts()]);
  if (signal.aborted || !confirmed || !hasTexts) return false;
  const about = question?.about ?? [];
  const lost = [
    about.every(isElsewhere) ? '' : text('message'),
    about.some(isElsewhere) ? text('message-elsewhere') : '',
  ];
  const [sending = text('message-sending')] = about.flatMap(({ tellSending }) => tellSending?.() ?? []);
  return confirmed({
    title: text(isSending ? 'title-sending' : 'title'),
    message: lost.join(' ').trim(),
    confirmLabel: text('leave'),
    cancelLabel: text('stay'),
    confirmAutofocus: false,
    ...texts,
    ...(isSending && { message: sending }),
    signal,
  });
}

/** Whoever was asked to wait for a save goes on by himself once it has ended well: there is nothing left to decide. */
async function askToWait(
  about: readonly InputGuard[],
  end: AbortController,
  texts?: Partial<Question>,
): Promise<Answer> {
  const before = failures;
  if (await openQuestion(true, end, texts)) return true;
  if (!end.signal.aborted) return false;
  // The editor hears of its save a moment later.
  await new Promise((resolve) => setTimeout(resolve));
  return failures === before && !about.some(isHeld) ? 'saved' : 'refused';
}

/** Whoever keeps editing types on: the link or button that he has pressed on his way out has taken the focus. */
function returnToField(about: readonly InputGuard[]): void {
  const held = about.filter((guard) => !isElsewhere(guard));
  const isHeld = (part?: Element | null) => part && held.some(({ element }) => element?.contains(part));
  const [, last] = [...lastFields].findLast(([guard]) => held.includes(guard)) ?? [];
  // The cell of a sheet is gone once he has left it, and the sheet has the focus.
  const field = last?.field.isConnected ? last.field : undefined;
  const own = (last?.isInFrame ?? true) ? held.find(({ resume }) => resume) : undefined;
  const place = own?.element ?? field;
  const focused = document.activeElement;
  // The dialog in which he has asked for more than he wants is still open, and lies over the field.
  const isCovered = focused?.closest('[aria-modal="true"]')?.contains(place ?? null) === false;
  if (!place || isCovered || (isWriting() && isHeld(focused))) return;
  if (own) own.resume!();
  else returnFocusTo(field);
}

/** Whoever comes back to a view with an open editor writes on there, as he did before. */
export const resumeWriting = () =>
  returnToField([...guards].filter((guard) => isInPage(guard) && (guard.resume || guard.isAtStake())));

/** Ways out that are tried while the question is open share its answer. */
async function ask(held: readonly InputGuard[], goesOn = true, texts?: Partial<Question>): Promise<boolean> {
  if (question) question.about.push(...held);
  else {
    const end = new AbortController();
    const about = [...held];
    const isSending = held.every((guard) => guard.isSending());
    const asking = isSending ? askToWait(about, end, texts) : openQuestion(false, end, texts);
    question = { answer: asking.finally(() => (question = undefined)), about, isSending, end };
  }
  const answer = await question.answer;
  if (answer === 'saved') return goesOn;
  if (answer === 'refused') {
    // A way out has ended, so that the refusal can be read; a save that was to follow mustn't end without a word.
    const left = held.filter(isHeld);
    return texts !== undefined && (left.length === 0 || ask(left, goesOn, texts));
  }
  if (answer) for (const guard of held) guard.release();
  else returnToField(held);
  return answer;
}

mainChannel.reply('states:holdsInput', () => findHeld(isInPage).length > 0);
mainChannel.reply('states:confirmLeaving', (ending = 'page') => {
  const held = findHeld(IS_ENDING[ending]);
  if (held.length === 0) return undefined;
  const answer = ask(held);
  // Nothing of this page is left then.
  return ending === 'all' ? answer.then((hasAgreed) => hasAgreed && whenSent()) : answer;
});
