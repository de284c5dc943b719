import { isPhoneApp } from './phone-bridge';
import { isVariableEmpty } from './values';

type PictureId = string | number;

export interface DynamicUrlOptions {
  /** Asks for an absolute address, for uses outside the page. */
  full?: boolean;
}

export interface CropOptions {
  /** Changes with every new crop, so that the browser fetches the picture again. */
  version?: PictureId | null;
  /** Fetches the picture again in any case. */
  force?: boolean;
}

/** The parameters of an address: texts, `true` for a bare name, and records of them for names with brackets. */
export interface QueryRecord {
  [name: string]: string | true | QueryRecord;
}

const CAIRNEL_FRAME = '_cairnelMenu-iframe';
const ABSOLUTE = /^[a-z][a-z\d+.-]*:/i;

// Joining

/** Joins with exactly one "/" between the two. */
export function addPathName(base: string, path?: string): string {
  return path ? `${base.replace(/\/+$/, '')}/${path.replace(/^\/+/, '')}` : base;
}

export function addQuery(url: string, query?: string): string {
  const items = query?.replace(/^[?&]+/, '');
  if (!items) return url;
  if (!url.includes('?')) return `${url}?${items}`;
  return /[?&]$/.test(url) ? url + items : `${url}&${items}`;
}

/** Takes doubled "/" out of the path; what follows the scheme and what stands in the query stays. */
export function cleanUrl(url: string): string {
  const path = /^[^?#]*/.exec(url)![0];
  return path.replace(/(?<![:/])\/{2,}/g, '/') + url.slice(path.length);
}

/** "example.org:8080" and "intranet:8080" have a port, and no scheme; a telephone's has its number there. */
const HOST_AND_PORT = /^(?!tel:|sms:)[^/:]+:\d{1,5}(?![^/?#])/i;

export function addHttpIfneeded(address: string): string {
  return ABSOLUTE.test(address) && !HOST_AND_PORT.test(address)
    ? address
    : `https://${address.replace(/^\/+/, '')}`;
}

function join(base: string, path?: string, query?: string): string {
  return cleanUrl(addQuery(addPathName(base, path), query));
}

/** The phone app's pages don't come from the server, so its addresses name the server. */
function onServer(url: string, full?: boolean): string {
  const absolute = full || isPhoneApp();
  return absolute && !ABSOLUTE.test(url) ? cleanUrl(addPathName(config.korvaneServerAddr, url)) : url;
}

// Server

function belowBase(url: string): string {
  const { korvaneBaseUrl } = config;
  return url.startsWith(korvaneBaseUrl) ? url.slice(korvaneBaseUrl.length) : url;
}

export function getQivRestUrl(path?: string, query?: string): string {
  return onServer(join(config.restBaseUrl, path, query));
}

/** The REST API of the server that an embedded source catalogue works on; elsewhere the platform's own. */
export function getProxyRestUrl(path?: string, query?: string): string {
  if (embeddedServerId() === undefined) return getQivRestUrl(path, query);
  return onServer(join(addPathName(getCairnelProxyUrl(), belowBase(config.restBaseUrl)), path, query));
}

/** A dynamic page or a file of the platform. */
export function getDynamicQivUrl(path?: string, query?: string, options: DynamicUrlOptions = {}): string {
  return onServer(join(getCairnelProxyUrl(), path, query), options.full);
}

/** A link that the server gave in its data, with the platform's own path or without. */
export function getDynamicUrl(link: string, options?: DynamicUrlOptions): string {
  return ABSOLUTE.test(link) ? link : getDynamicQivUrl(belowBase(link), undefined, options);
}

/** A static file of the platform, which the phone app carries in its own package. */
export function getStaticQivUrl(file: string): string {
  return isPhoneApp() ? file : join(config.korvaneBaseUrl, file);
}

export function getMMServerUrl(query: string): string {
  return getDynamicQivUrl('media.php', query);
}

/** The base under which the platform passes requests on to a source server; without one, the platform's own. */
export function getCairnelProxyUrl(serverId?: string | number | null): string {
  const id = isVariableEmpty(serverId) ? embeddedServerId() : serverId;
  return id === undefined ? config.korvaneBaseUrl : cleanUrl(`${config.korvaneBaseUrl}/crn/${id}`);
}

/** The id of the frame in which a classic page shows the application, or an empty text outside of frames. */
export function getFrameId(): string {
  return window.frameElement?.id ?? '';
}

/** The frame of a source catalogue names the server that it works on. */
function embeddedServerId(): string | undefined {
  const parts = getFrameId().split(CAIRNEL_FRAME);
  return parts.length === 2 ? parts[0] : undefined;
}

export function getLogoutUrl(): string {
  return cleanUrl(addPathName(config.logoutUrl));
}

// Front-end

/** A page, picture or other file of the front-end; without arguments its page, ready for "#" and a route. */
export function getVelquorUrl(path?: string, query?: string): string {
  return onServer(join(config.baseUrl, path, query));
}

// Pictures

/** Pictures are named by their id or by the address under which the server stored them. */
function pictureQuery(picture: PictureId): string {
  const text = String(picture);
  return `qiv_id=${/\bqiv_id=([^&]*)/.exec(text)?.[1] ?? encodeURIComponent(text)}`;
}

export function getImageUrl(picture: PictureId): string {
  return getDynamicQivUrl('data.php', pictureQuery(picture));
}

/** A picture that a user uploaded. */
export function getManualUrl(picture: PictureId): string {
  return getDynamicQivUrl('data.php', `${pictureQuery(picture)}&manual=1`);
}

/** The cropped form of a picture, or an empty text without picture. */
export function getCropPathFromImage(picture?: PictureId | null, options: CropOptions = {}): string {
  if (!picture) return '';
  const version = options.force ? Math.random() : options.version;
  return `${getManualUrl(picture)}&crop=1&fallback=1${version ? `&v=${version}` : ''}`;
}

export function getUploadUrl(): string {
  return getDynamicQivUrl('data.php', 'action=store_upload&getinfo=true&media_type=image');
}

export function getUploadCropUrl(_editor?: string): string {
  return getDynamicQivUrl('data.php', 'action=store_crop');
}

export function getDefaultEntityTypeAvatarUrl(entityType: string): string {
  return getVelquorUrl(`corvex/assets/img/entity/type-${entityType}.png`);
}

/** The picture above an entity's page, or an empty text when it has none. */
export function getEntityBannerImageUrl(entity: { get(name: 'banner'): unknown }): string {
  const banner = entity.get('banner') as PictureId | null | undefined;
  return banner ? getImageUrl(banner) : '';
}

export function getNotificationImageUrl(type: string): string {
  return getVelquorUrl(`corvex/assets/img/notification/${type}.svg`);
}

/** Fetches a file as a data URL. */
export async function fetchDataUrl(url: string): Promise<string> {
  const response = await fetch(url);
  if (!response.ok) throw new Error(`${url} answered with status ${response.status}`);
  const bytes = new Uint8Array(await response.arrayBuffer());
  const text = Array.from(bytes, (byte) => String.fromCharCode(byte)).join('');
  return `data:${response.headers.get('Content-type') ?? ''};base64, ${btoa(text)}`;
}

/** `fetchDataUrl` for callers that go on without the file when it can't be had. @public */
export function getBase64DataUrl(url: string, onLoaded: (dataUrl: string) => void): void {
  fetchDataUrl(url).then(onLoaded, (error: unknown) => console.warn(error));
}

// Query texts

/** Writes a navigation's settings as a query; yes-or-no settings stay out of addresses. */
export function addUrlParams(settings: object): string {
  const items = Object.entries(settings).flatMap(([name, value]: [string, unknown]) => {
    if (typeof value === 'string' || typeof value === 'number') {
      return [`${name}=${encodeURIComponent(value)}`];
    }
    if (typeof value !== 'object' || value === null) return [];
    return Object.entries(value)
      .filter(([, member]) => !isVariableEmpty(member))
      .map(([key, member]) => `${name}[${key}]=${encodeURIComponent(listText(member))}`);
  });
  return `?${items.join('&')}`;
}

/** A list that was read from an address ("query[0]=…") is a record. */
function listText(value: unknown): string {
  const isRecord = value instanceof Object && Object.getPrototypeOf(value) === Object.prototype;
  return String(isRecord ? Object.values(value) : value);
}

/** Decodes a piece of an address; one that isn't encoded properly stays as it is. */
export function decodeText(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** Addresses come from anywhere: these names would reach what all objects share. */
const RESERVED_NAMES = new Set(['__proto__', 'constructor', 'prototype']);

/** Reads the parameters of an address; "a[b]=c" gives a record, "a[]=c" the next free index. */
export function parseQueryString(text?: string | null): QueryRecord {
  const result: QueryRecord = {};
  if (!text) return result;
  // Some links arrive encoded as a whole.
  const query = text.includes('=') ? text : decodeText(text);
  for (const piece of query.split(/[?&]/)) {
    // Read before decoding, "/", "&" and "=" are those of the address and never those of a value.
    const [name, value] = piece.split('/')[0]!.split('=');
    const path = decodeText(name!)
      .split('[')
      .map((key) => key.replace(']', ''));
    if (!path.some((key) => RESERVED_NAMES.has(key))) {
      store(result, path, value === undefined ? true : decodeText(value));
    }
  }
  return result;
}

function store(record: QueryRecord, path: string[], value: string | true): void {
  const key = path[0] || nextIndex(record);
  if (path.length === 1) {
    record[key] = value;
    return;
  }
  const level = Object.hasOwn(record, key) ? record[key] : (record[key] = {});
  if (typeof level !== 'object') throw new Error('A problem was encountered while parsing queries.');
  store(level, path.slice(1), value);
}

function nextIndex(record: QueryRecord): string {
  const indexes = Object.keys(record).filter((key) => /^\d+$/.test(key));
  return String(Math.max(-1, ...indexes.map(Number)) + 1);
}
