/*
 * Shows the newsletters that the graph requests with its `onlysubscribe` filter.
 */
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import MyNewslettersView from '@/fenwold/harrowby/components/explorer/myspace/my-newsletters.view';

export default class MyFollowedNewslettersState extends BaseStateModule {
  getMainView() {
    return MyNewslettersView;
  }
}
