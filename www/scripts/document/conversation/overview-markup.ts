/* What the overview says of a publication. Everything in it was typed by somebody, and is cleaned. */
import { htmlLabel, T } from '@classic/shell/labels';
import { outsideHtml } from '@classic/shell/markup/outside';
import { formatDate } from '@classic/shell/tools';
import { html, noHtml, safeUrl, type Html, type HtmlValue } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import type { Publication, PublishedItem } from './protocol';

/**
 * Prefix of the ids and classes made here. The overview looks its parts up by the same constant,
 * so markup and lookups change together.
 */
export const KEY = 'qivOverview';

const DASH = '\u00a0-\u00a0';
const SECTIONS = ['summary', 'results', 'learning'] as const;
const PLACES = ['groupName', 'areaName', 'countryName'] as const;

export const drawAsAuthor = (name: string, id: Id) =>
  html`<b class="${KEY}_author" data-user-id="${id}">${name}</b>`;

/**
 * `name` goes into the element's id and into the key of its label, so a new name needs a matching
 * `overview_metadata_label_` text.
 */
const drawAsMetaData = (name: string, value: HtmlValue) =>
  html`<span class="metadatum" id="${KEY}_metadata_${name}"
    ><span class="meta_name">${htmlLabel(`overview_metadata_label_${name}`)}</span>
    <span class="meta_value">${value}</span></span
  >`;

/**
 * The view flag is appended with `&`, on the footing that `url` has a query already: `get?id=4`
 * becomes `get?id=4&view=1`.
 */
const drawAttachedFile = (files: NonNullable<Publication['attached']>) =>
  html`<div class="kmdocviewer_attached_file">
    <div class="attach"><i class="icon-paperclip" aria-hidden="true"></i></div>
    ${files.map(
      ({ url, title }) =>
        html`<div><a href="${safeUrl(`${url}&view=1`)}" target="_blank" rel="noopener">${title}</a></div>`,
    )}
  </div>`;

/**
 * A missing date is passed on as 0. When `ongoing` is 1, as a number or as text, the label for it
 * takes the place of the end date and `date_to` is ignored.
 */
function period({ date_from: from = 0, date_to: to = 0, ongoing }: Publication): HtmlValue {
  const end = String(ongoing) === '1' ? T('kmdocviewer_ongoing') : formatDate(to, true);
  return [drawAsMetaData('from', formatDate(from, true)), DASH, drawAsMetaData('to', end)];
}

export function drawMetaData({ publication, ...item }: PublishedItem): Html {
  const isKnowledge = publication.type === 'kmdocument';
  const author = drawAsMetaData('authorName', drawAsAuthor(item.user_name, item.user_id));
  const when = isKnowledge ? period(publication) : drawAsMetaData('date', formatDate(item.time));
  // A "kmdocument" names its places in its own fields. Other types show the first group of the
  // item, and `?.` lets an item without groups through.
  const where = isKnowledge
    ? PLACES.map((name) => drawAsMetaData(name, outsideHtml(publication[name])))
    : drawAsMetaData('groupName', item.group_name?.[0]);
  return html`<div class="${KEY}_metadata first">${author}${DASH}${when}</div>
    <div class="${KEY}_metadata second">${where}</div>
    ${publication.attached && drawAttachedFile(publication.attached)}`;
}

export function bodyOf(publication: Publication): Html {
  // A type other than the two handled here gives an empty body and no error, so the header and the
  // comments are still drawn.
  if (publication.type === 'document') return outsideHtml(publication.content);
  if (publication.type !== 'kmdocument') return noHtml;
  return html`${SECTIONS.map(
    (name) =>
      html`<h2>${htmlLabel(`overview_body_title_${name}`)}</h2>
        <div>${outsideHtml(publication[name])}</div>`,
  )}`;
}
