import { hasStarted } from '@classic/bridges/front-end';
import { lazy } from '@/lib/lazy';

const loadStore = lazy(() => import('@/corvex/state-modules/store'));

/** The counts of the trees follow when a document is filed in a dialog of the front-end. */
export async function followSections(): Promise<void> {
  await hasStarted;
  (await loadStore()).subscribeAction(({ type }) => {
    if (type === 'rubriques/submitDocumentSetRubriques')
      window.QivDiffController?.refreshTreeStats(null, true);
  });
}
