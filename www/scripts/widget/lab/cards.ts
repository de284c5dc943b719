/* The lines and cards that tell what a widget is about. */
import { T, TF } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { outsideHtml } from '@classic/shell/markup/outside';
import { html, safeUrl, type Html, type HtmlValue } from '@/lib/html';
import type { InfoPairs, Profile } from './protocol';

/**
 * Leaves the rest as it is, and an empty text stays empty.
 */
export const capFirstLetter = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** A link to a web page in another window; its text alone for any other address. */
export function outsideLink(address: string | undefined, text: HtmlValue): Html {
  // A relative address takes the protocol of the page's base, so it becomes a link on a web page,
  // while "mailto:" gives the text alone.
  const url = safeUrl(address);
  return url && /^https?:$/.test(new URL(url, document.baseURI).protocol)
    ? html`<a href="${url}" target="_blank" rel="noopener noreferrer">${text}</a>`
    : html`${text}`;
}

/**
 * Filters before it numbers the pieces, so a separator stands only between those that are kept:
 * 'a', false, 'b' gives "a, b". An empty text and the number 0 are dropped as well.
 */
export const joined = (pieces: HtmlValue[], separator: string): HtmlValue =>
  pieces.filter(Boolean).map((piece, index) => [index > 0 && separator, piece]);

export function buildInfoHeader(elementId: string, pairs?: InfoPairs): void {
  const place = byId(elementId);
  // Without pairs the element keeps what it holds.
  if (!place || !pairs?.length) return;
  const pieces = pairs.map(
    ([name, value]) =>
      html`<span class="srch_resultDate">${outsideHtml(name)}</span> : ${outsideHtml(String(value))}`,
  );
  place.classList.add('lab-info');
  showFragment(place, html`${joined(pieces, ', ')}`);
}

/**
 * Answers false for no entries, so that the card gets no empty paragraph. Each key is looked up as
 * a label.
 */
function facts(entries: [key: string, value: string | number][], className: string) {
  const pieces = entries.map(([key, value]) => html`${T(key)} : <b>${value}</b>`);
  return pieces.length > 0 && html`<p class="${className}">${joined(pieces, ', ')}</p>`;
}

const picture = (address: string | undefined, className: string) =>
  safeUrl(address) && html`<img class="${className}" src="${address}" alt="" />`;

/** The card of a social account. */
export function viewUserProfile(profile?: Profile | null, sourceType?: string): Html | '' {
  if (sourceType !== 'twitter' || !profile?.INFO) return '';
  const { ICON, DATA = [], EXTRA = {}, INFO: account } = profile;
  const { URL: url, LOCATION, CONTENT, WEBSITE } = account;
  // An entry without an ID or a value is left out, but a value of 0 stays, because it is compared
  // with the empty text. The double brackets are needed since flatMap removes one level.
  const figures = DATA.flatMap(({ ID, VALUE = '' }): [string, string | number][] =>
    ID && VALUE !== '' ? [[ID, VALUE]] : [],
  );
  // An empty LABEL counts as missing and gives way to the general label, as an empty SCREEN_NAME
  // does below.
  const name = TF('lab_on_twitter', account.LABEL || T('lab_user_name'));
  const handle = html`<b>@${account.SCREEN_NAME || T('lab_author')}</b>`;
  return html`<div class="lab-profile">
    ${picture(account.IMG, 'lab-profile__picture')}
    <div>
      <p class="lab-profile__name">${outsideLink(url, name)} ${picture(ICON, 'lab-profile__icon')}</p>
      <p>${joined([outsideLink(url, handle), LOCATION], ', ')}</p>
      ${CONTENT && html`<p>${CONTENT}</p>`} ${WEBSITE && html`<p>${outsideLink(WEBSITE, WEBSITE)}</p>`}
      ${facts(figures, 'lab-profile__facts')} ${facts(Object.entries(EXTRA), 'lab-profile__extra')}
    </div>
  </div>`;
}
