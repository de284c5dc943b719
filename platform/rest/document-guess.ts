import type { Call } from '../core/call';
import { decodeText } from '../core/csv';
import { asText } from '../core/form';
import { html } from '../core/html';
import { badRequest } from '../core/refusal';
import { routes } from '../core/resource';
import { isWebAddress } from '../core/web-address';
import { words } from '../core/words';

const TITLE_LENGTH = 120;
const CHARACTERS: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', nbsp: ' ', '#39': "'" };

/** The first sentence of a text, or its first line. */
function headlineOf(markup: string): string {
  const text = markup
    .replace(/<\/(p|h\d|li|div)>|<br\s*\/?>/gi, '\n')
    .replace(/<[^>]+>/g, '')
    .replace(/&(\w+|#39);/g, (whole, name: string) => CHARACTERS[name] ?? whole);
  const [first = ''] = text.trim().split(/\n|\.(?=\s|$)/);
  return first.length > TITLE_LENGTH ? `${first.slice(0, TITLE_LENGTH).replace(/\s+\S*$/, '')}…` : first;
}

/** "wind_farm-2.pdf" reads "Wind farm 2". */
function titleOf(name: string): string {
  const text = name
    .replace(/\.\w{2,5}$/, '')
    .replace(/([_-]|%20)+/g, ' ')
    .trim();
  return text.charAt(0).toUpperCase() + text.slice(1);
}

/** What can be said of a page without visiting it; its text is that of a sample document. */
export function fromAddress(given: string, { world, body: asked }: Call) {
  const address = given.includes('://') ? given : `https://${given}`;
  // A name without a dot is a word, and no site.
  if (!isWebAddress(address) || !new URL(address).hostname.includes('.')) {
    throw badRequest(words('This address can’t be opened.', 'Cette adresse ne peut pas être ouverte.'));
  }
  const { hostname, pathname } = new URL(address);
  const { title, summary, body } = world.found[address.length % world.found.length]!;
  const [page = ''] = pathname.split('/').filter(Boolean).slice(-1);
  const video = {
    fileName: 'video_of_the_page.mp4',
    mimeType: 'video/mp4',
    mediaType: 'video',
    simulation: true,
  };
  const attachments = asked.downloadVideos === true ? [{ '@type': 'Attachment', ...video }] : [];
  return { title: titleOf(page) || title, summary, body, url: address, domain: hostname, attachments };
}

/** Of a file, only plain text can be read here. */
export function fromFile(fileName: string, call: Call, title = asText(call.body.tmpName)) {
  const file = call.table('attachments').find((row) => !row.article && row.fileName === fileName);
  if (!file) throw badRequest(words('This file hasn’t arrived.', 'Ce fichier n’est pas arrivé.'));
  const text = file.mimeType === 'text/plain' && file.content ? decodeText(file.content).trim() : '';
  const summary = text && String(html`<p>${text.split(/\n\s*\n/)[0]!.slice(0, 500)}</p>`);
  return { title: titleOf(title || file.name), summary };
}

function guess(call: Call): object {
  const { url, tmpFile } = call.body;
  if (url) return fromAddress(asText(url), call);
  if (tmpFile) return fromFile(asText(tmpFile), call);
  const body = asText(call.body.body);
  return { title: headlineOf(body), body };
}

export default routes({
  /** Fills the fields of a new document from a note, a file or an address. */
  'POST /capitalized-documents/guess': (call) => ({
    '@type': 'CapitalizedDocument',
    lang: 'xx',
    summary: '',
    body: '',
    url: '',
    authorComment: '',
    attachments: [],
    ...guess(call),
  }),
});
