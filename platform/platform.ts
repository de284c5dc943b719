import fastifyStatic from '@fastify/static';
import Fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { addCapture } from './capture/routes';
import { addViewerPictures } from './classic/diff/document-pictures';
import { addBaseFiles } from './classic/kdbm/files';
import { configuration } from './config';
import { readBody } from './core/body';
import { Call } from './core/call';
import { addCompression } from './core/compression';
import { Data } from './core/data';
import { addFaults } from './core/faults';
import { Fault } from './core/fields';
import { loadFolder, projectFolder } from './core/files';
import { badRequest, FAILED, notFound, Refusal, signedOut } from './core/refusal';
import type { Endpoint, Handler, ResourceName } from './core/resource';
import { Sessions } from './core/sessions';
import { spoken, words } from './core/words';
import { createWorld } from './data/world';
import { addMaps } from './maps';
import { addClassicFrame } from './pages/classic-frame';
import { addClassicPages } from './pages/classic-pages';
import { addDocumentWindow } from './pages/document-window';
import { addFilePages } from './pages/file-pages';
import { addFrontEnd } from './pages/front-end';
import { addOntologyWindow } from './pages/ontology-window';
import { messagePage } from './pages/message-page';
import { addPictures } from './pages/pictures';
import { addSignIn } from './pages/sign-in';
import { addStyles } from './pages/styles';
import { readTexts } from './pages/texts';
import { addPhone } from './phone';
import { addSourceExtensions, asSourceServer } from './sources/proxy';

const UNANSWERED = words('The platform could not answer.', 'La plateforme n’a pas pu répondre.');
const TOO_LARGE = words('This is too large to be sent.', 'C’est trop volumineux pour être envoyé.');

export interface PlatformOptions {
  /** Serves the sources through Vite, which reloads the page on change. */
  dev?: boolean;
  /** Opens "/test/faults", where tests order late and failed answers. */
  test?: boolean;
  /** The resources whose lists are filled with copies until they exceed any page. */
  crowded?: readonly ResourceName[];
}

/** A platform server with its own copy of the sample data, not listening yet. */
export async function createPlatform({
  dev = false,
  test = false,
  crowded,
}: PlatformOptions = {}): Promise<FastifyInstance> {
  const app = Fastify({
    bodyLimit: 50_000_000,
    routerOptions: { ignoreTrailingSlash: true, maxParamLength: 1000 },
    // Another server of the same kind, reached through this one, answers like it.
    rewriteUrl: ({ url = '/' }) => url.replace(/^\/crn\/[^/?]+(?=\/)/, ''),
    forceCloseConnections: true,
  });
  const endpoints = [...(await loadFolder<Endpoint>('rest')).values()];
  const data = new Data(createWorld(), endpoints, crowded);
  const sessions = new Sessions();
  const version = Date.now().toString(36);

  app.removeAllContentTypeParsers();
  app.addContentTypeParser('*', { parseAs: 'buffer' }, (request: FastifyRequest, body: Buffer) =>
    readBody(request.headers['content-type'] ?? '', body),
  );
  app.addHook('onRequest', async (_request, reply) => {
    reply.headers({
      'x-content-type-options': 'nosniff',
      'x-frame-options': 'SAMEORIGIN',
      'referrer-policy': 'same-origin',
    });
  });
  app.addHook('onSend', async (_request, reply) => {
    // Files say themselves how long they last. All else is for one person: Back and a reopened tab would show it to the
    // next one, since they take what the browser has kept without asking again.
    if (!reply.hasHeader('cache-control') && !reply.raw.hasHeader('cache-control')) {
      reply.header('cache-control', 'no-store');
    }
  });
  app.setErrorHandler(async (thrown, request, reply) => {
    const error = thrown instanceof Fault ? badRequest(thrown.words) : thrown;
    const { statusCode = 500 } = error as { statusCode?: number };
    const refusal =
      error instanceof Refusal ? error : new Refusal(statusCode, statusCode === 413 ? TOO_LARGE : UNANSWERED);
    // A browser that has left is no fault.
    if (refusal.status >= 500 && !reply.raw.destroyed) console.error(error);
    const language = spoken(data.table('users').get(sessions.userId(request))?.lang);
    reply.code(refusal.status);
    // No client runs in such a window that could tell the user. A frame's answer is read by the page around it.
    if (request.headers['sec-fetch-dest'] === 'document')
      return reply
        .type('text/html; charset=utf-8')
        .send(messagePage(language, FAILED[language], refusal.description[language]));
    return reply.type('application/ld+json; charset=utf-8').send(JSON.stringify(refusal.toAnswer(language)));
  });
  addCompression(app);
  addPhone(app, sessions, () => data.table('users').all(), dev);
  const vite = dev ? await addVite(app) : undefined;
  if (test) addFaults(app);

  const callOf = (request: FastifyRequest, reply: FastifyReply): Call => {
    const user = data.table('users').get(sessions.userId(request));
    if (!user) throw signedOut();
    return new Call(data, user, sessions, request, reply);
  };
  const answer = (handler: Handler) => async (request: FastifyRequest, reply: FastifyReply) => {
    const value = await handler(callOf(request, reply));
    if (value === undefined) return reply.code(204).send();
    if (value instanceof Response) return reply.send(value);
    return reply.type('application/ld+json; charset=utf-8').send(JSON.stringify(value));
  };
  for (const [route, handler] of endpoints.flatMap(({ routes }) => Object.entries(routes))) {
    const [method, path] = route.split(' ') as [string, string];
    app.route({ method, url: `/rest${path}`, handler: answer(handler) });
  }

  const config = answer((call) => asSourceServer(configuration(call.user), call));
  app.get('/rest/config', config);
  app.get('/rest/config/archive-query', config);
  app.get<{ Params: { namespace: string; language: string } }>(
    '/rest/i18n/:namespace/:language',
    async ({ params }, reply) => {
      if (!dev) reply.header('cache-control', 'max-age=31536000, immutable');
      return readTexts(params.namespace, params.language);
    },
  );
  await addStyles(app, dev);

  addSignIn(app, sessions, () => data.table('users').all());
  const pages = {
    sessions,
    firstVisitor: data.world.users.find(({ role }) => role === 'editor')!.id,
    version,
    vite,
  };
  addFrontEnd(app, pages, data);
  addClassicFrame(app, pages, data);
  addDocumentWindow(app, pages, data);
  addViewerPictures(app);
  addSourceExtensions(app, callOf);
  addPictures(app, (request) => sessions.userId(request) !== undefined);
  await addClassicPages(app, callOf);
  addCapture(app, data, sessions);
  addFilePages(app, callOf);
  addMaps(app, callOf);
  addBaseFiles(app, callOf);
  addOntologyWindow(app, pages, data);
  await addFiles(app);

  app.setNotFoundHandler(() => {
    throw notFound();
  });
  return app;
}

/** The built front-end, and the pictures and fonts that its sources bring. */
async function addFiles(app: FastifyInstance): Promise<void> {
  const root = ['dist/www', 'www/m'].map((path) => join(projectFolder, path)).filter(existsSync);
  await app.register(fastifyStatic, {
    root,
    prefix: '/m/',
    index: false,
    cacheControl: false,
    allowedPath: (path) =>
      /\/assets\/|\.(svg|png|jpe?g|webp|woff2?|ttf|json)$/.test(path) && !path.includes('/.'),
    setHeaders(reply, path) {
      // The phone app's web view loads these files from a page of its own.
      reply.setHeader('access-control-allow-origin', '*');
      // Built files carry a hash in their names.
      const isBuilt = path.startsWith(join(projectFolder, 'dist'));
      reply.setHeader(
        'cache-control',
        isBuilt ? 'public, max-age=31536000, immutable' : 'public, max-age=3600',
      );
    },
  });
}

async function addVite(app: FastifyInstance) {
  const { createServer } = await import('vite');
  await (await import('../tools/bookmarklets')).buildBookmarklets();
  const vite = await createServer({
    configFile: join(projectFolder, 'vite.config.ts'),
    appType: 'custom',
    server: { middlewareMode: true, hmr: { server: app.server } },
  });
  app.addHook('onRequest', (request, reply, done) => {
    const isModule = /^\/(m\/[^?]|scripts\/|styles\/[\w-]+\.(ts|css\?(import|raw))|node_modules\/|@)/.test(
      request.url,
    );
    if (isModule) vite.middlewares(request.raw, reply.raw, () => done());
    else done();
  });
  app.addHook('onClose', () => vite.close());
  return vite;
}
