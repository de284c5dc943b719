import { openLayer } from '@/ui/core/layers';
import Overlay, { OverlayState } from '@/ui/core/overlay';
import PopupRef from '@/ui/core/popup-ref';
import { dropSecondClick } from '@/ui/core/double-click';
import { lastPress } from '@/ui/core/last-press';
import SlideRegion from '@/ui/core/slide-region';
import { reasonOf } from '@/lib/server';
import { uiChannel } from '@/message-channels';
import SimpleSnackBar, { type SnackBarOptions } from './SnackBar.view';

type SnackBarRef = PopupRef<SimpleSnackBar>;

interface SnackBarConfig extends Pick<SnackBarOptions, 'type' | 'duration'> {
  onClickAction?(): void;
}

const waiting: SnackBarRef[] = [];
let shown: SnackBarRef | undefined;
let latest: SnackBarRef | undefined;

function showNext(): void {
  shown ??= waiting.shift();
  if (shown?.state !== 'new') return;
  const next = shown;
  const duration = next.options.view.getDuration();
  if (duration)
    next.once('after:opened', () => {
      const timer = setTimeout(() => next.dismiss(), duration);
      next.once('after:closed', () => clearTimeout(timer));
    });
  next.open();
  if (next.options.view.isError()) dropSecondClick();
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
      // Whoever tries again has read why it failed. What the page sends by itself, such as a preview, is no next try.
      const press = lastPress();
      ref.listenTo(uiChannel, 'change:sent', () => press !== lastPress() && ref.dismiss());
      const layer = { onEscape: () => ref.dismiss(), isNotice: true };
      view.once('attach', () => ref.once('after:closed', openLayer(layer)));
    }
    ref.once('after:closed', () => {
      if (shown === ref) shown = undefined;
      else waiting.splice(waiting.indexOf(ref), 1);
      showNext();
    });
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
