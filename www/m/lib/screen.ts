/** The widths in pixels from which on the window counts as one size larger; the style sheets use the same. */
export const screenSizes = { sm: 600, md: 1024, lg: 1440, xl: 1920 };

export type ScreenSize = 'xs' | keyof typeof screenSizes;

/** Whether the window is at least that large. */
export function isScreenFromBreakpoint(size: ScreenSize): boolean {
  return size === 'xs' || window.innerWidth >= screenSizes[size];
}
