import { RequestFailure } from '@classic/shell/io/failure';
import { send } from '@classic/shell/io/transport';

/** The page and the query of an address. The query may hold a "?" of its own: a search text can. */
export function splitAddress(url: string): [page: string, query: string] {
  const at = url.indexOf('?');
  return at < 0 ? [url, ''] : [url.slice(0, at), url.slice(at + 1)];
}

/** A plain request, whose answer is no classic JSON answer. It rejects with a `RequestFailure`. */
export function postForText(url: string, data: string, signal: AbortSignal): Promise<string> {
  return new Promise((resolve, reject) => {
    const transaction = send(url, { method: 'POST', data }, (outcome, response) => {
      if (outcome === 'success') resolve(response.responseText);
      else if (outcome === 'abort') reject(new RequestFailure('aborted', response));
      else reject(new RequestFailure(response.status ? 'status' : 'unreachable', response));
    });
    signal.addEventListener('abort', () => transaction.abort());
  });
}
