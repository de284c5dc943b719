/*
 * Defines the kinds of widget a page can hold and builds the sample widgets of every page in a
 * world. A kind is found by an identifier such as nlyz.volume, which makeWidget turns into a
 * widget that has no id yet. createWidgets takes the pages from createDashboards, chooses
 * identifiers for each, gives them a column and a position, puts the featured ones on top and
 * numbers the whole list last. Choices and ids hang on the order of pages and dice draws, so an
 * added draw or a moved step changes what comes after it.
 */
import { Consts } from '@/consts';
import { words, type Language, type Words } from '../core/words';
import { Dice } from './dice';
import { entityLayout, entityText } from './entity-pages';
import { createDashboards, type Dashboard } from './portal';
import type { World } from './world';

const { WIDGET_TYPE_GRAPH: GRAPH } = Consts;

/**
 * A kind without settings is allowed; makeWidget then gives the widget an empty object, so code
 * that writes to a widget's settings needs no check.
 */
interface Kind {
  type: string;
  name: Words;
  settings?: object;
}

/** A kind that the classic screens draw, under their name for it. */
const classic = (qivType: string, name: Words, settings?: object): Kind => ({
  type: Consts.WIDGET_TYPE_HTML,
  name,
  settings: { qivType, ...settings },
});

/** A lab widget, which analyses the documents of its topic's sector and shows `nb` things of them. */
const lab = (qivType: string, name: Words, nb: number, settings?: object) =>
  classic(qivType, name, { scope: 'sector', unit: 'month', nb, ...settings });

/** The catalogue: what can be added to a page, by module and kind. */
export const catalogue: Record<string, { name: Words; kinds: Record<string, Kind> }> = {
  diff: {
    name: words('Documents', 'Documents'),
    kinds: {
      recent: {
        type: Consts.WIDGET_TYPE_RECENT_DOCUMENTS,
        name: words('Latest documents', 'Derniers documents'),
        settings: {
          displayDate: true,
          nbArtFull: 1,
          nbArtSum: 3,
          nbArtTitle: 6,
          configOptions: { display_source: true, display_date_article: true },
        },
      },
      tags: { type: Consts.WIDGET_TYPE_TAG_CLOUD, name: words('In a few words', 'En quelques mots') },
      press: {
        type: Consts.WIDGET_TYPE_HTML,
        name: words('Press review', 'Revue de presse'),
        settings: { qivType: 'MyRecentKMDocuments' },
      },
      sections: classic('MetaDiffSrchItem', words('Documents of sections', 'Documents de rubriques'), {
        status: 'all',
        subsections: true,
        display_limit: 6,
        display_classification: true,
      }),
      pages: classic('MyPageDiff', words('Watched pages', 'Pages surveillées'), { bouquets: '1,2' }),
    },
  },
  sources: {
    name: words('Sources', 'Sources'),
    kinds: {
      profile: classic('SourceProfile', words('Profile of a source', 'Profil d’une source'), {
        source_id: '1',
        view: 'indexed',
      }),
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
      matrix: {
        type: GRAPH,
        name: words('Companies and subjects', 'Entreprises et sujets'),
        settings: { graphType: 'colormap', isTimeGraph: false },
      },
      profiles: {
        type: GRAPH,
        name: words('What the news is about', 'De quoi parle l’actualité'),
        settings: { graphType: 'radar', isTimeGraph: false, showLegend: true },
      },
      weight: {
        type: GRAPH,
        name: words('Mentioned or featured', 'Cité ou mis en avant'),
        settings: { graphType: 'Scatter', isTimeGraph: true, timeUnit: 'month', showLegend: true },
      },
      places: {
        type: GRAPH,
        name: words('Places in the news', 'Lieux de l’actualité'),
        settings: { graphType: 'Gis', isTimeGraph: false },
      },
      countries: {
        type: GRAPH,
        name: words('Turnover by country', 'Chiffre d’affaires par pays'),
        settings: { graphType: 'Countries', isTimeGraph: false },
      },
      explore: {
        type: Consts.WIDGET_TYPE_META,
        name: words('Explore the subject', 'Explorer le sujet'),
        settings: { from: '', to: '', query: '' },
      },
      mynlyzview: classic('MyNlyzViewer', words('An analysis', 'Une analyse'), {
        nlyzId: '',
        crit: 'concept',
        crit2: '',
        dt_unit: 'month',
        graph: 'cloud',
      }),
      opinion: lab('MyOpinionAnalyzer', words('What is thought', 'Ce qu’on en pense'), 6),
      topics: lab('MyTopicAnalyzer', words('Topics of the news', 'Thèmes de l’actualité'), 6),
      sources: lab('MySourceIdentifier', words('Who leads, who follows', 'Qui mène, qui suit'), 30),
      buzz: lab('MyBuzzTracker', words('What is buzzing', 'Ce qui fait le buzz'), 15, { useD3: false }),
      posts: lab('MyCustomTwitterAnalyzerWidget', words('Who posts what', 'Qui publie quoi'), 8, {
        useD3: true,
        scope: 'all',
      }),
      geoposts: lab('MyGeoTwitterWidget', words('Posts on the map', 'Messages sur la carte'), 5, {
        scope: 'all',
      }),
      kmstat: classic('MyKmStat', words('Shared experience in figures', 'Les expériences en chiffres'), {
        by: 'group',
      }),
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
        settings: { displayMode: 'graph', depth: 1, entityTypes: [...Consts.ENTITY_TYPES] },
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
  conso: {
    name: words('Groups and conversations', 'Groupes et conversations'),
    kinds: {
      notifications: classic('Notifications', words('In my groups', 'Dans mes groupes'), {
        view: 'history',
        per_page: 5,
      }),
      contribute: classic('Contribute', words('Ask or tell', 'Demander ou informer')),
      questions: classic('Questions', words('Questions', 'Questions'), { per_page: 5 }),
      timeline: classic('KMTimeline', words('Latest experiences', 'Dernières expériences'), {
        view: 'conversation',
        pub_type: 3,
        per_page: 3,
      }),
      search: classic('MyKmSearch', words('Find an experience', 'Trouver une expérience')),
      people: classic('UserSearch', words('Find a colleague', 'Trouver un collègue')),
    },
  },
  monitoring: {
    name: words('Monitoring', 'Suivi'),
    kinds: { sources: classic('MySourcesMonitoring', words('State of the sources', 'État des sources')) },
  },
  space: {
    name: words('Texts and pictures', 'Textes et images'),
    kinds: {
      myfreetext: {
        type: Consts.WIDGET_TYPE_FREETEXT,
        name: words('About this page', 'À propos de cette page'),
      },
      image: { type: Consts.WIDGET_TYPE_IMAGE, name: words('Picture', 'Image') },
      timeline: { type: Consts.WIDGET_TYPE_TIMELINE, name: words('Key dates', 'Dates clés') },
      myspreadsheet: { type: Consts.WIDGET_TYPE_SPREADSHEET, name: words('Spreadsheet', 'Tableur') },
    },
  },
};

/**
 * Where a widget appears is told by dashboard, col and vord together, not by its place in the
 * list: featured widgets stand at the end of the list but at the top of their columns.
 */
export interface Widget {
  /**
   * Given at the very end of createWidgets, which is why the steps before it work with widgets
   * that lack it.
   */
  id: string;
  /** The module's key, a point and the kind. */
  identifier: string;
  /**
   * Many kinds share one type. Those made by classic differ only by qivType in their settings, and
   * the graphs by graphType, so the identifier is what tells kinds apart.
   */
  type: string;
  /**
   * One language only, chosen when the widget is made, unlike the pair of names in the catalogue.
   */
  name: string;
  /**
   * Null as long as the widget has been made but not placed on a page.
   */
  dashboard: string | null;
  creatorId: string;
  /**
   * Counted from 0, and below the page's areasNumber for the widgets laid out from the columns.
   */
  col: number;
  /**
   * Rank within the column, smallest on top. Gaps are normal, since widgets moved below count on
   * from all the columns before theirs.
   */
  vord: number;
  settings: Record<string, unknown>;
}

/** A new widget of a kind of the catalogue; nothing when there is no such kind. */
export function makeWidget(identifier: string, language: Language = 'en'): Omit<Widget, 'id'> | undefined {
  // Only the first two parts count: nlyz.volume.x would find the kind volume, though the widget
  // would keep the whole text as its identifier.
  const [module = '', kind = ''] = identifier.split('.');
  // With the own-property test, a module called toString counts as absent. Without it the
  // inherited function would be found, and reading a kind from it would throw instead of giving
  // undefined.
  const found = Object.hasOwn(catalogue, module) ? catalogue[module]!.kinds[kind] : undefined;
  // The settings are cloned because createWidgets writes into them afterwards. With a shared
  // object, the text of one page would show up on every other page and in the catalogue itself.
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

/** What only some pages hold, below the rest. */
const EXTRAS = [
  'nlyz.places',
  'nlyz.matrix',
  'nlyz.weight',
  'nlyz.profiles',
  'space.myspreadsheet',
  'space.image',
];

/** What readers come for, and so what topics begin with. */
const LATEST = 'diff.recent';

/** A new reader finds it first: it lacks nothing. */
const FIRST_TOPIC = '3';

/** What the topics hold at the start, column by column. */
const TOPIC = [
  ['space.myfreetext', LATEST, 'nlyz.rivals'],
  ['nlyz.volume', 'nlyz.kinds', 'diff.tags'],
  ['nlyz.companies', 'onto.recent', 'space.timeline'],
];

/** What leads the columns of a few topics, by their ids. */
const FEATURED: Partial<Record<string, string[][]>> = {
  5: [['nlyz.explore']],
  7: [['diff.press']],
  12: [['nlyz.explore']],
  11: [['conso.contribute', 'conso.questions'], ['conso.notifications']],
  14: [['diff.sections', 'diff.pages']],
  16: [
    ['nlyz.mynlyzview', 'nlyz.opinion'],
    ['nlyz.buzz', 'nlyz.kmstat'],
  ],
  17: [['nlyz.geoposts', 'nlyz.posts']],
  24: [['nlyz.topics', 'nlyz.sources']],
  15: [['sources.profile']],
  51: [['nlyz.countries']],
  40: [['conso.timeline'], ['conso.search', 'conso.people']],
};

export function createWidgets(world: World): Widget[] {
  // A fixed seed, separate from the dice of the world, so draws added there do not change which
  // widgets are left out here.
  const dice = new Dice(43);
  const text = (dashboard: Dashboard) =>
    `<p>${dashboard.summary || `This page follows ${dashboard.name}.`}</p>` +
    `<p>It is kept up to date by the watch team; <b>questions and corrections are welcome</b>.</p>`;
  // Counts on across pages rather than starting again for each one, so that the extras are spread
  // over the topics.
  let extra = 0;
  const widgets = createDashboards(world).flatMap((dashboard) => {
    // Each of the nine topic widgets stays with a chance of 0.9. The draw comes before the test
    // for the first topic, so that page uses up nine draws like the others and its exception does
    // not shift their results. The filter also makes new arrays, which lets the next steps sort
    // and extend them without touching TOPIC.
    const shown = dashboard.parentId
      ? entityLayout(dashboard, world)
      : TOPIC.map((column) => column.filter(() => dice.chance(0.9) || dashboard.id === FIRST_TOPIC));
    if (!dashboard.parentId) {
      // Brings the latest documents to the top of the first column and leaves the others in their
      // order: text, latest, rivals becomes latest, text, rivals. If the draw has removed the
      // latest documents, nothing moves.
      shown[0]!.sort((one, other) => Number(other === LATEST) - Number(one === LATEST));
      // One extra goes under each of the three columns. With six extras, topics take turns: one
      // gets places, matrix and weight, the next gets profiles, spreadsheet and image.
      for (const column of shown) column.push(EXTRAS[extra++ % EXTRAS.length]!);
    }
    return shown.flatMap((column, index) =>
      column.map((identifier, place): Omit<Widget, 'id'> => {
        // The assertion holds only while every identifier in the layouts exists in the catalogue;
        // a misspelt one fails on the next line that reads the widget.
        const widget = makeWidget(identifier)!;
        if (widget.type === Consts.WIDGET_TYPE_FREETEXT)
          widget.settings.item_content = dashboard.parentId ? entityText(dashboard, world) : text(dashboard);
        // Beside other widgets, a whole article would be too long.
        if (dashboard.areasNumber > 1 && identifier === LATEST) widget.settings.nbArtFull = 0;
        // Pages with fewer columns hold the rest below, spread over all of them.
        const isBelow = index >= dashboard.areasNumber;
        // With two areas, the third column has index 2 and is dealt out by place: its widgets 0,
        // 1, 2, 3 go to columns 0, 1, 0, 1.
        const col = isBelow ? place % dashboard.areasNumber : index;
        // Starting from the number of widgets in all earlier columns keeps these below what is
        // already there. With two columns of 4 before it, the third gets ranks 8, 9, 10 and 11,
        // while the others end at 3.
        const vord = isBelow ? shown.slice(0, index).flat().length + place : place;
        // Needs at least one owner on each page; the first one counts as the creator.
        return { ...widget, dashboard: dashboard.id, creatorId: dashboard.owners[0]!, col, vord };
      }),
    );
  });
  // A second pass, once all pages have their widgets. It finds them again by page id, so both
  // calls of createDashboards have to give the same ids.
  for (const page of createDashboards(world)) {
    // The position of a list in FEATURED is the column it leads. Pages that have no entry are
    // skipped.
    for (const [col, leading] of FEATURED[page.id]?.entries() ?? []) {
      // Makes room before the featured widgets are added; done afterwards, it would push them down
      // as well. On page 16 two widgets lead column 0, so the one ranked 0 there moves to 2 and
      // the new ones take 0 and 1.
      for (const widget of widgets)
        if (widget.dashboard === page.id && widget.col === col) widget.vord += leading.length;
      const place = { dashboard: page.id, creatorId: page.owners[0]!, col };
      widgets.push(...leading.map((identifier, vord) => ({ ...makeWidget(identifier)!, ...place, vord })));
    }
  }
  // Points each widget of this kind at analysis 5. Only the widget's own copy of the settings
  // changes.
  for (const { identifier, settings } of widgets) if (identifier === 'nlyz.mynlyzview') settings.nlyzId = '5';
  // Numbering waits until the featured widgets are in, so ids run from 1 without gaps and the
  // featured ones have the highest.
  return widgets.map((widget, index) => ({ ...widget, id: String(index + 1) }));
}
