import { holdForm } from '@classic/shell/guarded-forms';
import { byId } from '@classic/shell/nodes';
import { processAnswer, type AnswerSteps, type JsonAnswer } from './answer';
import { RequestFailure } from './failure';
import { readQuery } from './query';
import { send, type Outcome, type Transaction, type TransportOptions } from './transport';

export const defaultParameters = { includeJS: 1, returnJSON: 1 };

export interface JsonOptions extends TransportOptions {
  /** Given, they keep the default parameter of that name away. */
  includeJS?: unknown;
  returnJSON?: unknown;
}

/** The address and data of a request that asks for JSON. */
function askingForJson(url: string, options: JsonOptions): [string, TransportOptions] {
  const { data = '' } = options;
  const defaults = Object.entries(defaultParameters).filter(
    ([name]) => Reflect.get(options, name) === undefined,
  );
  if (typeof data === 'string') {
    const lacking = defaults.filter(([name]) => !`${url}&${data}`.includes(`${name}=`));
    const address = lacking.length === 0 || url.includes('?') ? url : `${url}?`;
    return [address + lacking.map(([name, value]) => `&${name}=${value}`).join(''), options];
  }
  const [page = '', ...query] = url.split('?');
  const fields = { ...data, ...readQuery(query.join('?')) };
  for (const [name, value] of defaults) fields[name] ??= value;
  return [page, { ...options, data: fields }];
}

/** The form that a request sends. */
export const formOf = ({ form }: TransportOptions) =>
  (typeof form?.id === 'string' ? byId(form.id) : form?.id) ?? null;

/** What the callbacks of `IOTOOLS` and the promises of `ask` both stand on. */
export function exchange(
  url: string,
  options: JsonOptions,
  steps: AnswerSteps & { complete?(outcome: Outcome, response: Transaction): void },
): Transaction {
  const release = holdForm(formOf(options));
  const success = (answer: JsonAnswer) => {
    // With a warning, the server hasn't taken all of it.
    release(answer.respType !== 'warning');
    steps.success(answer);
  };
  const failure = (reason: RequestFailure) => {
    release(false);
    steps.failure(reason);
  };
  return send(...askingForJson(url, options), (outcome, response) => {
    steps.complete?.(outcome, response);
    if (outcome === 'success') processAnswer(response, { ...steps, success, failure });
    else if (outcome !== 'failure') failure(new RequestFailure('aborted', response));
    else failure(new RequestFailure(response.status ? 'status' : 'unreachable', response));
  });
}
