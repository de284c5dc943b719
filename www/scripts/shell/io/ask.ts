import { noteChange } from '@/lib/mvc';
import { untilActive } from '@classic/shell/nodes';
import { Owner, placeOf } from '@classic/shell/owner';
import type { JsonAnswer } from './answer';
import { RequestFailure } from './failure';
import { exchange, type JsonOptions } from './json-request';
import { readQuery, type Fields } from './query';

const changesOf: Record<string, number> = {};

/** How often this page has changed something of a module. */
export const countChangesOf = (mod: string) => changesOf[mod] ?? 0;

/**
 * The actions of "ajax.php" as "<mod>.<action>", each declared beside the code that asks for it:
 *
 *   declare module '@classic/shell/io/ask' {
 *     interface Actions { 'space.getArea': { fields: { id_area: string }; payload: { data: Area } } }
 *   }
 */
// oxlint-disable-next-line typescript/no-empty-object-type, typescript/no-empty-interface -- filled elsewhere
export interface Actions {}

type FieldsOf<Name extends keyof Actions> = Actions[Name] extends { fields: infer Given }
  ? Given & Fields
  : Fields;
type PayloadOf<Name extends keyof Actions> = Actions[Name] extends { payload: infer Payload }
  ? Payload
  : object;

/** An answer whose payload is there, if only empty. */
export type Answer<Payload = object> = JsonAnswer<Payload> & Required<Pick<JsonAnswer<Payload>, 'YUIParam'>>;

export interface AskOptions extends Pick<JsonOptions, 'form' | 'timeout' | 'method'> {
  /** The owner's: once it has ended, nothing of the answer runs and the promise rejects as "aborted". */
  signal?: AbortSignal;
}

/** Posts to a dynamic page by its address. It rejects with a `RequestFailure`, of which it tells nobody. */
export function fetchAnswer<Payload = object>(
  url: string,
  data: string | Fields,
  {
    signal,
    changes,
    needs,
    ...options
  }: AskOptions & {
    /** It reaches the server whatever becomes of its owner. */
    changes?: boolean;
    /** The part of an answer without which it counts as unreadable. */
    needs?: (answer: Answer<Payload>) => unknown;
  } = {},
): Promise<Answer<Payload>> {
  const wait = new Owner();
  const place = placeOf(signal);
  if (changes) {
    const { mod } = { ...readQuery(url), ...(typeof data === 'string' ? readQuery(data) : data) };
    changesOf[String(mod)] = countChangesOf(String(mod)) + 1;
  }
  return new Promise<Answer<Payload>>((resolve, reject) => {
    const transaction = exchange(
      url,
      { method: 'POST', ...options, changes, data },
      {
        isWanted: () => !signal?.aborted,
        // What is drawn of it finds its elements in the view that shows, where another one may have the same.
        whenReady: () => (place && !changes ? untilActive(place, signal) : undefined),
        success(given) {
          const answer = { ...given, YUIParam: given.YUIParam ?? {} } as Answer<Payload>;
          if (needs && needs(answer) == null) reject(new RequestFailure('unreadable', transaction));
          else resolve(answer);
        },
        failure: reject,
      },
    );
    if (changes) return;
    const abort = () => {
      transaction.abort();
      reject(new RequestFailure('aborted', transaction));
    };
    if (signal?.aborted) abort();
    signal?.addEventListener('abort', abort, { signal: wait.signal });
  }).finally(() => {
    wait.end();
    // What the front-end's stores remember may be out of date now.
    if (changes) noteChange();
  });
}

function withAction(name: string, fields: Fields): Fields {
  const [mod, action] = name.split('.');
  return { mod, action, ...fields };
}

/** Reads. Show its failure by `loadInto` or `tellFailure`. */
export const ask = <Name extends keyof Actions>(name: Name, fields: FieldsOf<Name>, options?: AskOptions) =>
  fetchAnswer<PayloadOf<Name>>('ajax.php', withAction(name, fields), options);

/** Changes something: the request outlives its owner, and a failure still rejects as what it is. */
export const change = <Name extends keyof Actions>(
  name: Name,
  fields: FieldsOf<Name>,
  options?: AskOptions,
) => fetchAnswer<PayloadOf<Name>>('ajax.php', withAction(name, fields), { ...options, changes: true });
