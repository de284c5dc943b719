import {
  $,
  expecting,
  isSomething,
  noteChange,
  sync,
  type AnyCollection,
  type AnyModel,
  type SyncMethod,
} from '@/lib/mvc';

const OPERATIONS = {
  GET: 'read',
  POST: 'create',
  PUT: 'update',
  PATCH: 'patch',
  DELETE: 'delete',
} as const satisfies Record<string, SyncMethod>;

export type HttpMethod = keyof typeof OPERATIONS;

/** One request to the server. It names its address, or a model or a list that knows it. */
export interface ServerCall<T = unknown> {
  url?: string;
  about?: AnyModel | AnyCollection;
  /** A custom server action of `about`. */
  action?: string;
  /** GET unless it is given. */
  method?: HttpMethod;
  json?: object;
  /** The fields of a query or a form, or a body as it is. */
  data?: object | string;
  /** Gets the request under way, to stop it. */
  onSend?(request: JQuery.jqXHR): void;
  /** Which answers a GET takes; by default all but empty ones. */
  accepts?(answer: unknown): boolean;
  /** Makes the result of the answer. The request fails when it throws. */
  read?(answer: unknown): T;
}

/** Sends a call; the answer is the server's own. */
export function callServer(call: ServerCall): JQuery.jqXHR {
  const { url, about, action, method = 'GET', json, data, accepts = isSomething } = call;
  const settings = {
    url,
    ...(data !== undefined && { data }),
    ...(method === 'GET' && expecting(accepts)),
    ...(data instanceof FormData && { contentType: false as const, processData: false }),
  };
  const request = about
    ? sync(OPERATIONS[method], about, { ...settings, action, attrs: json })
    : $.ajax({
        ...settings,
        type: method,
        headers: { mode: APP_NAME },
        ...(json && { data: JSON.stringify(json), contentType: 'application/json' }),
        ...(method !== 'GET' && { success: noteChange }),
      });
  call.onSend?.(request);
  return request;
}
