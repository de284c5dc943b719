import { haveTexts, t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Ending } from '@/lib/navigation/requests';
import { mainChannel } from '@/message-channels';
import { lastPress, lastPressed } from './last-press';
import { returnFocusTo } from './returning-focus';

const loadConfirmed = lazy(() => import('@/ui/Dialog/confirmed'));

/** What is entered there narrows a list, opens a tab, or is saved at once. */
const NO_INPUT = '[type="search"], .filter-input, [role="search"], [data-no-input]';
const TEXT = 'textarea, input:is(:not([type]), [type="text"], [type="email"], [type="url"], [type="tel"])';

const guards = new Set<InputGuard>();

/**
 * Guards what the user has changed in a part of the page, until the server has agreed. Whatever would take it away asks him
 * first: the ways out of a dialog and of an editor (`leave`), a navigation (`leavePage`), the closing of the window.
 *
 *     unchanged ──typed in──▶ at stake ──send──▶ being saved ──agreed (noteSave)──▶ unchanged
 *                                ▲                    │
 *                                └──────refused───────┘
 *
 * While it is being saved, nobody is asked: the way out waits for the answer.
 *
 * What is typed in the element counts by itself. Whatever else changes there, such as a list that is sorted, says
 * `noteInput`.
 */
export default class InputGuard {
  /** Where something was changed. */
  private readonly places = new Set<Element | null | undefined>();
  /** What the text fields held before, as long as only typing has changed them. */
  private readonly texts = new Map<Element, { before?: string; typed: string }>();
  /** The request that saves what was changed, while it is under way. */
  private saving?: PromiseLike<unknown>;
  private lastField?: HTMLElement;
  /** The press by which the user gave his input up. */
  private releasedBy?: Event;

  /**
   * A component gives its element once it is mounted. Null stands for what no part of the page holds, such as a text on
   * its way to the server. `holdsDraft` tells of input that nobody reports, such as a text that the editor opens with, and
   * `about` names what it belongs to where that may be out of sight.
   */
  constructor(
    public element?: Element | null,
    private readonly holdsDraft: () => boolean = () => false,
    private readonly about?: () => string,
  ) {
    guards.add(this);
    window.addEventListener('beforeunload', warnOfUnload);
  }

  /** Goes on at once, or asks first when something in the element isn't saved. False when the user stays, or `go` says so. */
  static leave(element: Element, go: () => unknown): boolean | Promise<boolean> {
    const held = findHeldIn(element);
    if (held.length > 0) return mayLeave(held).then((isLeaving) => isLeaving && go() !== false);
    return go() !== false;
  }

  /** The innermost one around an element. */
  static around(element: Element): InputGuard | undefined {
    for (let part: Element | null = element; part; part = part.parentElement) {
      const guard = [...guards].find((one) => one.element === part);
      if (guard) return guard;
    }
    return undefined;
  }

  /** The outermost one's element: the whole editor or dialog that a part belongs to. */
  static elementAround(part: Element): Element | undefined {
    const around = [...guards].flatMap(({ element }) => (element?.contains(part) ? [element] : []));
    return around.find((element) => !around.some((other) => other !== element && element.contains(other)));
  }

  /** Without a place it is all of the element. A text that was typed and taken back again is no change. */
  noteInput(place = this.element): void {
    const text = place && this.texts.get(place);
    if (text && text.before === valueOf(place)) return this.forget(place);
    this.places.add(place);
    this.releasedBy = undefined;
    // The question must be at hand when the connection isn't.
    loadConfirmed.preload();
  }

  /** The place holds again what it held. */
  forget(place: Element): void {
    this.places.delete(place);
  }

  noteSave(): void {
    this.places.clear();
    this.texts.clear();
  }

  /** Before each letter. A field that no longer holds what was typed there has been emptied by its form, which took the text. */
  beginTyping(field: Element): void {
    const typed = valueOf(field);
    const known = this.texts.get(field);
    if (known?.typed !== typed) this.texts.set(field, { before: known ? undefined : typed, typed });
  }

  noteTyping(field: HTMLElement): void {
    this.lastField = field;
    const text = this.texts.get(field);
    if (text) text.typed = valueOf(field);
    this.noteInput(field);
  }

  /** Names the request that saves the input: `mayLeave` waits for it. */
  send<T extends PromiseLike<unknown>>(request: T): T {
    this.saving = request;
    const end = () => {
      if (this.saving === request) this.saving = undefined;
    };
    request.then(end, end);
    return request;
  }

  /**
   * The user has given his input up, and the further steps of his way out don't ask again. His next press does: the way
   * out has failed if the editor is still there.
   */
  release(): void {
    this.releasedBy = lastPress();
  }

  isAtStake(): boolean {
    return (
      (!this.releasedBy || this.releasedBy !== lastPress()) && (this.places.size > 0 || this.holdsDraft())
    );
  }

  /**
   * For the editor's own ways out, which it goes by itself once it has saved. What is open within it may have a guard of
   * its own.
   */
  leave(go: () => void): void {
    const isMeant = (one: InputGuard) => one === this || this.element?.contains(one.element ?? null) === true;
    const held = findHeld(isMeant);
    if (held.length > 0) void mayLeave(held).then((isLeaving) => isLeaving && go());
    else go();
  }

  destroy(): void {
    guards.delete(this);
    if (guards.size === 0) window.removeEventListener('beforeunload', warnOfUnload);
  }

  /** Waits until nothing of it is being saved. False after a refusal, which the user has to read. */
  async whenSaved(): Promise<boolean> {
    if (!this.saving) return true;
    const isAgreed = await this.saving.then(
      () => true,
      () => false,
    );
    // The editor hears of its save a moment later, and may go on with the next one.
    await new Promise((resolve) => setTimeout(resolve));
    return isAgreed && this.whenSaved();
  }

  /** The sentence of the question that says what would be lost. */
  describeLoss(): string {
    const name = this.about?.();
    return name ? t('main:unsaved-input.message-about', { name }) : t('main:unsaved-input.message');
  }

  /** After "Keep editing": the field in which the user typed last gets the focus back. */
  returnToField(): void {
    if (this.lastField?.isConnected) returnFocusTo(this.lastField);
  }
}

/**
 * For what no part of the page holds while it is sent, such as a file: the user may go on within the page, but a sign-out
 * waits for it, and he is asked before the closing of the window cuts it off.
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

/** The user has changed something there, typing or not. The innermost guard around the element takes care of it. */
export function noteInput(element: Element): void {
  if (!element.closest(NO_INPUT)) InputGuard.around(element)?.noteInput(element);
}

/** The dialog or the editor in which the user has acted last. */
export function lastEditor(): Element | null | undefined {
  const pressed = lastPressed();
  return pressed && InputGuard.elementAround(pressed);
}

/** It is again as it was before. */
export const forgetInput = (element: Element): void => InputGuard.around(element)?.forget(element);

const valueOf = (field: Element) => (field as HTMLInputElement).value;

/** Forms and rich texts send events of their own while they are set up, or emptied after a save. */
function guardOfField({ isTrusted, target }: Event): InputGuard | undefined {
  const isInput = isTrusted && target instanceof HTMLElement && !target.closest(NO_INPUT);
  return isInput ? InputGuard.around(target) : undefined;
}

document.addEventListener(
  'beforeinput',
  (event) => {
    const field = event.target as Element;
    if (field.matches(TEXT)) guardOfField(event)?.beginTyping(field);
  },
  true,
);
for (const type of ['input', 'change'])
  document.addEventListener(
    type,
    (event) => guardOfField(event)?.noteTyping(event.target as HTMLElement),
    true,
  );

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

/** What is still there when the page has turned to something else; a classic page keeps its parallel views. */
const STAYING = ':is([role="dialog"], [role="alertdialog"], .inactive_context *)';
/** The portal's pages in a classic one: a parallel view doesn't keep them while another one shows. */
const IN_ENDING_VIEW = ':is(.bridged-cover, .state-view):not(.dialogQIV *)';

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

/** The user has given up all of it: the page ends without a further question. */
export const releaseInput = () => findHeld(() => true).forEach((guard) => guard.release());

function warnOfUnload(event: BeforeUnloadEvent): void {
  if (isInputAtStake()) event.preventDefault();
}

/** The way out that waits for a save. */
let waiting: object | undefined;
/** The question that is open, whose answer holds for all ways out that are tried meanwhile. */
let question: Promise<boolean> | undefined;

/** Whether a way out may be gone: once all is saved, or the user has given up what isn't. */
async function mayLeave(given: readonly InputGuard[]): Promise<boolean> {
  // A second try ends the wait of the first one, and asks.
  if (waiting) waiting = undefined;
  else if (!question) {
    const wayOut = (waiting = {});
    const answers = await Promise.all(given.map((guard) => guard.whenSaved()));
    if (waiting !== wayOut) return false;
    waiting = undefined;
    if (answers.includes(false)) return false;
  }
  const held = given.filter((guard) => guards.has(guard) && guard.isAtStake());
  if (held.length === 0) return true;
  question ??= ask(held).finally(() => (question = undefined));
  return question;
}

/** "Leave without saving?" Answers whether the input is given up. */
async function ask(held: readonly InputGuard[]): Promise<boolean> {
  const text = (name: string) => t(`main:unsaved-input.${name}`);
  // Without the dialog's code, `lazy` tells why, and the user stays.
  const [confirmed, hasTexts] = await Promise.all([loadConfirmed().catch(() => undefined), haveTexts()]);
  if (!confirmed || !hasTexts) return false;
  const isLeaving = await confirmed({
    title: text('title'),
    message: [...new Set(held.map((guard) => guard.describeLoss()))].join(' '),
    confirmLabel: text('leave'),
    cancelLabel: text('stay'),
    confirmAutofocus: false,
  });
  for (const guard of held) {
    if (isLeaving) guard.release();
    else guard.returnToField();
  }
  return isLeaving;
}

mainChannel.reply('states:holdsInput', () => findHeld(isInPage).length > 0);
mainChannel.reply('states:confirmLeaving', (ending = 'page') => {
  const held = findHeld(IS_ENDING[ending]);
  return held.length > 0 ? mayLeave(held) : undefined;
});
