/* What is thought of the most cited companies, and the topics that the documents fall into. */
import type { OpinionPayload } from '@classic/space/kinds/lab/opinion-analyzer';
import type { Topic, TopicPayload } from '@classic/space/kinds/lab/topic-analyzer';
import { asCriterion } from '../../../analyses/criteria';
import { companions } from '../../../analyses/figures';
import { common, type Value } from '../../../analyses/study';
import { escapeHtml } from '../../../core/web';
import { chartXml } from '../graphics';
import { sizeOf, type Corpus } from './corpus';

/** The colour of each mood in a chart, and behind a keyword. */
const MOODS: Record<string, [bar: string, mark: string]> = {
  1: ['2E8B57', '#D3F0DD'],
  2: ['8A94A3', '#E7EAEF'],
  3: ['C8453B', '#FBDDDA'],
};

const MOST_SUBTOPICS = 4;
/**
 * Counted for each topic and again for each sub-topic, as `topicOf` makes both.
 */
const MOST_WORDS = 10;

function byMood(corpus: Corpus, values: Value[], hasLinks = true): string {
  // Sorted by id, so that the series keep their order and don't change places with the frequency
  // of the moods.
  const moods = corpus.values('mood').toSorted((one, other) => one.id.localeCompare(other.id));
  // A mood that isn't in `MOODS` gets no colour. Without links `onclick` stays undefined, and
  // `chartXml` then leaves the attribute out.
  const series = moods.map((mood) => ({
    name: mood.label,
    color: MOODS[mood.id]?.[0],
    values: values.map((value) => ({
      value: common(value, mood).length,
      onclick: hasLinks
        ? corpus.script({ action: 'detail', key: mood.id, name: value.criterion, value: value.id })
        : undefined,
    })),
  }));
  return chartXml({ categories: values.map(({ label }) => label), series });
}

export function opinions(corpus: Corpus): OpinionPayload {
  const { study, call } = corpus;
  // With a `key` the request comes from a point in a chart: the answer is the documents that share
  // the value and the mood, marked in the mood's colour.
  if (call.asked.has('key')) {
    const mood = study.value('mood', call.asked.text('key'));
    const value = study.value(asCriterion(call.asked.text('meta')), call.asked.text('value'));
    const data = corpus.listed(common(value, mood), [value.label]);
    return {
      myDetail: { title: escapeHtml(`${value.label} · ${mood.label}`), color: MOODS[mood.id]?.[1], data },
    };
  }
  // With no judged document both charts become false instead of being drawn with nothing but
  // zeros.
  const judged = study.documents.filter(({ mood }) => mood).length;
  const companies = corpus.concepts('Organization').slice(0, corpus.most);
  return {
    myOpinionData: { label: corpus.header([corpus.say('With an opinion', 'Avec une opinion'), judged]) },
    myChartParams: {
      label: corpus.say('The most cited companies', 'Les entreprises les plus citées'),
      multi: true,
      ratio: '0.75',
      stype: corpus.setting('stype') || 'Line',
      p_data: judged > 0 && byMood(corpus, companies),
      d_data: judged > 0 && byMood(corpus, corpus.periods()),
    },
  };
}

/** A topic is a section; its sub-topics are the companies that are most often named in it. */
export function topics(corpus: Corpus): TopicPayload {
  const { study } = corpus;
  // Organizations are missing on purpose from the keywords: they form the sub-topics below.
  const names = corpus.concepts('Person', 'Event', 'Product', 'Place');
  // Serves sections and companies alike, as both are values with documents.
  const topicOf = (value: Value): Topic => {
    // Mood 1 counts as positive, 3 as negative. The rest shows only in `size`: of 10 documents
    // with 4 positive and 3 negative, 3 appear in neither count.
    const having = (wanted: number) => value.documents.filter(({ mood }) => mood === wanted).length;
    const words = companions([value], names, MOST_WORDS);
    return {
      id: value.id,
      name: value.label,
      size: sizeOf(value),
      positive: having(1),
      negative: having(3),
      words: words.map((word) => ({ name: word.label, value: common(word, value).length })),
      data: corpus.listed(value.documents),
    };
  };
  const sections = corpus.values('rubrique').slice(0, corpus.most);
  const children = sections.map((section) => {
    const parts = companions([section], corpus.concepts('Organization'), MOST_SUBTOPICS);
    // The study is narrowed to the section and each company looked up in it again by id. The
    // values in `parts` come from the whole corpus and would count documents of other sections
    // too.
    const within = study.within([section]);
    return { ...topicOf(section), children: parts.map(({ id }) => topicOf(within.value('concept', id))) };
  });
  const periods = corpus.periods();
  // The chart over time takes five sections at most, while the one by mood shows all that were
  // chosen. The values follow the order of `periods`, which also gives the categories.
  const series = sections.slice(0, 5).map((section) => ({
    name: section.label,
    values: periods.map((period) => common(period, section).length),
  }));
  // The chart by mood is made without links here, because `topics` reads no `key` or `meta` and
  // has no detail to answer with.
  return {
    myTopicData: { label: corpus.header(), data: { topics: { children } } },
    myChartParams: {
      multi: true,
      ratio: '0.75',
      p_data: byMood(corpus, sections, false),
      d_data: chartXml({ categories: periods.map(({ label }) => label), series }),
    },
  };
}
