import Rules from '@/corvex/collections/rules.coll';
import Rule from '@/corvex/models/rule.model';
import { Consts } from '@/consts';
import { isRecord, restUrl, type Id } from '@/lib/mvc';
import Store, {
  type FailedResponse,
  type ItemRequest,
  type StoreAnswers,
  type StorePromise,
  type StoreRequest,
} from './store';

/** Why a rule couldn't be run, in the server's words. It is no HTTP status. */
export interface ExecutionFailure {
  status?: string;
}

type Execution = { messages: string[] };

interface ExecuteRequest extends Omit<StoreRequest<Execution>, 'error'> {
  id: Id;
  sections: readonly Id[];
  error?(failure: ExecutionFailure, response: FailedResponse): void;
}

function failureOf(answer: unknown): ExecutionFailure {
  const { status, 'hydra:description': description } = isRecord(answer) ? answer : {};
  return {
    status: [status, description].find((text) => typeof text === 'string' && text !== '') as
      string | undefined,
  };
}

export class RuleStore extends Store<Rule, Rules> {
  static model = Rule;
  static collection = Rules;
  static contextName = Consts.TYPE_RULE;

  /** Moves a rule to another place; the server moves the others. */
  reorder(request: ItemRequest<Rule> & { orderIndex: number }): StorePromise<Rule> {
    return this.update({ ...request, data: { orderIndex: request.orderIndex } });
  }

  /** Runs a rule on the documents of these sections. The answer tells what was done, to be shown line by line. */
  execute(request: ExecuteRequest): StorePromise<Execution> {
    const { id, sections } = request;
    const url = restUrl(`${Rule.path}/${encodeURIComponent(id)}/execute`);
    let received: unknown;
    const read = (answer: unknown) => {
      received = answer;
      if (!isRecord(answer) || !Array.isArray(answer.messages)) throw new Error('The rule has not run');
      return answer as Execution;
    };
    const error = (_object: unknown, response: FailedResponse) =>
      request.error?.(failureOf(received ?? response.responseJSON), response);
    return this.sendQuietly({ ...request, error }, { method: 'POST', url, json: { sections }, read });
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
