import { getScreenSize, screenSizes, type ScreenSize } from '@/lib/screen';

const is = (size: ScreenSize) => Screen.name === size;

/** How large the window is right now: exactly one of the flags is true. */
const Screen = {
  sizes: screenSizes,
  get width(): number {
    return window.innerWidth;
  },
  get height(): number {
    return window.innerHeight;
  },
  get name(): ScreenSize {
    return getScreenSize();
  },
  get xs(): boolean {
    return is('xs');
  },
  get sm(): boolean {
    return is('sm');
  },
  get md(): boolean {
    return is('md');
  },
  get lg(): boolean {
    return is('lg');
  },
  get xl(): boolean {
    return is('xl');
  },
};

export default Screen;
