/*
 * Builds the HTML page of a newsletter from its template's source. newsletterPage settles the
 * template, the articles and their groups first, then replaces each placeholder by what a table of
 * functions gives for its name; the large parts come from the parts module and single style values
 * from the look. templatePage takes the same path with a made-up newsletter, so a template's
 * preview and a real page can't drift apart.
 */
import type { Call } from '../core/call';
import { asText, isRecord } from '../core/form';
import { escapeHtml } from '../core/web';
import { words } from '../core/words';
import type { CapturedDocument } from '../data/captured';
import { blankNewsletter, DEFAULT_TEMPLATE, type Newsletter, type Template } from '../data/newsletters';
import { groupArticles, nextArticles } from './articles';
import { logoOf, lookOf } from './look';
import { body, dateText, footer, header, PART_STYLES, summary } from './parts';

interface PageOptions {
  /** In place of the newsletter's own; it needn't be saved. */
  template?: Template;
  /** In place of those of the next sending. */
  articles?: CapturedDocument[];
  /**
   * Counts articles, not groups; without it all are taken.
   */
  limit?: number;
}

const SAMPLE_ARTICLES = 4;
/**
 * Matches {name} and {name.key}, as in {skin_configuration.header_color}. Braces of a style rule
 * such as { color: red } hold spaces and a colon and are left alone.
 */
const PLACEHOLDER = /\{(\w+)(?:\.(\w+))?\}/g;
const LINK_FLAGS: Record<string, string> = {
  back_to_website: 'displayBackToWebsite',
  contact: 'displayContact',
  unsubscribe_link: 'displayUnsubscribeLink',
};

/** Templates and skins of the platform stay as they are; others belong to their makers. */
export const mayChangeDesign = (call: Call, design?: { ownerId: string | null }): boolean =>
  call.may('editor') &&
  (!design || design.ownerId === call.user.id || (design.ownerId !== null && call.may('admin')));

/** The chosen template, or the one whose source is being written. */
function templateOf({ presentation, template_configuration: draft }: Newsletter, { table }: Call): Template {
  // The draft's template goes before the saved choice. An id that is no longer in the table leads
  // to the default template, which must therefore exist.
  const templates = table('newsletter-templates');
  const chosen =
    templates.get(asText(draft?.id ?? presentation.template_source)) ?? templates.get(DEFAULT_TEMPLATE)!;
  // A copy, so that the draft's source doesn't reach the stored template. An empty draft source
  // gives way to the stored one.
  return { ...chosen, sourceCode: asText(draft?.sourceCode) || chosen.sourceCode };
}

/** The newsletter as its readers get it: its template's source, with everything in braces filled in. */
export function newsletterPage(newsletter: Newsletter, call: Call, options: PageOptions = {}): string {
  const { presentation, name } = newsletter;
  const {
    template = templateOf(newsletter, call),
    articles = nextArticles(newsletter, call),
    limit,
  } = options;
  // Cut before grouping, so that a heading whose articles all fall beyond the limit disappears
  // too.
  const groups = groupArticles(articles.slice(0, limit), newsletter, call);
  const look = lookOf(newsletter, template, call);
  const layout = isRecord(template.layout) ? template.layout : {};
  const variables = isRecord(presentation.custom_variables) ? presentation.custom_variables : {};

  // The newsletter's own variant goes before the template's. It becomes a class, so header-2 picks
  // up the .header-2 rules of PART_STYLES.
  const part = (className: string, kind: string, content: string) => {
    const variant = asText(presentation[`layout_${kind}`] ?? layout[kind]);
    return `<div class="${className} ${escapeHtml(variant)}">${content}</div>`;
  };
  // An empty logo counts as none here and gives way to the template's picture. The newsletter
  // passed on is a copy.
  const withLogo = (kind: string) => {
    const member = `${kind}_logo`;
    const logo = presentation[member] || logoOf(template, kind);
    return { ...newsletter, presentation: { ...presentation, [member]: logo } };
  };
  // The newsletter decides, then the template, and a link that neither mentions is shown. Only
  // null and undefined pass the question on, so a stored false hides the link.
  const shows = (link: string) =>
    Boolean(presentation[`layout_display_${link}`] ?? layout[LINK_FLAGS[link]!] ?? true);
  // Functions, so that a part is built only if the template names it. A known name may give an
  // empty text; undefined is kept for names that aren't here, which become a visible error.
  const values = new Map<string, (key: string) => string>([
    ['header', () => part('header', 'header', header(withLogo('header'), call))],
    ['summary', () => (groups.length ? part('summary', 'summary', summary(groups, call)) : '')],
    ['articles', () => part('articles', 'body', body(groups, newsletter, call))],
    ['footer', () => part('footer', 'footer', footer(withLogo('footer'), shows, call))],
    ['name', () => escapeHtml(name)],
    ['header_title', () => escapeHtml(asText(presentation.header_title) || name)],
    ['footer_title', () => escapeHtml(asText(presentation.footer_title))],
    ['date', () => dateText(Date.now() / 1000, presentation, call)],
    ['skin_configuration', look],
    ['custom_variables', (key) => escapeHtml(asText(variables[key]))],
  ]);
  const unknown = call.say(words('Unknown name', 'Nom inconnu'));
  // Done in one pass, so braces within an article's text are not filled in again. With a function
  // as replacement, a $ in the content has no special meaning either.
  const content = template.sourceCode.replace(
    PLACEHOLDER,
    (written, word: string, key: string = '') =>
      values.get(word)?.(key) ?? `<span class="template-error">${unknown}: ${written}</span>`,
  );
  return `<!doctype html>
<html lang="${call.language}"><head><meta charset="utf-8"><title>${escapeHtml(name)}</title><style>${PART_STYLES}</style></head>
<body>${content}</body></html>`;
}

/** A template alone, with its own skin and layout, filled with some articles. */
export function templatePage(template: Template, call: Call): string {
  // The blank newsletter also decides which articles are found, of which the first SAMPLE_ARTICLES
  // are shown.
  const blank = blankNewsletter();
  const presentation = {
    ...blank.presentation,
    header_title: call.say(words('The week in brief', 'La semaine en bref')),
    skin_source: template.skin,
  };
  const newsletter = { ...blank, id: '', name: template.name, presentation };
  return newsletterPage(newsletter, call, { template, limit: SAMPLE_ARTICLES });
}
