/* What the dissemination's widgets are told: the documents of some sections, and the watched pages. */
import type { ClassicAnswer } from '../../classic-pages';
import type { Call } from '../../core/call';
import { asText } from '../../core/form';
import { difference, watchedPages, type WatchedPage } from '../../data/watched-pages';
import type { Widget } from '../../data/widgets';
import { pageOf } from '../../pages';
import { WHOLE_PLAN } from './pickers';

/** Until it is configured, the branch in which its page's own section lies. */
export function sectionsOf(call: Call, widget: Widget): string[] {
  const chosen = asText(widget.settings.sections).split(',').filter(Boolean);
  const own = call.table('rubriques').get(pageOf(widget, call).rubriques[0]);
  return chosen.length > 0 ? chosen : [own?.parentId ?? own?.id ?? '0'];
}

function sectionDocuments(call: Call, widget: Widget): ClassicAnswer {
  const { query, age, from, to, status, subsections, display_limit, display_classification } =
    widget.settings;
  const rubrique = sectionsOf(call, widget);
  const configuration = {
    rubrique,
    rub_names: rubrique.map((id) => call.table('rubriques').get(id)?.name ?? call.say(WHOLE_PLAN)),
    meta_age: [age, from, to].map(asText).join(','),
    query,
    status,
    subsections,
    display_limit,
    display_classification,
    dt_unit: 0,
    my_cpt_pres: 3,
  };
  return { YUIParam: { configuration } };
}

const wordsIn = (text: string) => text.split(' ').filter(Boolean).length;

function pageRecord({ id, source, url, title, text, changes, captures }: WatchedPage) {
  const last = changes.at(-1);
  const eq = wordsIn([text, ...changes.slice(0, -1).map(([, after]) => after)].join(' '));
  return {
    ID: id,
    SOURCE: source,
    TITLE: title,
    'QIV:URL': url,
    HISTORY_DATE: captures,
    HISTORY_KEY: captures.map((_, index) => `${id}-${index}`),
    HISTORY_STATS: last && JSON.stringify({ words: { eq, del: wordsIn(last[0]), ins: wordsIn(last[1]) } }),
    HISTORY_SUMMARY: last && difference(last),
  };
}

/** By the client's names of the kinds. */
export const diffBoxes: Record<string, (call: Call, widget: Widget) => ClassicAnswer> = {
  MetaDiffSrchItem: sectionDocuments,
  SourceProfile: (_call, { settings: { source_id, view } }) => ({
    YUIParam: { configuration: { source_id, view } },
  }),
  MyPageDiff: ({ world }) => ({
    YUIParam: {
      configuration: Object.fromEntries(watchedPages(world).map((page) => [page.url, pageRecord(page)])),
    },
  }),
};
