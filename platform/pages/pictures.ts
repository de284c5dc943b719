import type { FastifyInstance, FastifyRequest } from 'fastify';
import { File } from 'node:buffer';
import { isRecord } from '../core/form';
import { badRequest, notFound, signedOut } from '../core/refusal';
import { words } from '../core/words';
import { drawPicture } from '../data/drawings';
import { SAMPLE_VIDEO, video } from '../data/sample-files';
import { describeVideo, VIDEOS } from './media';

interface Upload {
  type: string;
  bytes: Buffer;
  name: string;
}

const PICTURES = /^image\/(png|jpeg|gif|webp|svg\+xml)$/;

const isPictureAddress = (address: unknown): address is string =>
  typeof address === 'string' && /^https?:\/\/.+\.(png|jpe?g|gif|webp|svg)(\?|$)/i.test(address);

/** The stand-in fetches nothing from outside: its copy of a picture is a drawing that depends on the address. */
function copyOf(address: unknown): string {
  if (!isPictureAddress(address)) {
    throw badRequest(words('There is no picture at this address.', 'Il n’y a pas d’image à cette adresse.'));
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
  const find = (id: string): Upload | undefined =>
    id === SAMPLE_VIDEO ? { type: 'video/mp4', bytes: video(), name: 'presentation.mp4' } : uploads.get(id);

  app.get<{ Querystring: { qiv_id?: string; crop?: string; thumbnail?: string } }>(
    '/data.php',
    async (request, reply) => {
      const { qiv_id: id = '', crop, thumbnail } = request.query;
      // Nothing that a picture brings with it may run.
      reply.header('content-security-policy', "default-src 'none'; style-src 'unsafe-inline'; sandbox");
      const upload = (crop && uploads.get(cropped(id))) || find(id);
      if (upload && !thumbnail) {
        if (!isSignedIn(request)) throw signedOut();
        return reply.type(upload.type).send(upload.bytes);
      }
      const drawing = drawPicture(upload ? `article-video-${upload.name.length}` : id);
      if (!drawing) throw notFound();
      return reply.type('image/svg+xml').header('cache-control', 'max-age=86400').send(drawing);
    },
  );

  app.get('/favicon.ico', (_request, reply) => reply.redirect('/data.php?qiv_id=icon'));

  app.post<{ Querystring: { action?: string; getid?: string; getinfo?: string } }>(
    '/data.php',
    async (request) => {
      if (!isSignedIn(request)) throw signedOut();
      const body = isRecord(request.body) ? request.body : {};
      if (request.query.action === 'store') return copyOf(body.path);
      // The media inputs ask in the body.
      if (body.action === 'store')
        return isPictureAddress(body.path) ? { id: copyOf(body.path) } : 'Empty file';
      if (body.action === 'get') {
        const media = find(String(body.qiv_id));
        if (!media) throw notFound();
        return { title: media.name, thumbnail: true, ...describeVideo(media.bytes) };
      }
      const { qiv_id: original } = body;
      // Forms name their file as they like.
      const file = Object.values(body).find((value) => value instanceof File);
      if (!file || !(PICTURES.test(file.type) || (request.query.getinfo && VIDEOS.test(file.type)))) {
        throw badRequest(words('Choose a picture.', 'Choisissez une image.'));
      }
      const id = typeof original === 'string' && original ? original : `upload-${uploads.size + 1}`;
      uploads.set(original ? cropped(id) : id, {
        type: file.type,
        name: file.name,
        bytes: Buffer.from(await file.arrayBuffer()),
      });
      return request.query.getid ? id : { id };
    },
  );
}
