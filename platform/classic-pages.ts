import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { Call } from './core/call';
import { loadFolder } from './core/files';
import { words } from './core/words';

/** What the dynamic pages answer to the classic screens. */
export interface ClassicAnswer {
  /** "OK" when not given; "error" shows `YUIParam.error` in a dialog. */
  respType?: 'OK' | 'error' | 'warning' | 'missing_info' | 'ko';
  YUIParam?: Record<string, unknown>;
  html?: string;
  left?: string;
  right?: string;
  /** A script that runs once the answer's files are loaded. */
  js?: string;
}

/** A file in `classic/`, named after the value of `mod`: an answer for each `action`; "page" is the one without. */
export type ClassicModule = Record<string, (call: Call) => ClassicAnswer | Promise<ClassicAnswer>>;

type MakeCall = (request: FastifyRequest, reply: FastifyReply) => Call;

export async function addClassicPages(app: FastifyInstance, makeCall: MakeCall): Promise<void> {
  const modules = await loadFolder<ClassicModule>('classic');
  app.route({
    method: ['GET', 'POST'],
    url: '/:page(ajax|mod).php',
    handler: async (request, reply): Promise<ClassicAnswer | FastifyReply> => {
      const call = makeCall(request, reply);
      const module = modules.get(call.asked.text('mod'));
      const action = call.asked.text('action') || 'page';
      if (module && Object.hasOwn(module, action)) {
        const answer = { respType: 'OK' as const, ...(await module[action]!(call)) };
        // A page that opens in a window of its own.
        if (request.headers['sec-fetch-mode'] !== 'navigate') return answer;
        return reply.type('text/html; charset=utf-8').send(`<!doctype html>${answer.html ?? ''}`);
      }
      const error = words('The platform has no such page.', 'La plateforme ne connaît pas cette page.');
      return { respType: 'error', YUIParam: { error: call.say(error) } };
    },
  });
}
