import { html, type Html } from '@/lib/html';
import { coverPage } from '@/lib/navigation/steps';
import { uiChannel } from '@/message-channels';
import { div } from './div';
import InputGuard from './input-guard';
import { showMarkup } from './markup';
import { offerPlace } from './refusals';

/** Answers whether the dialog has closed; a question may come first. */
type WayOut = () => boolean | Promise<boolean>;

const TITLE = '.dialog_title, .mdc-dialog__title';
const CONTENT = '.dialog_content, .mdc-dialog__content';
const ACTIONS = '.ft, .mdc-dialog__actions';
const MAIN_BUTTON = '.mdc-dialog__button--default';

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
  private problem?: HTMLElement;
  private refused?: HTMLElement | null;
  private readonly releases: (() => void)[];

  constructor(
    private readonly element: HTMLElement,
    goBack: WayOut,
  ) {
    const guard = new InputGuard(element);
    element.addEventListener('focusin', ({ target }) => {
      if ((target as Element).closest(CONTENT)) this.lastField = target as HTMLElement;
    });
    const refuse = (reason: string) => {
      if (!element.querySelector(ACTIONS)) return false;
      this.refuse(reason);
      return true;
    };
    this.releases = [coverPage({ goBack }), offerPlace({ element, refuse }), () => guard.destroy()];
  }

  dismiss(close: () => unknown): boolean | Promise<boolean> {
    return !this.isSending && InputGuard.leave(this.element, close);
  }

  abandon(close: () => unknown): void {
    const title = this.element.querySelector(TITLE)?.textContent.trim() ?? '';
    if (this.request) uiChannel.trigger('dialog:abandoned', title, this.request);
    close();
  }

  end(): void {
    for (const release of this.releases.splice(0)) release();
  }

  /** Waits for what the user has sent. It answers false, or fails, when the dialog has to stay. */
  async send(request: PromiseLike<unknown>): Promise<unknown> {
    this.request = Promise.resolve(request);
    this.setSending(true);
    try {
      return await this.request;
    } finally {
      this.request = undefined;
      this.setSending(false);
    }
  }

  /** What was filled in stays; it can't be changed or sent again meanwhile. */
  setSending(isSending: boolean): void {
    const { element } = this;
    if (isSending === this.isSending) return;
    this.isSending = isSending;
    element.setAttribute('aria-busy', String(isSending));
    // What is switched off loses the focus.
    if (isSending) element.focus();
    for (const part of element.querySelectorAll<HTMLElement>(CONTENT)) part.inert = isSending;
    for (const button of element.querySelectorAll(MAIN_BUTTON)) button.toggleAttribute('disabled', isSending);
    if (!isSending && element.isConnected) this.returnFocus();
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
    if (!this.isSending) this.returnFocus();
  }

  /** What the user types next must not get lost. */
  private returnFocus(): void {
    const refused = this.element.querySelector<HTMLElement>('[aria-invalid="true"]');
    (refused ?? this.lastField ?? this.element.querySelector<HTMLElement>(MAIN_BUTTON))?.focus();
  }
}

declare module '@/message-channels' {
  interface UiNotifications {
    /** The user has left a dialog while what he had sent was under way. */
    'dialog:abandoned'(title: string, request: Promise<unknown>): void;
  }
}
