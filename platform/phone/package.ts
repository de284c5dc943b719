import { readFile } from 'node:fs/promises';
import { extname, join } from 'node:path';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { MobileParams } from '@/lib/mobile-services/mobile-helper-service';
import { projectFolder } from '../core/files';
import { PHONE_HOST, PHONE_PLATFORM_HOST } from '../core/phone-origin';
import { notFound } from '../core/refusal';
import { page } from '../core/web';
import { PHONE_API_KEY } from './sign-in';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
};

/** On a wide screen the app shows at the size of a phone. */
const casePage = page({
  title: 'Korvane on a phone',
  head: `<link rel="icon" href="data:,"><style>
body { margin: 0; height: 100dvh; display: grid; place-items: center; background: #14292f; }
iframe { width: 100%; height: 100%; border: 0; background: #fff; }
@media (width >= 600px) { iframe { width: 390px; height: min(820px, 100dvh - 48px); border: 10px solid #000; border-radius: 32px; } }
</style>`,
  body: '<iframe src="/index.html" title="The phone app"></iframe>',
});

const at = (host: string, { protocol, port }: FastifyRequest) =>
  `${protocol}://${host}${port ? `:${port}` : ''}`;

/** The built package, with what a shell and its build would put into it. */
function fileOf(path: string, request: FastifyRequest): string {
  if (path === '/cordova.js') return 'dist/phone-device/cordova.js';
  // The device's panel chooses the mode.
  if (path === '/js/options.js' && request.headers.cookie?.includes('phone-mode=login')) {
    return 'www/login/js/options.js';
  }
  return `dist/phone${path}`;
}

async function contentOf(path: string, request: FastifyRequest, dev: boolean): Promise<Buffer | string> {
  const isPage = path.endsWith('.html');
  if (dev && isPage) await (await import('../../tools/phone')).buildPhone();
  const content = await readFile(join(projectFolder, fileOf(path, request))).catch(() => {
    throw notFound();
  });
  if (dev && isPage) {
    // It reloads the page on change.
    const client = `<script type="module" src="${at('localhost', request)}/@vite/client"></script>`;
    return content.toString().replace('</head>', `${client}</head>`);
  }
  if (path !== '/params.json') return content;
  const params = JSON.parse(content.toString()) as MobileParams;
  return JSON.stringify({ ...params, serverUrl: at(PHONE_PLATFORM_HOST, request), apiKey: PHONE_API_KEY });
}

/** Serves the phone app under another host name, as a phone would have it on an origin of its own. */
export function addPhonePackage(app: FastifyInstance, dev: boolean): void {
  app.get('/phone', async (request, reply) => reply.redirect(`${at(PHONE_HOST, request)}/`));
  app.addHook('onRequest', async (request, reply) => {
    if (request.hostname !== PHONE_HOST) return;
    // Parsed, a path can't lead above its root.
    const path = new URL(request.url, 'http://phone').pathname;
    if (path === '/') await reply.type(TYPES['.html']!).send(casePage);
    else await reply.type(TYPES[extname(path)] ?? 'text/plain').send(await contentOf(path, request, dev));
  });
}
