/*
 * Serves the files of documents, takes uploads and plays through the preparation of a video.
 * Uploaded files keep their content in their row; for the others, contentOf makes something
 * fitting from the document when they are asked for. A video in preparation is an ordinary row
 * with a special ending to its file name, and it is the polling of jobStatus that turns it into
 * the finished video. The parts of a video are rows as well, tied to it by their master.
 */
import { File } from 'node:buffer';
import type { Call } from '../core/call';
import { encodingOf } from '../core/csv';
import { pictureAddress } from '../core/picture';
import { badRequest, notFound } from '../core/refusal';
import { resource, type Endpoint } from '../core/resource';
import { isWebAddress } from '../core/web-address';
import { words } from '../core/words';
import { blankAttachment, createAttachments, EXIF, videoFiles, type Attachment } from '../data/attachments';
import { drawPicture } from '../data/drawings';
import { pdf, speech, video } from '../data/sample-files';
import { textIn } from '../domain/documents';

declare module '../core/resource' {
  interface Resources {
    attachments: Attachment;
  }
}

const name = 'attachments';
/**
 * Four steps of 2000 milliseconds: a video is ready eight seconds after its start.
 */
const STEPS = 4;
const STEP = 2000;
/**
 * Marks the row of a job. The job’s id is the file name without this ending, so “video-12.vtmp”
 * belongs to the job “video-12”.
 */
const PENDING = '.vtmp';

const partsOf = ({ id }: Attachment, { table }: Call) => table(name).filter(({ master }) => master === id);

/** What browsers show without running anything of it. */
const HARMLESS = /^(application\/pdf|image\/(png|jpeg|gif|webp)|text\/plain|(audio|video)\/[\w.-]+)$/;

/**
 * A space takes the place of each tag, so the words of neighbouring paragraphs don’t run together:
 * “<p>a</p><p>b</p>” leaves “a” and “b” apart.
 */
const withoutTags = (markup: string) => markup.replace(/<[^>]+>/g, ' ').trim();

/** Who is seen in a video, one after the other. */
const faces = ({ world }: Call) => ({
  faces: world.persons.slice(0, 3).map(({ avatar }, index) => ({
    id: index + 1,
    src: pictureAddress(avatar),
    start: index * 4500,
    end: index * 4500 + 6000,
  })),
});

/** What is in a file: something made from its document. */
function contentOf(file: Attachment, call: Call): [type: string, BodyInit] {
  const { article, mimeType, picture, meta, content } = file;
  // Content of its own goes first, before anything is made up. A type that isn’t on the list above
  // is sent as plain bytes, so the browser saves the file instead of showing it.
  if (content) {
    if (mimeType === 'text/plain') return [`text/plain; charset=${encodingOf(content)}`, content];
    return [HARMLESS.test(mimeType) ? mimeType : 'application/octet-stream', content];
  }
  if (mimeType.startsWith('image/')) return [mimeType, drawPicture(picture) ?? ''];
  // Has to come before the general JSON case below, which would answer this part with the spoken
  // text.
  if (meta.type === 'faces') return [mimeType, JSON.stringify(faces(call))];
  const document = call.find('capitalized-documents', article);
  // A part can have a language of its own, such as a translated text; without one, the document’s
  // counts.
  const language = typeof meta.language === 'string' ? meta.language : document.lang;
  const { title, body } = textIn(document, language, call);
  if (mimeType === 'application/pdf') {
    return [mimeType, new Uint8Array(pdf(title, withoutTags(body)))];
  }
  if (mimeType.startsWith('video/')) return ['video/mp4', new Uint8Array(video())];
  if (mimeType === 'application/json') return [mimeType, JSON.stringify(speech(withoutTags(body)))];
  if (mimeType === 'text/csv') return [mimeType, 'year;sales;staff\n2023;41;380\n2024;47;402\n2025;55;431\n'];
  return ['text/plain; charset=utf-8', `${title}\n\n${withoutTags(body)}`];
}

/** Answers the part of a file that a player asks for: without it, nobody can go to a place in a video. */
async function partOf(content: BodyInit, call: Call, headers: Record<string, string>): Promise<Response> {
  const whole = new Uint8Array(await new Response(content).arrayBuffer());
  const size = whole.length;
  // Both values stay undefined without a header, and also for a form that isn’t supported, such as
  // several ranges at once. The whole file is the answer then.
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(call.request.headers.range ?? '') ?? [];
  const own = { ...headers, 'accept-ranges': 'bytes' };
  if (!first && !last) return new Response(whole, { headers: { ...own, 'content-length': String(size) } });
  // Without a first number, the last one counts from the end: “bytes=-500” of 2000 bytes starts at
  // 1500. Asking for more than there is starts at 0.
  const start = first ? Number(first) : Math.max(0, size - Number(last));
  // The end is included and is cut to the file: “bytes=0-9999” of 2000 bytes ends at 1999.
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1;
  // Happens when the start lies behind the end of the file, as with “bytes=3000-” of 2000 bytes.
  // The answer then tells the real size.
  if (start > end) {
    return new Response(null, { status: 416, headers: { ...own, 'content-range': `bytes */${size}` } });
  }
  // subarray leaves out its end, whereas the header includes it, hence the one added here and in
  // the length.
  return new Response(whole.subarray(start, end + 1), {
    status: 206,
    headers: {
      ...own,
      'content-range': `bytes ${start}-${end}/${size}`,
      'content-length': String(end - start + 1),
    },
  });
}

/** Keeps a file for a document that is yet to be made. */
export async function keepUpload(file: File, call: Call): Promise<Attachment> {
  const row = call.table(name).add({
    ...blankAttachment(),
    article: '',
    name: file.name,
    mimeType: file.type,
    size: file.size,
    content: await file.arrayBuffer(),
  });
  // The id exists only once the row has been added, so the file name follows afterwards. With the
  // id in it, two uploads of the same name stay apart.
  row.fileName = `${row.id}-${file.name}`;
  return row;
}

async function upload(call: Call): Promise<object | null> {
  // The phone app names the field "files".
  const file = call.body.file ?? call.body.files;
  if (!(file instanceof File) || !file.size) {
    throw badRequest(words('This file is empty.', 'Ce fichier est vide.'));
  }
  const row = await keepUpload(file, call);
  return call.item(name, row);
}

/** Where a video's preparation stands; when it is over, the video takes the place of its job. */
function jobStatus(call: Call): object {
  const job = call.query.text('id');
  const file = call.table(name).find(({ fileName }) => fileName === job + PENDING);
  // No row for the job means that it is over, so asking again after the end gives the same answer
  // as the end itself.
  if (!file) return { id: job, status: 'done', step: STEPS, total: STEPS };
  // Counts full steps alone: 5000 milliseconds after the start, this is 2.
  const step = Math.floor((Date.now() - Number(file.meta.started)) / STEP);
  if (step < STEPS) return { id: job, taskId: job, status: 'running', step, total: STEPS, message: '' };
  // The job goes before the video is added; if it stayed, the next question would add the video a
  // second time.
  call.table(name).remove(file.id);
  // The first file is the video itself. It is added first because the others need its new id as
  // their master.
  const [video, ...parts] = videoFiles(file.article, 'video_of_the_page.mp4', file.picture);
  const master = call.table(name).add(video!).id;
  for (const part of parts) call.table(name).add({ ...part, master });
  return { id: job, status: 'done', step: STEPS, total: STEPS };
}

const attachments = resource(name, {
  type: 'Attachment',
  rows: createAttachments,
  relations: {
    slaveAttachments: (file, call) => partsOf(file, call).map((part) => call.nested(name, part)),
  },
  // A picture is shown from its own address, anything else through the file route. Fields of the
  // row that serve inside the platform are taken out of the answer.
  show({ id, picture, mimeType }) {
    const address = `/rest/attachments/${id}/file`;
    const isPicture = mimeType.startsWith('image/');
    return {
      article: undefined,
      master: undefined,
      picture: undefined,
      content: undefined,
      mediaType: isPicture ? 'image' : mimeType.startsWith('video/') ? 'video' : null,
      thumbnail: pictureAddress(picture),
      viewUrl: isPicture && picture ? pictureAddress(picture) : address,
      downloadUrl: `${address}?download`,
    };
  },
  write: 'editor',
  // Parts are reached through their master, so they go with it.
  removed(file, call) {
    for (const { id } of partsOf(file, call)) call.table(name).remove(id);
  },
  actions: {
    'POST /upload': upload,
    'GET /:id/file'(call) {
      const file = call.find(name);
      if (file.broken) throw notFound();
      const [type, content] = contentOf(file, call);
      const use = call.query.flag('download') ? 'attachment' : 'inline';
      // The browser has to keep to the declared type, and the name is percent-encoded so that
      // accents and quotes don’t break the header.
      return partOf(content, call, {
        'content-type': type,
        'x-content-type-options': 'nosniff',
        // Nothing that a file brings with it may run. Browsers don't start their PDF viewer in a sandbox.
        ...(type !== 'application/pdf' && { 'content-security-policy': 'sandbox' }),
        'content-disposition': `${use}; filename*=UTF-8''${encodeURIComponent(file.fileName)}`,
      });
    },
  },
});

const endpoint: Endpoint = {
  ...attachments,
  routes: {
    ...attachments.routes,
    'PATCH /capitalized-documents/:id/videos'(call) {
      const document = call.find('capitalized-documents');
      // Whoever owns the document may ask for its video; anybody else has to be an editor.
      if (document.user !== call.user.id) call.need('editor');
      // A document without a web address gets no job, but is answered all the same.
      if (isWebAddress(document.url)) {
        call.table(name).add({
          ...blankAttachment(),
          article: document.id,
          fileName: `video-${document.id}${PENDING}`,
          picture: document.picture,
          meta: { started: Date.now() },
        });
      }
      return call.item('capitalized-documents', document);
    },
    'GET /jobs/get-status': jobStatus,
    /** A picture in a text has no file of its own; its camera is known all the same. */
    'GET /mmserver/get-media-exif': ({ query, table }) =>
      table(name).get(query.text('id'))?.meta.exif ?? (query.text('cc') ? EXIF : {}),
    'POST /mmserver/cancel-video-task'(call) {
      const job = call.query.text('id');
      // Looks for the pending row alone, so a video that is already finished stays.
      const file = call.table(name).find(({ fileName }) => fileName === job + PENDING);
      if (file) call.table(name).remove(file.id);
      return { id: job, status: 'cancelled' };
    },
  },
};

export default endpoint;
