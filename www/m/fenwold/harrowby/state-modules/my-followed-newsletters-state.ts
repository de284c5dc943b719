import BaseStateModule from '@/corvex/state-modules/base-state-module';

export default class MyFollowedNewslettersState extends BaseStateModule {
  getMainView() {
    return 'harrowby/components/explorer/myspace/my-newsletters.view';
  }
}
