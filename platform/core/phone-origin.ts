import type { FastifyInstance, FastifyRequest } from 'fastify';

/** Browsers lead every name below "localhost" to this machine, and take it for another site. */
export const PHONE_HOST = 'phone.localhost';

/**
 * The platform under a name of its own, for the phone alone. One browser may be desk and phone: what the phone opens in a
 * page of its own needs the phone's session there, and the desk must keep its own.
 */
export const PHONE_PLATFORM_HOST = 'platform.localhost';

/** Whether a page of the phone app asks. */
export function isFromPhone({ headers: { origin = '' } }: FastifyRequest): boolean {
  return URL.canParse(origin) && new URL(origin).hostname === PHONE_HOST;
}

/** Lets the phone app's pages, and those of no other site, ask with their session. */
export function allowPhoneOrigin(app: FastifyInstance): void {
  app.addHook('onRequest', async (request, reply) => {
    if (request.method !== 'OPTIONS' || !isFromPhone(request)) return;
    await reply
      .code(204)
      .headers({
        'access-control-allow-methods': 'GET, POST, PUT, PATCH, DELETE',
        'access-control-allow-headers': 'mode, content-type',
        'access-control-max-age': 7200,
      })
      .send();
  });
  app.addHook('onSend', async (request, reply) => {
    // One browser may be desk and phone: what it has cached for the desk lacks these headers.
    reply.header('vary', [reply.getHeader('vary') ?? [], 'origin'].flat().join(', '));
    if (!isFromPhone(request)) return;
    reply.headers({
      'access-control-allow-origin': request.headers.origin,
      'access-control-allow-credentials': 'true',
      'access-control-expose-headers': 'content-disposition',
    });
  });
}
