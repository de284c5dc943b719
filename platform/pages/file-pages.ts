/*
 * Registers the addresses that answer with a file: HTML or charts for Word, PDF, RSS and SVG. Each
 * handler makes a `Call` from the request and has the content ready before it sends anything, so a
 * refusal thrown on the way takes the place of the file.
 */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { consultation, postOf } from '../classic/pieces/consultation';
import { feedOf } from '../classic/pieces/feed';
import { exportedCharts } from '../classic/space/charts';
import type { Call } from '../core/call';
import { notFound } from '../core/refusal';
import { escapeHtml } from '../core/web';
import { drawPicture } from '../data/drawings';
import { textIn } from '../domain/documents';

type MakeCall = (request: FastifyRequest, reply: FastifyReply) => Call;

/** The files that have pages of their own: documents and charts for Word, feeds, and the pictures of newsletter templates. */
export function addFilePages(app: FastifyInstance, makeCall: MakeCall): void {
  app.get('/mod/diff/xml/xexport.php', (request, reply) => {
    const call = makeCall(request, reply);
    // Each document comes in the language of `lg`, or in its own when `lg` is empty. The title is
    // text and gets escaped; the body is markup already and goes in as it is.
    const parts = call.query.list('f_doc').map((id) => {
      const document = call.find('capitalized-documents', id);
      const { title, body } = textIn(document, call.query.text('lg') || document.lang, call);
      return `<h1>${escapeHtml(title)}</h1>${body}`;
    });
    // Word opens HTML that is sent under its type, so the parts need no conversion.
    return reply
      .type('application/msword')
      .header('content-disposition', 'attachment')
      .send(`<html><meta charset="utf-8">${parts.join('')}</html>`);
  });

  app.post('/mod/space/export.php', (request, reply) => {
    // First, since a refusal is no file.
    const charts = exportedCharts(makeCall(request, reply));
    return reply
      .type('application/msword')
      .header('content-disposition', 'attachment; filename="charts.doc"')
      .send(charts);
  });

  app.get('/mod/conso/file.php', (request, reply) => {
    const call = makeCall(request, reply);
    // An unknown id and a closed publication get the same answer.
    const file = consultation(call).files.get(call.query.text('id'));
    // Its publication may be in a group that is closed to him.
    if (!file || !postOf(call, file.post)) throw notFound();
    return reply.type('application/pdf').send(file.content);
  });

  app.get('/mod/share/feed.php', (request, reply) =>
    reply.type('application/rss+xml; charset=utf-8').send(feedOf(makeCall(request, reply))),
  );

  app.get('/media.php', (request, reply) => {
    const file = makeCall(request, reply).query.text('file');
    // The length of the whole name picks the drawing: `newsletter-templates/a.png` has 26
    // characters and gives `section-template-26`. Names of equal length therefore share a picture.
    const drawing =
      file.startsWith('newsletter-templates/') && drawPicture(`section-template-${file.length}`);
    if (!drawing) throw notFound();
    return reply.type('image/svg+xml').send(drawing);
  });
}
