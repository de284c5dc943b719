import { File } from 'node:buffer';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { isRecord } from './core/form';
import { badRequest, notFound, signedOut } from './core/refusal';
import { words } from './core/words';
import { drawPicture } from './data/drawings';

interface Upload {
  type: string;
  bytes: Buffer;
}

const PICTURES = /^image\/(png|jpeg|gif|webp|svg\+xml)$/;

/** The stand-in fetches nothing from outside: its copy of a picture is a drawing that depends on the address. */
function copyOf(address: unknown): string {
  if (typeof address !== 'string' || !/^https?:\/\/.+\.(png|jpe?g|gif|webp|svg)(\?|$)/i.test(address)) {
    throw badRequest(words('There is no picture at this address.', "Il n'y a pas d'image à cette adresse."));
  }
  return `article-copy-${address.length}`;
}

/**
 * "data.php": shows a picture by its id, and stores uploaded ones. A POST with the fields `file` and `qiv_id` keeps a
 * cropped form of that picture, which "crop=1" asks for.
 */
export function addPictures(app: FastifyInstance, isSignedIn: (request: FastifyRequest) => boolean): void {
  const uploads = new Map<string, Upload>();
  const cropped = (id: string) => `${id}/cropped`;

  app.get<{ Querystring: { qiv_id?: string; crop?: string } }>('/data.php', async (request, reply) => {
    const { qiv_id: id = '', crop } = request.query;
    // Nothing that a picture brings with it may run.
    reply.header('content-security-policy', "default-src 'none'; style-src 'unsafe-inline'; sandbox");
    const upload = (crop && uploads.get(cropped(id))) || uploads.get(id);
    if (upload) {
      if (!isSignedIn(request)) throw signedOut();
      return reply.type(upload.type).send(upload.bytes);
    }
    const drawing = drawPicture(id);
    if (!drawing) throw notFound();
    return reply.type('image/svg+xml').header('cache-control', 'max-age=86400').send(drawing);
  });

  app.get('/favicon.ico', (_request, reply) => reply.redirect('/data.php?qiv_id=icon'));

  app.post<{ Querystring: { action?: string; getid?: string } }>('/data.php', async (request) => {
    if (!isSignedIn(request)) throw signedOut();
    const body = isRecord(request.body) ? request.body : {};
    if (request.query.action === 'store') return copyOf(body.path);
    const { qiv_id: original } = body;
    // Forms name their file as they like.
    const file = Object.values(body).find((value) => value instanceof File);
    if (!file || !PICTURES.test(file.type)) {
      throw badRequest(words('Choose a picture.', 'Choisissez une image.'));
    }
    const id = typeof original === 'string' && original ? original : `upload-${uploads.size + 1}`;
    uploads.set(original ? cropped(id) : id, {
      type: file.type,
      bytes: Buffer.from(await file.arrayBuffer()),
    });
    return request.query.getid ? id : { id };
  });
}
