/* What the lab widgets get: their first content, and all that they ask for afterwards. */
import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { asText } from '../../core/form';
import { html } from '../../core/html';
import { notFound } from '../../core/refusal';
import { words } from '../../core/words';
import { narrowed } from '../../data/widget-contents';
import type { Widget } from '../../data/widgets';
import { groupOf, nameOf, openPosts } from './consultation';
import { chartXml, graphic } from './graphics';
import { buzz } from './lab/buzz';
import { Corpus } from './lab/corpus';
import { opinions, topics } from './lab/opinion';
import { postAnalysis, postsOnMap } from './lab/posts';
import { sources } from './lab/sources';

/**
 * Maps a widget's `qivType` to the function that builds its answer. An analysis made with
 * `computed` gathers a new `Corpus` on each run, hands it to a function from the `lab` folder and
 * returns the result as `YUIParam`, while `MyKmStat` returns ready markup. `widgetData` looks only
 * in `ANALYSES`, so `MyKmStat` is reached through `labBoxes` alone. The one state kept between
 * requests is the time until which a widget answers that it is still reading.
 */
type Box = (call: Call, widget: Widget) => ClassicAnswer;

/** Long enough to be seen, in milliseconds. */
const COMPUTATION = 1500;

/** When the computation of a widget ends. */
const computations = new WeakMap<Widget, number>();

/** A new setting, or a refresh, has it computed again. */
const computed =
  (analyse: (corpus: Corpus) => object, only?: 'tweet'): Box =>
  (call, widget) => {
    // With either flag the end moves to 1.5 s from now. A request 1 s later still gets only the
    // status, one after 2 s gets the analysis.
    if (call.asked.flag('save') || call.asked.flag('overridecache'))
      computations.set(widget, Date.now() + COMPUTATION);
    // Details and tooltips carry `key` or `meta` and are answered at once, even while the widget
    // is busy. A widget without an entry counts as finished long ago.
    const isExploring = call.asked.has('key') || call.asked.has('meta');
    if (!isExploring && (computations.get(widget) ?? 0) > Date.now())
      return { YUIParam: { myStatus: call.say(words('Reading the documents…', 'Lecture des documents…')) } };
    return { YUIParam: analyse(new Corpus(call, widget, only)) };
  };

const ANALYSES: Record<string, Box> = {
  MyOpinionAnalyzer: computed(opinions),
  MyTopicAnalyzer: computed(topics),
  MySourceIdentifier: computed(sources),
  MyBuzzTracker: computed(buzz),
  MyCustomTwitterAnalyzerWidget: computed(postAnalysis, 'tweet'),
  // Not wrapped in `computed`, so a search on the map never waits.
  MyGeoTwitterWidget: (call, widget) => ({ YUIParam: postsOnMap(new Corpus(call, widget, 'tweet')) }),
};

const MyKmStat: Box = (call, widget) => {
  const shared = openPosts(call).filter(({ type }) => type === 'kmdocument');
  const dated = shared.map((post) => ({ ...post, date: post.time }));
  const counts = new Map<string, number>();
  const posts = narrowed(dated, (name) => asText(widget.settings[name]), call.world.now);
  for (const post of posts) {
    const name = widget.settings.by === 'user' ? nameOf(call, post.user) : groupOf(call, post).name;
    counts.set(name, (counts.get(name) ?? 0) + 1);
  }
  const bars = [...counts].toSorted(([, one], [, other]) => other - one);
  const data = chartXml({
    categories: bars.map(([name]) => name),
    series: [{ values: bars.map(([, count]) => count) }],
  });
  // 28 pixels for each bar, and two bars' height besides: 3 bars make 140px.
  const size = { width: '100%', height: `${(bars.length + 2) * 28}px` };
  return {
    html: html`<p>
        ${call.say(words('Experiences shared:', 'Expériences partagées :'))} <b>${posts.length}</b>
      </p>
      ${posts.length > 0 && html`<div>${graphic(`chart_${widget.id}`, 'HBar', { data, ...size })}</div>`}`,
  };
};

export const labBoxes: Record<string, Box> = { ...ANALYSES, MyKmStat };

/** The answer to "getWidgetData". */
export function widgetData(call: Call): ClassicAnswer {
  const widget = call.find('widgets', call.asked.text('boxId'));
  // A widget of type `MyKmStat` ends in `notFound` here, as it has no entry in `ANALYSES`.
  const answer = ANALYSES[asText(widget.settings.qivType)]?.(call, widget);
  if (!answer) throw notFound();
  return answer;
}
