import { mainChannel } from '@/message-channels';
import MetasearchState from './metasearch-state';

/** A search for what the user has contributed himself. */
export default class MyContributionsState extends MetasearchState {
  emptyViewButtonCallback() {
    mainChannel.request('controller:goToContribute');
  }
}
