import { div } from './div';

export interface Place {
  left: number;
  top: number;
}

export interface Size {
  width: number;
  height: number;
}

interface Drag {
  /** Gets how far the pointer is from where it was pressed. */
  move(x: number, y: number): void;
  end?(): void;
}

/** What is pressed for its own sake. */
const CONTROLS = 'a, button, input, select, textarea, label, [role="button"], [contenteditable]';

/** Follows the pointer from each press on an element until it is let go; the answer stops it. */
export function onDrag(handle: HTMLElement, start: (event: PointerEvent) => Drag): () => void {
  const press = (down: PointerEvent) => {
    if (down.button !== 0 || (down.target as Element).closest(CONTROLS)) return;
    down.preventDefault();
    handle.setPointerCapture(down.pointerId);
    const drag = start(down);
    const listening = new AbortController();
    const { signal } = listening;
    const move = (event: PointerEvent) =>
      drag.move(event.clientX - down.clientX, event.clientY - down.clientY);
    const end = () => {
      listening.abort();
      drag.end?.();
    };
    handle.addEventListener('pointermove', move, { signal });
    handle.addEventListener('pointerup', end, { signal });
    handle.addEventListener('pointercancel', end, { signal });
  };
  handle.addEventListener('pointerdown', press);
  handle.style.touchAction = 'none';
  return () => handle.removeEventListener('pointerdown', press);
}

/** Puts an element at a place in the window, or as near as it can be seen whole. */
export function moveTo(element: HTMLElement, { left, top }: Place): void {
  const within = (value: number, room: number) => Math.max(0, Math.min(value, room));
  const { offsetWidth, offsetHeight, style } = element;
  style.position = 'fixed';
  style.margin = '0';
  style.left = `${within(left, window.innerWidth - offsetWidth)}px`;
  style.top = `${within(top, window.innerHeight - offsetHeight)}px`;
}

/** Lets an element be moved by its handle. `onEnd` gets the place where it was let go. */
export function makeDraggable(
  element: HTMLElement,
  handle: HTMLElement,
  onEnd?: (place: Place) => void,
): () => void {
  handle.style.cursor = 'move';
  return onDrag(handle, () => {
    const { left, top } = element.getBoundingClientRect();
    return {
      move: (x, y) => moveTo(element, { left: left + x, top: top + y }),
      end: () => {
        const place = element.getBoundingClientRect();
        onEnd?.({ left: place.left, top: place.top });
      },
    };
  });
}

/** Lets an element be resized by its right and bottom edges. `onResize` gets each new size. */
export function makeResizable(
  element: HTMLElement,
  onResize?: (size: Size) => void,
  smallest: Size = { width: 200, height: 100 },
): void {
  for (const edge of ['right', 'bottom', 'corner']) {
    const handle = div(`resize-handle resize-handle--${edge}`);
    element.append(handle);
    onDrag(handle, () => {
      const { width, height } = element.getBoundingClientRect();
      return {
        move: (x, y) => {
          const size = {
            width: edge === 'bottom' ? width : Math.max(smallest.width, width + x),
            height: edge === 'right' ? height : Math.max(smallest.height, height + y),
          };
          element.style.width = `${size.width}px`;
          element.style.height = `${size.height}px`;
          onResize?.(size);
        },
      };
    });
  }
}
