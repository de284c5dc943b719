import { Consts } from '@/consts';
import { mainChannel } from '@/message-channels';
import EntitiesListViewerView from './entities-list-viewer/entities-list-viewer.view';

/** The entities that the reader follows. */
export default class MyFollowedEntitiesView extends EntitiesListViewerView {
  initialize() {
    this.listenTo(this.collection, 'change:isFollowed', this.onFollow);
  }

  className() {
    return `${super.className()} results-by-type-myEntity`;
  }

  protected createList() {
    const list = super.createList({ context: Consts.TYPE_MY_ENTITIES });
    list.doNotShowTotalInPaginator = true;
    return list;
  }

  /** The user may be back before his choice is saved. An entity that is open beside the list can be followed again there. */
  private onFollow(): void {
    if (mainChannel.request('states:getCurrentContext')?.type === Consts.TYPE_MY_ENTITIES)
      void this.collection.fetch();
  }
}
