import { Consts } from '@/consts';
import { escapeHtml } from '../core/web';
import { words, type Language, type Words } from '../core/words';
import { Dice } from './dice';
import { createDashboards, type Dashboard } from './portal';
import type { Company, Document, Seconds } from './types';
import type { World } from './world';

const { WIDGET_TYPE_GRAPH: GRAPH } = Consts;

interface Kind {
  type: string;
  name: Words;
  settings?: object;
}

/** The catalogue: what can be added to a page, by module and kind. */
export const catalogue: Record<string, { name: Words; kinds: Record<string, Kind> }> = {
  diff: {
    name: words('Documents', 'Documents'),
    kinds: {
      recent: {
        type: Consts.WIDGET_TYPE_RECENT_DOCUMENTS,
        name: words('Latest documents', 'Derniers documents'),
        settings: { displayDate: true, nbArtFull: 1, nbArtSum: 3, nbArtTitle: 6, configOptions: {} },
      },
      tags: { type: Consts.WIDGET_TYPE_TAG_CLOUD, name: words('In a few words', 'En quelques mots') },
      press: {
        type: Consts.WIDGET_TYPE_HTML,
        name: words('Press review', 'Revue de presse'),
        settings: { qivType: 'MyPageDiff' },
      },
    },
  },
  nlyz: {
    name: words('Analyses', 'Analyses'),
    kinds: {
      volume: {
        type: GRAPH,
        name: words('Articles per week', 'Articles par semaine'),
        settings: { graphType: 'Line', isTimeGraph: true, timeUnit: 'week' },
      },
      companies: {
        type: GRAPH,
        name: words('Most cited companies', 'Entreprises les plus citées'),
        settings: { graphType: 'HBar', isTimeGraph: false },
      },
      kinds: {
        type: GRAPH,
        name: words('Kinds of news', 'Types d’actualité'),
        settings: { graphType: 'Doughnut2D', isTimeGraph: false, showLegend: true },
      },
      rivals: {
        type: GRAPH,
        name: words('Companies compared', 'Entreprises comparées'),
        settings: { graphType: 'Bar', isTimeGraph: true, timeUnit: 'month', showLegend: true },
      },
      explore: {
        type: Consts.WIDGET_TYPE_META,
        name: words('Explore the subject', 'Explorer le sujet'),
        settings: { from: '', to: '', query: '' },
      },
    },
  },
  onto: {
    name: words('Knowledge base', 'Base de connaissances'),
    kinds: {
      recent: {
        type: Consts.WIDGET_TYPE_RECENT_ENTITIES,
        name: words('New in the knowledge base', 'Nouveautés de la base de connaissances'),
        settings: { nb_display: 5 },
      },
      ont_inst: {
        type: Consts.WIDGET_TYPE_ENTITY_RELATIONSHIPS,
        name: words('Relations', 'Relations'),
        settings: { displayMode: 'graph', depth: 2, entityTypes: ['Organization', 'Person', 'Product'] },
      },
      contact: {
        type: Consts.WIDGET_TYPE_CONTACT_INFORMATION,
        name: words('Contact', 'Contact'),
      },
      fields: {
        type: Consts.WIDGET_TYPE_ENTITY_CUSTOMFIELDS,
        name: words('Key figures', 'Chiffres clés'),
      },
    },
  },
  space: {
    name: words('Texts and pictures', 'Textes et images'),
    kinds: {
      text: { type: Consts.WIDGET_TYPE_FREETEXT, name: words('About this page', 'À propos de cette page') },
      image: { type: Consts.WIDGET_TYPE_IMAGE, name: words('Picture', 'Image') },
      timeline: { type: Consts.WIDGET_TYPE_TIMELINE, name: words('Key dates', 'Dates clés') },
      sheet: { type: Consts.WIDGET_TYPE_SPREADSHEET, name: words('Spreadsheet', 'Tableur') },
    },
  },
};

export interface Widget {
  id: string;
  /** The module's key, a point and the kind. */
  identifier: string;
  type: string;
  name: string;
  dashboard: string | null;
  creatorId: string;
  col: number;
  vord: number;
  settings: Record<string, unknown>;
}

/** A new widget of a kind of the catalogue; nothing when there is no such kind. */
export function makeWidget(identifier: string, language: Language = 'en'): Omit<Widget, 'id'> | undefined {
  const [module = '', kind = ''] = identifier.split('.');
  const found = Object.hasOwn(catalogue, module) ? catalogue[module]!.kinds[kind] : undefined;
  return (
    found && {
      identifier,
      type: found.type,
      name: found.name[language],
      dashboard: null,
      creatorId: '',
      col: 0,
      vord: 0,
      settings: structuredClone(found.settings ?? {}) as Record<string, unknown>,
    }
  );
}

/** What the pages hold at the start, column by column. */
const LAYOUTS = {
  topic: [
    ['space.text', 'diff.recent', 'nlyz.rivals'],
    ['nlyz.volume', 'nlyz.kinds', 'diff.tags'],
    ['nlyz.companies', 'onto.recent', 'space.timeline'],
  ],
  entity: [
    ['space.text', 'diff.recent'],
    ['onto.contact', 'onto.fields', 'onto.ont_inst', 'nlyz.volume'],
  ],
};

export function createWidgets(world: World): Widget[] {
  const dice = new Dice(43);
  const text = (dashboard: Dashboard) =>
    `<p>${dashboard.summary || `This page follows ${dashboard.name}.`}</p>` +
    `<p>It is kept up to date by the watch team; <b>questions and corrections are welcome</b>.</p>`;
  const widgets = createDashboards(world).flatMap((dashboard) => {
    const columns = LAYOUTS[dashboard.parentId ? 'entity' : 'topic'];
    const shown = columns.map((column) => column.filter(() => dice.chance(0.9)));
    return shown.flatMap((column, index) =>
      column.map((identifier, place): Omit<Widget, 'id'> => {
        const widget = makeWidget(identifier)!;
        if (widget.type === Consts.WIDGET_TYPE_FREETEXT) widget.settings.item_content = text(dashboard);
        // Pages with fewer columns hold the rest below.
        const col = Math.min(index, dashboard.areasNumber - 1);
        const vord = shown.slice(col, index).flat().length + place;
        return { ...widget, dashboard: dashboard.id, creatorId: dashboard.owners[0]!, col, vord };
      }),
    );
  });
  return widgets.map((widget, index) => ({ ...widget, id: String(index + 1) }));
}

interface Series {
  name: string;
  index: number;
  data: number[];
  percent?: number[];
}

const WEEK = 7 * 86_400;

/** The documents that a page is about: those of its theme, or those that name its entity. */
export const documentsOf = ({ themeId, parentId }: Dashboard, { documents }: World): Document[] =>
  documents.filter(({ themeId: theme, entityIds }) =>
    parentId ? entityIds.includes(parentId) : !themeId || theme === themeId,
  );

function countOver(documents: Document[], times: Seconds[], length: Seconds): number[] {
  return times.map((time) => documents.filter(({ date }) => date >= time && date < time + length).length);
}

/** The most frequent names, with how often each occurs. */
function ranking(names: string[], length: number): [string, number][] {
  const counts = new Map<string, number>();
  for (const name of names) counts.set(name, (counts.get(name) ?? 0) + 1);
  return [...counts].toSorted(([, one], [, other]) => other - one).slice(0, length);
}

function graph(categories: (string | Seconds)[], series: Omit<Series, 'index'>[], widget: Widget) {
  const link = (item: Series, category: string | Seconds) =>
    `mod=diff&action=detail_iframe&myqiv=${widget.id}_0&ID0=${encodeURIComponent(item.name)}&ID1=${encodeURIComponent(category)}`;
  const numbered = series.map((item, index) => ({ ...item, index }));
  return {
    data: { categories, series: numbered },
    clickLinks: Object.fromEntries(
      numbered.map((item) => [
        item.index,
        Object.fromEntries(categories.map((category) => [category, link(item, category)])),
      ]),
    ),
  };
}

function rankingGraph(names: string[], widget: Widget) {
  const ranked = ranking(names, 8);
  const total = names.length || 1;
  const series = {
    name: widget.name,
    data: ranked.map(([, count]) => count),
    percent: ranked.map(([, count]) => Math.round((count / total) * 1000) / 10),
  };
  return graph(
    ranked.map(([name]) => name),
    [series],
    widget,
  );
}

type Content = (widget: Widget, dashboard: Dashboard, world: World, language: Language) => object;

const volume: Content = (widget, dashboard, world) => {
  const monday = world.now - ((world.now - 4 * 86_400) % WEEK);
  const weeks = Array.from({ length: 26 }, (_, index) => monday - (25 - index) * WEEK);
  const data = countOver(documentsOf(dashboard, world), weeks, WEEK);
  return graph(weeks, [{ name: dashboard.name, data }], widget);
};

const tagCloud: Content = (_widget, dashboard, world) => ({
  data: ranking(hashtagsIn(documentsOf(dashboard, world), world, false), 20).map(
    ([concept, weight], index) => ({
      id: index + 1,
      prefix: '#',
      concept,
      weight,
      progrClass: ['up', '', '', 'down'][index % 4],
    }),
  ),
});

/** What the widgets show, computed from the sample documents, by their kind. */
const contents: Record<string, Content> = {
  'nlyz.volume': volume,
  'nlyz.explore': (widget, dashboard, world, language) => ({
    graph: {
      graphType: 'Line',
      isTimeGraph: true,
      timeUnit: 'week',
      ...volume(widget, dashboard, world, language),
    },
    tagCloud: tagCloud(widget, dashboard, world, language),
  }),
  'nlyz.rivals'(widget, dashboard, world) {
    const length = 30 * 86_400;
    const months = Array.from({ length: 8 }, (_, index) => world.now - (8 - index) * length);
    const documents = documentsOf(dashboard, world);
    const series = ranking(companiesIn(documents, world), 3).map(([name]) => {
      const { id } = world.companies.find((company) => company.name === name)!;
      return {
        name,
        data: countOver(
          documents.filter(({ entityIds }) => entityIds.includes(id)),
          months,
          length,
        ),
      };
    });
    return graph(months, series, widget);
  },
  'nlyz.companies': (widget, dashboard, world) =>
    rankingGraph(companiesIn(documentsOf(dashboard, world), world), widget),
  'nlyz.kinds': (widget, dashboard, world) =>
    rankingGraph(hashtagsIn(documentsOf(dashboard, world), world, true), widget),
  'diff.tags': tagCloud,
  'diff.press': (widget, dashboard, world, language) => ({
    data: {
      name: widget.name,
      html: `<ul>${documentsOf(dashboard, world)
        .filter(({ lang }) => lang === language)
        .slice(0, 5)
        .map(({ id, title }) => `<li><a href="#capitalized-documents/${id}">${escapeHtml(title)}</a></li>`)
        .join('')}</ul>`,
      YUIParam: { myParams: {} },
    },
  }),
  'diff.recent': (_widget, dashboard, world) => ({
    data: documentsOf(dashboard, world)
      .filter(({ status }) => status === 'publie')
      .slice(0, 10)
      .map(({ id }) => id),
  }),
  'onto.contact'(_widget, { parentId }, world) {
    const company = world.companies.find(({ id }) => id === parentId);
    return company ? contactOf(company, world) : {};
  },
  'onto.ont_inst': (_widget, { parentId }) => ({ relatedEntity: parentId }),
  'space.timeline'(_widget, dashboard, world, language) {
    const events = documentsOf(dashboard, world)
      .filter(({ lang, reads }) => lang === language && reads > 60)
      .slice(0, 6)
      .map(({ date, title }) => ({ date, message: title }));
    return { dateType: 'day', events };
  },
};

export function contentOf(widget: Widget, dashboard: Dashboard, world: World, language: Language): object {
  return contents[widget.identifier]?.(widget, dashboard, world, language) ?? {};
}

/** The documents behind a link of a widget, which names a series and a category. */
export function linkedDocuments(
  { settings }: Widget,
  dashboard: Dashboard,
  world: World,
  names: string[],
): Document[] {
  const length = settings.timeUnit === 'week' ? WEEK : 30 * 86_400;
  return names.reduce(
    (documents, name) => {
      if (/^\d{9,}$/.test(name))
        return documents.filter(({ date }) => date >= Number(name) && date < Number(name) + length);
      const company = world.companies.find((candidate) => candidate.name === name);
      if (company) return documents.filter(({ entityIds }) => entityIds.includes(company.id));
      const hashtag = world.hashtags.find(({ value }) => value === name);
      return hashtag ? documents.filter(({ hashtagIds }) => hashtagIds.includes(hashtag.id)) : documents;
    },
    documentsOf(dashboard, world),
  );
}

const companiesIn = (documents: Document[], { companies }: World) => {
  const names = new Map(companies.map(({ id, name }) => [id, name]));
  return documents.flatMap(({ entityIds }) => entityIds.flatMap((id) => names.get(id) ?? []));
};

/** The hashtags of documents: those for the kind of news, or those for the subject. */
const hashtagsIn = (documents: Document[], { hashtags }: World, general: boolean) => {
  const values = new Map(
    hashtags.map(({ id, value, group }) => [id, (group === '1') === general ? value : null]),
  );
  return documents.flatMap(({ hashtagIds }) => hashtagIds.flatMap((id) => values.get(id) ?? []));
};

function contactOf(company: Company, { places }: World) {
  const place = places.find(({ id }) => id === company.placeId)!;
  const domain = company.website.replace('https://www.', '');
  return {
    address1: `${(company.founded % 90) + 1} Harbour Street`,
    city: place.names.en,
    country: place.country,
    phones: [`+00 ${company.founded} ${company.employees}`],
    emails: [`press@${domain}`],
    websites: [company.website],
  };
}
