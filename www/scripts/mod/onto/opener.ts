import type { Controller } from '@classic/page/controller';

/** The server draws the pages of these modules: they follow no store, and are read again after a change. */
export const showsEntries = (module: unknown) => module === 'nlyz' || module === 'onto';

/** A page of another site doesn't let anybody look at it. */
function findController(): Controller | undefined {
  try {
    return (window.opener as Window | null)?.Qiv;
  } catch {
    return undefined;
  }
}

/** Tells the page that opened this window of a change. Answers its page view, if that shows what may have changed. */
export function tellOpener() {
  const controller = findController();
  controller?.noteChange();
  return showsEntries(controller?.getCurrentModule()) ? controller?.getView() : undefined;
}
