/*
 * Chooses the documents of a newsletter's next sending and writes them as one HTML page, and
 * decides who may change a design. The page takes its articles from the same choice that other
 * callers can ask for. Nothing here moves the time of the last sending, so rendering again doesn't
 * use the articles up.
 */
import type { Call } from './core/call';
import { pictureAddress } from './core/picture';
import { escapeHtml } from './core/web';
import type { CapturedDocument } from './data/captured';
import { BASKET_FREQUENCY, type Newsletter } from './data/newsletters';

/** Templates and skins of the platform stay as they are; others belong to their makers. */
export const mayChangeDesign = (call: Call, design?: { ownerId: string | null }): boolean =>
  call.may('editor') &&
  (!design || design.ownerId === call.user.id || (design.ownerId !== null && call.may('admin')));

/** The documents that the next sending would hold: those of its basket, or the new ones that it takes by itself. */
export function nextArticles(newsletter: Newsletter, { table }: Call): CapturedDocument[] {
  const documents = table('capitalized-documents');
  if (newsletter.frequency === BASKET_FREQUENCY) {
    // Without a basket the id is undefined, which matches no article that names one, and the list
    // is empty.
    const basket = table('baskets').find((row) => row.newsletter === newsletter.id);
    const chosen = table('basket-articles').filter((article) => article.basket === basket?.id);
    return chosen.map(({ article }) => documents.get(article)).filter((document) => document !== undefined);
  }
  // A newsletter without sections takes documents of all sections; otherwise one shared section is
  // enough.
  const isFiled = ({ rubriques }: CapturedDocument) =>
    newsletter.rubriques.length === 0 || rubriques.some((id) => newsletter.rubriques.includes(id));
  return documents.filter(
    (document) => document.datetimeCapitalize > newsletter.lastSend && isFiled(document),
  );
}

/** The newsletter as its readers get it. */
export function newsletterPage(newsletter: Newsletter, call: Call, limit = 50): string {
  const { presentation } = newsletter;
  const skin = call.table('newsletter-skins').get(`${presentation.skin_source as string}`)?.configuration;
  // The newsletter's keys may carry a prefix that the skin's lack:
  // "configuration.skin_header_background" has to become "skin_header_background" to replace the
  // skin's value below.
  const changes = Object.fromEntries(
    Object.entries(newsletter.skin_configuration).map(([key, value]) => [
      key.replace('configuration.', ''),
      value,
    ]),
  );
  const look: Record<string, unknown> = { ...skin, ...changes };
  // Colours are kept without "#". The fallback serves only null or undefined, so an empty value
  // stays empty.
  const colour = (name: string) => `#${escapeHtml(look[`skin_${name}`] ?? '1c2733')}`;
  const articles = nextArticles(newsletter, call).slice(0, limit);
  const list = articles.map(({ id, title }) => `<li><a href="#${id}">${escapeHtml(title)}</a></li>`);
  // Tags are removed from the summary before escaping; the other way round they would no longer be
  // found and would show as text. The article ids are the targets of the links in the list above.
  const texts = articles.map(
    ({ id, title, summary, url, picture }) => `<article id="${id}">
      ${presentation.display_images && picture ? `<img src="${pictureAddress(picture)}" alt="" width="120">` : ''}
      <h2><a href="${escapeHtml(url)}" style="color: ${colour('content_articles_title_color')}">${escapeHtml(title)}</a></h2>
      <p style="color: ${colour('content_article_content_color')}">${escapeHtml(summary.replace(/<[^>]*>/g, ''))}</p>
    </article>`,
  );
  // An empty header title gives way to the newsletter's name.
  return `<!doctype html><html><body>
    <header style="background: ${colour('header_background')}">
      <h1 style="color: ${colour('header_newsletter_title_color')}">${escapeHtml(presentation.header_title || newsletter.name)}</h1>
    </header>
    <ul class="summary">${list.join('')}</ul>
    ${texts.join('')}
    <footer>${escapeHtml(presentation.footer_title ?? '')}</footer>
  </body></html>`;
}
