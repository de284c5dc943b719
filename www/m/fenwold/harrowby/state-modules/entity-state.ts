import BaseStateModule from '@/corvex/state-modules/base-state-module';

/** Something that the knowledge base knows. */
export default class EntityState extends BaseStateModule {
  getMainView() {
    return 'harrowby/components/entity/entity-viewer/entity-viewer.view';
  }
}
