/**
 * Turns file names into extensions, extensions into MIME types and MIME types into icon names, all
 * drawn from one table grouped by icon. Two lookup maps are built from that table once, when the
 * module loads, so a new entry there reaches each lookup. An icon for an extension is found by way
 * of its MIME type. Unknown input ends at a general type or icon instead of an error.
 */
const OFFICE = 'application/vnd.openxmlformats-officedocument';
const OPEN_DOCUMENT = 'application/vnd.oasis.opendocument';

/** The MIME types by extension, under the icon that stands for them. */
const TYPES_BY_ICON: Record<string, Record<string, string>> = {
  'file-pdf': { pdf: 'application/pdf' },
  'file-word': {
    doc: 'application/msword',
    docx: `${OFFICE}.wordprocessingml.document`,
    odt: `${OPEN_DOCUMENT}.text`,
    rtf: 'application/rtf',
  },
  'file-excel': {
    csv: 'text/csv',
    ods: `${OPEN_DOCUMENT}.spreadsheet`,
    xls: 'application/vnd.ms-excel',
    xlsx: `${OFFICE}.spreadsheetml.sheet`,
  },
  'file-powerpoint': {
    odp: `${OPEN_DOCUMENT}.presentation`,
    ppt: 'application/vnd.ms-powerpoint',
    pptx: `${OFFICE}.presentationml.presentation`,
  },
  'file-archive': {
    '7z': 'application/x-7z-compressed',
    gz: 'application/gzip',
    rar: 'application/vnd.rar',
    tar: 'application/x-tar',
    zip: 'application/zip',
  },
  'file-text': {
    eml: 'message/rfc822',
    htm: 'text/html',
    html: 'text/html',
    json: 'application/json',
    txt: 'text/plain',
    xml: 'application/xml',
  },
  'file-image': {
    bmp: 'image/bmp',
    gif: 'image/gif',
    jpeg: 'image/jpeg',
    jpg: 'image/jpeg',
    png: 'image/png',
    svg: 'image/svg+xml',
    tif: 'image/tiff',
    tiff: 'image/tiff',
    webp: 'image/webp',
  },
  'file-audio': {
    flac: 'audio/flac',
    m4a: 'audio/mp4',
    mp3: 'audio/mpeg',
    ogg: 'audio/ogg',
    wav: 'audio/wav',
  },
  'file-video': {
    avi: 'video/x-msvideo',
    flv: 'video/x-flv',
    m4v: 'video/mp4',
    mkv: 'video/x-matroska',
    mov: 'video/quicktime',
    mp4: 'video/mp4',
    mpeg: 'video/mpeg',
    mpg: 'video/mpeg',
    ogv: 'video/ogg',
    webm: 'video/webm',
    wmv: 'video/x-ms-wmv',
  },
};

const typeByExtension = new Map(Object.values(TYPES_BY_ICON).flatMap((types) => Object.entries(types)));
/**
 * Extensions that share a type, such as "jpg" and "jpeg", give the same pair twice, which does no
 * harm. A type listed under two icons would keep only the later one.
 */
const iconByType = new Map(
  Object.entries(TYPES_BY_ICON).flatMap(([icon, types]) => Object.values(types).map((type) => [type, icon])),
);

export function getExtensionFromFileName(fileName: string): string {
  // Only the last piece counts: "a.tar.GZ" gives "gz". "docs.d/readme" and "name." give an empty
  // text, as a slash or nothing follows their last dot.
  return /\.([^./\\]+)$/.exec(fileName)?.[1]!.toLowerCase() ?? '';
}

export function getFileTypeFromExtension(extension: string): string {
  // Keys are lower case and have no dot, so "PDF" or ".pdf" would get the general type.
  return typeByExtension.get(extension) ?? 'application/octet-stream';
}

/** The icon of a MIME type; types that have none of their own share that of their family. */
export function getFileIconFromType(mimeType: string): string {
  const family = `file-${mimeType.split('/')[0]}`;
  // The exact type goes first because the family can mislead: "text/csv" belongs to "file-excel",
  // not "file-text". "image/heic" isn't listed and gets "file-image"; "font/woff" has no family
  // here and gets "file".
  return iconByType.get(mimeType) ?? (family in TYPES_BY_ICON ? family : 'file');
}

export function getFileIconFromExtension(extension: string): string {
  return getFileIconFromType(getFileTypeFromExtension(extension));
}

/** A name that every file system takes. */
export function stringToFilename(text: string): string {
  // oxlint-disable-next-line no-control-regex -- control characters are what has to go
  return text.replace(/[\u0000-\u001F/\\:*?"<>|]/g, '_').trim();
}
