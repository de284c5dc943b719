import BaseStateModule from '@/corvex/state-modules/base-state-module';

/** The entities that the reader follows. */
export default class MyEntityState extends BaseStateModule {
  getMainView() {
    return 'harrowby/components/entity/my-followed-entities.view';
  }
}
