/*
 * Connects the addresses that the bookmarklets call to the code that answers them. A request is
 * first tied to a user, by the key in its query or body or else by the session, and the Call made
 * from that is handed to the page or script. Pages for a bookmarklet's window go through a wrapper
 * that turns refusals into pages, while scripts leave them to the app. The sample sites, the
 * pictures and the link descriptors ask for no user.
 */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { Call } from '../core/call';
import type { Data } from '../core/data';
import { asText, isRecord } from '../core/form';
import { Query } from '../core/query';
import { notFound, Refusal } from '../core/refusal';
import type { Sessions } from '../core/sessions';
import { spoken, words } from '../core/words';
import { bookmarks, highlightHeader, ownerOfKey } from './bookmarks';
import { capturePage, LINK_DESCRIPTORS } from './capture-page';
import { Descriptors } from './descriptor-page';
import { problem, smallPage, speaker } from './pieces';
import { drawSite } from './sites';

const HTML = 'text/html; charset=utf-8';
const SCRIPT = 'text/javascript; charset=utf-8';

/** The lines of the pictures that the bookmarklets show. */
const PICTURES = {
  'closedialog.png': 'M3 3l10 10M13 3L3 13',
  '16/a_close.gif': 'M4 4l8 8M12 4l-8 8',
  '16/a_reduce.gif': 'M4 11h8',
  '_sm_down.gif': 'M4 6l4 4 4-4',
  '_sm_horiz.gif': 'M6 4l4 4-4 4',
};

/**
 * Keys are signed with a secret drawn at random when the bookmarks module loads, so a bookmark
 * taken before a restart ends here unless the browser also sends a session.
 */
const UNKNOWN_KEY = words(
  'This bookmark is no longer valid. Sign in to Korvane and take a new one.',
  'Ce favori n’est plus valable. Connectez-vous à Korvane pour en prendre un nouveau.',
);

/** All that the bookmarklets ask of the platform, the page that offers them, and the sample sites. */
export function addCapture(app: FastifyInstance, data: Data, sessions: Sessions): void {
  // Shared by both routes of descriptor.php: what the editor saves by POST is what the GET offers
  // afterwards.
  const descriptors = new Descriptors();
  const askedOf = (request: FastifyRequest) =>
    Query.fromUrl(request.url).with(isRecord(request.body) ? request.body : {});
  const callOf = (request: FastifyRequest, reply: FastifyReply) => {
    // The key goes first, as a form posted from another site brings no session. A valid key whose
    // user is no longer in the table is refused too, even beside a session.
    const user = data
      .table('users')
      .get(ownerOfKey(askedOf(request).text('key')) ?? sessions.userId(request));
    if (!user) throw new Refusal(401, UNKNOWN_KEY);
    return new Call(data, user, sessions, request, reply);
  };

  /** A page for the window of a bookmarklet: any site may frame it, and a refusal is a page too. */
  const framed =
    (draw: (call: Call) => string | Promise<string>) =>
    async (request: FastifyRequest, reply: FastifyReply) => {
      // Done before the drawing, so that a refusal can be framed as well.
      reply.removeHeader('x-frame-options').type(HTML);
      try {
        return await draw(callOf(request, reply));
      } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        // Read from the request, because the refusal may come from callOf, before there is a Call
        // to ask.
        const language = spoken(askedOf(request).text('lang'));
        return reply
          .code(error.status)
          .send(smallPage(language, 'Korvane', problem(error.description[language])));
      }
    };

  app.post('/drifane.php', framed(capturePage));
  app.post(
    '/descriptor.php',
    framed((call) => (call.need('editor'), descriptors.answer(call))),
  );
  app.get('/descriptor.php', (request, reply) => {
    callOf(request, reply).need('editor');
    return reply.type(SCRIPT).send(descriptors.offer(asText(askedOf(request).texts('url')[0])));
  });
  app.get('/highlight.php', (request, reply) =>
    reply.type(SCRIPT).send(highlightHeader(callOf(request, reply))),
  );
  // The address of pictures answers this script too.
  app.addHook('preHandler', async ({ url }, reply) => {
    // Sending here ends the request before the route's own handler runs. The test is on the start
    // of the address, so drifdesc must be the first parameter.
    if (url.startsWith('/data.php?drifdesc=1')) await reply.type(SCRIPT).send(LINK_DESCRIPTORS);
  });

  app.get('/bookmarks', (request, reply) => {
    // A visitor without a session is sent to the portal instead of getting the refusal about
    // bookmarks, and a key alone doesn't open this page.
    if (!sessions.userId(request)) return reply.redirect('/m/');
    const call = callOf(request, reply);
    const title = speaker(call)('Korvane in any page', 'Korvane dans toutes les pages');
    return reply.type(HTML).send(smallPage(call.language, title, bookmarks(call)));
  });
  app.get('/sites/:name', (request, reply) => {
    const site = drawSite(data.world, request.url);
    if (!site) throw notFound();
    return reply.type(HTML).send(site);
  });

  // Each picture gets a route of its own. The names end in png or gif but the answer is SVG, so
  // the content type has to say so.
  for (const [file, lines] of Object.entries(PICTURES)) {
    const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="16" height="16"><path d="${lines}" fill="none" stroke="#46565c" stroke-width="1.6" stroke-linecap="round"/></svg>`;
    app.get(`/img/${file}`, (_request, reply) => reply.type('image/svg+xml').send(drawing));
  }
}
