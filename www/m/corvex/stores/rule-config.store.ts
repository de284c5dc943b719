/*
 * Answers `rule-config` requests by binding the model to the shared store. Configurations are read
 * by id, such as `actions`, and nothing else is offered.
 */
import RuleConfig from '@/corvex/models/rule-config.model';
import Store, { type StoreAnswers } from './store';

export class RuleConfigStore extends Store<RuleConfig> {
  static model = RuleConfig;
}

const operations = ['getItem'] as const;

export default new RuleConfigStore().answer('rule-config', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'rule-config', RuleConfigStore, typeof operations> {}
}
