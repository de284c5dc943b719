/*
 * Draws the charts page of the statistics and answers the requests its charts make afterwards. A
 * Counts built from the call groups the documents by week, sector or language; small functions
 * turn those groups into figures, which are then written as JSON or XML into a card's script. Most
 * cards carry their data in the page, while the sector and language charts fetch theirs from the
 * actions below. Another action lists the documents that the call asks for, newest first.
 */
import type { MoodData } from '@classic/widget/graphic/data';
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { dayOf } from '../../data/widget-contents';
import { Counts } from '../pieces/document-counts';
import { options } from '../pieces/form';
import {
  chartJson,
  chartXml,
  graphicCard,
  graphicScript,
  PLAIN_CHARTS,
  refreshedGraphic,
  type Figures,
} from '../pieces/graphics';
import { label } from '../pieces/labels';
import { button, header } from '../pieces/page';
import { documentLink } from '../pieces/rankings';
import { js, noteChoices } from '../pieces/script';
import { table } from '../pieces/table';
import { CHARTS, statsMenu } from './activity';

/**
 * Goes into the configuration of the charts on this page and of the refreshed language chart, so
 * that a chart drawn later keeps the same size.
 */
const SIZE = { width: '100%', height: '300px' };
const MOST_LISTED = 50;
const DOCUMENTS = words('Documents', 'Documents');

/** Those that show the languages apart come last. */
const TYPES = {
  ...PLAIN_CHARTS,
  radar: words('Radar, by language', 'Radar, par langue'),
  MSBar2D: words('Bars, by language', 'Barres, par langue'),
  MSColumn3D: words('Columns, by language', 'Colonnes, par langue'),
  StackedBar2D: words('Stacked bars', 'Barres empilées'),
  StackedColumn3D: words('Stacked columns', 'Colonnes empilées'),
  MSLine: words('Lines, by language', 'Courbes, par langue'),
  MScatter: words('Dots, by language', 'Points, par langue'),
};
/**
 * The first six keys of TYPES are taken as the types that show one series, so the order matters: a
 * type inserted among them pushes another one out, and sector_chart would then split that one by
 * language.
 */
const SINGLE = Object.keys(TYPES).slice(0, 6);

const readsOf = (documents: { reads: number }[]) => documents.reduce((sum, { reads }) => sum + reads, 0);

/**
 * Running totals replace the weekly values of each language, while the categories and the names
 * come from the crossed counts. Names and totals are matched by index, so both must follow the
 * order of counts.languages().
 */
function totals(call: Call, counts: Counts): Figures {
  const { categories, series } = counts.crossed(counts.weeks(), counts.languages());
  // The assignment inside the map returns the new sum, so weeks must come in order: weekly counts
  // of 3, 5 and 2 become 3, 8 and 10. The sum starts again at 0 for each language.
  const running = counts.languages().map(({ filter }) => {
    let sum = 0;
    return counts.weeks().map((week) => (sum += counts.of({ ...week.filter, ...filter }).length));
  });
  // The goal is the final total of all languages, rounded up to a hundred: 180 and 50 make 230,
  // which gives 300, while exactly 300 stays 300. At least one week is needed, since the last
  // value is read without a check.
  const goal = Math.ceil(running.reduce((sum, values) => sum + values.at(-1)!, 0) / 100) * 100;
  return {
    categories,
    series: series.map(({ name }, index) => ({ name, values: running[index]! })),
    yTitle: call.say(DOCUMENTS),
    trendLines: [{ value: goal, label: call.say(words('Goal', 'Objectif')), color: 'b3271e' }],
    settings: { labelStep: 2, rotateLabels: 0 },
  };
}

/**
 * Puts the number of documents and the sum of their reads side by side for the same values, which
 * are the weeks unless others are given. The readings are appended after the documents, and page
 * relies on that position to draw them differently.
 */
function withReadings(
  call: Call,
  counts: Counts,
  values = counts.weeks().map(({ name, filter }) => ({ name, filter })),
): Figures {
  const { categories, series } = counts.crossed(values, [{ name: call.say(DOCUMENTS), filter: {} }]);
  const readings = {
    name: call.say(words('Readings', 'Lectures')),
    values: values.map(({ filter }) => readsOf(counts.of(filter))),
  };
  return { categories, series: [...series, readings] };
}

/**
 * Each sector gets three figures, one for each mood, and each figure's click handler becomes a
 * javascript: link for its part of the chart.
 */
function moods(counts: Counts): MoodData {
  return {
    values: counts.sectors().map(({ name, filter }) => {
      // The order of the codes decides the names: '1' is read as positive, '2' as neutral and '3'
      // as negative.
      const [positive, neutral, negative] = ['1', '2', '3'].map((mood) => counts.figure({ ...filter, mood }));
      const links = {
        negative: `javascript:${negative!.onclick}`,
        neutral: `javascript:${neutral!.onclick}`,
        positive: `javascript:${positive!.onclick}`,
      };
      return {
        label: name,
        negative: negative!.value,
        neutral: neutral!.value,
        positive: positive!.value,
        links,
      };
    }),
  };
}

/**
 * Places each sector as a bubble: its documents across, the average reads of a document upwards,
 * and its total reads as the size.
 */
function attention(call: Call, counts: Counts): Figures {
  const bubbles = counts.sectors().map(({ name, filter }) => {
    const { value: x, onclick } = counts.figure(filter);
    const z = readsOf(counts.of(filter));
    // With 4 documents and 90 reads the value is 22.5, rounded to 23. A sector without documents
    // divides by 1 instead of 0 and gets 0.
    return { name, onclick, x, z, value: Math.round(z / (x || 1)) };
  });
  const yTitle = call.say(words('Readings of a document', 'Lectures d’un document'));
  return { xTitle: call.say(DOCUMENTS), yTitle, categories: [], series: [{ values: bubbles }] };
}

/** The chart of the sectors asks for its data, so that it can be of any type, printed and exported. */
function sectorsCard(call: Call) {
  const title = call.say(words('Documents by sector', 'Documents par secteur'));
  const chosen = call.asked.text('graphType');
  // A type that TYPES does not hold falls back to HBar, which is then both drawn first and
  // selected in the list.
  const type = chosen in TYPES ? chosen : 'HBar';
  // "Back" and a reload come back to the chosen type.
  const draw = js`window.drawSectors = (graphType) => {
    const url = 'mod=stats&action=sector_chart&graphType=' + graphType;
    window.sectorChart = createQivGraphic(graphType, { anchor: '#sector_chart', graphId: 'sector_chart', url, ...${SIZE} });
  };
  drawSectors(${type});`;
  const types = call.sayAll(TYPES);
  // The list and the buttons work through the globals that the script sets: drawSectors replaces
  // sectorChart at each choice, so printing and exporting act on the chart drawn last.
  const tools = html`<select
      class="form-control"
      aria-label="${call.say(words('Kind of chart', 'Type de graphique'))}"
      onchange="drawSectors(this.value); ${noteChoices({ mod: 'stats', section: 'charts' }, '{ graphType: this.value }')}"
    >
      ${options(types, type)}
    </select>
    ${button({ label: call.say(words('Print', 'Imprimer')), icon: 'print', look: 'icon', onclick: 'sectorChart.renderInAHiddenFrame()' })}
    ${button({ label: call.say(words('Export to Word', 'Exporter vers Word')), icon: 'file-word', look: 'icon', onclick: 'sectorChart.exportOffice()' })}`;
  return graphicCard(call, 'sector_chart', title, draw, { tools, isWide: true });
}

export default {
  page(call) {
    // One Counts serves all the cards that carry their data in the page.
    const counts = new Counts(call);
    // The card's id is also the chart's anchor and graphId, so the three cannot drift apart. cfg
    // is spread last and can override the size.
    const card = (id: string, title: string, type: string, cfg: object) =>
      graphicCard(call, id, title, graphicScript(type, { anchor: `#${id}`, graphId: id, ...SIZE, ...cfg }));
    const say = (en: string, fr: string) => call.say(words(en, fr));
    const weekly = withReadings(call, counts);
    // Changes the readings series in place, so it has to run before chartXml writes weekly into
    // the card. The readings then become a line with an axis of their own beside the columns.
    Object.assign(weekly.series[1]!, { as: 'Line', onSecondAxis: true });
    return {
      jsFiles: ['scripts/qivGraphic.js', 'scripts/qivSpaceStatic.js'],
      left: statsMenu(call),
      right: html`${header(call.say(CHARTS))}
        <div class="classic-cards">
          ${sectorsCard(call)}
          ${card('total_chart', say('Running total', 'Total cumulé'), 'StackedArea2D', { jsonData: chartJson(totals(call, counts)) })}
          ${card('week_chart', say('Documents and readings by week', 'Documents et lectures par semaine'), 'StackedColumn2DLineDY', { data: chartXml(weekly) })}
          ${card('log_chart', say('Documents and readings by sector', 'Documents et lectures par secteur'), 'LogMSColumn2D', { data: chartXml(withReadings(call, counts, counts.sectors())) })}
          ${card('mood_chart', say('Opinion by sector', 'Opinion par secteur'), 'fusionchart', { graphType: 'mood', data: moods(counts) })}
          ${card('attention_chart', say('How much each sector is read', 'Combien chaque secteur est lu'), 'Bubble', { data: chartXml(attention(call, counts)) })}
          ${card('language_chart', say('Languages by week', 'Langues par semaine'), 'Line', { url: 'mod=stats&action=language_chart', in_progress: 1, progress: 60 })}
        </div>`,
    };
  },

  // Answers the url built by drawSectors. For a single-series type no series are passed to
  // crossed; for the others the languages are, so the same sectors come back split by language.
  sector_chart(call) {
    const counts = new Counts(call);
    const series = SINGLE.includes(call.asked.text('graphType')) ? undefined : counts.languages();
    return { YUIParam: { graphData: chartXml(counts.crossed(counts.sectors(), series)) } };
  },

  /** It stands for what takes a platform some seconds: the page shows it in progress, and it is ready when asked again. */
  language_chart(call) {
    // The language card names this action in its url, so the two must be renamed together.
    const counts = new Counts(call);
    const data = chartXml(counts.crossed(counts.weeks(), counts.languages()));
    return refreshedGraphic(call, 'Line', { ...SIZE, data, ms: 1, smoothen: 1 });
  },

  counted_documents(call) {
    // The title counts all the documents found, while the table stops at MOST_LISTED: with 120
    // documents it says 120 and lists the 50 newest. The sort therefore has to come before the
    // cut.
    const documents = new Counts(call).asked().toSorted((one, other) => other.timestamp - one.timestamp);
    const title = `${call.say(DOCUMENTS)} (${documents.length})`;
    return {
      YUIParam: { title, width: 720 },
      html: table(documents.slice(0, MOST_LISTED), [
        {
          title: call.say(words('The latest', 'Les plus récents')),
          cell: (document) => documentLink(document, label(call, 'stats_module_name')),
        },
        {
          title: call.say(words('Date', 'Date')),
          cell: ({ timestamp }) => dayOf(timestamp, call.language),
          atEnd: true,
        },
      ]),
    };
  },
} satisfies ClassicModule;
