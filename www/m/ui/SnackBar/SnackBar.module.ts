import { openLayer } from '@/ui/core/layers';
import InputGuard from '@/ui/core/input-guard';
import Overlay, { OverlayState } from '@/ui/core/overlay';
import PopupRef from '@/ui/core/popup-ref';
import { countPresses, dropSecondTap, lastPressed, pressedControl } from '@/ui/core/refusals';
import SlideRegion from '@/ui/core/slide-region';
import { Events } from '@/events';
import { isScreenFromBreakpoint } from '@/lib/screen';
import { reasonOf } from '@/lib/server';
import { uiChannel, ventChannel } from '@/message-channels';
import SimpleSnackBar, { type SnackBarOptions } from './SnackBar.view';

type SnackBarRef = PopupRef<SimpleSnackBar>;

interface SnackBarConfig extends Pick<SnackBarOptions, 'type' | 'duration'> {
  onClickAction?(): void;
}

/** An error stays until it is closed, or the user tries again: what changes by itself leaves him this long to read it. */
const TIME_TO_READ = 4000;

const waiting: SnackBarRef[] = [];
let shown: SnackBarRef | undefined;
let latest: SnackBarRef | undefined;
let isRead = false;
/** How often the user had acted when an error was told, and when it came into sight. */
const pressesBefore = new WeakMap<SnackBarRef, number>();

const hasActedSince = (ref: SnackBarRef) => countPresses() > pressesBefore.get(ref)!;

/** What the user had asked by when an error was told. */
const refusedControls = new WeakMap<SnackBarRef, Element | null | undefined>();

/** Not when he has gone on to another control: the reason of the first refusal is still to be read. */
function isTriedAgain(ref: SnackBarRef): boolean {
  const [refused, control] = [refusedControls.get(ref), pressedControl()];
  if (!hasActedSince(ref)) return false;
  if (!refused?.isConnected || !control || refused === control) return true;
  const editor = InputGuard.elementAround(refused);
  return editor !== undefined && editor === InputGuard.elementAround(control);
}

/** An error stays: the button that is to be tried again comes out from under it, if the page can be scrolled. */
function uncoverPressed(pane: HTMLElement): void {
  const room = pane.offsetHeight;
  document.body.style.setProperty('--message-height', `${room}px`);
  const button = lastPressed()?.closest<HTMLElement>('button');
  if (!button) return;
  const { top, bottom, left, right } = button.getBoundingClientRect();
  const message = pane.getBoundingClientRect();
  // What stands beside it stays under the pointer.
  if (right < message.left || left > message.right) return;
  if (top > window.innerHeight || bottom < window.innerHeight - room) return;
  button.style.scrollMarginBottom = `${room}px`;
  button.scrollIntoView?.({ block: 'nearest' });
  button.style.scrollMarginBottom = '';
}

/** Whether scrolling on can't bring it out from under a message of that height. */
function isAtTheEnd(button: Element, height: number): boolean {
  for (let part: Element | null = button; part; part = part.parentElement) {
    const { position, bottom, overflowY } = getComputedStyle(part);
    if (position === 'fixed' || (position === 'sticky' && bottom !== 'auto')) return true;
    const isScrolled = part === document.scrollingElement || /auto|scroll/.test(overflowY);
    if (isScrolled && part.scrollHeight - part.clientHeight - part.scrollTop >= height) return false;
  }
  return true;
}

/** What passes by itself moves nothing: on a phone it stands above the buttons at the end, which are often the next ones. */
function standAboveButtons(pane: HTMLElement): void {
  if (isScreenFromBreakpoint('sm')) return;
  const height = pane.offsetHeight;
  const tops = Array.from(document.querySelectorAll('button'))
    .filter((button) => {
      const place = button.getBoundingClientRect();
      const isCovered =
        place.height > 0 && place.bottom > window.innerHeight - height && place.bottom <= window.innerHeight;
      return isCovered && button.checkVisibility({ visibilityProperty: true }) && isAtTheEnd(button, height);
    })
    .map((button) => button.getBoundingClientRect().top);
  if (tops.length === 0) return;
  pane.style.bottom = `${window.innerHeight - Math.min(...tops)}px`;
  // It doesn't slide over them either.
  pane.style.clipPath = 'inset(-100vh -100vw 0)';
}

function showNext(): void {
  shown ??= waiting.shift();
  if (shown?.state !== 'new') return;
  const next = shown;
  const duration = next.options.view.getDuration();
  pressesBefore.set(next, countPresses());
  next.once('after:opened', () => {
    const timer = setTimeout(() => {
      isRead = !duration;
      if (duration || (waiting.length > 0 && hasActedSince(next))) next.dismiss();
    }, duration ?? TIME_TO_READ);
    next.once('after:closed', () => clearTimeout(timer));
  });
  next.open();
  const pane = next.options.overlayRef.getOverlayElement();
  if (!next.options.view.isError()) {
    standAboveButtons(pane);
    // The page that the user goes on to may have come meanwhile.
    next.once('after:opened', () => standAboveButtons(pane));
    return;
  }
  next.once('after:closed', dropSecondTap());
  uncoverPressed(pane);
}

// What comes of the next try would wait behind the error. What is sent by itself, such as a preview, is none.
uiChannel.on('change:sent', () => {
  if (isRead) shown?.dismiss();
  for (const ref of [shown, ...waiting]) if (ref?.options.view.isError() && isTriedAgain(ref)) ref.dismiss();
});

// An error that could be read isn't about the page that the user has gone on to. An offer stays.
ventChannel.on(Events.STATES_UPDATE_AFTER_NAVIGATE, () => {
  if (isRead && !shown?.options.view.options.action) shown?.dismiss();
});

/**
 * What came of an earlier try would hide for a while what has come of this one, and may tell the opposite. An offer stays,
 * and a warning makes way only for an error, or when it is told again. An error does once it could be read: not every try
 * sends something.
 */
function dismissEarlierNews({ message, type }: SnackBarOptions): void {
  for (const ref of [shown, ...waiting]) {
    const view = ref?.options.view;
    if (!view || view.options.action) continue;
    const isEarlier = view.isError()
      ? ref === shown && isRead
      : type === 'error' || view.options.type === 'success' || view.options.message === message;
    if (isEarlier && hasActedSince(ref)) ref.dismiss();
  }
}

const service = {
  success: (message: string): SnackBarRef => service.open(message, null, { type: 'success' }),
  warning: (message: string): SnackBarRef => service.open(message, null, { type: 'warning' }),
  error: (message: string): SnackBarRef => service.open(message, null, { type: 'error' }),

  /**
   * Does what the user has asked for, when that only reads. A failure is told by the server's reason, or else in these words,
   * and the next try takes the message away.
   */
  async attempt<T>(work: () => Promise<T>, words: string): Promise<T | undefined> {
    uiChannel.trigger('change:sent');
    try {
      return await work();
    } catch (failure) {
      console.warn(failure);
      service.error(reasonOf(failure) || words);
      return undefined;
    }
  },

  open(message: string, action?: string | null, config: SnackBarConfig = {}): SnackBarRef {
    const { onClickAction, ...options } = config;
    const view = new SimpleSnackBar({ message, action, ...options });
    const overlayRef = Overlay().create(
      new OverlayState({ positionStrategy: { bottom: 0, center: 'horizontally' } }),
    );
    const container = new SlideRegion({ el: overlayRef.getOverlayElement() });
    const ref = new PopupRef({ overlayRef, container, view });

    view.on('action:click', () => {
      onClickAction?.();
      ref.dismiss();
    });
    view.on('close:click', () => ref.dismiss());
    if (view.isError()) {
      const layer = { onEscape: () => ref.dismiss(), isNotice: true };
      view.once('attach', () => ref.once('after:closed', openLayer(layer)));
    }
    ref.once('after:closed', () => {
      if (shown === ref) [shown, isRead] = [undefined, false];
      else waiting.splice(waiting.indexOf(ref), 1);
      showNext();
    });
    dismissEarlierNews(view.options);
    pressesBefore.set(ref, countPresses());
    refusedControls.set(ref, pressedControl());
    waiting.push(ref);
    latest = ref;
    showNext();
    return ref;
  },

  /** Whether nothing has been told since. */
  isLatest: (ref: SnackBarRef): boolean => ref === latest,

  dismiss(): void {
    shown?.dismiss();
  },
};

/** The one service for short messages: it shows one at a time, the others wait. */
export default function SnackBarModule(): typeof service {
  return service;
}
