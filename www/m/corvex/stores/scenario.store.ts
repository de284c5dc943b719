/*
 * Answers main channel requests for scenarios, as a list or one at a time; the operations array
 * both registers the answers and types them, so the two can't drift apart.
 */
import Scenarios from '@/corvex/collections/scenarios.coll';
import Scenario from '@/corvex/models/scenario.model';
import Store, { type StoreAnswers } from './store';

export class ScenarioStore extends Store<Scenario, Scenarios> {
  static model = Scenario;
  static collection = Scenarios;
}

const operations = ['getCollection', 'getItem'] as const;

export default new ScenarioStore().answer('scenario', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'scenario', ScenarioStore, typeof operations> {}
}
