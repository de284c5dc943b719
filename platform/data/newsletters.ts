/*
 * Builds the sample newsletters of a world, the skins and templates that give them their look, and
 * the sendings that lie behind them. A newsletter's presentation names a template and a skin by
 * id, and many ids are simply a row's place in its list, so the order of the lists matters.
 * createSendings builds the newsletters again and walks back week by week from their lastSend, so
 * createNewsletters has to give the same list whenever it gets the same world. The blank values
 * serve as a base on which the samples set what differs.
 */
import { Consts } from '@/consts';
import { createBaskets } from './baskets';
import { Dice } from './dice';
import { MODERN_SOURCE, SIMPLE_SOURCE, SUMMARY_SOURCE } from './newsletter-sources';
import type { Seconds } from './types';
import type { World } from './world';

export interface Newsletter {
  id: string;
  name: string;
  owners: string[];
  isActivated: boolean;
  sendMode: string;
  /** From 1 (every quarter of an hour) to 8 (every four weeks); 100 when it is sent by hand, from its basket. */
  frequency: number;
  frequencyHour: number;
  /** Sunday is 0. */
  frequencyDay: number;
  /**
   * Unix time, 0 in a blank newsletter. createSendings counts back from it.
   */
  lastSend: Seconds;
  /** What it takes documents by. */
  query: string;
  hashtagsQuery: string;
  /** On platforms without hashtags. */
  tagValues: string[];
  docType: string;
  status: string;
  /**
   * Ids of sections. In createSendings the id of a parent section also takes in what is filed in
   * the sections under it, and an empty list matches nothing.
   */
  rubriques: string[];
  dashboards: string[];
  /**
   * Names its template in template_source and its skin in skin_source, both by id.
   */
  presentation: Record<string, unknown>;
  template_configuration: Record<string, unknown>;
  skin_configuration: Record<string, unknown>;
  programmation: { dest_ext: string[] };
  /** The users who get it. */
  subscribers: string[];
}

export interface SentText {
  title: string;
  summary: string;
  authorComment: string;
}

/** One sending, with the ids of the documents that it held. */
export interface Sending {
  id: string;
  newsletter: string;
  date: Seconds;
  /**
   * Between one and twelve in the sample data, because createSendings drops the weeks without
   * documents.
   */
  articles: string[];
  /** Their texts as they were sent, which the newsletter may have reworded; those of the sample data went as they are. */
  texts?: Record<string, SentText>;
  /** The mail as it went out; those of the sample data have none. */
  html?: string;
}

export interface Skin {
  /**
   * The place in the list of skins, from 1, as text. Templates and presentations refer to it
   * ("Board report" uses '6'), so a new skin belongs at the end.
   */
  id: string;
  name: string;
  configuration: Record<string, string>;
  ownerId: string | null;
}

export interface Template {
  /**
   * A name ending in ".tpl" for those that come with the platform, a number as text for those of
   * users.
   */
  id: string;
  name: string;
  /** Nobody owns those that come with the platform. */
  ownerId: string | null;
  font: string | null;
  skin: string | null;
  layout: object;
  created_from: string;
  version: string;
  inlineChanges: object;
  sourceCode: string;
}

export const BASKET_FREQUENCY = 100;
export const DEFAULT_TEMPLATE = 'briefloom.qiv-simple.tpl';
const SUMMARY_TEMPLATE = 'briefloom.qiv-summary.tpl';
/**
 * A step on the scale of Newsletter.frequency, not a number of days.
 */
const WEEKLY = 6;
const HOUR = 3600;
const WEEK = 7 * 24 * HOUR;

/**
 * Spreads four choices over the full set of keys: `title` colours the title and date in the
 * header, `text` the headings below it, and `font` goes to the newsletter's title and those of the
 * articles. Colours are six hex digits without "#".
 */
const skin = (background: string, title: string, text: string, font: string) => ({
  skin_header_background: background,
  skin_header_newsletter_title_font: font,
  skin_header_newsletter_title_size: '26px',
  skin_header_newsletter_title_color: title,
  skin_header_newsletter_title_align: 'left',
  skin_header_sending_date_color: title,
  skin_summary_background: 'ffffff',
  skin_summary_title_color: text,
  skin_summary_title_size: '18px',
  skin_summary_title_style: 'bold',
  skin_summary_sections_color: text,
  skin_content_background: 'ffffff',
  skin_content_section_title_color: text,
  skin_content_section_title_size: '20px',
  skin_content_section_title_style: 'bold',
  skin_content_articles_title_font: font,
  skin_content_articles_title_size: '18px',
  skin_content_articles_title_color: text,
  skin_content_article_content_font: 'Arial',
  skin_content_article_content_size: '14px',
  skin_content_article_content_color: '33404d',
  skin_footer_background: 'f4f6f9',
  skin_footer_title_color: '53616f',
});

/** The first four come with the platform and are known by their names. */
export const skins = (): Skin[] =>
  [
    { name: 'default qiv-simple', configuration: skin('ffffff', '1c2733', '1c2733', 'Georgia') },
    { name: 'default qiv-summary', configuration: skin('1f5fbf', 'ffffff', '1f5fbf', 'Georgia') },
    { name: 'default modern', configuration: skin('14213d', 'fca311', '14213d', 'Verdana') },
    { name: 'default summary', configuration: skin('e8eef7', '1c2733', '1f5fbf', 'Arial') },
    { name: 'Forest', configuration: skin('1e5945', 'ffffff', '1e5945', 'Georgia'), ownerId: '2' },
    { name: 'Board report', configuration: skin('2b2b2b', 'ffffff', '2b2b2b', 'Arial'), ownerId: '3' },
  ].map((entry, index) => ({ ownerId: null, ...entry, id: String(index + 1) }));

/**
 * Blank templates all point to this one object. To vary a layout, spread it into a new one, as
 * templates() does; writing into it would change the others too.
 */
const LAYOUT = {
  header: 'header-1',
  body: 'body-1',
  summary: 'summary-1',
  footer: 'footer-1',
  displayBackToWebsite: true,
  displayContact: true,
  displayUnsubscribeLink: true,
};

export const blankTemplate = (): Omit<Template, 'id'> => ({
  name: '',
  ownerId: null,
  font: null,
  skin: '1',
  layout: LAYOUT,
  created_from: '',
  version: '9_3',
  inlineChanges: {},
  sourceCode: SIMPLE_SOURCE,
});

/**
 * Each entry states only what differs from the blank one: "Weekly letter" keeps skin '1', and
 * "Board report" keeps the simple source. createNewsletters picks the two built-in ids and '1' as
 * template_source, so those three have to stay in this list.
 */
export const templates = (): Template[] => [
  { ...blankTemplate(), id: DEFAULT_TEMPLATE, name: 'Simple' },
  { ...blankTemplate(), id: SUMMARY_TEMPLATE, name: 'Summary', skin: '2', sourceCode: SUMMARY_SOURCE },
  { ...blankTemplate(), id: 'briefloom.modern.tpl', name: 'Modern', skin: '3', sourceCode: MODERN_SOURCE },
  {
    ...blankTemplate(),
    id: '1',
    name: 'Weekly letter',
    ownerId: '2',
    created_from: SUMMARY_TEMPLATE,
    layout: { ...LAYOUT, header: 'header-2', summary: 'summary-2' },
    sourceCode: SUMMARY_SOURCE,
  },
  {
    ...blankTemplate(),
    id: '2',
    name: 'Board report',
    ownerId: '3',
    created_from: DEFAULT_TEMPLATE,
    skin: '6',
    layout: { ...LAYOUT, body: 'body-3' },
  },
  // Of a format before layouts, which can still be used but only be changed in its source.
  { ...blankTemplate(), id: '3', name: 'Press review (old)', ownerId: '2', version: '8_0', layout: [] },
];

/**
 * A function rather than a constant, so that each newsletter gets arrays and a presentation of its
 * own. The day and hour agree with the Monday, 8 o'clock, that createNewsletters works out for
 * lastSend.
 */
export const blankNewsletter = (): Omit<Newsletter, 'id'> => ({
  name: '',
  owners: [],
  isActivated: true,
  sendMode: 'mail',
  frequency: WEEKLY,
  frequencyHour: 8,
  frequencyDay: 1,
  lastSend: 0,
  query: '',
  hashtagsQuery: '',
  tagValues: [],
  docType: '',
  status: 'publie',
  rubriques: [],
  dashboards: [],
  presentation: {
    mode: 'summary',
    nb_car_art: 300,
    display_images: true,
    display_source: true,
    display_comment: true,
    display_date_article: true,
    orderby: 'date_article',
    order_direction: 'desc',
    header_title: '',
    footer_title: 'Korvane',
    template_source: DEFAULT_TEMPLATE,
    skin_source: '1',
    summary_type: 'section',
    i18n_lang: 'default',
    send_as: 'Korvane',
    reply_to: 'watch@korvane.example',
  },
  template_configuration: {},
  skin_configuration: {},
  programmation: { dest_ext: [] },
  subscribers: [],
});

/** A briefing by hand for each sector, then weekly letters of some themes. */
export function createNewsletters(world: World): Newsletter[] {
  const dice = new Dice(52);
  const editors = world.users.filter(({ role }) => role !== 'reader').map(({ id }) => id);
  // The Unix epoch fell on a Thursday, so taking off the remainder of the week gives Thursday
  // 00:00 UTC, and four days and eight hours more give Monday 08:00. On a Tuesday that is the day
  // before; on a Saturday it still lies ahead, and `common` then takes off a week so that lastSend
  // is never in the future.
  const monday = world.now - (world.now % WEEK) + 4 * 24 * HOUR + 8 * HOUR;
  const common = (name: string, rubriques: string[]) => ({
    ...blankNewsletter(),
    name,
    rubriques,
    owners: dice.some(editors, dice.between(1, 2)),
    subscribers: dice.some(world.users, dice.between(3, 15)).map(({ id }) => id),
    lastSend: monday > world.now ? monday - WEEK : monday,
  });
  const letter = (title: string, skinId: string) => ({
    ...blankNewsletter().presentation,
    header_title: title,
    skin_source: skinId,
    template_source: dice.pick([DEFAULT_TEMPLATE, SUMMARY_TEMPLATE, '1']),
  });
  const baskets = createBaskets(world);
  // A basket names its newsletter by the sector's id. This fits the ids given at the end as long
  // as the briefings come first and the sectors are numbered from 1 in order. A sector without a
  // basket would throw here. The basket's owners replace those that `common` drew.
  const briefings = world.sectors.map((sector) => ({
    ...common(`${sector.name.en} briefing`, [sector.id]),
    owners: baskets.find(({ newsletter }) => newsletter === sector.id)!.owners,
    frequency: BASKET_FREQUENCY,
    presentation: letter(`${sector.name.en} briefing`, '2'),
    programmation: { dest_ext: dice.chance(0.5) ? ['AddressbookGroup:2:Sales:12'] : [] },
  }));
  // A theme's section has the number of the theme plus 100: theme '7' is filed in '107'.
  const weeklies = dice.some(world.themes, 12).map((theme) => ({
    ...common(`${theme.name.en} weekly`, [String(100 + Number(theme.id))]),
    dashboards: [theme.id],
    isActivated: dice.chance(0.85),
    frequencyDay: dice.between(1, 5),
    presentation: letter(`${theme.name.en}, week by week`, dice.pick(['1', '3', '5'])),
  }));
  // Has neither sections nor subscribers, so createSendings finds nothing for it.
  const digest = {
    ...common('My digest', []),
    frequency: Consts.NEWSLETTER_SCHEDULE_DIGEST,
    subscribers: [],
  };
  const settings = [
    { name: 'Recommended reading', frequency: Consts.NEWSLETTER_SCHEDULE_ADVANCED_RECOMMENDATION },
    { name: 'Printed dossier', frequency: Consts.NEWSLETTER_SCHEDULE_PDF_TEMPLATE },
  ].map((own) => ({
    ...blankNewsletter(),
    ...own,
    owners: editors.slice(0, 2),
    lastSend: digest.lastSend,
    presentation: letter(own.name, '4'),
  }));
  // Numbers the rows across all kinds, so inserting one shifts the ids of those behind it.
  return [...briefings, ...weeklies, digest, ...settings].map((newsletter, index) => ({
    ...newsletter,
    id: String(index + 1),
  }));
}

/** The last twelve sendings of each newsletter, with the best documents of their week. */
export function createSendings(world: World): Sending[] {
  const published = world.documents.filter(({ status }) => status === 'publie');
  // Maps a section to its parent, or to itself at the top.
  const branches = new Map(world.rubriques.map(({ id, parentId }) => [id, parentId ?? id]));
  // Weeks without documents go before the ids are given, so the ids have no gaps and a newsletter
  // may end up with fewer than twelve sendings.
  return createNewsletters(world)
    .flatMap(({ id, lastSend, rubriques }) =>
      Array.from({ length: 12 }, (_, index) => {
        // Index 0 is the last sending itself, index 11 the one eleven weeks earlier.
        const date = lastSend - index * WEEK;
        // The window leaves out its start and includes its end, so a document captured at the very
        // second of a sending counts for that one and not for the next as well. The first twelve
        // matches are kept, in the order of world.documents.
        const articles = published
          .filter(
            ({ captured, rubriqueIds }) =>
              captured <= date &&
              captured > date - WEEK &&
              rubriqueIds.some(
                (filed) => rubriques.includes(filed) || rubriques.includes(branches.get(filed)!),
              ),
          )
          .slice(0, 12);
        return { newsletter: id, date, articles: articles.map((article) => article.id) };
      }),
    )
    .filter(({ articles }) => articles.length > 0)
    .map((sending, index) => ({ ...sending, id: String(index + 1) }));
}
