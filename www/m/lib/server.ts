import {
  $,
  expecting,
  isRecord,
  isSomething,
  noteChange,
  sync,
  type AnyCollection,
  type AnyModel,
  type SyncMethod,
} from './mvc';
import { uiChannel } from '@/message-channels';

/* The way to the server: `ask` to read, `change` to write, `download`. The data stores, which remember, send calls. */

const OPERATIONS = {
  GET: 'read',
  POST: 'create',
  PUT: 'update',
  PATCH: 'patch',
  DELETE: 'delete',
} as const satisfies Record<string, SyncMethod>;

export type HttpMethod = keyof typeof OPERATIONS;

// Failures

/** What the server says against a value. */
export interface Violation {
  /** Names the value, such as "name" or "owners[0]"; none when the message is about all of them. */
  propertyPath?: string;
  message: string;
}

/** What every failed request rejects with. */
export interface FailedResponse extends Pick<JQuery.jqXHR, 'status' | 'statusText' | 'responseText'> {
  responseJSON?: {
    'hydra:description'?: string;
    code?: string;
    title?: string;
    violations?: Violation[];
  };
  statusMessage?: string;
  /** The server has made the change, and what had to follow has failed. */
  isChanged?: boolean;
}

function answerOf(failure: unknown): Record<string, unknown> {
  const { responseJSON, responseText } = (failure ?? {}) as Partial<FailedResponse>;
  if (isRecord(responseJSON)) return responseJSON;
  try {
    const answer: unknown = JSON.parse(responseText ?? '');
    return isRecord(answer) ? answer : {};
  } catch {
    return {};
  }
}

/** The values that the server refused; a form shows them at their fields by `setApiErrors`. */
export function violationsOf(failure: unknown): Violation[] {
  const { violations } = answerOf(failure);
  return Array.isArray(violations) ? (violations as Violation[]).filter(isRecord) : [];
}

/** Why a request failed, in the server's words; empty when it didn't say. Those of a server in trouble help nobody. */
export function reasonOf(failure: unknown): string {
  if (((failure ?? {}) as Partial<FailedResponse>).status! >= 500) return '';
  const messages = new Set(violationsOf(failure).map(({ message }) => message));
  if (messages.size > 0) return [...messages].join('\n');
  const { 'hydra:description': description, YUIParam } = answerOf(failure);
  const reason = isRecord(YUIParam) ? YUIParam['error'] : description;
  return typeof reason === 'string' ? reason : '';
}

/** The server says that there is no such thing any more: whoever wanted to delete it has what he wished. */
export const isGone = (failure: FailedResponse): boolean =>
  failure.status === 404 && reasonOf(failure) !== '';

/** What `ask` and `change` reject with. */
export class ServerFailure extends Error implements FailedResponse {
  readonly status: number;
  readonly statusText: string;
  readonly responseText: string;
  readonly responseJSON: FailedResponse['responseJSON'];

  constructor(response: FailedResponse) {
    super(reasonOf(response) || `The server answered ${response.status}`);
    ({ status: this.status, statusText: this.statusText, responseText: this.responseText } = response);
    this.responseJSON = answerOf(response);
  }
}

// Requests

export interface Sending {
  /** The fields of a query or a form, or a body as it is. */
  data?: object | string;
  json?: object;
  /** Which answers count; by default a read takes all but empty ones, and a change any. */
  accepts?(answer: unknown): boolean;
}

/** One request of a store. It names its address, or a model or a list that knows it. */
export interface ServerCall<T = unknown> extends Sending {
  url?: string;
  about?: AnyModel | AnyCollection;
  /** A custom server action of `about`. */
  action?: string;
  /** GET unless it is given. */
  method?: HttpMethod;
  /** Gets the request under way, to stop it. */
  onSend?(request: JQuery.jqXHR): void;
  /** Makes the result of the answer. The request fails when it throws. */
  read?(answer: unknown): T;
}

const bodyOf = ({ data, json }: Sending) => ({
  ...(data !== undefined && { data }),
  ...(data instanceof FormData && { contentType: false as const, processData: false }),
  ...(json && { data: JSON.stringify(json), contentType: 'application/json' }),
});

/** Sends a store's call; the answer is the server's own. */
export function callServer(call: ServerCall): JQuery.jqXHR {
  const { url, about, action, method = 'GET', json, accepts = isSomething } = call;
  const settings = {
    url,
    ...bodyOf({ data: call.data }),
    ...(method === 'GET' && expecting(accepts)),
  };
  const request = about
    ? sync(OPERATIONS[method], about, { ...settings, action, attrs: json })
    : $.ajax({
        ...settings,
        ...bodyOf({ json }),
        type: method,
        headers: { mode: APP_NAME },
        ...(method !== 'GET' && { success: noteChange }),
      });
  call.onSend?.(request);
  return request;
}

interface Request extends Sending {
  /** Names the running application, for which the server may have an answer of its own. */
  isNamed?: boolean;
  /** Nobody reads the answer, which may be any text or none. */
  isUnread?: boolean;
}

export interface AskOptions extends Request {
  method?: 'GET' | 'POST';
  signal?: AbortSignal;
}

export interface ChangeOptions extends Request {
  method?: Exclude<HttpMethod, 'GET'>;
}

/** The dynamic pages refuse with status 200. */
const isRefusal = (answer: unknown) => isRecord(answer) && answer['respType'] === 'error';

async function send<Answer>(
  url: string,
  {
    accepts = () => true,
    method,
    signal,
    isNamed,
    isUnread,
    ...body
  }: Request & { method?: HttpMethod; signal?: AbortSignal },
): Promise<Answer> {
  const request = $.ajax({
    url,
    type: method,
    ...bodyOf(body),
    ...(isNamed && { headers: { mode: APP_NAME } }),
    ...(isUnread ? { dataType: 'text' } : expecting((answer) => !isRefusal(answer) && accepts(answer))),
  });
  const abort = () => request.abort();
  if (signal?.aborted) abort();
  signal?.addEventListener('abort', abort);
  try {
    return (await request) as Answer;
  } catch (response) {
    if (method === 'DELETE' && isGone(response as FailedResponse)) return undefined as Answer;
    throw new ServerFailure(response as FailedResponse);
  } finally {
    signal?.removeEventListener('abort', abort);
  }
}

/**
 * Reads, also by a POST. Nothing remembers the answer, and the failure is the caller's to tell: `reasonOf` and
 * `violationsOf` take it apart.
 */
export const ask = <Answer>(url: string, options: AskOptions = {}) =>
  send<Answer>(url, { accepts: isSomething, ...options });

/** Writes, by a POST unless told otherwise: what the stores remember is out of date afterwards. */
export async function change<Answer = unknown>(url: string, options: ChangeOptions = {}): Promise<Answer> {
  uiChannel.trigger('change:sent');
  try {
    return await send<Answer>(url, { method: 'POST', ...options });
  } finally {
    // After a refusal, too: somebody else may have deleted what was named.
    noteChange();
  }
}

/** Reads all items of a resource that comes without pages. */
export async function askForList<Item>(url: string): Promise<Item[]> {
  const accepts = (answer: unknown) => isRecord(answer) && Array.isArray(answer['hydra:member']);
  return (await ask<{ 'hydra:member': Item[] }>(url, { accepts }))['hydra:member'];
}

// Downloads

/** The longest that the server works on a file. */
const PATIENCE = 600_000;

let downloads = 0;

/** What a frame shows of the server. The browser's own page about one that can't be reached belongs to nobody. */
export function answerIn({ contentDocument: page, contentWindow }: HTMLIFrameElement): FailedResponse {
  const [visit] = page ? contentWindow!.performance.getEntriesByType('navigation') : [];
  const status = (visit as PerformanceNavigationTiming | undefined)?.responseStatus ?? 0;
  return { status, statusText: '', responseText: page?.body.textContent ?? '' };
}

/**
 * Has the browser save the file behind an address, or the one that answers a form. It comes in a hidden frame, which
 * stays empty then; a refusal would be shown there, and is handed over.
 */
export function download(source: string | HTMLFormElement, tell: (failure: FailedResponse) => void): void {
  const frame = document.createElement('iframe');
  frame.name = `download-${++downloads}`;
  frame.hidden = true;
  const timer = setTimeout(() => frame.remove(), PATIENCE);
  frame.addEventListener('load', () => {
    if (frame.contentDocument?.URL === 'about:blank') return;
    tell(answerIn(frame));
    clearTimeout(timer);
    frame.remove();
  });
  if (typeof source === 'string') frame.src = source;
  document.body.append(frame);
  if (typeof source === 'string') return;
  source.target = frame.name;
  // A field named "submit" would hide the form's own method.
  HTMLFormElement.prototype.submit.call(source);
}

declare module '@/message-channels' {
  interface UiNotifications {
    /** The user tries something: what was said about his last try is over. */
    'change:sent'(): void;
  }
}
