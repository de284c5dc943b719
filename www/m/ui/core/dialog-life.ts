import { html, type Html } from '@/lib/html';
import { coverPage } from '@/lib/navigation/steps';
import { uiChannel } from '@/message-channels';
import { div } from './div';
import InputGuard from './input-guard';
import { takeTyped } from './typed-parts';
import { closePopovers } from './layers';
import { showMarkup } from './markup';
import { dropSecondClick } from './double-click';
import { lastPressed } from './last-press';
import { offerPlace } from './refusals';
import { findRefused, returnFocusTo } from './returning-focus';

/** Answers whether the dialog has closed; a question may come first. */
type WayOut = () => boolean | Promise<boolean>;

const TITLE = '.dialog_title, .mdc-dialog__title';
const CONTENT = '.dialog_content, .mdc-dialog__content, [data-dialog-content]';
/** The bar of its buttons, which may stand in the content. */
const ACTIONS = '.ft, .mdc-dialog__actions, [data-dialog-actions]';
const FIELD = 'input, select, textarea, [contenteditable="true"]';
const LEAVING = '.dialog_cancel *, [data-button="cancel"] *, [data-button="previous"] *';
/** What lies between a dialog and the page. */
const SHADE = '.dialog-overlay, .mdc-dialog__scrim, .qiv-modal-overlay, .q-dialog__backdrop';
const MAIN_BUTTON = `.mdc-dialog__button--default, [type="submit"]:not(${LEAVING})`;

const lives = new Set<DialogLife>();

// A press on the shade keeps the focus in the dialog's field, in case the dialog stays.
document.addEventListener('mousedown', (event) => {
  if (event.target instanceof Element && event.target.matches(SHADE)) event.preventDefault();
});

/**
 * What becomes of the input, the request and the refusal of a dialog, whatever its kind.
 *
 *     opened ──typed in──▶ at stake ──sent──▶ under way ──agreed──▶ closed
 *                             ▲                  │
 *                             └─────refused──────┘
 *
 * A press beside it, Escape, its cross and the browser's Back `dismiss` it: at once, or after a question when something is
 * at stake, and not at all while a request is under way. "Cancel" always leaves (`abandon`); what was sent goes on, and a
 * message tells its end. Code that closes a dialog asks nobody: it calls `end`.
 */
export default class DialogLife {
  isSending = false;
  private request?: Promise<unknown>;
  private lastField?: HTMLElement;
  /** A cell of a sheet has its field only while it is written in: after that, the sheet takes what is typed. */
  private aroundField?: HTMLElement | null;
  private problem?: HTMLElement;
  private refused?: HTMLElement | null;
  private resume: (() => void)[] = [];
  /** The main button is pressed again, after what was typed has been taken. */
  private hasTaken = false;
  private readonly guard: InputGuard;
  private readonly releases: (() => void)[];

  constructor(
    private readonly element: HTMLElement,
    goBack: WayOut,
    /** Where the focus waits while a request is under way. */
    private readonly waitingPlace = element,
  ) {
    this.guard = new InputGuard(element);
    element.addEventListener('focusin', ({ target }) => {
      const focused = target as HTMLElement;
      if (!(focused.matches(FIELD) || focused.closest(CONTENT)) || focused.closest(ACTIONS)) return;
      this.lastField = focused;
      this.aroundField = focused.parentElement?.closest<HTMLElement>('[tabindex="0"]');
    });
    element.addEventListener('click', (event) => this.onPress(event), { capture: true });
    const refuse = (reason: string) => {
      if (!element.querySelector(ACTIONS)) return false;
      this.refuse(reason);
      return true;
    };
    closePopovers();
    dropSecondClick();
    lives.add(this);
    this.releases = [
      coverPage({ goBack }),
      offerPlace({ element, refuse }),
      () => this.guard.destroy(),
      () => lives.delete(this),
    ];
  }

  private title(): string {
    return this.element.querySelector(TITLE)?.textContent.trim() ?? '';
  }

  /** The dialog that an element belongs to. */
  static around(part: Element | null): DialogLife | undefined {
    const around = [...lives].filter(({ element }) => element.contains(part));
    return around.find(
      ({ element }) => !around.some((other) => element !== other.element && element.contains(other.element)),
    );
  }

  dismiss(close: () => unknown): boolean | Promise<boolean> {
    if (this.isSending) return false;
    const hasLeft = InputGuard.leave(this.element, close);
    if (typeof hasLeft === 'boolean') return hasLeft;
    return hasLeft.then((isLeft) => {
      // A press beside the dialog, or on its cross, has taken the focus from the field.
      if (!isLeft && this.element.isConnected) this.returnFocus();
      return isLeft;
    });
  }

  abandon(close: () => unknown): void {
    if (this.request) uiChannel.trigger('dialog:abandoned', this.title(), this.request);
    close();
  }

  end(): void {
    for (const release of this.releases.splice(0)) release();
    dropSecondClick();
  }

  /** Waits for what the user has sent. It answers false, or fails, when the dialog has to stay. */
  async send<T>(request: PromiseLike<T>): Promise<T> {
    const sent = Promise.resolve(request);
    this.request = sent;
    this.setSending(true);
    try {
      return await this.guard.send(sent);
    } finally {
      this.request = undefined;
      this.setSending(false);
    }
  }

  private onPress(event: Event): void {
    const button = (event.target as Element).closest<HTMLElement>(MAIN_BUTTON);
    if (!button) return;
    // The next try takes the refusal of the last one away.
    if (!this.hasTaken) this.refuse();
    const taking = this.hasTaken ? undefined : takeTyped(this.element);
    if (!taking) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    void this.pressOnceTaken(button, taking).catch(console.error);
  }

  /** What stands half entered in the dialog belongs to what its main button saves. */
  private async pressOnceTaken(button: HTMLElement, taking: Promise<boolean>): Promise<void> {
    this.setSending(true);
    const isTaken = await taking.finally(() => this.setSending(false));
    if (!isTaken || !lives.has(this)) return;
    this.hasTaken = true;
    button.click();
    this.hasTaken = false;
  }

  /** What was filled in stays; it can't be changed or sent again meanwhile. */
  setSending(isSending: boolean): void {
    const { element } = this;
    if (isSending === this.isSending) return;
    this.isSending = isSending;
    element.setAttribute('aria-busy', String(isSending));
    if (isSending) {
      // What is switched off loses the focus.
      this.waitingPlace.focus();
      this.hold();
    } else for (const resume of this.resume.splice(0)) resume();
    // One that has closed is still fading, and has given the focus back.
    if (!isSending && lives.has(this)) this.returnFocus();
  }

  private hold(): void {
    const { element, resume } = this;
    if (!element.querySelector('.mat-progress-bar:not([hidden] *)')) {
      const progress = div('mat-progress-bar dialog-progress', div('indeterminate'));
      element.querySelector(ACTIONS)?.before(progress);
      resume.push(() => progress.remove());
    }
    const fields = [...element.querySelectorAll<HTMLElement>(CONTENT)].flatMap(withoutActions);
    for (const part of fields.filter(({ inert }) => !inert)) {
      part.inert = true;
      resume.push(() => (part.inert = false));
    }
    for (const button of element.querySelectorAll(MAIN_BUTTON)) {
      if (button.hasAttribute('disabled')) continue;
      button.setAttribute('disabled', '');
      resume.push(() => button.removeAttribute('disabled'));
    }
  }

  /** Says why it stays open: at the field that is to blame, else above the buttons. The next try takes it away. */
  refuse(reason?: string | Html, field?: HTMLElement | null): void {
    this.problem?.remove();
    this.refused?.removeAttribute('aria-invalid');
    this.refused = field;
    const message = html`${reason}`;
    if (!message.text) return;
    const problem = (this.problem = div('dialog-problem'));
    problem.role = 'alert';
    showMarkup(problem, message);
    if (field) field.after(problem);
    else this.element.querySelector(ACTIONS)?.before(problem);
    field?.setAttribute('aria-invalid', 'true');
    // A new text may be right.
    field?.addEventListener('input', () => this.refused === field && this.refuse(), { once: true });
    if (!this.isSending) this.returnFocus();
  }

  /** What the user types next must not get lost. */
  private returnFocus(): void {
    const last = this.lastField?.isConnected === false ? this.aroundField : this.lastField;
    const place = findRefused(this.element) ?? last ?? this.firstField();
    returnFocusTo(place ?? this.element.querySelector<HTMLElement>(MAIN_BUTTON));
  }

  private firstField(): HTMLElement | undefined {
    return [...this.element.querySelectorAll<HTMLElement>(FIELD)].find(
      (field) => field.offsetParent !== null && field.closest(CONTENT) && !field.closest(ACTIONS),
    );
  }
}

/** What can be changed in a part of the content: "Cancel" may stand in it. */
const withoutActions = (part: HTMLElement): HTMLElement[] => {
  if (part.matches(ACTIONS)) return [];
  return part.querySelector(ACTIONS) ? ([...part.children] as HTMLElement[]).flatMap(withoutActions) : [part];
};

/**
 * Sends a request from the dialog around `place`, which stays as it is until the answer. Without a dialog it only answers
 * the request.
 */
export async function sendFrom<T>(
  request: PromiseLike<T>,
  place: Element | null = lastPressed(),
): Promise<T> {
  const life = DialogLife.around(place);
  life?.refuse();
  return life ? life.send(request) : request;
}

/** For a "Cancel" within the content, which may stand in a dialog or in a page. */
export function abandonFrom(place: Element, close: () => unknown): void {
  const life = DialogLife.around(place);
  if (life) life.abandon(close);
  else close();
}

declare module '@/message-channels' {
  interface UiNotifications {
    /** A dialog was left while its request was under way. */
    'dialog:abandoned'(title: string, request: Promise<unknown>): void;
  }
}
