import $ from 'jquery';
import type { Role } from './core/roles';
import { createPlatform } from './platform';

/** A request as it left the client. */
export interface Sent {
  method: string;
  /** Path and query below the REST root. */
  url: string;
  headers: Record<string, string>;
  body: string;
}

/**
 * Lets the requests of a unit test reach a platform of its own, as one of its people. What is sent is in the list
 * `sent`, the latest last.
 */
export async function startPlatform(login: Role = 'editor') {
  const platform = await createPlatform({ test: true });
  const cookies = new Map<string, string>();
  const sent: Sent[] = [];
  let cookie = '';
  let isClosed = false;

  async function signIn(as: Role): Promise<void> {
    if (!cookies.has(as)) {
      const { headers } = await platform.inject(`/sign-in/${as}`);
      cookies.set(as, [headers['set-cookie']].flat()[0]!.split(';')[0]!);
    }
    cookie = cookies.get(as)!;
  }
  await signIn(login);

  $.ajaxTransport('+*', ({ url = '', type = 'GET', data }) => ({
    send(given, complete) {
      const headers = Object.fromEntries(Object.entries(given).map(([name, value]) => [name, `${value}`]));
      // An uploaded form travels without its boundaries, its files as plain fields.
      const content: unknown = data;
      const form = content instanceof FormData ? content : undefined;
      const text = form ? `${new URLSearchParams([...form] as [string, string][])}` : data;
      const body = typeof text === 'string' && type !== 'GET' ? text : '';
      sent.push({ method: type, url: url.replace(/^\/rest(?=\/)/, ''), headers, body });
      // The page is gone with its test; what it still does is nobody's.
      if (isClosed) return;
      void platform
        .inject({
          method: type as 'GET',
          url,
          headers: { ...headers, cookie },
          ...(body && { payload: body }),
        })
        .then(
          (answer) => {
            if (isClosed) return;
            complete(
              answer.statusCode,
              answer.statusCode < 400 ? 'success' : 'error',
              { text: answer.body },
              `content-type: ${String(answer.headers['content-type'] ?? '')}`,
            );
          },
          (error: unknown) => {
            if (!isClosed) throw error;
          },
        );
    },
    abort() {},
  }));

  return {
    sent,
    signIn,
    /** Orders late or failed answers, as a `RequestFault`. */
    fail: (fault: {
      path: string;
      method?: string;
      status?: number;
      delay?: number;
      times?: number;
      body?: object;
    }) => platform.inject({ method: 'POST', url: '/test/faults', payload: { times: 1, ...fault } }),
    close() {
      isClosed = true;
      return platform.close();
    },
  };
}
