import { uiChannel } from '@/message-channels';

/** The widths in pixels from which on the window counts as one size larger; the style sheets use the same. */
export const screenSizes = { sm: 600, md: 1024, lg: 1440, xl: 1920 };

export type ScreenSize = 'xs' | keyof typeof screenSizes;

/** Whether the window is at least that large, for the style sheets too: on a phone, `innerWidth` grows with what sticks out. */
export function isScreenFromBreakpoint(size: ScreenSize): boolean {
  return size === 'xs' || window.matchMedia(`(min-width: ${screenSizes[size]}px)`).matches;
}

/** Whether the user works by touch alone: a finger can't point at something without pressing it. */
export const isTouchOnly = () => window.matchMedia('(hover: none)').matches;

/** Whether the page keeps a part without showing it, as it does with other tabs and parallel views. */
export const isOutOfSight = (part?: Element | null) =>
  part?.checkVisibility?.({ visibilityProperty: true }) === false;

export function getScreenSize(): ScreenSize {
  const sizes = Object.keys(screenSizes) as (keyof typeof screenSizes)[];
  return sizes.findLast(isScreenFromBreakpoint) ?? 'xs';
}

let known = getScreenSize();

window.addEventListener('resize', () => {
  const before = known;
  known = getScreenSize();
  if (known !== before) uiChannel.trigger('page:resized');
});

declare module '@/message-channels' {
  interface UiNotifications {
    /** The window counts as another size: a phone was turned, or a window made narrow or wide. */
    'page:resized'(): void;
  }
}
