import ConfigurableState from './configurable-state';

/** The topics of one user. */
export default class UserTopicsState extends ConfigurableState {
  getMainView() {
    return 'harrowby/components/explorer/myspace/user-topic-list.view';
  }
}
