import Events from '@/events';
import { safeUrl } from '@/lib/html';
import { t, type TextValues } from '@/lib/i18n';
import {
  isPhoneApp,
  phoneBridge,
  resolveCacheDirectory,
  type PhoneFile,
  type PhoneFileWriter,
} from '@/lib/phone-bridge';
import { download, reasonOf, type FailedResponse } from '@/lib/server';
import { ventChannel } from '@/message-channels';
import {
  getExtensionFromFileName,
  getFileIconFromExtension,
  getFileIconFromType,
  getFileTypeFromExtension,
  stringToFilename,
} from './file-types';

export * from './file-types';

/** What the server knows about a file joined to a document. */
export interface AttachmentMeta {
  contentType?: string;
  /** What a derived file is; "url" marks a video given by its address. */
  type?: 'url' | 'thumbnail' | 'info' | 'speech_to_text' | 'faces' | (string & {});
  thumbnail?: string;
  /** Keeps a file out of lists. */
  hidden?: boolean;
  /** Marks the speech of a video in its own language. */
  default_lang?: boolean;
  /** Why a video couldn't be processed; stands in its information file. */
  error?: string;
  /** What the camera wrote into a picture or a video: names with their values. */
  exif?: Record<string, unknown> | null;
}

interface AttachmentFields {
  fileName?: string | null;
  mimeType?: string | null;
  meta?: AttachmentMeta | null;
  /** The file can't be read. */
  broken?: boolean;
  /** The files made from this one. */
  slaveAttachments?: Iterable<AttachmentFile> | null;
  viewUrl?: string;
}

/** An attachment, as far as the questions about files need it. */
export interface AttachmentFile {
  get<K extends keyof AttachmentFields>(name: K): AttachmentFields[K];
}

type MaybeAttachment = AttachmentFile | null | undefined;

// Questions about attachments

const extensionOf = (model: AttachmentFile) => getExtensionFromFileName(model.get('fileName') ?? '');
const metaOf = (model: MaybeAttachment): AttachmentMeta => model?.get('meta') ?? {};
const derivedFiles = (model: MaybeAttachment, type: string) =>
  [...(model?.get('slaveAttachments') ?? [])].filter((file) => metaOf(file).type === type);

export function getFileIconFromAttachment(model: MaybeAttachment): string | false {
  if (!model) return false;
  const mimeType = model.get('mimeType');
  return mimeType ? getFileIconFromType(mimeType) : getFileIconFromExtension(extensionOf(model));
}

export function getFileTypeFromAttachment(model: MaybeAttachment): string | false {
  if (!model) return false;
  const extension = extensionOf(model);
  const mimeType = model.get('mimeType');
  if (extension === 'pdf') return getFileTypeFromExtension(extension);
  // "text/plain" is also what the server says when it doesn't know.
  if (mimeType && mimeType !== 'text/plain') return mimeType;
  return metaOf(model).contentType || getFileTypeFromExtension(extension);
}

/** Whether a readable file is of a family, such as "image" or "video". */
export function isFileType(model: MaybeAttachment, type: string): boolean {
  if (!model || isBrokenFile(model)) return false;
  const fileType =
    metaOf(model).contentType || (model.get('fileName') && getFileTypeFromExtension(extensionOf(model)));
  return Boolean(fileType) && fileType!.split('/')[0] === type;
}

export function isBrokenFile(model: MaybeAttachment): boolean {
  return Boolean(model?.get('broken'));
}

export function isImageFile(model: MaybeAttachment): boolean {
  return isFileType(model, 'image');
}

export function isVideoFile(model: MaybeAttachment): boolean {
  return (metaOf(model).type === 'url' && !isBrokenFile(model)) || isFileType(model, 'video');
}

export function isVideoThumbnailFile(model: MaybeAttachment): boolean {
  return metaOf(model).type === 'thumbnail';
}

export function isVideoInfoFile(model: MaybeAttachment): boolean {
  return metaOf(model).type === 'info';
}

/** While the server fetches a video, a file with this ending holds its place and names the job. */
const VIDEO_JOB = /\.vtmp$/i;

export function isTmpVideoFile(model: MaybeAttachment): boolean {
  return VIDEO_JOB.test(model?.get('fileName') ?? '');
}

export function getJobNameFromVTmpFile(model: MaybeAttachment): string | false {
  return isTmpVideoFile(model) && model!.get('fileName')!.replace(VIDEO_JOB, '');
}

export function getVideoTitleFromFileName(fileName: string): string {
  return fileName.replace(/\.[^.]*$/, '').replaceAll('_', ' ');
}

/** Why a video wasn't processed. */
export function getInfoFileErrorMessage(model: MaybeAttachment): string | false {
  if (!model) return false;
  const [info] = derivedFiles(model, 'info');
  return metaOf(info).error || t('main:attachment.video-failed');
}

export function getSpeechToTextAttachments(model: MaybeAttachment): AttachmentFile[] {
  return derivedFiles(model, 'speech_to_text');
}

export function getVideoThumbnailUrl(model: MaybeAttachment): string | false {
  if (!isVideoFile(model)) return false;
  const { type, thumbnail } = metaOf(model);
  const url = type === 'url' ? thumbnail : derivedFiles(model, 'thumbnail')[0]?.get('viewUrl');
  return url || false;
}

/** Whether a file is listed among those joined to a document. */
export function shouldDisplayJoinedFile(model: MaybeAttachment): boolean {
  if (!model?.get('fileName') || metaOf(model).hidden) return false;
  // Older videos lack the hidden flag on the files made from them.
  return !isVideoThumbnailFile(model) && !isVideoInfoFile(model);
}

// Downloads

/** The fields of a download that is asked for by form. */
export type DownloadOptions = Record<string, string | number | boolean | Blob>;

function formOf(options: DownloadOptions): FormData {
  const form = new FormData();
  for (const [name, value] of Object.entries(options)) {
    form.append(name, value instanceof Blob ? value : String(value));
  }
  return form;
}

/** Fetches a file that the server makes, then saves it, or opens it on a phone. It answers false when it had to say that it can't. */
export async function downloadFileAdvanced(
  url: string,
  filename: string,
  contentType: string,
  errorMessage: string,
  method: 'GET' | 'POST' = 'GET',
  options: DownloadOptions = {},
): Promise<boolean> {
  ventChannel.trigger(Events.SHOW_LOADER);
  const headers = { mode: APP_NAME };
  const response = await fetch(
    url,
    method === 'POST' ? { method, headers, body: formOf(options) } : { headers },
  ).catch(() => undefined);
  const content = response?.status === 200 && (await response.arrayBuffer().catch(() => undefined));
  ventChannel.trigger(Events.HIDE_LOADER);
  if (!content) {
    tellRefusal(await failureOf(response), errorMessage);
    return false;
  }
  await handOverFile(filename, new Blob([content], { type: contentType }));
  return true;
}

/** Saves a file that the page holds, or opens it on a phone. */
export async function handOverFile(filename: string, file: Blob): Promise<void> {
  if (isPhoneApp()) await openMobileFileFromBlob(filename, file);
  else saveFile(stringToFilename(filename), file);
}

function saveFile(filename: string, file: Blob): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = filename;
  document.body.append(link);
  link.click();
  link.remove();
  URL.revokeObjectURL(link.href);
}

async function failureOf(response?: Response): Promise<FailedResponse> {
  const { status = 0, statusText = '' } = response ?? {};
  return { status, statusText, responseText: (await response?.text().catch(() => '')) ?? '' };
}

function tellRefusal(response: FailedResponse, subtitle = 'main:alertGeneric.download-subtitle'): void {
  const message = reasonOf(response);
  if (response.status === 401) ventChannel.trigger(Events.ERROR_HTTP_DEFAULT, { response });
  else ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, { response, subtitle, ...(message && { message }) });
}

/** Downloads from an address that makes browsers save the file by themselves. */
export async function downloadFileBasic(filename: string, url: string): Promise<void> {
  const address = safeUrl(url);
  if (!address) return tellRefusal(await failureOf());
  if (!isPhoneApp()) return download(address, tellRefusal);
  ventChannel.trigger(Events.SHOW_LOADER);
  const response = await fetch(url).catch(() => undefined);
  const file = response?.ok && (await response.blob().catch(() => undefined));
  ventChannel.trigger(Events.HIDE_LOADER);
  if (file) await openMobileFileFromBlob(filename, file);
  else tellRefusal(await failureOf(response));
}

// Files on the phone

/** Opens a file given as a data URL, or as its text and type. */
export async function openMobileFileData(filename: string, data: string, mimeType: string): Promise<void> {
  const file = data.startsWith('data:')
    ? await fetch(data).then((response) => response.blob())
    : new Blob([data], { type: mimeType });
  await openMobileFileFromBlob(filename, file);
}

/** Opens a file with the device's application for its type. */
export async function openMobileFileFromBlob(filename: string, blob: Blob): Promise<void> {
  let url: string;
  try {
    url = await writeToCache(filename, blob);
  } catch (error) {
    console.error(error);
    alertUser('main:mobile.cannot-save-file');
    return;
  }
  phoneBridge().plugins.fileOpener2.open(url, blob.type, { error: reportOpeningError });
}

async function writeToCache(filename: string, blob: Blob): Promise<string> {
  const directory = await resolveCacheDirectory();
  const file = await new Promise<PhoneFile>((resolve, reject) => {
    directory.getFile(stringToFilename(filename), { create: true }, resolve, reject);
  });
  const writer = await new Promise<PhoneFileWriter>((resolve, reject) => file.createWriter(resolve, reject));
  await new Promise<void>((resolve, reject) => {
    writer.onwrite = () => resolve();
    writer.onerror = reject;
    writer.write(blob);
  });
  return file.toURL();
}

const NO_APPLICATION = 9;

function reportOpeningError(error: { status: number }): void {
  if (error.status === NO_APPLICATION) {
    alertUser('main:mobile.no-default-application');
    return;
  }
  console.error(error);
  alertUser('main:mobile.cannot-open-file', { errorCode: error.status });
}

function alertUser(key: string, values?: TextValues): void {
  // oxlint-disable-next-line no-alert -- the phone app shows it as a dialog of the device
  window.alert(t(key, values));
}

// Sizes

const SIZE_UNITS = ['B', 'kB', 'MB', 'GB', 'TB'];

export function formatFileSize(size: number): string {
  const index = Math.min(Math.max(Math.floor(Math.log2(size) / 10), 0), SIZE_UNITS.length - 1);
  return `${Number((size / 1024 ** index).toFixed(2))} ${SIZE_UNITS[index]}`;
}

declare global {
  interface Number {
    formatFileSize(): string;
  }
}

Object.assign(Number.prototype, {
  formatFileSize(this: number) {
    return formatFileSize(Number(this));
  },
});

/** An error that is told in the words of the part where it happened. */
export interface CustomError {
  /** Its status tells why when there is no message. */
  response?: unknown;
  /** Texts or their keys. */
  message?: string;
  subtitle?: string;
  level?: string;
  /** Called when the user has accepted the message. */
  onConfirm?: () => void;
}

declare module '@/events' {
  interface EventPayloads {
    /** Covers the page, or one pane of it, until what was asked for arrives. */
    [Events.SHOW_LOADER](pane?: string): void;
    [Events.HIDE_LOADER](pane?: string): void;
    [Events.ERROR_HTTP_CUSTOM](error: CustomError): void;
  }
}
