declare global {
  interface Window {
    /** Set by hand or by a page, to follow what the maps and their widgets do. */
    labdebug?: boolean;
  }
}

export function trace(step: string): void {
  if (window.labdebug) console.info(step);
}
