/** What a source server, reached under "/crn/<id>/", answers otherwise than the platform. */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { PlatformConfig } from '../config';
import type { Call } from '../core/call';
import { projectFolder } from '../core/files';
import { notFound } from '../core/refusal';
import { READ_ONLY_SERVER, sourceTypes } from '../data/sources';
import { askedServer, pictureOf } from './catalogue';

/** Everybody sees the advanced configuration of a source; only administrators change it. */
export function asSourceServer(config: PlatformConfig, call: Call): PlatformConfig {
  if (!call.request.originalUrl.startsWith('/crn/')) return config;
  config.global.QivCairnelIsReadonly = askedServer(call.request).id === READ_ONLY_SERVER;
  config.rights.userRights.cairn!.edit = call.may('admin');
  return config;
}

/** "data.php": the script with the forms of the types, and the pictures of a type. */
export function addSourceExtensions(
  app: FastifyInstance,
  callOf: (request: FastifyRequest, reply: FastifyReply) => Call,
): void {
  app.addHook('preHandler', async (request, reply) => {
    if (request.url.startsWith('/data.php?all-extensions=1')) {
      const script = await readFile(join(projectFolder, 'platform/sources/all-extensions.js'));
      await reply.type('text/javascript; charset=utf-8').send(script);
    } else if (request.url.startsWith('/data.php?extension-img')) {
      const { asked } = callOf(request, reply);
      const type = asked.text('type');
      const names: unknown = JSON.parse(asked.texts('imgs')[0] ?? '[]');
      if (!Object.hasOwn(sourceTypes, type) || !Array.isArray(names)) throw notFound();
      await reply.send(Object.fromEntries(names.map((name) => [name, pictureOf(type)])));
    }
  });
}
