import { openLayer } from '@/ui/core/layers';
import Overlay, { OverlayState } from '@/ui/core/overlay';
import PopupRef from '@/ui/core/popup-ref';
import SlideRegion from '@/ui/core/slide-region';
import SimpleSnackBar, { type SnackBarOptions } from './SnackBar.view';

type SnackBarRef = PopupRef<SimpleSnackBar>;

interface SnackBarConfig extends Pick<SnackBarOptions, 'type' | 'duration'> {
  onClickAction?(): void;
}

const waiting: SnackBarRef[] = [];
let shown: SnackBarRef | undefined;

function showNext(): void {
  shown ??= waiting.shift();
  if (shown?.state !== 'new') return;
  const next = shown;
  const duration = next.options.view.getDuration();
  if (duration) next.once('after:opened', () => setTimeout(() => next.dismiss(), duration));
  next.open();
}

const service = {
  success: (message: string): SnackBarRef => service.open(message, null, { type: 'success' }),
  warning: (message: string): SnackBarRef => service.open(message, null, { type: 'warning' }),
  error: (message: string): SnackBarRef => service.open(message, null, { type: 'error' }),

  open(message: string, action?: string | null, config: SnackBarConfig = {}): SnackBarRef {
    const { onClickAction, ...options } = config;
    const view = new SimpleSnackBar({ message, action, ...options });
    const hasBackdrop = view.hasBackdrop();
    const overlayRef = Overlay().create(
      new OverlayState({ positionStrategy: { bottom: 0, center: 'horizontally' }, hasBackdrop }),
    );
    const container = new SlideRegion({ el: overlayRef.getOverlayElement() });
    const ref = new PopupRef({ overlayRef, container, view });

    view.on('action:click', () => {
      onClickAction?.();
      ref.dismiss();
    });
    overlayRef.on('backdrop:click', () => ref.dismiss());
    if (hasBackdrop) {
      view.once('attach', () => ref.once('after:closed', openLayer({ onEscape: () => ref.dismiss() })));
    }
    ref.once('after:closed', () => {
      if (shown === ref) shown = undefined;
      else waiting.splice(waiting.indexOf(ref), 1);
      showNext();
    });
    waiting.push(ref);
    showNext();
    return ref;
  },

  dismiss(): void {
    shown?.dismiss();
  },
};

/** The one service for short messages: it shows one at a time, the others wait. */
export default function SnackBarModule(): typeof service {
  return service;
}
