import type { Call } from '../core/call';
import { asText } from '../core/form';
import { badRequest } from '../core/refusal';
import { routes } from '../core/resource';
import { words } from '../core/words';

const withoutTags = (markup: string) => markup.replace(/<[^>]+>/g, ' ').trim();

/** "wind_farm-2.pdf" reads "Wind farm 2". */
function titleOf(name: string): string {
  const text = decodeURIComponent(name)
    .replace(/\.\w{2,5}$/, '')
    .replace(/[_-]+/g, ' ')
    .trim();
  return text.charAt(0).toUpperCase() + text.slice(1);
}

/** What can be said of a page without visiting it; its text is that of a sample document. */
function fromAddress(address: string, { world }: Call) {
  if (!URL.canParse(address)) {
    throw badRequest(words('This address can’t be opened.', 'Cette adresse ne peut pas être ouverte.'));
  }
  const { hostname, pathname } = new URL(address);
  const { title, summary, body } = world.found[address.length % world.found.length]!;
  const [page = ''] = pathname.split('/').filter(Boolean).slice(-1);
  return { title: titleOf(page) || title, summary, body, url: address, domain: hostname };
}

export default routes({
  /** Fills the fields of a new document from a note, a file or an address. */
  'POST /capitalized-documents/guess'(call) {
    call.need('editor');
    const body = asText(call.body.body);
    const file = asText(call.body.tmpName);
    const attachment = { '@type': 'Attachment', fileName: file, isMain: true };
    return {
      '@type': 'CapitalizedDocument',
      lang: 'xx',
      attachments: file ? [attachment] : [],
      ...(call.body.url
        ? fromAddress(asText(call.body.url), call)
        : { title: file ? titleOf(file) : withoutTags(body).split(/[.\n]/)[0], summary: '', body }),
    };
  },
});
