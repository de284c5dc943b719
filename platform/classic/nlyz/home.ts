/* The first inner tab: the values of the current criterion, their chart, and what can be done with them. */
import { CATEGORIES, CRITERIA, isDate } from '../../analyses/criteria';
import { askedAnalysis, deskOf, lookAt } from '../../analyses/desk';
import { axisId, Study, type Axis } from '../../analyses/study';
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html, type Html } from '../../core/html';
import { words } from '../../core/words';
import { onCommand, options } from '../pieces/form';
import { label } from '../pieces/labels';
import { button } from '../pieces/page';
import { js } from '../pieces/script';
import { ANALYSIS, queryOf, STRIP } from '../pieces/workbench';
import { graphPanel, type GraphType } from './graph-panel';
import { askedAxis, linkedRows } from './values';

/**
 * A script expression that the client evaluates at the click, so it reads the clusters as they are
 * then. The element is written by conceptTools(), which home() calls under the same condition as
 * conceptViews().
 */
const CLUSTERS = `Qiv.one('#nlyz_content #clusters').textContent`;

/**
 * The button's `aria-expanded` holds the state, and the new one is its opposite: 'false' gives
 * true. The list is changed on the page first, then the choice is sent to be remembered under the
 * name that savePreferences reads.
 */
const TOGGLE = `const list_opened = this.getAttribute('aria-expanded') !== 'true';
  ${ANALYSIS}.setMetaListOpened(list_opened); ${ANALYSIS}.savePreferences({ list_opened })`;

/**
 * Dates get the types that show a course of time, without pies or clouds. Places have the map
 * before the usual types, and concepts have the network after them.
 */
export function typesFor({ name }: Axis): GraphType[] {
  if (isDate(name)) return ['Line', 'Bar', 'Area2D'];
  const usual: GraphType[] = ['HBar', 'Bar', 'Pie', 'Doughnut2D', 'cloud'];
  if (name === 'gis') return ['Gis', ...usual];
  return name === 'concept' ? [...usual, 'flare'] : usual;
}

function conceptViews(call: Call): Html {
  const say = (en: string, fr: string) => call.say(words(en, fr));
  // The entry with the empty key is the prompt of the select, not a mode.
  const clouds = {
    '': `${label(call, 'cpt_cloud')}…`,
    documents: say('by documents', 'par documents'),
    trend: say('by trend', 'par tendance'),
  };
  // The select goes back to its prompt after each choice. If it kept the chosen mode, picking the
  // same one again would cause no change event and open nothing.
  const openCloud = `${STRIP}.actionCloudMode(this, 'mod=nlyz'); this.value = ''`;
  return html`${button({ label: `${label(call, 'carto')}…`, onclick: 'carto()' })}
    ${button({ label: label(call, 'dcompact'), onclick: `${STRIP}.carto({ flare: true, clusters: ${CLUSTERS} })` })}
    ${button({ label: label(call, 'dexpand'), onclick: `${STRIP}.diagram('expand', 'mod=nlyz&action=graph', false, true)` })}
    <select class="form-control" aria-label="${label(call, 'cpt_cloud')}" ${onCommand(openCloud, '')}>
      ${options(clouds)}
    </select>`;
}

/**
 * The same number goes out as the condition and into the hint, so the two can't disagree. A
 * cluster asks for 2 ticked values, a projection for 1.
 */
const ticks = (call: Call, least: 1 | 2) => ({
  least,
  hint: label(call, 'ErrorCheckConcept').replace('%s', String(least)),
});

function conceptTools(call: Call, nid: string, hidden: Html | false): Html {
  const say = (en: string, fr: string) => call.say(words(en, fr));
  const types = Object.entries(CATEGORIES).map(([key, name]) => [key, call.say(name)]);
  // The id of the analysis travels in the address, so that the added concept can be put down to
  // it.
  const url = `ajax.php?${queryOf({ action: 'kdb', kaction: 'add', listAnalysisId: nid })}`;
  // STRIP is code and is joined outside the template; inside it, it would become a quoted value
  // like `url`.
  const add = {
    label: label(call, 'Add concept'),
    icon: 'plus',
    onclick: STRIP + js`.actionKDB('add', ${{ url }})`,
  };
  const clustering = {
    label: say('Make a cluster', 'Regrouper'),
    onclick: `${STRIP}.actionCluster('make')`,
    ticks: ticks(call, 2),
  };
  // The select stands outside the chart's form and joins it by its `form` attribute. That id is
  // built from the same `nid` and `_home` as the suffix given to graphPanel(), so they have to be
  // changed together. Choosing a type filters the list first and then redraws the chart. The
  // button for adding a concept is for editors.
  return html`<div id="tree_filter_cpts" class="nlyz-home__filter" ${hidden}>
    <select
      id="cat"
      name="cats"
      form="graph-options_${nid}_home"
      class="form-control"
      aria-label="${say('Type of concept', 'Type de concept')}"
      onchange="${ANALYSIS}.updateMetaList('cats=' + this.value); ${STRIP}.applyGraphOptions()"
    >
      ${options({ '': say('All types', 'Tous les types'), ...Object.fromEntries(types) })}
    </select>
    ${button(clustering)} ${call.may('editor') && button({ ...add, look: 'icon' })}
    <div id="clusters" hidden></div>
    <div id="cluster_checks"></div>
  </div>`;
}

export default {
  home(call) {
    const analysis = askedAnalysis(call);
    // `||` also passes over an empty `nid`, so the ids in the page always have something to end
    // with. They must agree between the chart, its fields and the tools for concepts.
    const [nid, axis] = [call.asked.text('nid') || analysis.id, askedAxis(call, 'crit')];
    const isConcept = axis.name === 'concept';
    const { isListOpen } = deskOf(call);
    // One attribute serves both the list and the tools for concepts, which therefore start open or
    // closed together. When it is false, nothing is written.
    const hidden = !isListOpen && html`hidden`;
    // Remembers this tab as the one in front; recordOf() later marks it as current from that.
    lookAt(call, analysis).front = 'home';
    // Dates aren't treated as a ranking, in keeping with cut() in the graphics, which never
    // shortens them.
    const { markup, graphic } = graphPanel(call, {
      suffix: `_${nid}_home`,
      heading: `${analysis.name} · ${call.say(CRITERIA[axis.name].label)}`,
      types: typesFor(axis),
      fields: { nid, crit: axisId(axis) },
      views: isConcept && conceptViews(call),
      isRanking: !isDate(axis.name),
      canExport: true,
    });
    const projecting = {
      label: call.say(words('Project…', 'Projeter…')),
      onclick: `${STRIP}.projectionOnCriteria()`,
      ticks: ticks(call, 1),
    };
    // The rows of the list travel as data beside the markup, where `#list_meta` is left empty for
    // them.
    return {
      YUIParam: { graphic, list_meta_Content: linkedRows(analysis, Study.of(analysis, call), axis) },
      html: html`<div class="nlyz_toolbar print-hide"></div>
        <div class="nlyz-home">
          <div class="classic-card nlyz-home__list">
            <button
              type="button"
              id="list_triangle"
              class="mdc-button"
              aria-expanded="${String(isListOpen)}"
              onclick="${TOGGLE}"
            >
              <i class="icon-angle-down" aria-hidden="true"></i>${call.say(words('Values', 'Valeurs'))}
            </button>
            <div class="nlyz-home__commands print-hide">
              <div class="nlyz_value_toolbar"></div>
              ${button(projecting)}
            </div>
            ${isConcept && conceptTools(call, nid, hidden)}
            <div id="list_meta" ${hidden}></div>
          </div>
          ${markup}
        </div>`,
    };
  },
} satisfies ClassicModule;
