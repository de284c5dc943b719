import $ from 'jquery';

/** A request as the server would get it. */
export interface SentRequest {
  method: string;
  url: string;
  headers: Record<string, string>;
  /** The body: a parsed JSON, or the text of a form. */
  body: unknown;
}

export interface FakeAnswer {
  status: number;
  body?: unknown;
}

type Responder = (request: SentRequest) => unknown;

let respond: Responder = () => undefined;
let installed = false;

function parseBody(body: unknown): unknown {
  if (typeof body !== 'string' || !/^[[{]/.test(body)) return body;
  return JSON.parse(body) as unknown;
}

/**
 * Stands in for the server in unit tests: `responder` gives each request its answer, or throws one with its status to
 * let it fail. Answers come later, as real ones do. The requests sent are in the list that it returns.
 */
export function fakeServer(responder: Responder): SentRequest[] {
  const requests: SentRequest[] = [];
  respond = (request) => {
    requests.push(request);
    return responder(request);
  };
  if (installed) return requests;
  installed = true;
  $.ajaxTransport('+*', (options, original) => ({
    send(headers, complete) {
      const request = {
        method: options.type!,
        url: options.url!,
        headers: headers as Record<string, string>,
        body: parseBody(original.processData === false ? original.data : options.data),
      };
      let answer: FakeAnswer;
      try {
        answer = { status: 200, body: respond(request) };
      } catch (failure) {
        answer = failure as FakeAnswer;
      }
      const isDone = answer.status < 400;
      setTimeout(() => {
        complete(answer.status, isDone ? 'success' : 'error', { text: JSON.stringify(answer.body ?? null) });
      });
    },
    abort() {},
  }));
  return requests;
}
