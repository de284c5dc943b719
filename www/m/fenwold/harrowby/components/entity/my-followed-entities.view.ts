import { Consts } from '@/consts';
import EntitiesListViewerView from './entities-list-viewer/entities-list-viewer.view';

/** The entities that the reader follows. */
export default class MyFollowedEntitiesView extends EntitiesListViewerView {
  className() {
    return `${super.className()} results-by-type-myEntity`;
  }

  protected createList() {
    const list = super.createList({ context: Consts.TYPE_MY_ENTITIES });
    list.doNotShowTotalInPaginator = true;
    return list;
  }
}
