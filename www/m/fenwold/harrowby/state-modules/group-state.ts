import ConfigurableState from './configurable-state';
import GroupView from '@/fenwold/harrowby/components/explorer/dashtree/group.view';

/** A group with its topics. */
export default class GroupState extends ConfigurableState {
  getMainView() {
    return GroupView;
  }
}
