/*
 * Computes what a widget shows from the documents of its page. `contentOf` narrows the world to
 * the widget's period and query with `seenBy`, then calls the function that `contents` holds for
 * the widget's identifier, which usually starts from `documentsOf`. Charts go through `graph`,
 * which gives every point a link made of names, and `linkedDocuments` turns such names back into
 * documents; so both sides have to use the same names and the same lengths of time. `linesOf`
 * renders the content as a list or a small table. Times are in seconds, and the functions build
 * new lists instead of changing those of the world.
 */
import type { Cell, Workbook } from '@/corvex/components/widget/spreadsheet-widget/workbook';
import { Consts } from '@/consts';
import { localeOf, startOfDay } from '../core/dates';
import { foldText } from '../core/fold-text';
import { asText } from '../core/form';
import { html, type Html } from '../core/html';
import { pictureAddress } from '../core/picture';
import { escapeHtml } from '../core/web';
import { words, type Language } from '../core/words';
import { contactOf } from './entity-pages';
import type { Dashboard } from './portal';
import type { Document, Seconds } from './types';
import type { Widget } from './widgets';
import type { World } from './world';

/* What the widgets of the sample pages show: it is computed from the sample documents. */

interface Series {
  name: string;
  index: number;
  /** Its key in the links of a matrix. */
  key?: string;
  /**
   * One value for each category of the chart, at the same position.
   */
  data: number[];
  /**
   * Shares of all mentions, with one decimal, in the order of `data`.
   */
  percent?: number[];
  /**
   * Average weight of the documents of each month, 0 for a month without any.
   */
  weights?: number[];
}

const WEEK = 7 * 86_400;
/**
 * A fixed 30 days. Charts add it to the first day of a month to get the window they count, and
 * `linkedDocuments` uses the same length for the link of that month.
 */
const MONTH = 30 * 86_400;

/** Sections with all that lie below them. */
function branchesOf(sections: string[], { rubriques }: World): Set<string> {
  // A new set, so the caller's list stays as it is. The sections themselves belong to the result;
  // an empty list gives an empty set.
  const ids = new Set(sections);
  let size;
  // One pass is not enough, because a section may stand in the list before its parent. The passes
  // go on until one adds nothing, which also ends the loop if parents form a circle.
  do {
    size = ids.size;
    for (const { id, parentId } of rubriques) if (parentId && ids.has(parentId)) ids.add(id);
  } while (ids.size > size);
  return ids;
}

/** The documents that a page is about, the latest first: those of its sections, or those that name its entity. */
export function documentsOf({ themeId, parentId, rubriques }: Dashboard, world: World): Document[] {
  // Worked out once here and not in `isOn`, which runs for each document.
  const sections = branchesOf(rubriques, world);
  // The first criterion that the page has decides alone: its entity, then its sections, then its
  // theme. A page with none of them is about all documents.
  const isOn = ({ entityIds, rubriqueIds, themeId: theme }: Document) => {
    if (parentId) return entityIds.includes(parentId);
    if (sections.size > 0) return rubriqueIds.some((id) => sections.has(id));
    return !themeId || theme === themeId;
  };
  // Callers rely on this order when they cut off the first few. `toSorted` works on a copy.
  return world.documents.filter(isOn).toSorted((one, other) => other.date - one.date);
}

/** The first second after a day that is typed as "DD/MM/YYYY". */
const endOf = (day: string): Seconds => startOfDay(day) / 1000 + 86_400 || Infinity;

/** When a period begins: an age in days, or a date as "dd/mm/yyyy". 0 without one. */
function startOf(wanted: (name: string) => string, now: Seconds): Seconds {
  // An empty setting counts as 0 days, which means no age.
  const age = Number(wanted('age')) * 86_400;
  // A date wins over an age. An age of 7 gives `now` less 604,800 seconds; an age of 0 gives 0,
  // which lets every later date pass.
  return startOfDay(wanted('from')) / 1000 || (age && now - age);
}

/** The documents that pass a query and a period. */
export function narrowed<Row extends Pick<Document, 'date' | 'title'> & { summary?: string }>(
  documents: Row[],
  wanted: (name: string) => string,
  now: Seconds,
): Row[] {
  // The start belongs to the period and the end does not. As `endOf` gives the first second after
  // the last day, that day still counts in full.
  const from = startOf(wanted, now);
  const to = endOf(wanted('to'));
  // An empty query becomes one empty word, which any text contains, so nothing is filtered out.
  // The local name hides the imported `words` here.
  const words = foldText(wanted('query')).split(/\s+/);
  return documents.filter(({ date, title, summary = '' }) => {
    // Text and query are folded alike before they are compared. Each word of the query must occur
    // somewhere in title or summary, in any order and also inside a longer word: "car" finds
    // "cargo".
    const text = foldText(`${title} ${summary}`);
    return date >= from && date < to && words.every((word) => text.includes(word));
  });
}

/**
 * The world as far as a widget's settings let it see, which may end before today. The reader of a meta widget may ask for
 * more.
 */
export function seenBy({ type, settings }: Widget, world: World): World {
  if (type === Consts.WIDGET_TYPE_META) return world;
  // Infinity without an end, which leaves `now` as it is. Otherwise `now` becomes the last second
  // of the final day, so charts that count back from it end with the period: a `to` of 31/03/2024
  // makes March 2024 the last month shown.
  const end = endOf(asText(settings.to));
  return {
    ...world,
    documents: narrowed(world.documents, (name) => asText(settings[name]), world.now),
    now: Math.min(world.now, end - 1),
  };
}

interface LinksLook {
  hasSource?: boolean;
  hasDate?: boolean;
  /** What stands below a title. */
  textOf?(document: Document, index: number): Html | undefined;
}

/** Titles that lead to their documents in the portal. */
export function documentLinks(
  documents: Document[],
  { sources }: World,
  language: Language,
  { hasSource = true, hasDate = true, textOf }: LinksLook = {},
) {
  const line = (document: Document, index: number) => {
    const { id, title, date, sourceId } = document;
    // A detail that is switched off gives false and an unknown source gives undefined; `filter`
    // drops both, so no separator is left hanging.
    const details = [
      hasSource && sources.find((source) => source.id === sourceId)?.name,
      hasDate && dayOf(date, language),
    ].filter(Boolean);
    return html`<li>
      <a href="/m/#capitalized-documents/${id}">${title}</a>
      ${details.length > 0 && html`<small>${details.join(' · ')}</small>`}${textOf?.(document, index)}
    </li>`;
  };
  return html`<ul class="space-list">
    ${documents.map(line)}
  </ul>`;
}

/**
 * Uses the time zone of the machine, unlike `monthOf`.
 */
export const dayOf = (time: Seconds, language: Language) =>
  new Date(time * 1000).toLocaleDateString(localeOf(language), { dateStyle: 'short' });

/**
 * `monthsBefore` starts months at midnight UTC. In a zone west of it that moment is still in the
 * month before, so without `timeZone` May would be labelled April.
 */
export const monthOf = (time: Seconds, language: Language) =>
  new Date(time * 1000).toLocaleDateString(localeOf(language), {
    month: 'short',
    year: 'numeric',
    timeZone: 'UTC',
  });

/**
 * Counts each window from its first second up to, but not including, its end. The result has one
 * number for each time, 0 included.
 */
function countOver(documents: Document[], times: Seconds[], length: Seconds): number[] {
  return times.map((time) => documents.filter(({ date }) => date >= time && date < time + length).length);
}

/** The most frequent names, with how often each occurs. */
function ranking(names: string[], length: number): [string, number][] {
  // A map keeps the order in which names first occur and the sort is stable, so names with equal
  // counts stay in that order. ["a", "b", "b"] with length 1 gives [["b", 2]].
  const counts = new Map<string, number>();
  for (const name of names) counts.set(name, (counts.get(name) ?? 0) + 1);
  return [...counts].toSorted(([, one], [, other]) => other - one).slice(0, length);
}

/** Leads to the documents of a widget that several names have in common. */
const linkTo = (widget: Widget, ...names: (string | Seconds)[]) =>
  `mod=diff&action=detail_iframe&myqiv=${widget.id}_0${names
    .map((name, index) => `&ID${index}=${encodeURIComponent(name)}`)
    .join('')}`;

/**
 * The links are looked up by the index of the series, then by category. Each carries the series
 * name first and the category second.
 */
function graph(categories: (string | Seconds)[], series: Omit<Series, 'index'>[], widget: Widget) {
  const numbered = series.map((item, index) => ({ ...item, index }));
  return {
    data: { categories, series: numbered },
    clickLinks: Object.fromEntries(
      numbered.map((item) => [
        item.index,
        Object.fromEntries(categories.map((category) => [category, linkTo(widget, item.name, category)])),
      ]),
    ),
  };
}

/**
 * Shares are taken of all mentions, also those of names outside the first eight: 3 of 7 gives 429
 * / 10, so 42.9. The series bears the widget's name; `linkedDocuments` passes over a name that it
 * doesn't know, so the category alone then narrows the documents.
 */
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

/**
 * Receives the world after `seenBy`, so `world.now` may lie at the end of the widget's period. The
 * shape of the result depends on the kind of widget.
 */
type Content = (widget: Widget, dashboard: Dashboard, world: World, language: Language) => object;

/** A widget's chart begins with its period: before that it would tell of no documents. */
const within = ({ settings }: Widget, { now }: World, times: Seconds[], length: Seconds) =>
  times.filter((time) => time + length > startOf((name) => asText(settings[name]), now));

/**
 * Unix time began on a Thursday, so the first Monday came four days later. The remainder is the
 * time since the latest Monday, at midnight UTC: Wednesday 20 May 2026 leads to 18 May.
 */
const volume: Content = (widget, dashboard, world) => {
  const monday = world.now - ((world.now - 4 * 86_400) % WEEK);
  // Oldest first: index 0 lies 25 weeks back, and index 25 is the current week.
  const all = Array.from({ length: 26 }, (_, index) => monday - (25 - index) * WEEK);
  const weeks = within(widget, world, all, WEEK);
  const data = countOver(documentsOf(dashboard, world), weeks, WEEK);
  return graph(weeks, [{ name: dashboard.name, data }], widget);
};

/**
 * The classes follow the rank in a cycle of four: "up" for the first, none for the next two,
 * "down" for the fourth. The link holds just the hashtag, as there is no series.
 */
const tagCloud: Content = (widget, dashboard, world) => ({
  data: ranking(
    hashtagsIn(documentsOf(dashboard, world), world, false),
    Number(widget.settings.nbWords ?? 20),
  ).map(([concept, weight], index) => ({
    id: index + 1,
    prefix: '#',
    concept,
    weight,
    progrClass: ['up', '', '', 'down'][index % 4],
    link: linkTo(widget, concept),
  })),
});

/** The first days of the last months. */
function monthsBefore({ now }: World, count: number): Seconds[] {
  // `Date.UTC` accepts months below 0 and steps back a year: in May (4), eight months start at 4 -
  // 8 + 1 = -3, which is October of the year before. The last one is the current month.
  const today = new Date(now * 1000);
  const first = today.getUTCMonth() - count + 1;
  return Array.from({ length: count }, (_, index) => Date.UTC(today.getUTCFullYear(), first + index) / 1000);
}

/**
 * Follows the order of `wanted`, with 0 for a name that doesn't occur, so the counts fit the
 * categories of the chart.
 */
const countNames = (names: string[], wanted: string[]) =>
  wanted.map((name) => names.filter((other) => other === name).length);

const weightOf = (name: string, title: string, summary: string) =>
  title.includes(name) ? 85 : summary.includes(name) ? 50 : 20;

/** The companies that a page's documents name most, each with those that name it. */
function companyNews(dashboard: Dashboard, world: World, length: number) {
  // A document that names two companies appears under both. The `!` below holds because the ranked
  // names come from `world.companies` itself.
  const documents = documentsOf(dashboard, world);
  return ranking(companiesIn(documents, world), length).map(([name]) => {
    const { id } = world.companies.find((company) => company.name === name)!;
    return { name, documents: documents.filter(({ entityIds }) => entityIds.includes(id)) };
  });
}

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
    const months = within(widget, world, monthsBefore(world, 8), MONTH);
    const series = companyNews(dashboard, world, 3).map(({ name, documents }) => ({
      name,
      data: countOver(documents, months, MONTH),
    }));
    return graph(months, series, widget);
  },
  'nlyz.weight'(widget, dashboard, world) {
    const months = within(widget, world, monthsBefore(world, 10), MONTH);
    const series = companyNews(dashboard, world, 2).map(({ name, documents }) => ({
      name,
      data: countOver(documents, months, MONTH),
      // A document whose title names the company is about it; others only mention it.
      weights: months.map((month) => {
        // The same window as in `countOver`, so weight and count of a month speak of the same
        // documents. One weight of 85 and one of 50 average to 67.5, rounded to 68.
        const own = documents.filter(({ date }) => date >= month && date < month + MONTH);
        const total = own.reduce((sum, { title, summary }) => sum + weightOf(name, title, summary), 0);
        return own.length ? Math.round(total / own.length) : 0;
      }),
    }));
    return graph(months, series, widget);
  },
  'nlyz.profiles'(widget, dashboard, world) {
    // These kinds are the categories for both companies, so their counts can be compared position
    // by position.
    const kinds = ranking(hashtagsIn(documentsOf(dashboard, world), world, true), 6).map(([name]) => name);
    const series = companyNews(dashboard, world, 2).map(({ name, documents }) => ({
      name,
      data: countNames(hashtagsIn(documents, world, true), kinds),
    }));
    return graph(kinds, series, widget);
  },
  'nlyz.matrix'(widget, dashboard, world) {
    const subjects = ranking(hashtagsIn(documentsOf(dashboard, world), world, false), 8).map(
      ([name]) => name,
    );
    const series = companyNews(dashboard, world, 7).map(({ name, documents }, index) => ({
      name,
      key: `company${index}`,
      data: countNames(hashtagsIn(documents, world, false), subjects),
    }));
    // A matrix looks its links up by subject and then by company key, the reverse of what `graph`
    // builds; hence the override after the spread below. The names within a link keep their order,
    // company first.
    const links = subjects.map((subject): [string, object] => [
      subject,
      Object.fromEntries(series.map(({ key, name }) => [key, linkTo(widget, name, subject)])),
    ]);
    return { ...graph(subjects, series, widget), clickLinks: Object.fromEntries(links) };
  },
  'nlyz.places': (widget, dashboard, world, language) => ({
    data: world.places.flatMap(({ id, names, lat, lng }) => {
      // Hides the chart function `volume` within this callback. Places that no document names give
      // an empty list, which `flatMap` drops.
      const volume = documentsOf(dashboard, world).filter(({ entityIds }) => entityIds.includes(id)).length;
      // Takes the English name whatever the language of the page, because `linkedDocuments`
      // compares places by it.
      const target = `/mod.php?${linkTo(widget, names.en)}`;
      return volume ? { x: lng, y: lat, label: names[language], volume, target } : [];
    }),
  }),
  'nlyz.countries'(_widget, dashboard, world) {
    // Cited companies only decide which sectors count. The sums below then cover all companies of
    // those sectors, cited or not.
    const cited = new Set(documentsOf(dashboard, world).flatMap(({ entityIds }) => entityIds));
    const sectors = new Set(
      world.companies.filter(({ id }) => cited.has(id)).map(({ sectorId }) => sectorId),
    );
    const data: Record<string, Record<string, number>> = { sales: {}, employeesTotal: {}, number: {} };
    for (const { placeId, revenue, employees } of world.companies.filter(({ sectorId }) =>
      sectors.has(sectorId),
    )) {
      const { country } = world.places.find(({ id }) => id === placeId)!;
      // Revenue is kept in millions of euros: 250 becomes 250,000,000. The 1 makes `number` a
      // count of companies.
      const figures = { sales: revenue * 1_000_000, employeesTotal: employees, number: 1 };
      for (const [name, value] of Object.entries(figures))
        data[name]![country] = (data[name]![country] ?? 0) + value;
    }
    return { data };
  },
  'nlyz.companies': (widget, dashboard, world) =>
    rankingGraph(companiesIn(documentsOf(dashboard, world), world), widget),
  'nlyz.kinds': (widget, dashboard, world) =>
    rankingGraph(hashtagsIn(documentsOf(dashboard, world), world, true), widget),
  'diff.tags': tagCloud,
  'diff.press'(widget, dashboard, world, language) {
    // This local string hides the imported `html` tag.
    const html = String(documentLinks(documentsOf(dashboard, world).slice(0, 5), world, language));
    return { data: { name: widget.name, html, YUIParam: { myParams: widget.settings } } };
  },
  'diff.recent': ({ settings }, dashboard, world) => ({
    data: documentsOf(dashboard, world)
      .filter(({ status }) => status === 'publie')
      .slice(0, Number(settings.nbArtFull) + Number(settings.nbArtSum) + Number(settings.nbArtTitle))
      .map(({ id }) => id),
  }),
  'onto.contact'(_widget, { parentId }, world, language) {
    // The page's entity may be something other than a company; then the contact stays empty.
    const company = world.companies.find(({ id }) => id === parentId);
    return company ? contactOf(company, world, language) : {};
  },
  'onto.ont_inst': (_widget, { parentId }) => ({ relatedEntity: parentId }),
  'space.timeline'(_widget, dashboard, world, language) {
    // Events are kept to the reader's language and to documents with more than 60 reads. The
    // filter comes before the cut, so six remain if there are enough.
    const events = documentsOf(dashboard, world)
      .filter(({ lang, reads }) => lang === language && reads > 60)
      .slice(0, 6)
      .map(({ date, title }) => ({ date, message: title }));
    return { dateType: 'day', events };
  },
  'space.image'({ settings: { src } }, dashboard, world) {
    // Without a `src` the latest document with a picture is taken; with one, the document that the
    // address belongs to, so the caption fits the picture.
    const found = documentsOf(dashboard, world).find(
      ({ picture }) => picture && (!src || pictureAddress(picture) === src),
    );
    // The caption is a plain string of HTML and does not pass through the `html` tag, so the title
    // is escaped by hand.
    return found ? { src: pictureAddress(found.picture), comment: `<p>${escapeHtml(found.title)}</p>` } : {};
  },
  'space.myspreadsheet'(_widget, dashboard, world, language) {
    const head = words('Company|Quarter|Articles', 'Entreprise|Trimestre|Articles')[language].split('|');
    // Indexes 0, 3, 6 and 9 remain: four spans of three months, the last of which includes the
    // current month.
    const quarters = monthsBefore(world, 12).filter((_month, index) => index % 3 === 0);
    const rows = companyNews(dashboard, world, 4).flatMap(({ name, documents }) =>
      countOver(documents, quarters, 3 * MONTH).map((count, index) => {
        const date = new Date(quarters[index]! * 1000);
        return [name, `${date.getFullYear()}-${Math.floor(date.getMonth() / 3) + 1}`, count];
      }),
    );
    return {
      spreadsheetContent: JSON.stringify({
        sheets: [{ name: 'Sheet1', rows: [head, ...rows].map(sheetRow) }],
      }),
    };
  },
};

/**
 * The heading is row 0. This constant stands below `contents`, which works because it is read only
 * when a widget is computed, after the module has loaded.
 */
const sheetRow = (values: (string | number)[], index: number) => ({
  index,
  cells: values.map((value, column) => ({ index: column, value })),
});

export function contentOf(widget: Widget, dashboard: Dashboard, world: World, language: Language): object {
  // A classic widget asks for its content by itself.
  const otherwise = widget.settings.qivType
    ? { data: { name: widget.name, YUIParam: { myParams: widget.settings } } }
    : {};
  // Narrowing happens here, once for all kinds, so the functions in `contents` need not do it. An
  // identifier without a function gets the fallback.
  return contents[widget.identifier]?.(widget, dashboard, seenBy(widget, world), language) ?? otherwise;
}

/** A cell of a small table as it is read on the page: a number has a format such as "0.0%" or "#,##0 €". */
function textOf({ value, format = '' }: Cell = {}, language: Language) {
  if (typeof value !== 'number') return value;
  // The format is cut at its digits: "#,##0 €" leaves nothing before and " €" after, "0.0%" leaves
  // "%".
  const [before = '', after = ''] = format.split(/[#,.0]+/);
  // The percent style multiplies by 100 and adds the sign itself, so the sign is left out below.
  // The zeros after the point set the least number of decimals: 0.5 as "0.0%" has one, while
  // 0.12345 keeps all three.
  const number = value.toLocaleString(localeOf(language), {
    style: after === '%' ? 'percent' : 'decimal',
    useGrouping: format.includes('#'),
    minimumFractionDigits: /\.(0+)/.exec(format)?.[1]?.length ?? 0,
    maximumFractionDigits: 10,
  });
  return `${before}${number}${after === '%' ? '' : after}`;
}

function sheetOf(content: string, language: Language) {
  const { sheets } = JSON.parse(content) as Workbook;
  const lines = sheets?.[0]?.rows?.map(({ cells = [] }) => {
    const line: Cell[] = [];
    // Cells may be listed with gaps or out of order; their index decides the column.
    for (const cell of cells) line[cell.index ?? 0] = cell;
    // `Array.from` also visits the gaps, which `map` would skip, so an absent cell still gets its
    // `td` and later columns stay in place.
    return Array.from(line, (cell) => html`<td>${textOf(cell, language)}</td>`);
  });
  return html`<table border="1">
    ${lines?.map(
      (line) =>
        html`<tr>
          ${line}
        </tr>`,
    )}
  </table>`;
}

/** The documents and dates that a widget lists, or its small table, for a page of text. */
export function linesOf(widget: Widget, dashboard: Dashboard, world: World, language: Language) {
  const content = contentOf(widget, dashboard, world, language);
  const { data, events = [] } = content as {
    data?: unknown;
    events?: { date: Seconds; message: string }[];
  };
  // Settings are spread last, so a table stored in the widget wins over the computed one.
  const { spreadsheetContent } = { ...content, ...widget.settings } as { spreadsheetContent?: string };
  if (spreadsheetContent) return sheetOf(spreadsheetContent, language);
  // Functions, because `data` is a list of ids only for "diff.recent"; just the one for this
  // widget is run.
  const shown: Partial<Record<string, () => Document[]>> = {
    'diff.press': () =>
      documentsOf(dashboard, seenBy(widget, world)).slice(0, Number(widget.settings.nbDocuments ?? 5)),
    'diff.recent': () =>
      (data as string[]).flatMap((id) => world.documents.find((document) => document.id === id) ?? []),
  };
  const documents = shown[widget.identifier]?.() ?? [];
  const lines = [...documents.map(({ date, title }) => ({ date, message: title })), ...events];
  if (lines.length === 0) return html``;
  return html`<ul>
    ${lines.map(({ date, message }) => html`<li>${message} (${dayOf(date, language)})</li>`)}
  </ul>`;
}

/** The documents behind a link of a widget, which names a series and a category. */
export function linkedDocuments(
  widget: Widget,
  dashboard: Dashboard,
  world: World,
  names: string[],
): Document[] {
  // Must be the length that the chart counted with, or the list would not match the point that was
  // clicked.
  const length = widget.settings.timeUnit === 'week' ? WEEK : MONTH;
  // Each name narrows what the one before it left, so a series and a category together give the
  // documents of one point.
  return names.reduce(
    (documents, name) => {
      // Nine or more digits are taken as the start of a week or month, the form in which time
      // charts put it into their links.
      if (/^\d{9,}$/.test(name))
        return documents.filter(({ date }) => date >= Number(name) && date < Number(name) + length);
      const company = world.companies.find((candidate) => candidate.name === name);
      if (company) return documents.filter(({ entityIds }) => entityIds.includes(company.id));
      const hashtag = world.hashtags.find(({ value }) => value === name);
      if (hashtag) return documents.filter(({ hashtagIds }) => hashtagIds.includes(hashtag.id));
      const place = world.places.find(({ names: { en } }) => en === name);
      // A name that matches nothing leaves the documents as they are. Links depend on this, since
      // a series may bear the name of its widget or page.
      return place ? documents.filter(({ entityIds }) => entityIds.includes(place.id)) : documents;
    },
    documentsOf(dashboard, seenBy(widget, world)),
  );
}

/**
 * A company occurs once for each mention, which is what `ranking` counts. Ids of other entities
 * are dropped.
 */
const companiesIn = (documents: Document[], { companies }: World) => {
  const names = new Map(companies.map(({ id, name }) => [id, name]));
  return documents.flatMap(({ entityIds }) => entityIds.flatMap((id) => names.get(id) ?? []));
};

/** The hashtags of documents: those for the kind of news, or those for the subject. */
const hashtagsIn = (documents: Document[], { hashtags }: World, general: boolean) => {
  // Group "1" holds the hashtags for the kind of news. Those of the side not asked for are mapped
  // to null and dropped below, like unknown ids.
  const values = new Map(
    hashtags.map(({ id, value, group }) => [id, (group === '1') === general ? value : null]),
  );
  return documents.flatMap(({ hashtagIds }) => hashtagIds.flatMap((id) => values.get(id) ?? []));
};
