import App from '@/app';
import { history } from '@/lib/mvc';

let written: string | undefined;
let answered: string | undefined;

/** The address bar: what the application wrote there, and what the user did since. */
export const address = {
  /**
   * Whether the user typed an address, followed a link, or went back or forth. The first navigation that asks
   * answers him.
   */
  takeChange(): boolean {
    if (App.isInKORVANEContext()) return false;
    const isChanged = history.getKnownFragment() !== answered;
    answered = history.getKnownFragment();
    return isChanged;
  },

  /** What the page goes on to by itself is no step of the user's: he doesn't come back to what was before. */
  goOn(): void {
    written = undefined;
  },

  /** Writes where the user is now. The answer to a change of his takes its place in the browser's history. */
  write(url: string): void {
    // He has gone on meanwhile: the next navigation answers that.
    if (history.isBrowserAhead()) return;
    history.navigate(url, { replace: history.getKnownFragment() !== written });
    written = answered = history.getKnownFragment();
  },
};
