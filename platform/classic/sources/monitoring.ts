/*
 * Works out the figures of the monitoring from the watched sources: rows by source or domain,
 * details of scripts, a summary with rankings, a diagnostic table for admins and two graphs.
 * `askedServer` or `askedSource` picks what a request is about, and the script details filter the
 * sources themselves. Days are plain numbers that end with `yesterdayOf`, and `total` adds up a
 * figure over a range of them. Nothing is changed here.
 */
import type { ScriptRow, SummaryData } from '@classic/mod/sources/monitoring/protocol';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { notFound } from '../../core/refusal';
import { words } from '../../core/words';
import { Dice } from '../../data/dice';
import {
  between,
  dateOfDay,
  domainsOf,
  firstOfMonth,
  partOf,
  shownDay,
  sum,
  total,
  watchedSources,
  type WatchedSource,
} from '../../data/source-work';
import { serverOf } from '../../data/sources';
import { chartXml, type Figures } from '../pieces/graphics';
import { label } from '../pieces/labels';
import {
  askedServer,
  indexationOf,
  indexationRow,
  isScript,
  modeName,
  yesterdayOf,
} from '../pieces/monitoring';
import { header } from '../pieces/page';
import { status, table } from '../pieces/table';

/**
 * The memory in the summary is an estimate, the number of documents times this: 1,000 documents
 * give 14,000,000.
 */
const BYTES_OF_A_DOCUMENT = 14_000;

/**
 * The field is a parameter because the table sends the id as `currentSource` and the graphs as
 * `sourceID`. An unknown id ends the request, so callers always get a source.
 */
function askedSource(call: Call, field: string): WatchedSource {
  const source = watchedSources(call.data).find(({ id }) => id === call.asked.text(field));
  if (!source) throw notFound();
  return source;
}

function domainRows(call: Call, source: WatchedSource) {
  const { indx, fail, work, src_mode } = indexationRow(call, source);
  // The figures of the source are shared out by the place of a domain in the list, so that order
  // has to be the same wherever `partOf` is used. `key` is the domain, while `sourceid` still
  // leads back to the source.
  return domainsOf(source).map((domain, index, { length }) => ({
    src_name: domain,
    key: domain,
    sourceid: source.id,
    src_mode,
    indx: partOf(indx, index, length),
    fail: partOf(fail, index, length),
    work: partOf(work, index, length),
  }));
}

/** A graph of a source, or of one of its domains. A window that asks for it is led to a page that draws it. */
function sourceGraph(
  call: Call,
  graphType: string,
  draw: (source: WatchedSource, part: (whole: number) => number) => Figures,
): ClassicAnswer {
  const source = askedSource(call, 'sourceID');
  const [domains, domain] = [domainsOf(source), call.asked.text('ndd')];
  // Without a domain the figures stay whole. With one, `draw` gets its share by the same index and
  // length as in `domainRows`, so graph and table agree.
  const part = (whole: number) => (domain ? partOf(whole, domains.indexOf(domain), domains.length) : whole);
  // The path is replaced and the query kept: `/ajax.php?a=1` becomes
  // `/graphic.php?a=1&graphType=MSLine&screen=1`. The address must already have a query, as the
  // rest is joined with `&`.
  return {
    page: `${call.request.url.replace(/^[^?]*/, '/graphic.php')}&graphType=${graphType}&screen=1`,
    YUIParam: { graphData: chartXml({ caption: domain || source.name, ...draw(source, part) }) },
  };
}

export default {
  sub_indexmonitoring(call) {
    // An empty text and the word `false` both mean that no source is chosen, which gives a row for
    // each source of the server. Otherwise the rows are the domains of the chosen one.
    const raws = ['', 'false'].includes(call.asked.text('currentSource'))
      ? askedServer(call).sources.map((source) => indexationRow(call, source))
      : domainRows(call, askedSource(call, 'currentSource'));
    return { YUIParam: { data: indexationOf(call, raws) } };
  },

  /** The request names no server: it gets the scripts of the cloud service, or all others. */
  sub_script_details(call) {
    const day = yesterdayOf(call);
    // A source whose server isn't found counts as not being in the cloud, so it is listed when
    // `saas` isn't asked for.
    const raws = watchedSources(call.data)
      .filter(
        (source) => isScript(source) && Boolean(serverOf(source.serverId)?.saas) === call.asked.flag('saas'),
      )
      .map((source): ScriptRow => {
        // The two averages are drawn from dice made with the id of the source, not measured. The
        // time is drawn in tenths, so 25 gives 2.5.
        const dice = new Dice(Number(source.id) * 31);
        return {
          name: source.name,
          sourcekey: source.id,
          sourceid: source.id,
          src_mode: source.mode,
          mode: modeName(call, source),
          nbdom: domainsOf(source)[0],
          nb_queries: total([source], 'indexed', 0, day),
          nb_errors: total([source], 'errors', 0, day),
          avg_time: dice.between(3, 40) / 10,
          avg_results: dice.between(4, 60),
        };
      });
    return { YUIParam: { data: { raws } } };
  },

  sub_summarymonitoring(call) {
    const { server, sources, scripts } = askedServer(call);
    // Consumption is the measure for a cloud server or an admin; other users get a ranking by
    // indexed documents.
    const ranked = server.saas || call.user.role === 'admin' ? 'dpu' : 'indexed';
    const day = yesterdayOf(call);
    const month = firstOfMonth(day);
    // Sources with nothing to show are dropped before the ten highest are taken, so they never
    // fill a place. The figure is called `value` while sorting and gets the name in `key` at the
    // end, since the lists of the summary use different names. Deleted sources stay in, with their
    // flag.
    const top = (of: WatchedSource[], figure: 'dpu' | 'indexed', key: string, first: number) => ({
      raws: of
        .map((source) => ({
          name: source.name,
          deleted: source.deleted,
          value: total([source], figure, first, day),
        }))
        .filter(({ value }) => value > 0)
        .toSorted((one, other) => other.value - one.value)
        .slice(0, 10)
        .map(({ value, ...row }) => ({
          ...row,
          [key]: value,
        })),
    });
    // The name of the field has to follow the figure: `consumptionDPU` for `dpu`, `indx_day` for
    // `indexed`.
    const topSources = (first: number) =>
      top(sources, ranked, ranked === 'dpu' ? 'consumptionDPU' : 'indx_day', first);
    const nbDocs = total(sources, 'indexed', 0, day);
    // Returns a list so that `flatMap` can drop a source by an empty one. Troubles that aren't
    // errors and those of deleted sources are passed over.
    const failure = ({ name, trouble, deleted }: WatchedSource) => {
      if (!trouble?.isError || deleted) return [];
      const since = label(call, 'source_status_since').replace('%s', shownDay(trouble.since));
      return [{ name, message: `${call.say(trouble.reason)}, ${since}` }];
    };
    // Daily figures are given one day, those of the month its first day and `day`. `nbSources`
    // leaves out deleted and inactive sources, but the totals run over the whole list, so
    // documents of a deleted source still count. `dateMonthStat` is a number in `index` and a text
    // in `script`.
    const data: SummaryData = {
      index: {
        date: shownDay(day),
        GlobalStats: {
          nbSources: sources.filter((source) => !source.deleted && source.status === 1).length,
          nbDocsDay: total(sources, 'indexed', day),
          nbErrors: total(sources, 'errors', day),
          nbDocs,
          memory: nbDocs * BYTES_OF_A_DOCUMENT,
          consumptionDPU: total(sources, 'dpu', day),
          consumptionDPUMonth: total(sources, 'dpu', month, day),
          dateMonthStat: dateOfDay(month).getTime(),
        },
        consumption: topSources(day),
        consumptionMonth: topSources(month),
        sourcesError: sources.flatMap(failure),
      },
      script: {
        dayStats: {
          nb_sources: scripts.length,
          nb_queries: total(scripts, 'indexed', day),
          nb_errors: total(scripts, 'errors', day),
          top_queries: top(scripts, 'indexed', 'nb_queries', day),
        },
        billStats: {
          dateMonthStat: shownDay(month),
          nb_queries: total(scripts, 'indexed', month, day),
          top_queries: top(scripts, 'indexed', 'nb_queries', month),
        },
      },
    };
    return { YUIParam: { data } };
  },

  index_ref_diagnostic(call) {
    call.need('admin');
    const { server, sources } = askedServer(call);
    const say = (en: string, fr: string) => call.say(words(en, fr));
    // Indexed documents are added up to `yesterdayOf`, whereas the kept ones are counted over the
    // days the source holds, from the length of their lists. A deleted source still has a row,
    // marked as having no source.
    return {
      right: html`${header(label(call, 'index_diagnostic'), server.name)}
      ${table(
        sources,
        [
          { title: label(call, 'src_name'), cell: ({ name }) => name },
          {
            title: say('In the index', 'Dans l’index'),
            cell: (source) => total([source], 'indexed', 0, yesterdayOf(call)).toLocaleString(call.language),
            atEnd: true,
          },
          {
            title: say('Kept', 'Capitalisés'),
            cell: ({ days }) => sum(days, ({ kept }) => kept.length),
            atEnd: true,
          },
          {
            title: say('References', 'Références'),
            cell: ({ deleted }) =>
              deleted
                ? status(say('No source', 'Sans source'), 'warn')
                : status(say('Sound', 'Correctes'), 'good'),
          },
        ],
        label(call, 'nodatadisplay'),
      )}`,
    };
  },

  stat_graph: (call) =>
    sourceGraph(call, 'MSLine', (source, part) => {
      // Counts back 29 from the last day: if that is day 100, the range starts at 71. Both series
      // and the categories come from the same `days`, so their points line up.
      const days = between(source, yesterdayOf(call) - 29, yesterdayOf(call));
      return {
        categories: days.map(({ day }) => shownDay(day).slice(0, 5)),
        series: [
          { name: label(call, 'indx_day'), values: days.map(({ indexed }) => part(indexed)) },
          { name: label(call, 'err'), color: 'b3271e', values: days.map(({ errors }) => part(errors)) },
        ],
      };
    }),

  stat_graph_today: (call) =>
    sourceGraph(call, 'Column2D', (source, part) => {
      // One day is asked for, so the first entry is the one wanted. It may be missing, and the
      // graph then keeps its categories but has no values.
      const [work] = between(source, yesterdayOf(call));
      const names = [
        words('Indexed', 'Indexés'),
        words('Collected', 'Collectés'),
        words('Kept', 'Capitalisés'),
        words('Errors', 'Erreurs'),
      ];
      // Values and names are matched by position, so the order here has to follow `names`. `part`
      // uses just its first argument, which is why `map` can be given it directly.
      return {
        xTitle: shownDay(yesterdayOf(call)),
        categories: names.map((name) => call.say(name)),
        series: [
          { values: work ? [work.indexed, work.collected, work.kept.length, work.errors].map(part) : [] },
        ],
      };
    }),
} satisfies ClassicModule;
