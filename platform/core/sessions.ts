import { randomUUID } from 'node:crypto';
import type { FastifyReply, FastifyRequest } from 'fastify';
import { isFromPhone, PHONE_PLATFORM_HOST } from './phone-origin';

const COOKIE = 'PHPSESSID';
/** Remembers that somebody signed out, so that the next visit asks who he is, in his language. */
const SIGNED_OUT = 'signed-out';

/** Who is signed in, by the session cookie. */
export class Sessions {
  private readonly users = new Map<string, string>();

  /** Signs a person in and answers the session's token. */
  open(reply: FastifyReply, userId: string): string {
    const token = randomUUID();
    this.users.set(token, userId);
    reply.header('set-cookie', [
      ...scopes(reply.request).map((scope) => `${COOKIE}=${token}; ${scope}`),
      `${SIGNED_OUT}=; Path=/; Max-Age=0`,
    ]);
    return token;
  }

  close(request: FastifyRequest, reply: FastifyReply, language: string): void {
    this.users.delete(cookie(request, COOKIE));
    reply.header('set-cookie', [
      ...scopes(request).map((scope) => `${COOKIE}=; ${scope}; Max-Age=0`),
      `${SIGNED_OUT}=${language}; Path=/; SameSite=Lax`,
    ]);
  }

  userId(request: FastifyRequest): string | undefined {
    return this.users.get(cookie(request, COOKIE));
  }

  /** That of whoever has signed out here, else the browser's. */
  languageOf(request: FastifyRequest): string | undefined {
    return cookie(request, SIGNED_OUT) || request.headers['accept-language'];
  }

  /** Neither signed out, nor with a session that has ended. */
  isFirstVisit(request: FastifyRequest): boolean {
    return !cookie(request, SIGNED_OUT) && !cookie(request, COOKIE);
  }
}

/**
 * No script needs the session. The phone app is another site to the browser; its session is kept apart from the one at
 * the desk, which isn't `Secure`: Safari drops such a cookie over plain http, even on this machine. What the app opens in
 * a page of its own gets the cookie that isn't partitioned.
 */
function scopes(request: FastifyRequest): string[] {
  if (!isFromPhone(request)) return ['Path=/; HttpOnly; SameSite=Lax'];
  const scope = 'Path=/; HttpOnly; SameSite=None; Secure';
  return [`${scope}; Partitioned`, ...(request.hostname === PHONE_PLATFORM_HOST ? [scope] : [])];
}

function cookie(request: FastifyRequest, name: string): string {
  const cookies = (request.headers.cookie ?? '').split(/;\s*/).map((part) => part.split('='));
  return cookies.find(([key]) => key === name)?.[1] ?? '';
}
