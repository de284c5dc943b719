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

  constructor(language: Language, onAnswer: () => void) {
    this.texts = inLanguage(COMMON_TEXTS, language);
    this.frame.addEventListener('load', () => {
      // Only the empty page with which a frame begins says nothing.
      if (this.frame.contentDocument?.URL !== 'about:blank') onAnswer();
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

  stop(): void {
    clearTimeout(this.timer);
  }
}
