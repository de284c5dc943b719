/*
 * Draws a picture, or an icon without one: a value with a slash or question mark is used as an
 * address, another is sent as an id.
 */
import { platformUrl } from '@classic/shell/io/addresses';
import { html, safeUrl, type Html } from '@/lib/html';

/** A person's picture, by its id or its address. */
export function addPhoto(picture: string | undefined): Html {
  if (!picture) return html`<span class="conso-photo"><i class="icon-user" aria-hidden="true"></i></span>`;
  const isAddress = /[/?]/.test(picture);
  const address = isAddress ? picture : platformUrl(`data.php?qiv_id=${encodeURIComponent(picture)}`);
  return html`<img class="conso-photo" src="${safeUrl(address)}" alt="" loading="lazy" />`;
}
