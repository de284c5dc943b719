/*
 * Shows the followed entities; the graph's `filter_myEntities` option narrows the request to them.
 */
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import MyFollowedEntitiesView from '@/fenwold/harrowby/components/entity/my-followed-entities.view';

/** The entities that the reader follows. */
export default class MyEntityState extends BaseStateModule {
  getMainView() {
    return MyFollowedEntitiesView;
  }
}
