/*
 * Writes the header, summary, body and footer of a newsletter as HTML strings, and the details
 * below an article. The body goes through its groups and writes one article after another, each
 * with the details that the presentation asks for; the summary links to the anchors that these
 * articles carry. Plain texts are escaped at the point where they enter the markup, while
 * summaries and bodies of documents are markup already and pass through plain or laidOut instead.
 * Both must stay so: escaping twice would show entities to the reader.
 */
import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { asText } from '../core/form';
import { pictureAddress } from '../core/picture';
import { escapeHtml } from '../core/web';
import { isWebAddress } from '../core/web-address';
import { words } from '../core/words';
import type { CapturedDocument } from '../data/captured';
import { SHOWN } from '../data/newsletter-form';
import type { Newsletter } from '../data/newsletters';
import { writerOf } from '../domain/authors';
import { domainOf, relevanceOf, sourceNameOf } from '../domain/documents';
import type { ArticleGroup } from './articles';

/* The four parts that a template lays out. */

type Presentation = Newsletter['presentation'];

/** What the parts and their variants look like before a template dresses them. */
export const PART_STYLES = `
  body { margin: 0; }
  a { color: inherit; }
  h1, h2, h3, p { margin: 0 0 8px; }
  .header, .summary, .articles, .footer { padding: 24px 32px; }
  .logo { max-width: 200px; max-height: 64px; }
  .summary ul { margin: 0 0 12px; }
  .articles h2 { margin: 16px 0 12px; }
  .articles h3 a { text-decoration: none; }
  article { display: flow-root; margin-bottom: 20px; }
  article > img { float: left; width: 132px; margin: 0 16px 8px 0; }
  .details { font: 12px/1.5 Arial; color: #53616f; }
  blockquote { overflow: hidden; margin: 0 0 8px; padding-left: 12px; border-left: 3px solid #d5dbe1; font: italic 14px Arial; }
  .template-error { padding: 2px 6px; background: #fbe6e3; color: #b3271e; font: 13px monospace; }
  .header-2 *, .footer-2 * { text-align: center !important; }
  .header-2 .logo, .footer-2 .logo { display: block; margin: 0 auto 8px; }
  .header-3, .footer-3 { display: flex; align-items: center; justify-content: space-between; gap: 24px; }
  .summary-2 { columns: 2; }
  .summary-2 h2 { column-span: all; }
  .summary-3 ul { display: none; }
  .body-2 article > img { float: right; margin: 0 0 8px 16px; }
  .body-3 section { display: grid; grid-template-columns: 1fr 1fr; column-gap: 24px; }
  .body-3 h2 { grid-column: 1 / -1; }
  .body-3 article > img { float: none; width: 100%; }`;

/**
 * Tags become spaces so that words of neighbouring blocks don't grow together:
 * <p>One</p><p>Two</p> gives "One Two". Entities stay as they are, so the result is still markup
 * and mustn't be escaped again.
 */
const plain = (markup: string) =>
  markup
    .replace(/<[^>]*>/g, ' ')
    // One that is never closed would swallow what follows.
    .replaceAll('<', '&lt;')
    .replace(/\s+/g, ' ')
    .trim();
/**
 * Catches the slash and the name of a tag that may stay. The word boundary keeps b from matching
 * body.
 */
const LAYOUT = /^<(\/?)(p|h[1-6]|[uo]l|li|strong|em|[biu]|br|blockquote)\b[^>]*>$/i;

/** A text with its headings and paragraphs, and nothing else of its markup. */
const laidOut = (markup: string) =>
  markup
    .split(/(<[^>]*>)/)
    .map((part, index) => {
      // Splitting by a captured pattern puts texts at even places and tags at odd ones: a<b>c
      // gives a, <b>, c. A < left in a text belongs to a tag that never closes.
      if (index % 2 === 0) return part.replaceAll('<', '&lt;');
      const [, end, name] = LAYOUT.exec(part) ?? [];
      // The tag is written anew from its name, which drops its attributes: <p class="x"> becomes
      // <p>. Any other tag, such as an img, leaves a space.
      return name ? `<${end}${name}>` : ' ';
    })
    .join('');
/**
 * Takes plain text for both; markup passed in would be shown as written.
 */
const link = (address: string, text: string) => `<a href="${escapeHtml(address)}">${escapeHtml(text)}</a>`;
/**
 * Takes finished markup, so callers escape plain text first. An empty one gives no paragraph at
 * all.
 */
const paragraph = (name: string, markup: string) => markup && `<p class="${name}">${markup}</p>`;
const logo = (id: unknown) => (id ? `<img class="logo" src="${pictureAddress(asText(id))}" alt="">` : '');
const origin = ({ request }: Call) => `${request.protocol}://${request.host}`;
/**
 * The place comes after the #, as in /m/#newsletters/7.
 */
const portal = (call: Call, place = '') => `${origin(call)}/m/#${place}`;

/**
 * Takes seconds, as the documents store them, whereas Date wants milliseconds.
 */
export function dateText(seconds: number, { date_format: format }: Presentation, { language }: Call): string {
  // Only the style is taken from the format, not its exact pattern: d/m/y and DD/MM/YYYY both give
  // the short one, anything else or nothing the long one.
  const dateStyle = /^(short|d\/m\/y+|dd\/mm\/y+)$/i.test(asText(format)) ? 'short' : 'long';
  return new Date(seconds * 1000).toLocaleDateString(language === 'fr' ? 'fr' : 'en-GB', { dateStyle });
}

export function header({ name, presentation }: Newsletter, call: Call): string {
  // The name moves to the subtitle when a title takes its place: title "Spring" and name "Weekly"
  // give both, while without a title "Weekly" is the heading and there is no subtitle. The instant
  // name never appears as a subtitle.
  return `${logo(presentation.header_logo)}
    <h1>${escapeHtml(asText(presentation.header_title) || name)}</h1>
    ${paragraph('subtitle', escapeHtml(presentation.header_title && name !== Consts.NEWSLETTER_MODE_INSTANT ? name : ''))}
    ${paragraph('date', dateText(Date.now() / 1000, presentation, call))}`;
}

export function summary(groups: ArticleGroup[], call: Call): string {
  const lists = groups.map(({ label, articles }) => {
    // The target must match the id that article() gives to its element.
    const entries = articles.map(({ id, title }) => `<li>${link(`#article-${id}`, title)}</li>`);
    return `<h3>${escapeHtml(label)}</h3><ul>${entries.join('')}</ul>`;
  });
  return `<h2>${call.say(words('Contents', 'Sommaire'))}</h2>${lists.join('')}`;
}

export function body(groups: ArticleGroup[], { presentation }: Newsletter, call: Call): string {
  const sections = groups.map(({ label, articles }) => {
    const texts = articles.map((document) => article(document, presentation, call));
    return `<section><h2>${escapeHtml(label)}</h2>${texts.join('')}</section>`;
  });
  const nothing = call.say(words('No article would be sent yet.', 'Aucun article ne serait encore envoyé.'));
  const message = paragraph('text', escapeHtml(asText(presentation.recommendation_message)));
  // The message stands above the articles, and also above the notice that takes their place when
  // there are no groups.
  return message + (sections.join('') || paragraph('text', nothing));
}

export function footer(
  { id, presentation }: Newsletter,
  shows: (link: string) => boolean,
  call: Call,
): string {
  // Links that aren't shown are false here and are filtered out before joining, so that no
  // separator is left over.
  const links = [
    shows('back_to_website') && link(portal(call), call.say(words('Go to the portal', 'Aller au portail'))),
    shows('contact') &&
      link(`mailto:${asText(presentation.reply_to)}`, call.say(words('Write to us', 'Nous écrire'))),
    shows('unsubscribe_link') &&
      link(portal(call, `newsletters/${id}`), call.say(words('Unsubscribe', 'Se désabonner'))),
  ];
  return `${logo(presentation.footer_logo)}
    ${paragraph('title', escapeHtml(asText(presentation.footer_title)))}
    ${paragraph('subtitle', links.filter(Boolean).join(' · '))}`;
}

/**
 * Leads to the editing page or to the document in the portal. The title, the files and the "read
 * on" link share this address, unless the title goes to the source.
 */
const pageOf = ({ id }: CapturedDocument, presentation: Presentation, call: Call) =>
  presentation.editMode_for_links
    ? `${origin(call)}/mod.php?pid=${id}&edit=1`
    : portal(call, `capitalized-documents/${id}`);

function article(document: CapturedDocument, presentation: Presentation, call: Call): string {
  const { id, title, url, picture, authorComment } = document;
  const page = pageOf(document, presentation, call);
  // Mode "full" shows the body with its layout, "summary" the summary without it; with any other
  // value only the title, picture, comment and details remain.
  const isWhole = presentation.mode === 'full';
  const text = presentation.mode === 'summary' ? plain(document.summary) : '';
  // A missing, zero or unreadable length means no limit.
  const length = Number(presentation.nb_car_art) || Infinity;
  // The cut may fall within an entity, whose beginning is then removed: "Q&amp;A" cut at 4 is
  // "Q&am" and becomes "Q…". The title goes to the source only if that is asked for and the
  // address is a web address; otherwise it goes to the document's page.
  return `<article id="article-${id}">
    ${presentation.display_images && picture ? `<img src="${pictureAddress(picture)}" alt="">` : ''}
    <h3>${link(presentation.use_only_extern_url && isWebAddress(url) ? url : page, title)}</h3>
    ${isWhole ? `<div class="text">${laidOut(document.body)}</div>` : paragraph('text', text.length > length ? `${text.slice(0, length).replace(/&\w*$/, '')}…` : text)}
    ${presentation.display_comment && authorComment ? `<blockquote>${escapeHtml(authorComment)}</blockquote>` : ''}
    ${paragraph('details', shownDetails(document, presentation, call).join(' · '))}
  </article>`;
}

/**
 * French sets a space before the colon; a no-break one keeps the colon from starting a line.
 */
const COLON = words(': ', '\u00A0: ');
/**
 * In the order of the stored moods, which count from 1.
 */
const MOODS = [words('Positive', 'Positive'), words('Neutral', 'Neutre'), words('Negative', 'Négative')];

/** Those details of a document that a presentation asks for, each with its name, as markup. */
export const shownDetails = (
  document: CapturedDocument,
  presentation: Record<string, unknown>,
  call: Call,
): string[] =>
  Object.entries(detailsOf(document, pageOf(document, presentation, call), presentation, call))
    .filter(([name]) => presentation[`display_${name}`])
    .map(([name, value]) => `${call.say(SHOWN[name]!)}${call.say(COLON)}${value() || '–'}`);

/** What can be said below an article, as markup. */
function detailsOf(
  document: CapturedDocument,
  page: string,
  presentation: Presentation,
  call: Call,
): Record<string, () => string | number | false | null> {
  const { table } = call;
  // A date of 0 is passed on as 0, for which shownDetails writes a dash.
  const date = (seconds: number) => seconds && dateText(seconds, presentation, call);
  // Names whose section or hashtag isn't found are left out, and the joined list is escaped as a
  // whole.
  const names = (list: (string | undefined)[]) => escapeHtml(list.filter(Boolean).join(', '));
  const files = () => table('attachments').filter((file) => file.article === document.id && !file.master);
  // The names must fit the display_ members of a presentation and the labels in SHOWN, and their
  // order is the order on the page. They are functions because some search whole tables, which is
  // needed only for details that are shown.
  return {
    source: () => names([sourceNameOf(document, call)]),
    domain: () => names([domainOf(document)]),
    author: () => names([writerOf(document)]),
    date_article: () => date(document.timestamp),
    date_capitalize: () => date(document.datetimeCapitalize),
    date_publish: () => date(document.datetimePublish),
    section: () => names(document.rubriques.map((id) => table('rubriques').get(id)?.name)),
    hashtags: () => names(document.hashtags.map((id) => table('hashtags').get(id)?.value)),
    qivrank: () => document.weight,
    relevance: () => relevanceOf(document)?.toLocaleString(call.language) ?? '',
    // Mood 2 takes the entry at 1, "Neutral"; 0 takes none and ends as a dash.
    mood: () => document.mood && call.say(MOODS[document.mood - 1]!),
    // 0 is a value here and gives "0 / 4"; a negative number stands for none and gives a dash.
    truth: () => document.truth >= 0 && `${document.truth} / 4`,
    // As a text, "0" is kept; the number 0 would be replaced by a dash.
    nb_comments: () =>
      String(
        table('comments').filter(({ subject }) => subject === `capitalized-documents/${document.id}`).length,
      ),
    // Each file name leads to the page of its document, not to the file.
    joinedFilesLinks: () =>
      files()
        .map(({ fileName }) => link(page, fileName))
        .join(', '),
    // Cited documents that aren't in the table any more are skipped.
    attachedDocsLinks: () =>
      document.cited
        .flatMap((id) => table('capitalized-documents').get(id) ?? [])
        .map(({ id, title }) => link(portal(call, `capitalized-documents/${id}`), title))
        .join(', '),
    // Shows just the domain as the link's text.
    extern_url: () => (isWebAddress(document.url) ? link(document.url, domainOf(document)) : ''),
    link_to_qiv: () => link(page, call.say(words('read on', 'lire la suite'))),
  };
}
