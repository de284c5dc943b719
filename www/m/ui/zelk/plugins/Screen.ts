/** The widths in pixels from which on the window counts as one size larger; the style sheets use the same. */
const sizes = { sm: 600, md: 1024, lg: 1440, xl: 1920 };

export type ScreenSize = 'xs' | keyof typeof sizes;

/** How large the window is right now: exactly one of the flags is true. */
const Screen = {
  sizes,
  get width(): number {
    return window.innerWidth;
  },
  get height(): number {
    return window.innerHeight;
  },
  get name(): ScreenSize {
    const passed = Object.entries(sizes).filter(([, width]) => window.innerWidth >= width);
    return (passed.at(-1)?.[0] as ScreenSize | undefined) ?? 'xs';
  },
  get xs(): boolean {
    return this.name === 'xs';
  },
  get sm(): boolean {
    return this.name === 'sm';
  },
  get md(): boolean {
    return this.name === 'md';
  },
  get lg(): boolean {
    return this.name === 'lg';
  },
  get xl(): boolean {
    return this.name === 'xl';
  },
};

export default Screen;
