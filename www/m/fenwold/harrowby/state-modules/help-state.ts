/*
 * Shows the help, whose table of contents the graph loads through `store:help:getToC`.
 */
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import HelpView from '@/fenwold/harrowby/components/help/views/help.view';

export default class HelpState extends BaseStateModule {
  getMainView() {
    return HelpView;
  }
}
