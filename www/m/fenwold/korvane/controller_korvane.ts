import App from '@/app';
import { lazy } from '@/lib/lazy';

const loadWizard = lazy(() => import('./newsletter-page'));
const loadTreeView = lazy(() => import('@/corvex/components/treeview/views/treeview.view'));

/** The few screens of the main application that have an address of their own. */
export default class AppController {
  /** The id is that of a basket, or 0. Then "?newsletterId=" may name a newsletter, and "startFrom=" its step. */
  async showWizard(basketId: string, query?: string): Promise<void> {
    const createWizard = await loadWizard();
    const asked = new URLSearchParams(query ?? '');
    const [newsletterId, startFrom] = ['newsletterId', 'startFrom'].map(
      (name) => asked.get(name) ?? undefined,
    );
    App.getRegion().show(createWizard({ basketId, newsletterId, startFrom, storeName: 'newsletter' }));
  }

  async showTreeView(): Promise<void> {
    const TreeView = await loadTreeView();
    App.getRegion().show(
      new TreeView({ storeName: 'store:explorer:getRubriquesByParentId', onCheck: console.log }),
    );
  }
}
