/* The data of an analysis's graphics. Every figure leads to the documents that it counted. */
import type { ConceptDifference, MoodData } from '@classic/widget/graphic/data';
import { CATEGORIES, categoryOf, isDate } from '../../analyses/criteria';
import { askedAnalysis } from '../../analyses/desk';
import {
  clustered,
  companions,
  coOccurrences,
  placesOf,
  progressionIn,
  project,
} from '../../analyses/figures';
import { linkTo } from '../../analyses/links';
import { Study, type Value } from '../../analyses/study';
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { labelled, words } from '../../core/words';
import type { Analysis } from '../../data/analyses';
import { chartXml, cloudData, colorMapData, type Figure, type Figures } from '../pieces/graphics';
import { js } from '../pieces/script';
import { countOf, openingInWidget } from '../pieces/workbench';
import { askedAxis, askedValues } from './values';

/**
 * Stands in when the request names no `nb`, and network() also passes it to companions() for the
 * concepts that it adds.
 */
export const USUAL_COUNT = 15;
/**
 * The cloud is cut by this number and doesn't look at `nb`.
 */
const MOST_WORDS = 40;
const MOST_NODES = 30;
/**
 * `as const` keeps the two names as literal types instead of plain strings, so that they can be
 * passed where an axis is wanted.
 */
const CONCEPTS = { name: 'concept', unit: 'month' } as const;

/**
 * A value's size is the number of its documents; bubbles, clouds, places and shares are measured
 * by it.
 */
const sizeOf = ({ documents }: Value) => documents.length;

/** The graphics that one request asks for. */
class Graphs {
  private readonly analysis: Analysis;
  private readonly study: Study;
  private readonly most: number;

  constructor(private readonly call: Call) {
    this.analysis = askedAnalysis(call);
    this.study = Study.of(this.analysis, call);
    // `??` falls back only on null or undefined, so an `nb` of 0 would be kept as 0.
    this.most = call.asked.number('nb') ?? USUAL_COUNT;
  }

  /** One criterion, or some of its values spread over another. */
  figures(): Figures {
    // With `norm_data` the figures are percentages with one decimal: 1 document of 3 gives
    // round(1000 / 3) / 10 = 33.3. The hint still tells the plain count. A whole of 0 is replaced
    // by 1, since 0 / 0 would give NaN. A figure of 0 gets no onclick, because there would be no
    // documents to open.
    const { call, study } = this;
    const isShare = call.asked.flag('norm_data');
    const settings = isShare ? { numberSuffix: '%' } : {};
    const figure = (count: number, whole: number, ...values: Value[]): Figure => ({
      value: isShare ? Math.round((1000 * count) / (whole || 1)) / 10 : count,
      hint: labelled(call, values.map(({ label }) => label).join(' × '), countOf(call, count)),
      onclick: count > 0 ? this.opening(...values) : undefined,
    });
    // Without a projection there is a single series, and a share is taken of the whole study's
    // documents.
    if (!call.asked.has('projection')) {
      const values = this.cut(this.picked());
      const counts = values.map((value) => figure(sizeOf(value), study.documents.length, value));
      return { categories: values.map(({ label }) => label), series: [{ values: counts }], settings };
    }
    // `ID` names the rows and `IDS` the columns. The study is narrowed to the rows' documents
    // before the columns are computed, so the ranking that cut() shortens is that of the rows and
    // not of the whole analysis. An empty `IDS` means every column.
    const rows = study.named(call.asked, 'ID');
    const wanted = new Set(call.asked.list('IDS'));
    const spread = study.within(rows).values(askedAxis(call, 'projection'));
    const columns = this.cut(spread.filter(({ id }) => wanted.size === 0 || wanted.has(id)));
    // project() answers with one list of counts per row, in the order of `columns`, so the indexes
    // lead back to the values. Neither list may be reordered in between. A share is taken of its
    // row: 10 documents in a row of 40 are 25%, whatever the size of the study.
    const series = project(rows, columns).map((counts, row) => ({
      name: rows[row]!.label,
      values: counts.map((count, column) => figure(count, sizeOf(rows[row]!), rows[row]!, columns[column]!)),
    }));
    return { categories: columns.map(({ label }) => label), series, settings };
  }

  moods(): MoodData {
    // The order of the three ids matters: the counts below are taken apart as positive, neutral,
    // negative, and the links as good, none, bad, in the same order. Changing one list alone would
    // attach the counts to the wrong mood.
    const rows = this.study.named(this.call.asked, 'ID');
    const moods = ['1', '2', '3'].map((id) => this.study.value('mood', id));
    const values = project(rows, moods).map(([positive = 0, neutral = 0, negative = 0], index) => {
      // opening() returns a piece of script, and these links are addresses, hence the
      // `javascript:` prefix. Both values go into the link, so that it leads to the documents
      // which the row and the mood share.
      const [good, none, bad] = moods.map((mood) => `javascript:${this.opening(rows[index]!, mood)}`);
      // A row that is itself a mood is labelled with its number of documents, and another row with
      // its own name.
      return {
        label:
          rows[index]!.criterion === 'mood' ? countOf(this.call, sizeOf(rows[index]!)) : rows[index]!.label,
        negative,
        neutral,
        positive,
        links: { negative: bad, neutral: none, positive: good },
      };
    });
    return { values };
  }

  cloud() {
    const { call, study } = this;
    // Prepared once for the study, then asked for each word.
    const progression = progressionIn(study);
    const isTrend = call.asked.text('mode') === 'trend';
    // The cut comes before the sorting by name. Sorted first, the cloud would keep the words that
    // open the alphabet instead of those that picked() puts first.
    const tags = this.picked()
      .slice(0, MOST_WORDS)
      .map((value) => {
        // By trend, the weight is the progression moved up by 100 and held at 0 or more: -30
        // weighs 70, 50 weighs 150, and -120 weighs 0. `progr` and `isnew` are added in that mode
        // alone, the latter as the text '1' or '0'.
        const { progr, isNew } = progression(value);
        return {
          concept: value.label,
          weight: isTrend ? Math.max(0, progr + 100) : sizeOf(value),
          title: countOf(call, sizeOf(value)),
          tLink: `mod.php?${linkTo(this.analysis, value)}`,
          ...(isTrend && { progr, isnew: String(Number(isNew)) }),
        };
      })
      .toSorted((one, other) => one.concept.localeCompare(other.concept));
    // A cloud that has a tab of its own stays in sight beside its documents.
    const jsfunc =
      call.asked.has('mode') || call.asked.flag('in_widget')
        ? 'nlyzShowDocListInPopup'
        : 'nlyzShowDocListInTab';
    // No words means no cloud data, as graphData() does with empty charts.
    return tags.length > 0 ? cloudData(tags, { jsfunc }) : undefined;
  }

  places() {
    // `ID` changes its role here. Without a projection it picks the places themselves; with one it
    // names the values whose documents are mapped, and `IDS` picks the places. An empty list of
    // places lets them all through.
    const { asked } = this.call;
    const isProjected = asked.has('projection');
    const study = isProjected ? this.study.within(this.study.named(asked, 'ID')) : this.study;
    // The projected values are united into one, which is added to the link of every place. Without
    // it, a place would open documents that its volume doesn't count.
    const [ids, rows] = [
      asked.list(isProjected ? 'IDS' : 'ID'),
      isProjected ? [this.study.unite(this.study.named(asked, 'ID'))] : [],
    ];
    return placesOf(study)
      .filter(({ value }) => ids.length === 0 || ids.includes(value.id))
      .map(({ value, lat, lng }) => ({
        x: lng,
        y: lat,
        label: value.label,
        volume: sizeOf(value),
        target: `mod.php?${linkTo(this.analysis, value, ...rows)}`,
      }));
  }

  /** How much each concept is spoken of, and with how many others. */
  cartography(): Figures {
    // Companions are counted among all concepts, not just among the bubbles shown, and Infinity
    // keeps that count from being cut. A cluster's id joins those of its members with `~`, so for
    // `a~b` neither `a` nor `b` counts as a companion of its own cluster.
    const all = this.study.values(CONCEPTS);
    const values = this.concepts(this.most);
    const bubble = (value: Value): Figure => ({
      name: value.label,
      x: sizeOf(value),
      value: companions([value], all, Infinity).filter(({ id }) => !value.id.split('~').includes(id)).length,
      z: sizeOf(value),
      hint: labelled(this.call, value.label, countOf(this.call, sizeOf(value))),
      onclick: this.opening(value),
    });
    // One series per kind of concept, in the order in which the kinds first appear, since a Set
    // keeps the order of insertion. Concepts and clusters are grouped by the translated name of
    // their kind.
    const series = [...new Set(values.map((value) => this.kindOf(value)))].map((name) => ({
      name,
      values: values.filter((value) => this.kindOf(value) === name).map(bubble),
    }));
    const yTitle = this.call.say(words('Concepts that come with it', 'Concepts qui l’accompagnent'));
    return { xTitle: 'Documents', yTitle, categories: [], series };
  }

  network(): ConceptDifference {
    // A fixed limit applies here instead of `nb`: the figure has to stay legible as a net of
    // nodes.
    const chosen = this.concepts(MOST_NODES);
    // One alone would be a point without ties.
    const more =
      this.call.asked.flag('expand') || chosen.length === 1
        ? companions(chosen, askedValues(this.study, CONCEPTS), USUAL_COUNT)
        : [];
    const values = [...chosen, ...more];
    // The ties are computed over the chosen concepts and their companions together, so companions
    // can be tied to one another too.
    const ties = coOccurrences(values);
    // Each keeps its strongest ties: all of them would hide the picture.
    const kept = new Set(
      values.flatMap((value) =>
        ties.filter(({ one, other }) => one === value || other === value).slice(0, 3),
      ),
    );
    return {
      visType: 'force',
      addNodes: values.map((value) => ({
        id: value.id,
        Nom: value.label,
        Categorie: this.kindOf(value),
        NbDocument: sizeOf(value),
      })),
      addEdges: [...kept].map(({ one, other, count }) => ({
        source: one.id,
        target: other.id,
        weight: count,
      })),
    };
  }

  /** The values of the criterion; of a widget, those that were picked for it. */
  private picked(): Value[] {
    // Outside a widget `ID` isn't looked at, and an empty list lets every value through. The
    // filter keeps the order of askedValues(), on which the cuts of cut() and cloud() depend.
    const { call, study } = this;
    const ids = call.asked.flag('in_widget') ? call.asked.list('ID') : [];
    return askedValues(study, askedAxis(call, 'crit')).filter(
      ({ id }) => ids.length === 0 || ids.includes(id),
    );
  }

  /** Those that are named, or else all, with the analyst's clusters. */
  private concepts(most: number): Value[] {
    const { call, study } = this;
    const ids = new Set(call.asked.list('ID'));
    // The named concepts are chosen before the clusters are made, and the limit comes last, so
    // that a cluster takes one place whatever the number of its members.
    const values = askedValues(study, CONCEPTS).filter(({ id }) => ids.size === 0 || ids.has(id));
    return clustered(study, values, call.asked.texts('clusters')[0] ?? '').slice(0, most);
  }

  private kindOf({ id }: Value): string {
    // The test for `~` comes first, because a cluster's id is made of several and has no single
    // category.
    return this.call.say(
      id.includes('~') ? words('Clusters', 'Clusters') : CATEGORIES[categoryOf(id, this.study)]!,
    );
  }

  /** The first of a ranking, and on request the rest as one. Dates are all kept. */
  private cut(values: Value[]): Value[] {
    // An empty list leaves by the first test, before `values[0]` is read. With 20 values and a
    // limit of 15, the answer is the first 15, plus one that unites the other 5 if `usingothers`
    // is set. A series of dates is left whole, as a shortened one would lose a stretch of time.
    if (values.length <= this.most || isDate(values[0]!.criterion)) return values;
    const others = this.call.asked.flag('usingothers')
      ? [this.study.unite(values.slice(this.most), this.call.say(words('Others', 'Autres')))]
      : [];
    return [...values.slice(0, this.most), ...others];
  }

  private opening(...values: Value[]): string {
    // The template writes the link into the script as a literal. Within a widget another call is
    // made, since the page around it isn't the analysis's own.
    const link = linkTo(this.analysis, ...values);
    return this.call.asked.flag('in_widget') ? openingInWidget(link) : js`nlyzAddTab(${link})`;
  }
}

function graphData(call: Call): unknown {
  const graphs = new Graphs(call);
  // The first four types have data of a shape of their own and return at once. The others go
  // through Figures, and an unknown type ends as an ordinary chart.
  const type = call.asked.text('graphType');
  if (type === 'Gis') return graphs.places();
  if (type === 'cloud') return graphs.cloud();
  if (type === 'flare') return graphs.network();
  if (type === 'mood') return graphs.moods();
  const figures = type === 'carto' ? graphs.cartography() : graphs.figures();
  // `every` is also true of an empty list, so a figure without series counts as empty too.
  if (figures.series.every(({ values }) => values.length === 0)) return undefined;
  return type === 'colormap' ? colorMapData(figures) : chartXml(figures);
}

export default {
  graphdata: (call) => ({ YUIParam: { graphData: graphData(call) } }),
} satisfies ClassicModule;
