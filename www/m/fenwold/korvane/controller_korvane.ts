import App from '@/app';
import { lazy } from '@/lib/lazy';

const loadTreeView = lazy(() => import('@/corvex/components/treeview/views/treeview.view'));

/** The few screens of the main application that have an address of their own. */
export default class AppController {
  async showTreeView(): Promise<void> {
    const TreeView = await loadTreeView();
    App.getRegion().show(
      new TreeView({ storeName: 'store:explorer:getRubriquesByParentId', onCheck: console.log }),
    );
  }
}
