import { setTimeout as wait } from 'node:timers/promises';
import type { FastifyInstance } from 'fastify';
import { isRecord } from './form';
import { badRequest, Refusal } from './refusal';
import { words } from './words';

/** What goes wrong with the requests that it names. */
export interface RequestFault {
  /** Any method when it isn't given. */
  method?: string;
  /** A regular expression that the path, with its query, must match. */
  path: string;
  /** The status to answer with; 0 cuts the connection; without it the real answer comes, late. */
  status?: number;
  /** Milliseconds to wait first. */
  delay?: number;
  /** How often it happens; always when it isn't given. */
  times?: number;
  /** Members of the failed answer, such as `code` or `violations`. */
  body?: Record<string, unknown>;
}

const CONTROL = '/test/faults';

/** Lets tests make answers late or failed: POST a `RequestFault` to "/test/faults", DELETE forgets them all. */
export function addFaults(app: FastifyInstance): void {
  let faults: (RequestFault & { pattern: RegExp; left: number })[] = [];

  app.post(CONTROL, async (request, reply) => {
    const fault = request.body;
    if (!isRecord(fault) || typeof fault.path !== 'string')
      throw badRequest(words('Name a path.', 'Donnez un chemin.'));
    const { times, ...rest }: RequestFault = { ...fault, path: fault.path };
    faults.push({ ...rest, pattern: new RegExp(rest.path), left: times ?? Infinity });
    return reply.code(204).send();
  });
  app.delete(CONTROL, async (_request, reply) => {
    faults = [];
    return reply.code(204).send();
  });

  app.addHook('preHandler', async (request, reply) => {
    if (request.url.startsWith(CONTROL)) return;
    const fault = faults.find(
      ({ method, pattern, left }) =>
        left > 0 && (!method || method.toUpperCase() === request.method) && pattern.test(request.url),
    );
    if (!fault) return;
    fault.left -= 1;
    if (fault.delay) await wait(fault.delay, undefined, { ref: false });
    if (fault.status === 0) {
      reply.hijack();
      // Not the request: one whose body has been read has ended already, and its connection would stay.
      request.raw.socket.destroy();
    } else if (fault.status) {
      const failure = new Refusal(
        fault.status,
        words('This failure was ordered.', 'Cette erreur a été demandée.'),
      );
      await reply.code(fault.status).send({ ...failure.toAnswer('en'), ...fault.body });
    }
  });
}
