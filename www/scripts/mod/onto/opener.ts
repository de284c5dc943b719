import type { Controller } from '@classic/shell/controller';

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
  return ['nlyz', 'onto'].includes(controller?.getCurrentModule() ?? '') ? controller?.getView() : undefined;
}
