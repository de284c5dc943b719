import { Dice } from './dice';
import type { Document } from './types';
import type { World } from './world';

/** A file joined to a document, or made from such a file. */
export interface Attachment {
  id: string;
  article: string;
  /** The file that this one was made from. */
  master: string | null;
  name: string;
  fileName: string;
  mimeType: string;
  size: number;
  isMain: boolean;
  broken: boolean;
  /** The drawing that it shows. */
  picture: string;
  meta: Record<string, unknown>;
  /** What somebody uploaded; it belongs to no document until one is made with it. */
  content?: ArrayBuffer;
}

export const blankAttachment = (): Omit<Attachment, 'id' | 'article'> => ({
  master: null,
  name: '',
  fileName: '',
  mimeType: '',
  size: 0,
  isMain: false,
  broken: false,
  picture: '',
  meta: {},
});

export const EXIF = { Make: 'Halden', Model: 'HX-20', FNumber: 'f/4', ExposureTime: '1/250', ISO: 200 };

/** A video with what the platform makes of it: a thumbnail, its speech in two languages, and who is seen in it. */
export function videoFiles(article: string, fileName: string, picture: string): Omit<Attachment, 'id'>[] {
  const file = { ...blankAttachment(), article, picture };
  const speech = (language: string, isOwn: boolean) => ({
    ...file,
    fileName: `${fileName}.${language}.json`,
    mimeType: 'application/json',
    size: 4_200,
    meta: { type: 'speech_to_text', default_lang: isOwn, language, hidden: true },
  });
  return [
    { ...file, fileName, mimeType: 'video/mp4', size: 48_300_000, meta: { exif: EXIF } },
    {
      ...file,
      fileName: `${fileName}.svg`,
      mimeType: 'image/svg+xml',
      size: 2_400,
      meta: { type: 'thumbnail', hidden: true },
    },
    speech('en', true),
    speech('fr', false),
    {
      ...file,
      fileName: `${fileName}.faces.json`,
      mimeType: 'application/json',
      size: 900,
      meta: { type: 'faces', hidden: true },
    },
  ];
}

function filesOf(document: Document): Omit<Attachment, 'id'>[] {
  const dice = new Dice(Number(document.id) + 5000);
  const { id: article, picture } = document;
  const file = { ...blankAttachment(), article };
  const files: Omit<Attachment, 'id'>[] = [];
  if (document.docType !== 'article') return files;
  if (dice.chance(0.06)) {
    files.push({ ...file, fileName: 'article.pdf', mimeType: 'application/pdf', size: 84_000, isMain: true });
  }
  if (dice.chance(0.16)) {
    files.push({
      ...file,
      name: dice.chance(0.4) ? 'On site' : '',
      fileName: 'picture.svg',
      mimeType: 'image/svg+xml',
      size: dice.between(3, 9) * 1000,
      picture: `${picture}1`,
      meta: { exif: EXIF },
    });
  }
  if (dice.chance(0.1)) {
    files.push({ ...file, fileName: 'press_release.pdf', mimeType: 'application/pdf', size: 61_000 });
  }
  if (dice.chance(0.05)) {
    files.push({
      ...file,
      fileName: 'figures.csv',
      mimeType: 'text/csv',
      size: 900,
      broken: dice.chance(0.2),
    });
  }
  if (dice.chance(0.04)) files.push(...videoFiles(article, 'interview_with_the_team.mp4', picture));
  return files;
}

export function createAttachments({ documents }: World): Attachment[] {
  let last: Attachment | undefined;
  return documents.flatMap(filesOf).map((file, index) => {
    const attachment: Attachment = { ...file, id: String(index + 1) };
    // What was made from a video follows it.
    if (attachment.meta.hidden) attachment.master = last!.id;
    else last = attachment;
    return attachment;
  });
}
