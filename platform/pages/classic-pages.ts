/*
 * Answers the requests at `/ajax.php` and `/mod.php` by running an action from the modules in the
 * `classic` folder. Each request becomes a `Call`, which serves to check the rights, to find the
 * action and to run it. The answer then leaves as a redirect, a file, a fragment, a plain object
 * or, when the browser itself navigates, a whole page.
 */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { windowOf } from '../classic/diff/document-window';
import { askedSection, rememberPlace } from '../classic/main/place';
import { refuse } from '../classic/pieces/answers';
import type { Call } from '../core/call';
import type { ClassicAction, ClassicAnswer, ClassicModule } from '../core/classic-module';
import { loadFolder } from '../core/files';
import { asText, isRecord } from '../core/form';
import { html } from '../core/html';
import { badRequest, forbidden } from '../core/refusal';
import { words, type Words } from '../core/words';
import { mayEdit } from '../domain/contributions';
import { rightsOf } from '../rights';

type MakeCall = (request: FastifyRequest, reply: FastifyReply) => Call;

/** The section's own file answers first, then `index`; an action is found in any file of its module. */
function findAction(files: Map<string, ClassicModule>, call: Call): ClassicAction | undefined {
  // With section `view` of `diff` and action `a_edit`, `diff/view` is asked first, then
  // `diff/index`, then the other files under `diff/`. Without an action only the first two are
  // asked, for their `page`.
  const { asked } = call;
  const [mod, section, action] = [asked.text('mod'), askedSection(call), asked.text('action')];
  const others = action ? [...files.keys()].filter((path) => path.startsWith(`${mod}/`)) : [];
  const name = action || 'page';
  // `Object.hasOwn` keeps a requested name such as `toString` from finding something inherited.
  return [`${mod}/${section}`, `${mod}/index`, ...others]
    .map((path) => files.get(path))
    .find((file) => file && Object.hasOwn(file, name))?.[name];
}

/** Actions of administered modules that everybody needs: the heat of a map, his own preferences. */
const OPEN_ACTIONS = new Set(['kdbm.heatmap', 'users.setPreference']);

/**
 * Only an `access` of exactly false closes a module, and an open action passes even then.
 */
const mayAsk = ({ asked, user }: Call) =>
  rightsOf(user.role)[asked.text('mod')]?.access !== false ||
  OPEN_ACTIONS.has(`${asked.text('mod')}.${asked.text('action')}`);

/** One pane that is asked for alone comes as `html`. */
function forPanes({ left, right, ...answer }: ClassicAnswer, position: string): ClassicAnswer {
  // The whole answer goes to the right pane unless the action gave a `right` of its own. An
  // undefined `html` drops out of the JSON.
  if (position === 'both') return { ...answer, html: undefined, left, right: right ?? html`${answer.html}` };
  // The spread comes last, so an action's own `html` wins over the pane.
  return { html: position === 'left' ? left : right, ...answer };
}

/** The portal reads a document; it is changed in the classic viewer, by those who may. */
function lastingPage(call: Call, id: string): string {
  // An unknown id isn't refused here: it leads to the portal, as for somebody who may not edit.
  const document = call.table('capitalized-documents').get(id);
  const mayChange = document && mayEdit(call, document);
  return call.query.has('edit') && mayChange ? windowOf(id) : `/m/#capitalized-documents/${id}`;
}

/** Already in the person's language. */
function reasonIn({ YUIParam }: ClassicAnswer): Words {
  const reason = isRecord(YUIParam) ? asText(YUIParam.error) : '';
  return words(reason, reason);
}

export async function addClassicPages(app: FastifyInstance, makeCall: MakeCall): Promise<void> {
  // Loaded once, at registration. `findAction` relies on keys of the form `module/file`.
  const files = await loadFolder<ClassicModule>('classic');
  app.route({
    method: ['GET', 'POST'],
    url: '/:page(ajax|mod).php',
    handler: async (request, reply): Promise<ClassicAnswer | FastifyReply> => {
      const call = makeCall(request, reply);
      // A document's lasting address.
      const pid = !call.asked.has('mod') && call.asked.number('pid');
      if (pid) return reply.redirect(lastingPage(call, String(pid)));
      if (!mayAsk(call)) throw forbidden();
      // Only the path changes: `/ajax.php?mod=stats&minimal=1&graphType=Gis` becomes
      // `/graphic.php?mod=stats&minimal=1&graphType=Gis`.
      if (request.method === 'GET' && call.query.flag('minimal') && call.query.has('graphType'))
        return reply.redirect(request.url.replace(/^[^?]*/, '/graphic.php'));
      const action = findAction(files, call);
      // The spread follows `OK`, so an action can report an error with its own `respType`.
      const answer: ClassicAnswer = action
        ? { respType: 'OK', ...forPanes(await action(call), call.asked.text('pos')) }
        : refuse(call, words('The platform has no such page.', 'La plateforme ne connaît pas cette page.'));
      if (answer.file) {
        const { name, type, content } = answer.file;
        return reply.type(type).header('content-disposition', `attachment; filename="${name}"`).send(content);
      }
      if (answer.fragment) return reply.type('text/html; charset=utf-8').send(answer.fragment.text);
      // After an error the place isn't remembered, so the last good one stays.
      if (answer.respType === 'OK') rememberPlace(call);
      // A page that opens in a window of its own.
      if (request.headers['sec-fetch-mode'] !== 'navigate') return answer;
      // In such a window no client reads `YUIParam`, so the reason has to become a refusal.
      if (answer.respType === 'error') throw badRequest(reasonIn(answer));
      if (answer.page) return reply.redirect(answer.page);
      return reply.type('text/html; charset=utf-8').send(`<!doctype html>${String(answer.html ?? '')}`);
    },
  });
}
