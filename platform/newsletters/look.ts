import type { Call } from '../core/call';
import { asText, isRecord } from '../core/form';
import type { Newsletter, Template } from '../data/newsletters';

/** The pairs of fonts that a newsletter can choose, by their place in this list. */
export const NEWSLETTER_FONTS = [
  { title: 'Georgia, serif', title_weight: 700, content: 'Arial, sans-serif' },
  { title: 'Arial, sans-serif', title_weight: 700, content: 'Arial, sans-serif' },
  { title: 'Verdana, sans-serif', content: 'Georgia, serif' },
];

/** The parts of a skin's keys, by the names that the template editor has for them. */
export const EDITOR_SECTIONS: Record<string, string> = {
  background: 'content_general',
  section: 'content_section_title',
  title: 'header_newsletter_title',
  articleTitle: 'content_articles_title',
  articleContent: 'content_article_content',
  headerSubtitle: 'header_subtitle',
  footerTitle: 'footer_title',
  footerSubtitle: 'footer_subtitle',
  summaryTitle: 'summary_title',
  summaryContent: 'summary_articles',
  summary: 'summary',
  header: 'header',
  body: 'content',
  footer: 'footer',
};
export const EDITOR_FIELDS: Record<string, string> = {
  backgroundColor: 'background',
  fontSelector: 'font',
  fontSize: 'size',
  bold: 'bold',
  italic: 'italic',
  textColor: 'color',
  textAlign: 'align',
};

/** What holds where a skin says nothing, by the end of the key. */
const PLAIN: Record<string, string> = {
  background: 'ffffff',
  color: '1c2733',
  font: 'Arial',
  size: '14px',
  style: 'normal',
  align: 'left',
  width: '0',
};

const entriesOf = (value: unknown) => (isRecord(value) ? Object.entries(value) : []);
const isOn = (value: unknown) => Boolean(value) && value !== '0' && value !== 'false';

/** Gives the value of a skin's key: the skin's own, unless the fonts, the template or an unsaved skin change it. */
export function lookOf(newsletter: Newsletter, template: Template, call: Call): (key: string) => string {
  const { skin_source: skinId, skin_font: fontId } = newsletter.presentation;
  const skins = call.table('newsletter-skins');
  const skin = skins.get(asText(skinId)) ?? skins.get(template.skin);
  const pair = NEWSLETTER_FONTS[Number.parseInt(asText(fontId ?? template.font))];
  const changes = new Map<string, unknown>([
    ...entriesOf(template.inlineChanges).flatMap(([section, fields]) =>
      entriesOf(fields).map(
        ([field, value]) => [`skin_${EDITOR_SECTIONS[section]}_${EDITOR_FIELDS[field]}`, value] as const,
      ),
    ),
    ...entriesOf(newsletter.skin_configuration).map(
      ([key, value]) => [key.replace('configuration.', ''), value] as const,
    ),
  ]);

  function find(key: string): unknown {
    const paired = key.endsWith('_font') ? pair?.[key.includes('title') ? 'title' : 'content'] : undefined;
    const own = changes.get(key) ?? paired ?? skin?.configuration[key];
    if (own != null && own !== '') return own;
    const like = key
      .replace('header_subtitle', 'header_sending_date')
      .replace('footer_subtitle', 'footer_title');
    return like === key ? undefined : find(like);
  }

  /** The template editor turns bold and italic on and off one by one. */
  function styleOf(key: string): string {
    const marks = ['italic', 'bold'].filter((mark) =>
      isOn(find(key.replace(/style$/, mark)) ?? asText(find(key)).includes(mark)),
    );
    return marks.join(' ') || 'normal';
  }

  return (key) => {
    const property = key.split('_').at(-1)!;
    if (property === 'style') return key.includes('_border_') ? safe(find(key) ?? 'none') : styleOf(key);
    const value = safe(find(key) ?? PLAIN[property]);
    return property === 'size' && /^\d+$/.test(value) ? `${value}px` : value;
  };
}

/** The values go into style sheets, which they mustn't leave. */
const safe = (value: unknown) => asText(value).replace(/[^\w\s,.%-]/g, '');

/** The picture that a template gives to its header or footer; the editor keeps its address. */
export function logoOf({ inlineChanges }: Template, section: string): string | undefined {
  const changes = isRecord(inlineChanges) ? inlineChanges[section] : undefined;
  return isRecord(changes) ? /qiv_id=([\w-]+)/.exec(asText(changes.image))?.[1] : undefined;
}
