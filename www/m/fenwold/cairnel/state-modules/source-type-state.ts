/*
 * Gives the state of a single source type its main view, whatever its key.
 */
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import SourceTypeView from '@/fenwold/cairnel/components/sourcetype/views/sourcetype.view';

export default class SourceTypeState extends BaseStateModule {
  getMainView() {
    return SourceTypeView;
  }
}
