import { autoUpdate, computePosition, flip, offset, shift, size, type Placement } from '@floating-ui/dom';

interface PlaceOptions {
  placement: Placement;
  /** The room between the two elements, in pixels. */
  distance?: number;
  /** Lets the element lie over the other one, from the same edge on. */
  cover?: boolean;
  /** What it stays inside of, when that isn't the window. */
  within?: Element;
}

/** The distance that things keep from the window's edges. */
const MARGIN = 10;

/**
 * Puts an element beside another one, on the other side where the window ends. It follows until the answer is called.
 * `--room` tells its style sheet how high it may be.
 */
export function place(element: HTMLElement, anchor: Element, options: PlaceOptions): () => void {
  const { placement, distance = 4, cover = false, within } = options;
  const limits = { padding: MARGIN, ...(within && { boundary: within }) };
  const isBeside = /^(left|right)/.test(placement);
  element.style.position = 'fixed';
  const update = async () => {
    const { x, y } = await computePosition(anchor, element, {
      placement,
      strategy: 'fixed',
      middleware: [
        offset(({ rects }) => (cover ? -rects.reference.height : distance)),
        !cover && flip(limits),
        // A phone has no room beside a menu: what opens there covers a part of it.
        shift({ ...limits, crossAxis: cover || isBeside }),
        size({
          ...limits,
          apply: ({ availableHeight }) => element.style.setProperty('--room', `${availableHeight}px`),
        }),
      ],
    });
    Object.assign(element.style, { left: `${x}px`, top: `${y}px` });
  };
  return autoUpdate(anchor, element, () => void update());
}
