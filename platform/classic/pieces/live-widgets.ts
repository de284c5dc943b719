/* The panes of the widget that shows the documents of some sections, or those that were kept of one source. */
import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { startOfDay } from '../../core/dates';
import { foldText } from '../../core/fold-text';
import { asText } from '../../core/form';
import { html, type Html } from '../../core/html';
import { words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { servers, sourceTypes } from '../../data/sources';
import { dayOf } from '../../data/widget-contents';
import { isIn } from '../../rules/conditions';
import { options } from './form';
import { chartJson, cloudData, graphic, levelAmong } from './graphics';
import { label } from './labels';
import { iconButton, writeRange } from './page';
import { js } from './script';

const DAY = 86_400;
const BARS = 12;
const WORDS = 18;
/** As many as an address can name. */
const MOST_EXPORTED = 500;

/**
 * The keys are taken apart again in `documents`, by the prefix `title` and the suffix `asc`, so a
 * new key must follow the same pattern.
 */
const SORTS = {
  'date_article desc': words('Newest first', 'Plus récents d’abord'),
  'date_article asc': words('Oldest first', 'Plus anciens d’abord'),
  'title asc': words('By title', 'Par titre'),
};

/** The section 0 stands for all of them. */
export const isFiledIn = (call: Call, document: CapturedDocument, sections: string[], orBelow: boolean) =>
  sections.includes('0') ||
  (orBelow ? isIn(document, sections, call) : document.rubriques.some((id) => sections.includes(id)));

/**
 * An id that the table does not know adds nothing, so the result can be shorter than `hashtags`.
 */
const tagsOf = ({ table }: Call, { hashtags }: CapturedDocument) =>
  hashtags.flatMap((id) => table('hashtags').get(id)?.value ?? []);

/** A period is "age,from,to". */
export function inPeriod({ world }: Call, period: string) {
  // Missing parts count as empty: "7" alone means the last seven days with no end.
  const [age, first = '', last = ''] = period.split(',');
  // A date may be a number of seconds or the text of a day, whose milliseconds are divided to
  // match `timestamp`.
  const moment = (date: string) => Number(date) || startOfDay(date) / 1000;
  // A first day, if there is one, wins over the age. With neither, the period starts at 0.
  const from = moment(first) || (Number(age) && world.now - Number(age) * DAY);
  // The last day belongs to the period, so the end lies one day after its start and is itself
  // excluded: 864000 gives 950400. For an empty date, `moment` has to yield NaN to reach Infinity;
  // a 0 would end the period at 86400.
  const to = moment(last) + DAY || Infinity;
  return ({ timestamp }: CapturedDocument) => timestamp >= from && timestamp < to;
}

/** Lists and analyses have their own names for the same five fields. */
function found(
  call: Call,
  ...names: [sections: string, below: string, status: string, period: string, query: string]
) {
  const { asked, body } = call;
  // The order of the names is what gives them their meaning here, so both callers must pass them
  // in the order of the tuple.
  const [sections, below, status = '', period = '', query = ''] = names.map((name) => `_CF_${name}`);
  const isInPeriod = inPeriod(call, asText(body[period]));
  // A source given in the request replaces the choice of sections altogether; period, status and
  // query still apply.
  const source = asked.text('_CF_select_source');
  // An empty query matches every document, since each text includes the empty one. Query and
  // document are both folded before they are compared.
  const text = foldText(asText(body[query]).trim());
  // Without a status all documents but those in the trash are found. The trash shows only when it
  // is asked for by name.
  const wanted = asked.text(status) || 'all';
  const [chosen, orBelow] = [asked.list(sections!), asked.flag(below!)];
  return call
    .table('capitalized-documents')
    .filter(
      (document) =>
        (wanted === 'all' ? document.status !== 'trash' : document.status === wanted) &&
        isInPeriod(document) &&
        (source ? document.source === source : isFiledIn(call, document, chosen, orBelow)) &&
        foldText([document.title, ...tagsOf(call, document).map((tag) => `#${tag}`)].join(' ')).includes(
          text,
        ),
    );
}

const analysed = (call: Call) => found(call, 'rubs', 'sub_rubs', 'statut', 'dt_rg', 'req');

/** The script that finds a pane's widget. */
export const widgetOf = ({ asked }: Call) =>
  js`Qiv.getWidgetManager().getWidgetWithId(${asked.text('parent_id')}, 'space')`;

/** The script by which a pane asks something of its widget; `change` is a script too. */
export const tell = (call: Call, change: string) => `${widgetOf(call)}.updateConfig(${change})`;

/**
 * Stands in for a whole pane. Callers return it early, before code that needs at least one
 * document.
 */
export const nothing = (call: Call) => ({
  html: html`<p class="classic-card__empty">
    ${call.say(words('No document matches.', 'Aucun document ne correspond.'))}
  </p>`,
});

function documentBlock(call: Call, { id, title, source, timestamp, rubriques }: CapturedDocument): Html {
  const section = (key: string, index: number) =>
    html`${index > 0 && ', '}<a
        class="section_link"
        href="#"
        title="${label(call, 'my_see_documents_from_same_section')}"
        onclick="${js`myspaceClicked(${`mod=diff&id_rubrique=${key}`}); return false`}"
        >${call.table('rubriques').get(key)?.name}</a
      >`;
  const open = js`return openQivArticleInWindow(this.href, ${id})`;
  return html`<div class="document_block">
    <div class="doc_as_summary" id="doc_as_summary_${id}">
      <div class="document_title">
        <a href="/m/#capitalized-documents/${id}" onclick="${open}">${title}</a>
      </div>
      <div class="document_info">
        ${[call.table('sources').get(source)?.name, dayOf(timestamp, call.language)].filter(Boolean).join(' · ')}
      </div>
      ${call.asked.flag('_CF_display_classification') && html`<div class="sections">${rubriques.map(section)}</div>`}
    </div>
  </div>`;
}

/** The page of a list that the request asks for, and the ways to the others. */
export function pageOfList<Item>(call: Call, all: Item[]) {
  // The list must not be empty: with no items and a limit of 10, the last page would start at -10.
  // `documents` answers with `nothing` before it gets here.
  const { asked } = call;
  const limit = asked.number('_CF_display_limit') || 10;
  // An offset past the end falls back to the start of the last page. With 25 items, a limit of 10
  // and an offset of 40, it becomes 20.
  const offset = Math.min(asked.number('_CF_offset') ?? 0, Math.floor((all.length - 1) / limit) * limit);
  const shown = all.slice(offset, offset + limit);
  const end = offset + shown.length;
  // The buttons send only the word for the direction to the widget, not an offset; the offsets
  // travel separately in `offsets`.
  const turn = (icon: string, page: string, key: string, isPossible: boolean) =>
    iconButton(icon, label(call, key), { onclick: tell(call, js`${{ page }}`), disabled: !isPossible });
  // With 25 items, a limit of 10 and an offset of 10, the previous offset is [0] and the next
  // [20]. Where there is no such page the value is false instead of a list.
  return {
    shown,
    offsets: {
      previous_offset: offset > 0 && [Math.max(0, offset - limit)],
      next_offset: end < all.length && [end],
    },
    range: html`<span class="my_srcread_rescount"
      >${writeRange(call, offset, shown.length, all.length)}</span
    >`,
    pager: html`<div class="space-pager print-hide">
      ${turn('icon-chevron-left', '_previous_', 'conso_list_previous', offset > 0)}${turn('icon-chevron-right', '_next_', 'conso_list_next', end < all.length)}
    </div>`,
  };
}

function documents(call: Call): ClassicAnswer {
  const { asked } = call;
  const sort = asked.text('_CF_default_sort');
  // Sorting comes before paging, so that the pages follow one another in the chosen order. Without
  // a sort in the request the newest come first, as anything that does not end in `asc` turns the
  // dates round.
  const all = found(call, 'rubrique', 'subsections', 'status', 'age', 'query').toSorted((one, other) =>
    sort.startsWith('title')
      ? one.title.localeCompare(other.title)
      : (one.timestamp - other.timestamp) * (sort.endsWith('asc') ? 1 : -1),
  );
  if (all.length === 0) return nothing(call);
  const { shown, offsets, range, pager } = pageOfList(call, all);
  const sorts = call.sayAll(SORTS);
  // The ids are taken from the whole sorted list, not from the page shown, up to the limit.
  return {
    YUIParam: {
      listDocID: all.slice(0, MOST_EXPORTED).map(({ id }) => id),
      ...offsets,
    },
    html: html`<div class="section-documents__head">
        ${range}
        <select
          class="form-control"
          aria-label="${call.say(words('Order', 'Ordre'))}"
          onchange="${tell(call, '{ sort: this.value }')}"
        >
          ${options(sorts, sort)}
        </select>
      </div>
      <div class="search_res_list">${shown.map((document) => documentBlock(call, document))}</div>
      ${pager}`,
  };
}

function concepts(call: Call): ClassicAnswer {
  const counts = new Map<string, number>();
  for (const tag of analysed(call).flatMap((document) => tagsOf(call, document)))
    counts.set(tag, (counts.get(tag) ?? 0) + 1);
  // The most frequent are picked first and only then put in alphabetical order below. Of equally
  // frequent ones, those met first stay in.
  const main = [...counts].toSorted(([, one], [, other]) => other - one).slice(0, WORDS);
  if (main.length === 0) return nothing(call);
  // The largest letters are too large for half a box.
  const level = levelAmong(main.map(([, weight]) => weight));
  // A click searches for the tag with its `#`. `found` writes the same sign before each tag, and
  // as it looks for a part of the text, longer tags with the same beginning match too.
  const tags = main
    .toSorted(([one], [other]) => one.localeCompare(other))
    .map(([concept, weight]) => ({
      concept,
      weight,
      level: Math.round(level(weight) / 2),
      onclick: tell(call, js`${{ query: `#${concept}` }}`),
    }));
  return { html: graphic(`concepts_${call.asked.text('parent_id')}`, 'TagCloud', { data: cloudData(tags) }) };
}

/** The volume over time. */
export function volumeOf(call: Call, counted: CapturedDocument[]): ClassicAnswer {
  // An empty list has to leave here, since the smallest and largest of no times are infinite.
  const times = counted.map(({ timestamp }) => timestamp);
  if (times.length === 0) return nothing(call);
  // Rounded down to a multiple of a day, so that the bars begin where UTC days do: 1000000 becomes
  // 950400.
  const first = Math.min(...times) - (Math.min(...times) % DAY);
  // The step is a whole number of days, just large enough for 12 bars. The added second keeps the
  // latest document inside the last bar. A span of 30 days gives 2.5, so steps of 3 days and 10
  // bars; a single document gives one bar of one day.
  const step = Math.ceil((Math.max(...times) + 1 - first) / BARS / DAY) * DAY;
  const starts = Array.from(
    { length: Math.floor((Math.max(...times) - first) / step) + 1 },
    (_, index) => first + index * step,
  );
  // Each bar includes its start and excludes its end, so no document is counted twice. The range
  // for the click names the start of the bar's last day, because `inPeriod` adds a day to it.
  const values = starts.map((start) => ({
    value: times.filter((time) => time >= start && time < start + step).length,
    onclick: tell(call, js`${{ date_range: `,${start},${start + step - DAY}` }}`),
  }));
  const categories = starts.map((start) => dayOf(start, call.language));
  const id = `${call.asked.text('prefixAnchor')}_${call.asked.text('parent_id')}`;
  return {
    html: graphic(id, 'Bar', { jsonData: chartJson({ categories, series: [{ values }] }), height: 220 }),
  };
}

/** By date, by the server that collected the documents, or by the type of their source. */
function chart(call: Call): ClassicAnswer {
  const { asked } = call;
  const [criterion, counted] = [asked.text('_CF_n_crit'), analysed(call)];
  // An empty selection goes the same way, where `volumeOf` turns it into `nothing`.
  if (criterion === 'date_article' || counted.length === 0) return volumeOf(call, counted);
  const counts = new Map<string, number>();
  for (const document of counted) {
    // A document whose source, server or type is not found gets no name and is left out of the
    // count.
    const source = call.table('sources').get(document.source);
    const type = source && sourceTypes[source.mode];
    const name =
      criterion === 'qiv:server'
        ? servers.find(({ id }) => id === source?.serverId)?.name
        : type && call.say(type.label);
    if (name) counts.set(name, (counts.get(name) ?? 0) + 1);
  }
  // Names and counts come from the same map, so both lists are in the same order and belong
  // together by position.
  const jsonData = chartJson({ categories: [...counts.keys()], series: [{ values: [...counts.values()] }] });
  const id = `${asked.text('prefixAnchor')}_${asked.text('parent_id')}`;
  return { html: graphic(id, asked.text('_CF_n_graph'), { jsonData, height: 220 }) };
}

/** By module and identifier. */
export const liveWidgets: Partial<Record<string, (call: Call) => ClassicAnswer>> = {
  'diff.mydiffsrc': documents,
  'nlyz.myconcepts': concepts,
  'nlyz.mygraph_3': chart,
};
