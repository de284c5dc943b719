import Rules from '@/corvex/collections/rules.coll';
import Rule from '@/corvex/models/rule.model';
import Consts from '@/consts';
import { restUrl, type Id } from '@/lib/mvc';
import Store, { type ItemRequest, type StoreAnswers, type StorePromise, type StoreRequest } from './store';

export class RuleStore extends Store<Rule, Rules> {
  static model = Rule;
  static collection = Rules;
  static contextName = Consts.TYPE_RULE;

  /** Moves a rule to another place; the server moves the others. */
  reorder(request: ItemRequest<Rule> & { orderIndex: number }): StorePromise<Rule> {
    return this.update({ ...request, data: { orderIndex: request.orderIndex } });
  }

  /** Runs a rule on the documents of these sections. The answer tells what was done, to be shown line by line. */
  execute(
    request: StoreRequest<{ messages: string[] }> & { id: Id; sections: readonly Id[] },
  ): StorePromise<{ messages: string[] }> {
    const { id, sections } = request;
    const url = restUrl(`${Rule.path}/${encodeURIComponent(id)}/execute`);
    return this.sendQuietly(request, { method: 'POST', url, json: { sections } });
  }
}

const operations = [
  'getCollection',
  'getContext',
  'create',
  'update',
  'reorder',
  'execute',
  'delete',
] as const;

export default new RuleStore().answer('rule', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'rule', RuleStore, typeof operations> {}
}
