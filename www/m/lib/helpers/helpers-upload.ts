import { findChangedFile } from './changed-file';
import { t } from '@/lib/i18n';
import { $ } from '@/lib/mvc';
import { reasonOf } from '@/lib/server';

export interface UploadSettings {
  /** Hears which part of the file is on the server, from 0 to 1. */
  onProgress?(part: number): void;
  /** Stops the upload. */
  signal?: AbortSignal;
}

/** A file that didn't arrive; the message is for whoever sent it. */
export class UploadError extends Error {
  constructor(
    readonly response: JQuery.jqXHR,
    reason = explainUpload(response),
  ) {
    super(reason);
  }
}

/** Why the server didn't take a file. */
export function explainUpload(response: Pick<XMLHttpRequest, 'status' | 'responseText'>): string {
  if (response.status === 0) return t('main:upload.error-connection');
  if (response.status === 413) return t('main:upload.error-size');
  return reasonOf(response) || t('main:upload.error-server');
}

/** Why a file can't be sent where only these kinds are taken. */
export const explainUploadType = (types: string) =>
  types.includes('image/*') ? t('main:upload.error-no-picture') : t('main:upload.error-type', { types });

/** Posts files and other values as a form, and answers what the server makes of them. */
export async function upload<T>(
  url: string,
  values: Record<string, File | string>,
  { onProgress, signal }: UploadSettings = {},
): Promise<T> {
  const data = new FormData();
  for (const [name, value] of Object.entries(values)) data.append(name, value);
  const request = $.ajax({
    url,
    type: 'POST',
    data,
    dataType: 'json',
    processData: false,
    contentType: false,
    xhr() {
      const xhr = new XMLHttpRequest();
      xhr.upload.addEventListener('progress', ({ loaded, total }) => onProgress?.(loaded / total));
      return xhr;
    },
  });
  signal?.addEventListener('abort', () => {
    request.abort();
  });
  try {
    return (await request) as T;
  } catch (response) {
    const failure = response as JQuery.jqXHR;
    const name = failure.status === 0 && !signal?.aborted ? await findChangedFile(data) : undefined;
    throw new UploadError(failure, name && t('main:upload.error-changed', { name }));
  }
}
