import type { FastifyInstance } from 'fastify';
import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { projectFolder } from '../core/files';
import { notFound } from '../core/refusal';

const folder = join(projectFolder, 'dist/styles');
const TYPES: Record<string, string> = { '.css': 'text/css; charset=utf-8', '.woff2': 'font/woff2' };

interface SheetQuery {
  /** "portal_" and the application's name. */
  o?: string;
  /** Asks for what printing changes. */
  p?: string;
}

/** Serves what the build left in `dist/styles`, or, while developing, each sheet as the code is now. */
export async function addStyles(app: FastifyInstance, dev: boolean): Promise<void> {
  const builder = dev ? await import('../../tools/styles') : undefined;
  builder?.buildStyles();
  app.get<{ Querystring: SheetQuery; Params: { '*': string } }>('/styles/*', async (request, reply) => {
    const { o: sheet, p: print } = request.query;
    const file = sheet ? `${sheet}${print ? '.print' : ''}.css` : request.params['*'];
    if (!/^(fonts\/)?[\w-][\w.-]*\.(css|woff2)$/.test(file)) throw notFound();
    const path = join(folder, file);
    const content = builder?.buildStyle(file) ?? (existsSync(path) ? await readFile(path) : undefined);
    if (content === undefined) throw notFound();
    if (!dev) reply.header('cache-control', 'public, max-age=31536000, immutable');
    return reply.type(TYPES[extname(file)]!).header('access-control-allow-origin', '*').send(content);
  });
}

/** The font that every page needs at once. */
export const FIRST_FONT = '/styles/fonts/source-sans-3-latin-wght-normal.woff2';
