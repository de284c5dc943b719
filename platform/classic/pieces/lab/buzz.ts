/* The concepts that are spoken of more than before. */
import type { AlignedWord } from '@classic/space/kinds/lab/buzz-alignment';
import type { ScatterData } from '@classic/space/kinds/lab/buzz-scatter';
import type { BuzzPayload } from '@classic/space/kinds/lab/buzz-tracker';
import type { LabAction } from '@classic/widget/lab/protocol';
import { asCriterion } from '../../../analyses/criteria';
import { companions, progressionIn } from '../../../analyses/figures';
import { startOf } from '../../../analyses/periods';
import { common, type Value } from '../../../analyses/study';
import { escapeHtml } from '../../../core/web';
import type { CapturedDocument } from '../../../data/captured';
import { chartXml, levelAmong } from '../graphics';
import { sizeOf, type Corpus } from './corpus';

/**
 * Shows which concepts gain ground in a corpus, and leads from there to the documents. `buzz`
 * chooses by the request: without `key` it gives the cloud of rising concepts, with `meta=align`
 * the words around one concept, with another `meta` the documents behind a point, and with keys
 * alone a comparison over periods and sources. The figures are counts of documents that values
 * share, found with `common`. `chart` and `scatter` write scripts into their points that ask for
 * those documents.
 */
const MOST_SOURCES = 6;
/**
 * It limits the strands in the scatter of an alignment too, since each word of the third column
 * becomes one.
 */
const WORDS_IN_COLUMN = 6;

/** Some documents of a buzz: a series of a scatter. */
interface Strand {
  name: string;
  /**
   * After `withPhrase` it holds fewer documents but keeps its id, so links still name the whole
   * concept.
   */
  buzz: Value;
  /**
   * Passed on in the links, so that `documentsBehind` can narrow the concept in the same way.
   */
  phrase?: string;
}

function cloud(corpus: Corpus): BuzzPayload {
  const progression = progressionIn(corpus.study);
  // A concept needs two documents and a positive progression. The cut comes after the filter, so
  // concepts that don't qualify take no place from others.
  const buzzes = corpus
    .values('concept')
    .filter((value) => sizeOf(value) > 1 && progression(value).progr > 0)
    .slice(0, corpus.most);
  // `levelAmong` gives 0 to 8, which is halved and raised by one to 1 to 5. The largest gets 1 + 4
  // = 5; if all sizes are equal, each gets level 4 and so 3.
  const level = levelAmong(buzzes.map(sizeOf));
  const data = buzzes.map((buzz) => ({
    id: buzz.id,
    concept: buzz.label,
    title: `${sizeOf(buzz)} documents (+${progression(buzz).progr}%)`,
    level: 1 + Math.round(level(sizeOf(buzz)) / 2),
  }));
  return {
    myCloudData: { label: corpus.header(), data },
    myChartParams: { useD3: Boolean(corpus.widget.settings.useD3), prefs: { baseFontSize: 11 } },
  };
}

/**
 * One series for each concept, one point for each value. The values may be periods or sources, as
 * the link takes its criterion from the value itself.
 */
function chart(corpus: Corpus, buzzes: Value[], values: Value[]): string {
  const series = buzzes.map((buzz) => ({
    name: buzz.label,
    values: values.map((value) => ({
      value: common(value, buzz).length,
      onclick: corpus.script({ action: 'detail', bid: buzz.id, name: value.criterion, value: value.id }),
    })),
  }));
  return chartXml({ categories: values.map(({ label }) => label), series });
}

/** A point for each source that has written in a period, as high as its documents were read. */
function scatter(corpus: Corpus, strands: Strand[]): ScatterData {
  const datumOf = ({ buzz, phrase }: Strand, period: Value) => {
    const datum: Required<ScatterData['data'][string]['data'][string]> = { points: {}, link: {} };
    for (const source of corpus.values('source')) {
      const documents = common(source, period, buzz);
      // A source that wrote nothing in the period gets neither a point nor a link.
      if (documents.length === 0) continue;
      const asked: LabAction = { bid: buzz.id, name: 'source', value: source.id, date: period.id, phrase };
      // Across stands the number of documents, upwards their reads: two documents read 100 and 50
      // times give [2, 150].
      datum.points[source.label] = [documents.length, documents.reduce((sum, { reads }) => sum + reads, 0)];
      datum.link[source.label] = [
        corpus.script({ action: 'detail', ...asked }),
        corpus.script({ action: 'tooltip', ...asked }),
      ];
    }
    return datum;
  };
  const series = strands.map((strand) => {
    const periods = corpus.periods().filter((period) => common(strand.buzz, period).length > 0);
    return [
      strand.name,
      { data: Object.fromEntries(periods.map((period) => [startOf(period.id), datumOf(strand, period)])) },
    ];
  });
  // The names of the strands are keys here, so they must differ: of two alike only the last would
  // remain.
  return { data: Object.fromEntries(series), ytitle: corpus.say('Reads', 'Lectures') };
}

/** The word before a name, the name, and the three words after it. */
function wordsAround({ title, summary }: CapturedDocument, name: string): (string | undefined)[] {
  // The title is preferred to the summary. The name must occur exactly as written, capitals
  // included; if it is in neither, the result is an empty list.
  const text = [title, summary].find((one) => one.includes(name)) ?? '';
  // Only the text up to a second occurrence of the name counts. "Hier Airbus livre dix avions
  // neufs" gives Hier, Airbus, livre, dix, avions.
  const [before = [], after = []] = text.split(name).map((piece) => piece.match(/[\p{L}\d€'’-]+/gu) ?? []);
  // When nothing precedes the name, the first place holds undefined instead of being left out, so
  // the word after the name is at index 2 in every case.
  return text ? [before.at(-1), name, ...after.slice(0, 3)] : [];
}

/** A phrase is known by the word after the name. */
const withPhrase = (buzz: Value, phrase: string): Value => ({
  ...buzz,
  documents: buzz.documents.filter((document) => wordsAround(document, buzz.label)[2] === phrase),
});

function alignment(corpus: Corpus, buzz: Value): BuzzPayload {
  const phrases = buzz.documents.map((document) => wordsAround(document, buzz.label));
  // One column for each place in the phrase. Places without a word are skipped, so the counts of a
  // column may add up to less than the number of documents.
  const columns = [0, 1, 2, 3, 4].map((place): AlignedWord[] => {
    const counts = new Map<string, number>();
    for (const word of phrases.flatMap((phrase) => phrase[place] ?? []))
      counts.set(word, (counts.get(word) ?? 0) + 1);
    return [...counts].toSorted(([, one], [, other]) => other - one).slice(0, WORDS_IN_COLUMN);
  });
  // Column 2 holds the words right after the name. Each becomes a strand with just the documents
  // in which that word follows.
  const strands = columns[2]!.map(([phrase]) => ({
    name: `${buzz.label} ${phrase}…`,
    buzz: withPhrase(buzz, phrase),
    phrase,
  }));
  // Empty columns are dropped only here, after the strands were taken by index. If no word follows
  // the name in any document, there are no strands and `f_data` is false.
  return {
    myDetail: { title: escapeHtml(buzz.label), align: columns.filter((column) => column.length > 0) },
    myChartParams: {
      type: 'Bar',
      multi: true,
      ratio: '0.5',
      d_data: chart(corpus, [buzz], corpus.periods()),
      f_data: strands.length > 0 && scatter(corpus, strands),
      prefs: { height: 300 },
    },
  };
}

function documentsBehind(corpus: Corpus, whole: Value): BuzzPayload {
  const {
    study,
    call: { asked },
  } = corpus;
  const phrase = asked.text('phrase');
  const values = [
    phrase ? withPhrase(whole, phrase) : whole,
    study.value(asCriterion(asked.text('meta')), asked.text('value')),
    ...asked.list('date').map((id) => study.value('date_article', id)),
  ] as const;
  // A document must belong to the concept, to the value that was pointed at and to the date, if
  // one was sent.
  const documents = common(...values);
  const found = { data: corpus.listed(documents, [whole.label]), profile: corpus.profileOf(documents) };
  if (asked.flag('tooltip')) return { myTooltip: { ...found, ...(phrase && { phrase }) } };
  const title = escapeHtml(values.map(({ label }) => label).join(' · '));
  // `profileOf` finds a profile only when all the documents are posts of one account, so `source`
  // is set in that case alone.
  return { myDetail: { ...found, title, source: found.profile && 'twitter' } };
}

export function buzz(corpus: Corpus): BuzzPayload {
  const { asked } = corpus.call;
  const buzzes = asked.list('key').map((id) => corpus.study.value('concept', id));
  if (!buzzes[0]) return cloud(corpus);
  // Must come before the test for any `meta`, which would take "align" for a criterion.
  if (asked.text('meta') === 'align') return alignment(corpus, buzzes[0]);
  if (asked.has('meta')) return documentsBehind(corpus, buzzes[0]);
  // A source may have the id of a concept.
  const sources = companions(
    buzzes.map((one) => ({ ...one, id: '' })),
    corpus.values('source'),
    MOST_SOURCES,
  );
  return {
    myChartParams: {
      label: escapeHtml(buzzes.map(({ label }) => label).join(', ')),
      multi: true,
      d_data: chart(corpus, buzzes, corpus.periods()),
      s_data: chart(corpus, buzzes, sources),
      f_data: scatter(
        corpus,
        buzzes.map((one) => ({ name: one.label, buzz: one })),
      ),
    },
  };
}
