/* The platform's store of pictures and videos, behind "data.php". */
import { RequestFailure } from '@classic/shell/io/failure';
import type { Fields } from '@classic/shell/io/query';
import { send, type IoResponse } from '@classic/shell/io/transport';
import { settings } from '@classic/shell/settings';

export interface MediaInfo {
  title?: string;
  /** The video's own size. */
  width?: number;
  height?: number;
  duration?: string | number;
  /** Whether it has one. */
  thumbnail?: boolean;
}

const STORED = /data\.php.qiv_id=([^&]*)/;

export const isStored = (address: string) => STORED.test(address);

/** `isManual`: it was uploaded from the computer. */
export const addressOf = (id: string | number, isManual = false) =>
  `${settings.QIV_WEB_HTTP_PATH ?? ''}data.php?qiv_id=${encodeURIComponent(id)}${isManual ? '&manual=1' : ''}`;

export const thumbnailOf = (address: string) => `${address}${address.includes('?') ? '&' : '?'}thumbnail=1`;

const post = (data: Fields | string) =>
  new Promise<IoResponse>((resolve, reject) => {
    send('data.php', { method: 'POST', data }, (outcome, response) => {
      if (outcome === 'success') resolve(response);
      else
        reject(
          new RequestFailure(
            outcome !== 'failure' ? 'aborted' : response.status ? 'status' : 'unreachable',
            response,
          ),
        );
    });
  });

/** What can't be read is logged after `complaint`. */
function parse<Answer>(text: string, complaint: string): Answer | undefined {
  try {
    return JSON.parse(text) ?? undefined;
  } catch (error) {
    console.warn(`${complaint}${(error as Error).message}\nResponse:\n${text}`);
    return undefined;
  }
}

/** Has the store fetch a web address. Answers the address of its copy; none when there is nothing to fetch. */
export async function storeAddress(path: string, mediaType: string): Promise<string | undefined> {
  const response = await post({ path, action: 'store', media_type: mediaType, getinfo: true });
  if (response.responseText === 'Empty file') return undefined;
  const id = parse<{ id?: string }>(response.responseText, 'Cannot parse media data.php response: ')?.id;
  if (!id) throw new RequestFailure('unreadable', response);
  return addressOf(id);
}

/** What the store knows of a stored address. */
export async function fetchInfo(address: string, complaint: string): Promise<MediaInfo> {
  // The id stays encoded as it is.
  const id = STORED.exec(address)?.[1] ?? '';
  const response = await post(
    `qiv_id=${id}&action=get&info=true${address.includes('&manual=1') ? '&manual=1' : ''}`,
  );
  return parse<MediaInfo>(response.responseText, complaint) ?? {};
}
