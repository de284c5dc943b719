import { make } from './dom';
import { COMMON_TEXTS, inLanguage, type Language } from './texts';

/** A platform that hasn't answered by then won't. */
const TIME_LIMIT = 20_000;

/** The frame in which the platform answers a form, and what is said in its place until then. */
export class AnswerFrame {
  readonly frame = make('iframe', { id: 'qiv_frame', name: 'qiv_frame', title: 'Korvane', hidden: true });
  private readonly notice = make('div', { class: 'notice', role: 'status' });
  readonly element = make('div', { class: 'answer' }, this.notice, this.frame);
  private readonly texts;
  private timer?: number;
  private onLeft?: () => void;

  constructor(language: Language, onAnswer: () => void) {
    this.texts = inLanguage(COMMON_TEXTS, language);
    this.frame.addEventListener('load', () => {
      // Only the empty page with which a frame begins, and which `leave` brings back, says nothing.
      if (this.frame.contentDocument?.URL !== 'about:blank') return onAnswer();
      this.onLeft?.();
      this.onLeft = undefined;
    });
  }

  say(...content: (Node | string)[]): void {
    this.stop();
    this.notice.replaceChildren(...content);
    this.notice.hidden = false;
    this.frame.hidden = true;
  }

  /** Shows that an answer is awaited; when none comes, `again` is offered. */
  wait(again: () => void): void {
    this.say(make('p', { class: 'waiting' }, this.texts.waiting));
    this.timer = window.setTimeout(() => this.fail(again), TIME_LIMIT);
  }

  fail(again: () => void): void {
    const button = make('button', { type: 'button', class: 'main', onclick: again }, this.texts.retry);
    this.say(make('p', { role: 'alert' }, this.texts.noAnswer), button);
    button.focus();
  }

  showAnswer(): void {
    this.stop();
    this.notice.hidden = true;
    this.frame.hidden = false;
  }

  /** The platform's page there knows what has been typed in it, and is left like any other: the browser asks when it wants to. */
  leave(go: () => void): void {
    if (this.frame.hidden) return go();
    this.onLeft = () => {
      this.frame.hidden = true;
      go();
    };
    this.frame.contentWindow!.location.replace('about:blank');
  }

  stop(): void {
    clearTimeout(this.timer);
  }
}
