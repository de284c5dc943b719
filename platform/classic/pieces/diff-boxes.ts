/* What the dissemination's widgets are told: the documents of some sections, and the watched pages. */
import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { asText } from '../../core/form';
import { html } from '../../core/html';
import { words, type Words } from '../../core/words';
import { difference, watchedPages, type WatchedPage } from '../../data/watched-pages';
import type { Widget } from '../../data/widgets';
import { pageOf } from '../../domain/topic-pages';
import { WHOLE_PLAN } from './pickers';

/** Until it is configured, the branch in which its page's own section lies. */
export function sectionsOf(call: Call, widget: Widget): string[] {
  const chosen = asText(widget.settings.sections).split(',').filter(Boolean);
  const own = call.table('rubriques').get(pageOf(widget, call).rubriques[0]);
  return chosen.length > 0 ? chosen : [own?.parentId ?? own?.id ?? '0'];
}

const emptyWidget = (call: Call, reason: Words): ClassicAnswer => ({
  YUIParam: { configuration: {}, emptywidget: html`<p class="classic-card__empty">${call.say(reason)}</p>` },
});

function sectionDocuments(call: Call, widget: Widget): ClassicAnswer {
  const { query, age, from, to, status, subsections, display_limit, display_classification } =
    widget.settings;
  const rubrique = sectionsOf(call, widget).filter((id) => id === '0' || call.table('rubriques').get(id));
  if (rubrique.length === 0)
    return emptyWidget(
      call,
      words(
        'Its sections don’t exist any more. Configure it to choose others.',
        'Ses rubriques n’existent plus. Configurez-le pour en choisir d’autres.',
      ),
    );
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

export const bouquetsOf = ({ settings }: Widget) => asText(settings.bouquets).split(',').filter(Boolean);

function pageDiff(call: Call, widget: Widget): ClassicAnswer {
  const pages = watchedPages(call.world).filter(({ bouquet }) => bouquetsOf(widget).includes(bouquet));
  if (pages.length === 0)
    return emptyWidget(
      call,
      words(
        'No page is watched in its bouquets. Configure it to choose others.',
        'Aucune page n’est surveillée dans ses bouquets. Configurez-le pour en choisir d’autres.',
      ),
    );
  return {
    YUIParam: { configuration: Object.fromEntries(pages.map((page) => [page.url, pageRecord(page)])) },
  };
}

/** By the client's names of the kinds. */
export const diffBoxes: Record<string, (call: Call, widget: Widget) => ClassicAnswer> = {
  MetaDiffSrchItem: sectionDocuments,
  SourceProfile: (_call, { settings: { source_id, view } }) => ({
    YUIParam: { configuration: { source_id, view } },
  }),
  MyPageDiff: pageDiff,
};
