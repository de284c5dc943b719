/*
 * Shows a draggable dialog in a shadow root over a grey overlay, and holds the answer frame, a
 * form, a warning line and a choice of frames. The constructor already puts both layers in the
 * page; show() then places the window and moves the focus into it. Closing by the overlay, the
 * link or Escape just calls onClose, so the owner has to call remove() to take the window away and
 * give the focus back.
 */
import { AnswerFrame } from '../common/answer-frame';
import { force, getMaxZIndex, make, makeDraggable, makeIsland, makePicture } from '../common/dom';
import island from '../common/island.css?inline';
import { COMMON_TEXTS, inLanguage, type Language } from '../common/texts';
import sheet from './capture-window.css?inline';
import type { FrameChoice } from './page';

const TITLE = 'QIV DRIFANE';
const HEIGHT = 600;

const TEXTS = {
  ...COMMON_TEXTS,
  chooseFrame: [
    'Please select the frame, and restart QIV Drifane again:',
    'Choisissez le cadre, puis relancez QIV Drifane :',
  ],
  wholePage: ['Capture this page as it is', 'Capturer cette page telle quelle'],
  noForm: ['Form not found!', 'Formulaire introuvable !'],
  noExport: ["The citations can't be exported.", 'Les citations ne peuvent pas être exportées.'],
} as const;

export interface Size {
  width: number;
  height: number;
}

interface Options {
  /** That of the frame. */
  size: Size;
  closePicture: string;
  language: Language;
  onClose: () => void;
  onAnswer: () => void;
}

/** The window in which the platform's capture page shows, and the overlay below it. */
export class CaptureWindow {
  readonly background = make('div', { id: 'qivsave_background' });
  readonly main: HTMLElement;
  readonly closeButton: HTMLElement;
  readonly titlebar: HTMLElement;
  readonly answer: AnswerFrame;
  private readonly dialog: HTMLElement;
  private readonly problem = make('p', { class: 'problem', role: 'alert', hidden: true });
  /**
   * Taken as the object is created, before show() moves the focus, so that remove() can return it.
   */
  private readonly focusBefore = document.activeElement;
  private readonly texts;

  constructor(private readonly options: Options) {
    const { size, language, onClose } = options;
    // Measured once, before either layer is in the page: the overlay gets one more and the window
    // two more, which keeps the window on top.
    const highest = getMaxZIndex();
    const close = (event: Event) => {
      // The close control is a link to "#", which would otherwise change the address and scroll
      // the page to its top.
      event.preventDefault();
      onClose();
    };
    this.texts = inLanguage(TEXTS, language);

    force(this.background, { all: 'initial', position: 'fixed', inset: 0, 'z-index': highest + 1 });
    force(this.background, { background: 'gray', opacity: 0.4 });
    this.background.addEventListener('click', close);

    const { host, root } = makeIsland('qivsave_main', island + sheet, {
      position: 'absolute',
      'z-index': highest + 2,
      width: `${size.width}px`,
      height: `${HEIGHT}px`,
      border: '2px solid gray',
      background: 'white',
    });
    this.main = host;
    this.closeButton = make(
      'a',
      { href: '#', role: 'button', 'aria-label': this.texts.close, onclick: close },
      makePicture(options.closePicture, '×'),
    );
    this.titlebar = make('div', { id: 'qiv_titlebar', title: TITLE }, this.closeButton, TITLE);
    this.answer = new AnswerFrame(language, options.onAnswer);
    this.answer.frame.className = 'iframe-drifane';
    this.answer.element.style.height = `${size.height}px`;
    // A tabindex of -1 lets show() focus the dialog without making it a stop for the Tab key.
    this.dialog = make(
      'div',
      { class: 'window', role: 'dialog', 'aria-label': TITLE, lang: language, tabindex: -1 },
      this.titlebar,
      this.problem,
      this.answer.element,
    );
    // Heard while the focus is inside the dialog, where show() puts it.
    this.dialog.addEventListener('keydown', (event) => event.key === 'Escape' && onClose());
    root.append(this.dialog);
    makeDraggable(host, this.titlebar);
    // Beside the body, which a page of frames doesn't have.
    document.documentElement.append(this.background, host);
  }

  /** Places the window in the middle of what the user sees. */
  show(): void {
    const { width, height } = this.options.size;
    // The position is absolute, so the scroll offset is added: a view of 900, a frame height of
    // 500 and a scroll of 1000 give 200 + 1000 = 1200px. In a smaller view the difference counts
    // as 0, which keeps the top edge in sight.
    force(this.main, {
      top: `${Math.max(0, innerHeight - height) / 2 + scrollY}px`,
      left: `${Math.max(0, innerWidth - width) / 2 + scrollX}px`,
    });
    this.dialog.focus({ preventScroll: true });
  }

  setForm(form: HTMLFormElement): void {
    // An earlier form goes first, so repeated calls don't pile forms up.
    this.dialog.querySelector('form')?.remove();
    this.dialog.append(form);
  }

  warn(problem: 'noForm' | 'noExport'): void {
    // A later problem replaces the earlier text, and the line stays visible from then on.
    this.problem.textContent = this.texts[problem];
    this.problem.hidden = false;
  }

  offerFrames(frames: FrameChoice[], captureAnyway: () => void): void {
    // These are plain links without a handler: following one opens the frame's own address, after
    // which the user starts again, as the message asks.
    const links = frames.map(({ number, title, address }) =>
      make('a', { href: address }, `${number}.${title}  ${address}`),
    );
    this.answer.say(
      make('p', {}, this.texts.chooseFrame),
      make('div', { class: 'frames' }, ...links),
      make('button', { type: 'button', onclick: captureAnyway }, this.texts.wholePage),
    );
  }

  remove(): void {
    this.answer.stop();
    this.background.remove();
    this.main.remove();
    // The active element may have been null or not an HTML element. It gets the focus without
    // scrolling, so the page stays where the user left it.
    if (this.focusBefore instanceof HTMLElement) this.focusBefore.focus({ preventScroll: true });
  }
}
