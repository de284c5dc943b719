/*
 * Draws the page about hashtags, companies and persons, where each card shows the same document
 * counts in another form. A function for each of the larger graphics turns the counts into the
 * data that its client class reads, often by taking the top hashtags or entities within a sector
 * or a week. The page builds one Counts, hands it to these functions and wraps each result in a
 * script that creates the graphic. Scripts reach a graphic through a global named after its
 * element, so names in the cards and in the scripts must agree.
 */
import type {
  CloudData,
  ConceptDifference,
  NetworkData,
  ScatterPoint,
  TemporalCloudData,
  TimelineData,
  TreeMapNode,
} from '@classic/widget/graphic/data';
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html, type HtmlValue } from '../../core/html';
import { labelled, words, type Words } from '../../core/words';
import { Counts, WEEK, WEEKS, type Filter } from '../pieces/document-counts';
import { options } from '../pieces/form';
import { colorMapData, graphicCard, levelAmong } from '../pieces/graphics';
import { header } from '../pieces/page';
import { js, noteChoices } from '../pieces/script';
import { statsMenu, SUBJECTS } from './activity';
import { worldToday } from '../../domain/world-today';

const COLOR = '#0b5d6e';
const DOCUMENTS = words('Documents', 'Documents');

/**
 * The optional filter narrows the ranking, for instance to one sector or to one sector in one
 * week.
 */
const hashtagsOf = (call: Call, counts: Counts, most: number, within?: Filter) =>
  counts.top('hashtag', call.table('hashtags').all(), most, within);

/**
 * Returns a sorted copy, so the clouds read alphabetically while the ranked list keeps its order.
 */
const byName = <Tag extends { concept: string }>(tags: Tag[]) =>
  tags.toSorted((one, other) => one.concept.localeCompare(other.concept));

/**
 * Each hashtag carries a level by documents and another by reads, so that the cloud can hold both
 * modes at once. The level shown first is the one by documents, in line with the mode returned.
 */
function cloud(call: Call, counts: Counts): CloudData {
  const tags = hashtagsOf(call, counts, 30).map((tag) => ({
    ...tag,
    reads: tag.documents.reduce((sum, { reads }) => sum + reads, 0),
  }));
  // Each measure has its own scale, because the levels are relative to the other hashtags and
  // reads can run far higher than documents.
  const [byDocuments, byReads] = [
    levelAmong(tags.map(({ documents }) => documents.length)),
    levelAmong(tags.map(({ reads }) => reads)),
  ];
  const tagCData = tags.map(({ id, value, documents, reads, filter, onclick }) => {
    // Week '0' counts as now and week '1' as the one before.
    const [now = 0, before = 0] = ['0', '1'].map((week) => counts.of({ ...filter, week }).length);
    const levelByMode = { documents: byDocuments(documents.length), reads: byReads(reads) };
    // From 4 documents to 6 the progress is 50. With none before, the division is by 1, so 3
    // documents now give 300, and isnew becomes '1'; it is a string, not a boolean.
    const change = {
      isnew: String(Number(now > 0 && before === 0)),
      progr: Math.round((100 * (now - before)) / (before || 1)),
    };
    const title = labelled(call, call.say(DOCUMENTS), documents.length);
    return {
      id: `tag_${id}`,
      prefix: '#',
      concept: value,
      level: levelByMode.documents,
      levelByMode,
      title,
      onclick,
      ...change,
    };
  });
  return { mode: 'documents', tagCData: byName(tagCData) };
}

/**
 * The same hashtags appear in each week, chosen once over all the documents, so that only their
 * levels change from one week to the next.
 */
function cloudByWeek(call: Call, counts: Counts): TemporalCloudData {
  const tags = hashtagsOf(call, counts, 18);
  const days = counts.weeks().map(({ name, filter }) => {
    // The cube widens the gaps between small counts: 0, 1, 2 and 3 documents give levels 1, 2, 9
    // and 28. A hashtag absent from a week stays in the cloud at level 1.
    const tagCData = tags.map(({ id, value }) => ({
      id: `week_tag_${id}`,
      concept: value,
      level: 1 + counts.of({ ...filter, hashtag: id }).length ** 3,
    }));
    return [name, { tagCData: byName(tagCData) }] as const;
  });
  // The clouds are keyed by week name, and assocDayToIndex lists those names in order, which lets
  // a position in the list of weeks lead to its cloud.
  return { ...Object.fromEntries(days), assocDayToIndex: days.map(([name]) => name) };
}

/** Companies and persons, linked where documents name both. */
function network(call: Call, counts: Counts): NetworkData {
  const { companies, persons, sectors } = worldToday(call);
  const cited = [...counts.top('entity', companies, 20), ...counts.top('entity', persons, 12)];
  // A node's id is its position in cited, not the entity's own id; the links below use the same
  // positions, so cited must not be reordered between the two.
  const nodes = cited.map(({ name, sectorId, documents, onclick }, id) => {
    // Needs at least one document: the minimum of nothing is Infinity, and toISOString would throw
    // on it. Timestamps are in seconds, hence the factor of 1000.
    const firstDate = new Date(1000 * Math.min(...documents.map(({ timestamp }) => timestamp)))
      .toISOString()
      .slice(0, 10);
    return { id, name, group: sectorId ?? '', value: documents.length, firstDate, link: onclick };
  });
  // Asking for target > source keeps each pair once and never links a node to itself: nodes 2 and
  // 5 give one link, from 2 to 5. The id compared here is the entity's, as the documents hold it.
  const links = cited.flatMap(({ documents }, source) =>
    cited.flatMap(({ id }, target) =>
      target > source && documents.some(({ entities }) => entities.includes(id)) ? [{ source, target }] : [],
    ),
  );
  return { nodes, links, groups: sectors.map(({ id, name }) => ({ id, name: call.say(name) })) };
}

/**
 * Builds a tree of three levels: all documents, five sectors at most, then up to four hashtags for
 * each. A sector's node uses its name as id, so the edges must name it the same way.
 */
function concepts(call: Call, counts: Counts): ConceptDifference {
  const sectors = counts
    .sectors()
    .slice(0, 5)
    .map((sector) => ({ ...sector, tags: hashtagsOf(call, counts, 4, sector.filter) }));
  const [sectorKind, tagKind] = [call.say(words('Sector', 'Secteur')), 'Hashtag'];
  return {
    addNodes: [
      { id: 'all', Nom: call.say(DOCUMENTS), NbDocument: counts.of({}).length },
      ...sectors.flatMap(({ name, filter, tags }) => [
        { id: name, Nom: name, Categorie: sectorKind, NbDocument: counts.of(filter).length },
        ...tags.map(({ id, value, documents }) => ({
          id,
          Nom: `#${value}`,
          Categorie: tagKind,
          NbDocument: documents.length,
        })),
      ]),
    ],
    addEdges: sectors.flatMap(({ name, tags }) => [
      { source: 'all', target: name },
      ...tags.map(({ id }) => ({ source: name, target: id })),
    ]),
  };
}

const treeMap = (call: Call, counts: Counts): TreeMapNode => ({
  children: counts.sectors().map(({ name, filter }, id) => {
    const size = counts.of(filter).length;
    const tags = hashtagsOf(call, counts, 5, filter);
    // The size of a box is a count, but the value of a word is a share of it: 5 documents out of
    // 20 give 0.25.
    return {
      id,
      name,
      size,
      words: tags.map(({ value, documents }) => ({ name: value, value: documents.length / size })),
    };
  }),
});

/** The most cited company of each week, in three sectors. */
function scatter(call: Call, counts: Counts): ScatterPoint[] {
  const { companies } = worldToday(call);
  // s is the sector's position among the first three, and the page cuts the legend in the same
  // way, so the two slices must stay equal. A week without a cited company adds no point.
  return counts
    .sectors()
    .slice(0, 3)
    .flatMap((sector, s) =>
      counts.weeks().flatMap(({ start, filter }) =>
        counts
          .top('entity', companies, 1, { ...sector.filter, ...filter })
          .map(({ name, documents, onclick }) => ({
            name,
            s,
            x: start,
            y: documents.reduce((sum, { reads }) => sum + reads, 0),
            z: documents.length,
            l: onclick,
            t: js`scatter_graphic.updateTooltip(${labelled(call, call.say(DOCUMENTS), documents.length)})`,
          })),
      ),
    );
}

/** The hashtag of each week; the last one is expected to go on. */
function timeline(call: Call, counts: Counts): TimelineData {
  const sectors = counts.sectors().slice(0, 6);
  // The lane is the sector's position, which the lanes returned below use as their id. Asking for
  // one hashtag gives at most one item for each sector and week.
  const items = sectors.flatMap((sector, lane) =>
    counts.weeks().flatMap(({ start, filter }, week) =>
      hashtagsOf(call, counts, 1, { ...sector.filter, ...filter }).map(({ value, documents }) => {
        const times = documents.map(({ timestamp }) => timestamp);
        // An item ends a seventh of WEEK after its latest document, but not beyond its week: a
        // latest document at 0.5 of the week ends it near 0.64, one at 0.95 ends it at 1. The last
        // week instead runs to 1.4, past its own end.
        const end =
          week === WEEKS - 1 ? start + WEEK * 1.4 : Math.min(start + WEEK, Math.max(...times) + WEEK / 7);
        // Start and end leave in milliseconds, while the comparison with the world's clock is made
        // in seconds, before the conversion.
        return {
          id: `${lane}_${week}`,
          lane,
          desc: `#${value}`,
          start: Math.min(...times) * 1000,
          end: end * 1000,
          class: end > call.world.now ? ('future' as const) : ('past' as const),
        };
      }),
    ),
  );
  return { lanes: sectors.map(({ name }, id) => ({ id, label: name })), items };
}

export default {
  page(call) {
    const counts = new Counts(call);
    /** The graphic becomes a global named after its element, for the page's other scripts. */
    const card = (
      name: string,
      title: Words,
      Class: string,
      cfg: object,
      isWide = false,
      tools?: HtmlValue,
    ) => {
      // The week list and the tooltips of the scatter call weeks_graphic and scatter_graphic by
      // name, so renaming either card breaks those calls.
      const id = `${name}_graphic`;
      return graphicCard(
        call,
        id,
        call.say(title),
        js`window[${id}] = new window[${Class}](${{ anchor: `#${id}`, graphId: id, ...cfg }})`,
        { isWide, tools },
      );
    };
    const [weeks, sectors] = [counts.weeks(), counts.sectors()];
    // Without a choice the last week is shown, and a number beyond the last is brought back to it.
    // The same position selects the option in the list and the cloud drawn first.
    const week = Math.min(call.asked.number('week') ?? WEEKS - 1, WEEKS - 1);
    const note = noteChoices({ mod: 'stats', section: 'subjects' }, '{ week: this.selectedIndex }');
    // selectedIndex is used as the position of the week, so the options must stay in the order of
    // weeks.
    const chooseWeek = html`<select
      class="form-control"
      aria-label="${call.say(words('Week', 'Semaine'))}"
      onchange="weeks_graphic.showDay(this.selectedIndex); ${note}"
    >
      ${options(Object.fromEntries(weeks.map(({ name }) => [name, name])), weeks[week]!.name)}
    </select>`;
    const tags = hashtagsOf(call, counts, 45);
    const level = levelAmong(tags.map(({ documents }) => documents.length));
    // The level is turned into a larger number for this cloud: a level of 4 gives 14 + 12 = 26.
    const turned = tags.map(({ value, documents, onclick }) => ({
      concept: value,
      level: 14 + 3 * level(documents.length),
      onclick,
    }));
    // Serves the pie with sectors and the line with weeks, as both have a name and a filter.
    const slices = (values: typeof sectors) =>
      values.map(({ name, filter }) => ({ name, value: counts.of(filter).length }));
    // Shared by two cards: the color map takes it as it is, and the matrix replaces the columns
    // with dates, which sort by name in the order of time. Both lists come from weeks, so each
    // date falls on its own column.
    const crossed = colorMapData(counts.crossed(sectors, weeks));
    // The matrix orders its columns by their names.
    const days = weeks.map(({ start }) => new Date(start * 1000).toISOString().slice(0, 10));
    const documents = call.say(DOCUMENTS);
    const readings = call.say(words('Readings', 'Lectures'));
    return {
      jsFiles: ['qivGraphic', 'qivVectorGraphics', 'qivTimeline', 'qivSpaceStatic'].map(
        (unit) => `scripts/${unit}.js`,
      ),
      left: statsMenu(call),
      right: html`${header(call.say(SUBJECTS))}
        <div class="classic-cards">
          ${card('network', words('Who is named with whom', 'Qui est cité avec qui'), 'ForceGraphSvg', { data: network(call, counts), width: 1400, height: 460, color: COLOR, directed: false, slider: true, props: { value: documents } }, true)}
          ${card('cloud', words('Hashtags', 'Hashtags'), 'TagCloud', { data: cloud(call, counts) }, true)}
          ${card('weeks', words('Hashtags by week', 'Hashtags par semaine'), 'TagCloudTemporal', { data: cloudByWeek(call, counts), temp: week }, false, chooseWeek)}
          ${card('words', words('Hashtags at a glance', 'Les hashtags d’un coup d’œil'), 'TagCloud_D3', { data: turned })}
          ${card('boxes', words('The hashtags of each sector', 'Les hashtags de chaque secteur'), 'TreeMap', { data: treeMap(call, counts), width: 1400, height: 380 }, true)}
          ${card('pie', words('Shares of the sectors', 'Parts des secteurs'), 'ChartSvg', { data: slices(sectors), width: 420, height: 380 })}
          ${card('line', words('Documents by week', 'Documents par semaine'), 'ChartSvg', { type: 'Line', data: slices(weeks), width: 700, height: 380, metadata: { ytitle: documents } })}
          ${card('colors', words('Sectors by week', 'Secteurs par semaine'), 'ColorMap', { data: crossed }, true)}
          ${card('matrix', words('The same, to be sorted', 'Les mêmes, à trier'), 'Matrix_D3', { data: { ...crossed, cols: days }, order: 'count' }, true)}
          ${card('scatter', words('Companies in the news', 'Entreprises dans l’actualité'), 'ScatterChartSvg', { data: scatter(call, counts), legend: sectors.slice(0, 3).map(({ name }) => name), label: call.say(words('The most cited of each week', 'La plus citée de chaque semaine')), temporel: true, ytitle: readings, width: 1400 }, true)}
          ${card('timeline', words('The hashtag of the week', 'Le hashtag de la semaine'), 'Timeline_D3', { data: timeline(call, counts), color: COLOR, width: 1400, height: 420 }, true)}
          ${card('concepts', words('Sectors and their hashtags', 'Les secteurs et leurs hashtags'), 'Flare', { data: concepts(call, counts) }, true)}
        </div>`,
    };
  },
} satisfies ClassicModule;
