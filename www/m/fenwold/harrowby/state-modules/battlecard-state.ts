import BaseStateModule from '@/corvex/state-modules/base-state-module';
import BattlecardsViewerView from '@/fenwold/harrowby/components/battlecards-viewer/battlecards-viewer.view';

/** A topic beside the topics and entities that the reader compares it with. */
export default class BattlecardState extends BaseStateModule {
  getMainView() {
    return BattlecardsViewerView;
  }
}
