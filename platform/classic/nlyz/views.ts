/* The further inner tabs of an analysis: lists of documents and graphics. */
import { isDate } from '../../analyses/criteria';
import { askedAnalysis, lookAt } from '../../analyses/desk';
import { linkedBy } from '../../analyses/links';
import { axisId, Study } from '../../analyses/study';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { asText } from '../../core/form';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { form, selectField } from '../pieces/form';
import { label } from '../pieces/labels';
import { button } from '../pieces/page';
import { documentLink } from '../pieces/rankings';
import { js, script } from '../pieces/script';
import { countOf, queryOf, STRIP } from '../pieces/workbench';
import { graphPanel, type GraphPanel, type GraphType } from './graph-panel';
import { officeDocument } from './office';
import { USUAL_COUNT } from './graphs';
import { askedAxis } from './values';

/**
 * What a caller decides about a panel. `graphTab` supplies the suffix and the heading, which
 * depend on the tab and the request.
 */
type View = Omit<GraphPanel, 'suffix' | 'heading'>;

/**
 * These fields concern opening a tab, not its content, so they are left out of the address stored
 * with the tab. Keeping `add_tab` there would make a replay of the address create yet another tab.
 */
const ENVELOPE = new Set(['add_tab', 'innertab', 'includeJS', 'returnJSON', 'nid']);
const MOST_SERIES = 8;

/** The fields of the request that have these names. */
const kept = ({ asked }: Call, ...names: string[]): Record<string, string> =>
  Object.fromEntries(names.flatMap((name) => asked.texts(name).map((value) => [name, value])));

/** Creates the tab if the request says so, and notes that it is in front. */
function inTab(call: Call, draw: (suffix: string, nid: string) => ClassicAnswer): ClassicAnswer {
  const { asked, body } = call;
  const analysis = askedAnalysis(call);
  const look = lookAt(call, analysis);
  // The counter goes up with each new tab and isn't lowered when one is closed, so ids aren't
  // reused: after tabs 1 and 2, closing 2 and opening another gives 3. An id is therefore not a
  // position in the list.
  const newInnerTabId = asked.flag('add_tab') ? String(++look.tabsMade) : undefined;
  if (newInnerTabId) {
    // The stored address is rebuilt from the whole request body minus the envelope, so a field
    // that a view starts to use is remembered without a change here.
    const fields = Object.entries(body).flatMap(([name, value]) =>
      ENVELOPE.has(name) ? [] : [[name, asText(value)]],
    );
    const name = encodeURIComponent(asked.texts('tab_title')[0] ?? '');
    look.tabs.push({ id: newInnerTabId, name, url: queryOf(Object.fromEntries(fields)) });
  }
  // `innertab` is a position counted from one: 2 picks `tabs[1]`. A missing or zero value looks at
  // index -1, finds nothing and gives the home tab, as does a position past the end.
  look.front = newInnerTabId ?? look.tabs[(asked.number('innertab') ?? 0) - 1]?.id ?? 'home';
  const nid = asked.text('nid') || analysis.id;
  // The drawing comes after `front` is set because the suffix contains it. For analysis 12 and tab
  // 3 it is `_12_3`, which keeps the element ids of several open tabs apart.
  const answer = draw(`_${nid}_${look.front}`, nid);
  // The tab id is merged into what the drawing returned, so its own parameters survive. It is
  // undefined when no tab was created.
  return { ...answer, YUIParam: { ...answer.YUIParam, newInnerTabId } };
}

const graphTab = (call: Call, { fields, ...panel }: View) =>
  inTab(call, (suffix, nid) => {
    const heading = [askedAnalysis(call).name, ...call.asked.texts('tab_title')].join(' · ');
    // `nid` is spread after the view's fields, so the panel asks for the same analysis that the
    // suffix was built from.
    const { markup, graphic } = graphPanel(call, { ...panel, suffix, heading, fields: { ...fields, nid } });
    return { html: markup, YUIParam: { graphic } };
  });

/**
 * Builds the panel for spreading documents over a criterion. The first type in the list is the
 * preferred one, so the order matters as much as the membership.
 */
function projection(call: Call): View {
  const axis = askedAxis(call, 'projection');
  const fields = { ...kept(call, 'crit', 'ID', 'IDS'), projection: axisId(axis) };
  // A radar needs three spokes.
  const radar: GraphType[] = call.asked.list('IDS').length >= 3 ? ['radar'] : [];
  // Dates get charts that run along time. Mood has its own chart and doesn't get the radar, even
  // with three values; other criteria get the radar when `IDS` is long enough.
  const own: GraphType[] = isDate(axis.name)
    ? ['Line', 'Bar']
    : [...(axis.name === 'mood' ? (['mood'] as const) : radar), 'Bar', 'HBar'];
  // The test is strictly greater: with eight values in `ID` the colour map comes last, with nine
  // it comes first. Nine in `ID` and three in `IDS` on concepts give colormap, radar, Bar, HBar.
  // Note that the two lists are separate fields.
  const types: GraphType[] =
    call.asked.list('ID').length > MOST_SERIES ? ['colormap', ...own] : [...own, 'colormap'];
  return { fields, types, isRanking: !isDate(axis.name) && axis.name !== 'mood' };
}

/** What a list holds: its values, as they are joined. */
function caption({ asked }: Call, study: Study): string {
  // Anything but `union` is shown as an intersection, including a missing `multi`. Two values A
  // and B read "A ∪ B" or "A ∩ B"; a single one has no sign.
  const names = study.named(asked, 'subSetID').map((value) => value.label);
  return names.join(asked.text('multi') === 'union' ? ' ∪ ' : ' ∩ ');
}

export default {
  graphpanel(call) {
    // The cloud is tested first, so it wins even if a projection is sent as well. A request with
    // neither falls through to the cartography.
    if (call.asked.text('crit') === 'cloud')
      return graphTab(call, { types: ['cloud'], fields: { ...kept(call, 'mode'), crit: 'concept' } });
    if (call.asked.has('projection')) return graphTab(call, projection(call));
    return graphTab(call, { types: ['carto'], fields: kept(call, 'ID', 'clusters', 'nb') });
  },

  graph(call) {
    if (call.asked.flag('word')) return officeDocument(call);
    // Both spellings of the field are accepted, the capital one first. The result is written after
    // the kept fields and is passed on as `ID` in either case.
    const ID = call.asked.texts('ID')[0] ?? call.asked.texts('id')[0] ?? '';
    return graphTab(call, { types: ['flare'], fields: { ...kept(call, 'clusters', 'expand', 'cats'), ID } });
  },

  detail_iframe: (call) =>
    inTab(call, (suffix, nid) => {
      const study = Study.of(askedAnalysis(call), call);
      const id = `nlyz_documents${suffix}`;
      // The table loads its rows in a second request, to `documents`. These fields must select the
      // same documents as `linkedBy` does here, or the number above the table would change once
      // the rows arrive.
      const fields = { mod: 'nlyz', action: 'documents', nid, ...kept(call, 'multi', 'crit', 'subSetID') };
      // The message appears before the data is asked for, and the callback then writes the
      // server's count into the heading. The element ids carry the tab's suffix, so two lists open
      // at once don't fill each other.
      const start = js`{
        const table = new DataTable(${id}, {
          usePaginator: true, sortData: 'date', addSearch: ['title', 'source'], listsDocuments: true,
          columns: [
            { key: 'title', label: 'Document', sortable: true, allowHTML: true, formatter: ({ data }) => data.link },
            { key: 'source', label: 'Source', sortable: true },
            { key: 'date', label: 'Date', sortable: true, defaultOrder: 'desc', formatter: DataTable.formatDate },
          ],
        });
        table.render(${`#${id}`}).showMessage(Qiv.T('loading'));
        const showCount = ({ globalData }) => (Qiv.one(${`#${id}_count`}).textContent = globalData.count);
        table.getData('ajax.php', ${fields}, { callback: showCount });
      }`;
      return {
        jsFiles: ['scripts/qivDataTable.js'],
        html: html`<p class="nlyz-count">
            <b id="${id}_count">${countOf(call, linkedBy(call.asked, study).length)}</b
            >${caption(call, study)}
          </p>
          <div id="${id}" class="classic-card"></div>
          ${script(start)}`,
      };
    }),

  documents(call) {
    // The names are gathered once, so each document costs one lookup instead of a search through
    // the sources.
    const sources = new Map(call.world.sources.map(({ id, name }) => [id, name]));
    const raws = linkedBy(call.asked, Study.of(askedAnalysis(call), call)).map((document) => ({
      title: document.title,
      link: documentLink(document, label(call, 'nlyz_module_name')),
      source: sources.get(document.source ?? ''),
      date: document.timestamp * 1000,
    }));
    return { YUIParam: { data: { raws, globalData: { count: countOf(call, raws.length) } } } };
  },

  /** In a window of its own, a list is the portal's. */
  detail(call) {
    const link = queryOf({
      action: 'detail',
      nid: askedAnalysis(call).id,
      ...kept(call, 'multi', 'crit', 'subSetID'),
    });
    return { page: `/m/#popup/doc-list?url=${link}` };
  },

  update_inner_tabs(call) {
    const look = lookAt(call, askedAnalysis(call));
    // An id that matches no tab leaves the list as it was. The home tab isn't in this list, so it
    // can't be removed this way.
    look.tabs = look.tabs.filter(({ id }) => id !== call.asked.text('remove'));
    look.front = 'home';
    return {};
  },

  /** That of a cartography. */
  dialog(call) {
    const say = (en: string, fr: string) => call.say(words(en, fr));
    // The one form serves two graphics: `gcarto` as the chart type sets the flag, any other value
    // leaves it false.
    const record = { flare: call.asked.text('graphType') === 'gcarto' };
    // The drawing is started before the dialog closes.
    const draw = STRIP + js`.carto(${record}); Qiv.getDialogManager().getLastDialog().handleClose()`;
    const hint = say(
      'It places the checked concepts, or all, by how much they are spoken of and with how many others. A cluster counts as one.',
      'Elle place les concepts cochés, ou tous, selon leur fréquence et le nombre de concepts qui les accompagnent. Un cluster compte pour un.',
    );
    // Keys that look like integers are listed in ascending order by JavaScript, whatever the order
    // written here, so the choices run from the smallest number up.
    const choices = Object.fromEntries([10, USUAL_COUNT, 25].map((count) => [count, String(count)]));
    const content = html`<div class="classic-prose">
      <p>${hint}</p>
      ${selectField({ name: 'nb', label: say('At most', 'Au plus'), choices, value: 10 })}
      <p>${button({ label: say('Draw', 'Dessiner'), look: 'main', onclick: draw })}</p>
    </div>`;
    return { html: form('nlyzdialog', kept(call, 'clusters'), content) };
  },
} satisfies ClassicModule;
