import BaseStateModule from '@/corvex/state-modules/base-state-module';

export default class HelpState extends BaseStateModule {
  getMainView() {
    return 'harrowby/components/help/views/help.view';
  }
}
