/*
 * Names the portal's own entity viewer as the main view and leaves the rest to the base class.
 */
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import PortalEntityViewerView from '@/fenwold/harrowby/components/entity/entity-viewer/entity-viewer.view';

/** Something that the knowledge base knows. */
export default class EntityState extends BaseStateModule {
  getMainView() {
    return PortalEntityViewerView;
  }
}
