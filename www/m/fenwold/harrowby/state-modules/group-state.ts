import ConfigurableState from './configurable-state';

/** A group with its topics. */
export default class GroupState extends ConfigurableState {
  getMainView() {
    return 'harrowby/components/explorer/dashtree/group.view';
  }
}
