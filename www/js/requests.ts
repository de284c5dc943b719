const TIME_LIMIT = 30_000;

/** The status is 0 when no answer came. */
export class RequestFailure extends Error {
  constructor(
    readonly status: number,
    readonly statusText: string,
  ) {
    super(`${status} ${statusText}`);
  }
}

/** Asks the platform, with the session that it gave. Rejects with a `RequestFailure`. */
export async function request(url: string, options: RequestInit = {}): Promise<Response> {
  const signal = AbortSignal.timeout(TIME_LIMIT);
  const answer = await fetch(url, { credentials: 'include', signal, ...options }).catch(() => {
    throw new RequestFailure(0, signal.aborted ? 'timeout' : 'error');
  });
  if (!answer.ok) throw new RequestFailure(answer.status, answer.statusText || String(answer.status));
  return answer;
}

export const postForm = (url: string, fields: Record<string, string>) =>
  request(url, { method: 'POST', body: new URLSearchParams(fields) });
