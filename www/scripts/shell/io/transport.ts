import { isClassicGuest } from '@/lib/classic';
import { $ } from '@/lib/mvc';
import { addQuery } from '@/lib/helpers-urls';
import { reasonOf } from '@/lib/server';
import { isInputAtStake } from '@/ui/core/input-guard';
import { lastPressed } from '@/ui/core/last-press';
import { settings } from '@classic/shell/settings';
import { platformUrl } from './addresses';
import { findChangedFile } from '@/lib/helpers/changed-file';
import {
  joinQueries,
  readForm,
  serializeForm,
  stringifyRequest,
  type Fields,
  type FormOption,
} from './query';

export interface IoResponse {
  /** 0 when no answer came. */
  status: number;
  statusText: string;
  responseText: string;
  /** Why no answer came: the name of a file that is no longer the one that was chosen. */
  changedFile?: string;
  /** What the user had pressed for the request. */
  pressed?: Element | null;
}

export interface TransportOptions {
  method?: string;
  data?: string | Fields;
  form?: FormOption;
  headers?: Record<string, string>;
  /** In milliseconds. */
  timeout?: number;
  /** Blocks the page until the answer is there: only for the server's scripts. */
  sync?: boolean;
  /** The user has asked for a change: a refusal that says why is told where he is, and doesn't end the page. */
  changes?: boolean;
}

/** A request under way; once it has ended, its response. */
export interface Transaction extends IoResponse {
  readonly id: number;
  aborted: boolean;
  /** The user has gone on to another module: a refusal is told there, and doesn't end that one. */
  isLeft?: boolean;
  /** What its answer fills. */
  place?: Element | null;
  isInProgress(): boolean;
  abort(): void;
}

/** After "forbidden" the browser is on its way to the platform's root. */
export type Outcome = 'success' | 'failure' | 'forbidden' | 'abort';

const TIME_LIMIT = 300_000;
let lastId = 0;

export const traffic = { inFlight: 0 };

const underWay = new Set<Transaction>();

/** Whether the server still has to answer something that the user has asked for in a part of the page. */
export const isAskedFrom = (part: Element) =>
  [...underWay].some(({ pressed = null }) => part.contains(pressed));

function bodyOf({ data = '', form }: TransportOptions): string | FormData {
  const query = typeof data === 'string' ? data : stringifyRequest(data);
  if (!form) return query;
  if (!form.upload) return joinQueries(query, serializeForm(form));
  const body = readForm(form);
  for (const [name, value] of new URLSearchParams(query)) body.append(name, value);
  return body;
}

function outcomeOf(response: Transaction, changes = false): Outcome {
  const { status, aborted, isLeft } = response;
  if (aborted) return 'abort';
  // In the portal a single widget is refused, not the page. Whoever has typed something reads why, and keeps it.
  const isTold = isLeft || isClassicGuest() || isInputAtStake() || (changes && reasonOf(response) !== '');
  if (status === 403 && !isTold) return 'forbidden';
  return status >= 200 && status < 300 ? 'success' : 'failure';
}

/** Sends one request to the platform; `onEnd` runs on every road. */
export function send(
  url: string,
  options: TransportOptions,
  onEnd: (outcome: Outcome, transaction: Transaction) => void,
): Transaction {
  const body = bodyOf(options);
  const isUpload = body instanceof FormData;
  const method = isUpload ? 'POST' : (options.method?.toUpperCase() ?? 'GET');
  const isQuery = method === 'GET' && !isUpload;
  let isOpen = true;
  const module = settings.CURRENT_MODULE;
  const transaction: Transaction = {
    id: ++lastId,
    status: 0,
    statusText: '',
    responseText: '',
    aborted: false,
    pressed: lastPressed(),
    isInProgress: () => isOpen,
    abort() {
      if (!isOpen) return;
      transaction.aborted = true;
      request.abort();
    },
  };
  traffic.inFlight++;
  underWay.add(transaction);
  const request = $.ajax({
    url: platformUrl(isQuery ? addQuery(url, body) : url),
    method,
    headers: options.headers,
    timeout: options.timeout || TIME_LIMIT,
    async: !options.sync,
    dataType: 'text',
    global: false,
    ...(!isQuery && { data: body }),
    ...(isUpload && { processData: false, contentType: false }),
    async complete({ status, statusText, responseText }) {
      if (isUpload && !status && !transaction.aborted) transaction.changedFile = await findChangedFile(body);
      isOpen = false;
      traffic.inFlight--;
      underWay.delete(transaction);
      Object.assign(transaction, { status, statusText, responseText: responseText || '' });
      if (options.changes && settings.CURRENT_MODULE !== module) transaction.isLeft = true;
      const outcome = outcomeOf(transaction, options.changes);
      if (outcome === 'forbidden') window.location.assign(settings.QIV_WEB_HTTP_PATH ?? '/');
      onEnd(outcome, transaction);
    },
  });
  return transaction;
}
