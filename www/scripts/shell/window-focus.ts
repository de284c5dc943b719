import { publish } from './publish';

/** Keeps the global `isFocused`, by which the server's scripts rest while the user is elsewhere. */
export function followWindowFocus(): void {
  window.addEventListener('blur', () => publish({ isFocused: false }));
  window.addEventListener('focus', () => publish({ isFocused: true }));
}
