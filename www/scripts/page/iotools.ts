import { tellFailure } from '@classic/dialogs/tell-failure';
import { html, serverHtml } from '@/lib/html';
import { asHtml, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { loadScript } from '@classic/shell/scripts';
import { showFailure, waitingMessage } from '@classic/shell/markup/waiting';
import { isActive, pointInNode, toNode, untilActive, type NodeOrSelector } from '@classic/shell/nodes';
import { Owner } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import {
  addToFilesLoaded,
  getFilesToLoad,
  loadedFiles,
  processAnswer,
  runAnswer,
  type AnswerSteps,
  type JsonAnswer,
  type JSONAnswer,
} from '@classic/shell/io/answer';
import { describeFailure, RequestFailure, showStatutError } from '@classic/shell/io/failure';
import { isGuarded, takeTypedIn } from '@classic/shell/guarded-forms';
import { defaultParameters, exchange, formOf, type JsonOptions } from '@classic/shell/io/json-request';
import { mergeQueryString, parseQueryString, serializeForm, stringifyRequest } from '@classic/shell/io/query';
import { send, traffic, type IoResponse, type Transaction } from '@classic/shell/io/transport';

type Callback = (...values: never[]) => unknown;

export interface RequestOptions extends JsonOptions {
  /** The receiver of the callbacks. */
  context?: unknown;
  /** Handed back to the callbacks. */
  arguments?: { elementToUpdate?: NodeOrSelector };
  on?: { start?: Callback; complete?: Callback; success?: Callback; failure?: Callback };
  elementToUpdate?: NodeOrSelector;
  /** The answer's markup is added to the element's. */
  insertion?: boolean;
  /** The caller tells of a refusal himself. */
  noQivErrorbox?: boolean;
  msgWaiting?: Markup;
}

function call(callback: Callback | undefined, cfg: RequestOptions, ...values: unknown[]): void {
  if (callback) Reflect.apply(callback, cfg.context ?? window, [...values, cfg.arguments]);
}

const targetOf = (cfg: RequestOptions) => cfg.elementToUpdate ?? cfg.arguments?.elementToUpdate;

const isRead = ({ form, method }: RequestOptions) => method?.toUpperCase() !== 'POST' && !form;

/** The requests of the server's scripts, with callbacks. Our own code uses `ask` and `change`. */
class IoTools {
  readonly loadedFiles = loadedFiles;
  readonly defaultParameters = defaultParameters;
  /** By the key of the module that was in view. */
  readonly requests: Record<string, Transaction[]> = {};
  /** What the user has changed and the server still has to do. */
  private readonly changes = new WeakSet<Transaction>();
  /** The last request for each element to update. */
  private readonly updates = new WeakMap<Element, Owner>();

  readonly parseQueryString = parseQueryString;
  readonly stringifyRequest = stringifyRequest;
  readonly serializeForm = serializeForm;
  readonly mergeQueryString = mergeQueryString;
  readonly showStatutError = showStatutError;
  readonly getFilesToLoad = getFilesToLoad;
  readonly addToFilesLoaded = addToFilesLoaded;
  readonly pointInNode = pointInNode;
  readonly loadExternalScript = loadScript;

  get nb_requests(): number {
    return traffic.inFlight;
  }

  mergeConfig<A extends object, B extends object>(defaults: A, given?: B) {
    return { ...defaults, ...given };
  }

  /** Files are fetched side by side, each under its own address. */
  combineFiles(files: string[]): string[] {
    return files;
  }

  request(url: string, cfg: RequestOptions = {}): Transaction {
    const { start, complete, success, failure } = cfg.on ?? {};
    const transaction = send(url, cfg, (outcome, response) => {
      call(complete, cfg, response.id, response);
      if (outcome === 'success') call(success, cfg, response.id, response);
      if (outcome !== 'failure') return;
      if (failure) call(failure, cfg, response.id, response);
      else console.error(showStatutError(response));
    });
    if (transaction.isInProgress()) call(start, cfg, transaction.id);
    return this.addRequest(transaction, settings.CURRENT_MODULE);
  }

  jsonRequest(url: string, cfg: RequestOptions = {}): Transaction {
    const taking = takeTypedIn(formOf(cfg));
    return taking ? this.requestAfter(taking, url, cfg) : this.requestNow(url, cfg);
  }

  private requestNow(url: string, cfg: RequestOptions): Transaction {
    const steps = this.steps(cfg, cfg.on?.success, () => this.jsonRequest(url, cfg));
    const transaction = exchange(url, cfg, {
      ...steps,
      // With a warning, the server hasn't taken all of it: its script tells what.
      isWanted: ({ respType }) => steps.isWanted() && (!transaction.isLeft || respType === 'warning'),
      success: (answer) => transaction.isLeft || steps.success(answer),
      complete: (_outcome, response) => call(cfg.on?.complete, cfg, response.id, response),
    });
    if (!isRead(cfg) && (!targetOf(cfg) || isGuarded(formOf(cfg)))) this.changes.add(transaction);
    transaction.place = toNode(targetOf(cfg));
    if (transaction.isInProgress()) call(cfg.on?.start, cfg, transaction.id);
    return this.addRequest(transaction, settings.CURRENT_MODULE);
  }

  /** Fills an element with the answer's markup; meanwhile it shows `waiting`, or the usual sign for true. */
  jsonUpdate(url: string, cfg: RequestOptions | null, element: NodeOrSelector, waiting?: Markup | boolean) {
    const update: RequestOptions = { ...cfg, elementToUpdate: element };
    if (waiting) {
      const sign = html`<div class="contentDefault">
        ${waiting === true ? waitingMessage() : asHtml(waiting)}
      </div>`;
      const start = () => {
        const place = toNode(element);
        if (!place) console.warn('no element to anchor on', element);
        else if (!update.insertion) showFragment(place, sign);
      };
      Object.assign(update, { msgWaiting: sign, on: { start, ...update.on } });
    }
    return this.jsonRequest(url, update);
  }

  /** Takes a response that came by another way through the steps of an answer. */
  onComplete(
    _id: number,
    response: IoResponse,
    success?: Callback,
    cfg: RequestOptions = {},
    given = cfg.arguments,
  ) {
    processAnswer(response, this.steps({ ...cfg, arguments: given }, success));
  }

  endLoading(
    answer: JsonAnswer,
    _wrapped: JSONAnswer,
    cfg: RequestOptions,
    success?: Callback,
    given = cfg.arguments,
  ) {
    runAnswer(answer);
    this.steps({ ...cfg, arguments: given }, success).success(answer);
  }

  fail(_id: number, response: IoResponse, _arguments: unknown, cfg: RequestOptions = {}): void {
    this.steps({ ...cfg, on: {} }).failure(new RequestFailure('status', response));
  }

  addRequest(request: Transaction, moduleKey?: string): Transaction {
    if (moduleKey) {
      const open = this.requests[moduleKey]?.filter((other) => other.isInProgress()) ?? [];
      this.requests[moduleKey] = [...open, request];
    }
    return request;
  }

  /** The server may do a change all the same, and if it refuses, the user has to know: only the answer is dropped. */
  abortRequestsForModule(moduleKey: string): void {
    const requests = this.requests[moduleKey] ?? [];
    // What is on its way into another parallel view is there on the way back, unless that leaves the module, too.
    const staying = requests.filter(({ place }) => place && !isActive(place));
    this.requests[moduleKey] = staying;
    for (const request of requests) {
      if (staying.includes(request)) continue;
      if (this.changes.has(request)) request.isLeft = true;
      else request.abort();
    }
  }

  /** A request that isn't sent when the form has to stay: its part tells why. */
  private requestAfter(taking: Promise<boolean>, url: string, cfg: RequestOptions): Transaction {
    const waiting: Transaction = {
      id: 0,
      status: 0,
      statusText: '',
      responseText: '',
      aborted: false,
      isInProgress: () => false,
      abort: () => void (waiting.aborted = true),
    };
    void taking.then((isTaken) => {
      if (isTaken && !waiting.aborted) this.requestNow(url, cfg);
      else call(cfg.on?.complete, cfg, waiting.id, waiting);
    });
    return waiting;
  }

  private steps(cfg: RequestOptions, success?: Callback, retry?: () => void) {
    const target = targetOf(cfg);
    // Found now: by the time of the answer another context may be the current one.
    const known = toNode(target);
    const turn = new Owner();
    if (known && !cfg.insertion) {
      this.updates.get(known)?.end();
      this.updates.set(known, turn);
    }
    const findPlace = () => [known, toNode(target)].find((element) => element?.isConnected);
    return {
      isWanted: () => !turn.hasEnded,
      whenReady: () => (known && isRead(cfg) ? untilActive(known, turn.signal) : undefined),
      success(answer) {
        const place = findPlace();
        if (target && !place) return;
        if (place) showFragment(place, serverHtml(answer.html ?? ''), cfg.insertion ? 'append' : 'replace');
        call(success, cfg, answer);
      },
      failure(failure) {
        if (failure.kind === 'aborted') return;
        const own = cfg.on?.failure;
        const isRefusal = failure.kind === 'refused';
        const place = !cfg.insertion && !turn.hasEnded && (!own || cfg.msgWaiting) && findPlace();
        // Only a read is offered again: nobody knows what the server made of anything else.
        if (place) showFailure(place, describeFailure(failure), isRead(cfg) ? retry : undefined);
        if (isRefusal ? !cfg.noQivErrorbox : !own && !place) tellFailure(failure);
        call(own, cfg, failure.answer ?? Reflect.get(failure.response, 'id'), failure.response);
      },
    } satisfies AnswerSteps;
  }
}

export const IOTOOLS = new IoTools();
