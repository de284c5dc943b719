/* A graphic of an inner tab with its options. */
import type { InnerTabPayload } from '@classic/mod/nlyz/protocol';
import type { Call } from '../../core/call';
import { html, type Html } from '../../core/html';
import { words } from '../../core/words';
import { options } from '../pieces/form';
import { PLAIN_CHARTS } from '../pieces/graphics';
import { button } from '../pieces/page';
import { queryOf, STRIP } from '../pieces/workbench';
import { USUAL_COUNT } from './graphs';
import { headOfficeDocument } from './office';

/**
 * The keys are the names that the client gets as graphType, so they can't be renamed here alone.
 * GraphType follows from them, and a new entry is at once allowed in a panel.
 */
const TYPES = {
  ...PLAIN_CHARTS,
  radar: words('Radar', 'Radar'),
  colormap: words('Colour map', 'Carte de couleurs'),
  mood: words('Opinion', 'Opinion'),
  cloud: words('Cloud', 'Nuage'),
  flare: words('Network', 'Réseau'),
  carto: words('Cartography', 'Cartographie'),
  Gis: words('Map', 'Carte'),
};

export type GraphType = keyof typeof TYPES;

/**
 * What a caller describes and graphPanel turns into markup and a configuration. The length of
 * types decides more than the choice of kinds: with just one, the panel has no options at all and
 * is drawn higher.
 */
export interface GraphPanel {
  /** "_<analysis>_<inner tab>", as the client knows them. */
  suffix: string;
  /** Stands above it on paper. */
  heading: string;
  /** The first one shows. */
  types: GraphType[];
  /** What its data are asked for with. */
  fields: Record<string, string>;
  /** Other ways to draw the same, each in a tab of its own. */
  views?: Html | false;
  /** It shows the first values of a ranking. */
  isRanking?: boolean;
  /**
   * Adds the button for CSV; printing and Word are offered either way.
   */
  canExport?: boolean;
}

const HEIGHT = 390;
/**
 * Script for the handlers in the markup. It is evaluated on the click, so it reaches the chart of
 * the tab that is active then.
 */
const CHART = `${STRIP}.getTabActive().chart`;
const APPLY = `${STRIP}.applyGraphOptions()`;

/**
 * Without onchange the attribute is left out. The selects inside the options form rely on this:
 * their change bubbles up to the form, which applies all options together.
 */
const select = (name: string, label: string, choices: Html[], onchange?: string) =>
  html`<select
    class="form-control"
    id="nlyz_graph_${name}"
    name="${name}"
    aria-label="${label}"
    ${onchange && html`onchange="${onchange}"`}
  >
    ${choices}
  </select>`;

function outputs(call: Call, { canExport }: GraphPanel): Html {
  const output = (en: string, fr: string, icon: string, onclick: string) =>
    button({ label: call.say(words(en, fr)), icon, onclick, look: 'icon' });
  return html`<div class="nlyz-graph__outputs">
    ${output('Print', 'Imprimer', 'print', `${CHART}.renderInAHiddenFrame()`)}
    ${output('Export to Word', 'Exporter vers Word', 'file-word', `${CHART}.exportOffice()`)}
    ${canExport && output('Export as CSV', 'Exporter en CSV', 'a_export_csv', `${STRIP}.actionExportViewOnMeta()`)}
  </div>`;
}

function tools(call: Call, panel: GraphPanel): Html {
  const { suffix, types, views, isRanking } = panel;
  // With one kind there is nothing to choose, so neither of the option forms is written, only the
  // buttons for output.
  if (types.length === 1)
    return html`<div class="nlyz-graph__tools nlyz-graph__tools--few print-hide">
      ${outputs(call, panel)}
    </div>`;
  const say = (en: string, fr: string) => call.say(words(en, fr));
  const box = (labelId: string, id: string, name: string, text: string) =>
    html`<label class="checkbox" id="${labelId}"
      ><input type="checkbox" id="${id}" name="${name}" value="1" />${text}</label
    >`;
  const kinds = Object.fromEntries(types.map((type) => [type, call.say(TYPES[type])]));
  // Keys that are whole numbers come out of an object in ascending order, however they were
  // listed, so the choices run from the smallest to the largest.
  const counts = Object.fromEntries(
    [5, 10, USUAL_COUNT, 25].map((count) => [count, say(`Top ${count}`, `Les ${count} premiers`)]),
  );
  // Keys such as 1.0 aren't whole-number keys to JavaScript, so these keep the order in which they
  // are written.
  const sizes = {
    '1.0': say('Normal size', 'Taille normale'),
    '1.5': say('Large', 'Grand'),
    '2.0': say('Very large', 'Très grand'),
  };
  // What chooses the drawing has a line of its own where there is much to choose.
  const ends = views && html`${views}${outputs(call, panel)}<span class="nlyz-graph__break"></span>`;
  // The output buttons appear once: on the first line beside the views, or at the end where there
  // are none. The kind of chart stands outside both forms and has a handler of its own, so
  // changing it doesn't run applyGraphOptions through them. The second form starts hidden, and its
  // id ends in the same suffix as that of the first.
  return html`<div class="nlyz-graph__tools print-hide">
      ${select('type', say('Kind of chart', 'Type de graphique'), options(kinds), `${STRIP}.changeGraphType()`)}
      ${ends}
      <form id="graph-options${suffix}" onchange="${APPLY}">
        ${isRanking && select('nb', say('Values shown', 'Valeurs affichées'), options(counts, USUAL_COUNT))}
        ${select('zoom', say('Size', 'Taille'), options(sizes))}
      </form>
      <button
        type="button"
        id="nlyz_graph_more_options"
        class="mdc-button expand"
        aria-expanded="false"
        onclick="${STRIP}.toggleAdvGraphOptions()"
      >
        ${say('Options', 'Options')}<i class="icon-angle-down" aria-hidden="true"></i>
      </button>
      ${!ends && outputs(call, panel)}
    </div>
    <form
      id="graph-options-advanced${suffix}"
      class="nlyz_adv_graph_tools classic-choices print-hide"
      onchange="${APPLY}"
      hidden
    >
      ${box('norm_label', 'norm_value', 'norm_data', say('In per cent', 'En pourcentage'))}
      ${isRanking && box('other_label', 'usingothers', 'usingothers', say('With the other values as one', 'Avec les autres valeurs réunies'))}
      ${box('smoothen_label', 'smoothen_value', 'smoothen', say('Smooth', 'Lisser'))}
      ${box('heatmap_label', 'heatmap_value', 'heatmap', say('Heat map', 'Carte de chaleur'))}
    </form>`;
}

/** Its markup, and what the client makes the graphic of. One that can't be of another kind has no options. */
export function graphPanel(
  call: Call,
  panel: GraphPanel,
): { markup: Html; graphic: InnerTabPayload['graphic'] } {
  const { suffix, heading, types, fields } = panel;
  // The first kind is the one drawn at the start; an empty list falls back to HBar.
  const [graphType = 'HBar'] = types;
  // The same id ties the parts together: the empty element in the markup, the anchor in the
  // configuration and the heading for the office document. It has to be unique on the page, which
  // is up to the suffix.
  const graphId = `nlyz_chart${suffix}`;
  // These four are passed to the client under their own names. The others, radar and carto among
  // them, go out as fusionchart and are told apart by graphType in cfg.
  const isOwnKind = ['Gis', 'cloud', 'flare', 'colormap'].includes(graphType);
  // It is enough that fields has a projection, whatever its value. The address carries ms=1 only
  // when this is true, while cfg gets the boolean in both cases.
  const ms = 'projection' in fields || graphType === 'carto';
  // Since graphType and heading come after the spread, they win over fields of the same name.
  const url = queryOf({ action: 'graphdata', ...fields, graphType, heading, ...(ms && { ms: '1' }) });
  headOfficeDocument(call, graphId, heading);
  // A panel without the row of options uses the room for the chart: 450 instead of 390.
  const size = { width: '100%', height: types.length > 1 ? HEIGHT : HEIGHT + 60, zoom: 1 };
  return {
    markup: html`<div class="classic-card nlyz-graph">
      ${tools(call, panel)}
      <div id="${graphId}"></div>
    </div>`,
    graphic: {
      type: isOwnKind ? graphType : 'fusionchart',
      cfg: {
        anchor: `#${graphId}`,
        graphId,
        url,
        graphType,
        ms,
        ...size,
      },
    },
  };
}
