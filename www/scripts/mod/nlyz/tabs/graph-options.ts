/* The controls beside the graphic of an inner tab. The server's markup has them; any of them may be missing. */
import { readQuery, serializeForm, stringifyRequest } from '@classic/shell/io/query';
import type { Tab } from '@classic/shell/tabs/tab';
import type { AbstractGraphic } from '@classic/widget/graphic/abstract-graphic';
import { Chart } from '@classic/widget/graphic/chart/chart';
import { Gis } from '@classic/widget/graphic/map/gis';
import {
  createQivGraphic,
  isOfRealTypeFlashChart,
  type AnyGraphicConfig,
} from '@classic/widget/graphic/factory';

declare module '@classic/shell/tabs/tab' {
  interface Tab {
    /** Of an inner tab of an analysis: its graphic, and what another kind of graphic takes over from it. */
    chart?: AbstractGraphic | null;
    /**
     * Kept apart from the graphic, so that it is still there to build the next one from.
     */
    chartConfig?: AnyGraphicConfig;
  }
}

/** An unchecked box sends nothing, which would leave the former value in force. */
const UNCHECKED = { usingothers: '0', norm_data: '0', smoothen: '0' };

const CHART_OPTIONS = '#other_label, #usingothers, #norm_label, #norm_value, #map_label, #map_value';

export const valueIn = ({ panel }: Tab, selector: string) =>
  panel.querySelector<HTMLSelectElement>(selector)?.value;

export const graphTypeOf = (tab: Tab) => valueIn(tab, '#nlyz_graph_type') ?? '';

/**
 * Climbs from the element to the panel of its tab and stops there, so what surrounds the panel
 * doesn't count. A missing element counts as shown, which also ends the climb at the root.
 */
const isShown = (element: HTMLElement | null | undefined): boolean =>
  !element ||
  (!element.hidden &&
    getComputedStyle(element).display !== 'none' &&
    (element.role === 'tabpanel' || isShown(element.parentElement)));

export function setShown(scope: Element, selector: string, shown: boolean): void {
  for (const element of scope.querySelectorAll<HTMLElement>(selector)) {
    element.hidden = !shown;
    // An inline display would outweigh the `hidden` attribute, whichever way it was set.
    element.style.removeProperty('display');
  }
}

export function drawGraphic(tab: Tab, type: string, cfg: AnyGraphicConfig): void {
  tab.chartConfig = cfg;
  // The graphic gets a shallow copy, so fields that it sets on its configuration don't reach the
  // one kept on the tab.
  tab.chart = createQivGraphic(type, { ...cfg });
}

/** Shows the options that the chosen kind of graphic has. */
export function updateAdvGraphOptions(tab: Tab): void {
  // With "Line" all but the heat map options show, with "Gis" only those of the heat map, and with
  // "colormap" neither zoom nor smoothing.
  const [{ panel }, type] = [tab, graphTypeOf(tab)];
  setShown(panel, '#nlyz_graph_zoom', type !== 'Gis' && type !== 'colormap');
  setShown(panel, '#smoothen_label, #smoothen_value', type === 'Line');
  setShown(panel, CHART_OPTIONS, type !== 'Gis');
  setShown(panel, '#heatmap_label, #heatmap_value', type === 'Gis');
}

export function toggleAdvGraphOptions(tab: Tab): void {
  // Read before anything is switched, as the new state is the opposite of this one.
  const opens = !isShown(tab.panel.querySelector<HTMLElement>('.nlyz_adv_graph_tools'));
  const toggle = tab.panel.querySelector('#nlyz_graph_more_options');
  // The inner toggle answers whether "collapse" is now set, and "expand" is forced to the
  // contrary, so exactly one of the two remains.
  toggle?.classList.toggle('expand', !toggle.classList.toggle('collapse'));
  toggle?.setAttribute('aria-expanded', String(opens));
  setShown(tab.panel, '.nlyz_adv_graph_tools', opens);
  updateAdvGraphOptions(tab);
}

export function changeGraphType(tab: Tab): void {
  updateAdvGraphOptions(tab);
  const [{ chart }, graphType] = [tab, graphTypeOf(tab)];
  if (!chart) return;
  // The former query stays, except that the fields named after it replace their namesakes.
  const url = stringifyRequest({
    ...readQuery(chart.getUrl() ?? ''),
    graphType,
    returnJSON: 1,
    includeJS: 1,
  });
  const heatmap = tab.panel.querySelector<HTMLInputElement>('#heatmap_value')?.checked;
  // Several kinds share the "fusionchart" type; `graphType` still tells them apart in the query
  // and in the configuration.
  const type = isOfRealTypeFlashChart(graphType) ? 'fusionchart' : graphType;
  // The old graphic is cleaned up first because the new one takes over its anchor.
  chart.clean();
  drawGraphic(tab, type, { ...tab.chartConfig, url, anchor: chart.getAnchor(), graphType, heatmap });
}

/** Draws another kind of graphic, if the tab offers it. */
export function chooseGraphType(tab: Tab, type: string): void {
  const select = tab.panel.querySelector<HTMLSelectElement>('#nlyz_graph_type');
  // A select that is given a value it doesn't offer would end up with nothing chosen.
  if (!select || select.value === type || ![...select.options].some(({ value }) => value === type)) return;
  select.value = type;
  // Setting the value by script fires no change event, so the redrawing is called for here.
  changeGraphType(tab);
}

/** `suffix` ends the ids of the tab's two forms. */
export function applyGraphOptions(tab: Tab, suffix: string): void {
  const { chart, panel } = tab;
  if (!chart) return;
  const [simple, advanced] = ['graph-options', 'graph-options-advanced'].map((name) =>
    panel.querySelector<HTMLFormElement>(`form[id="${name}${suffix}"]`),
  );
  // The advanced form counts only while its table shows, or the form itself if it has no table.
  const forms = [simple, isShown(advanced?.querySelector('table') ?? advanced) && advanced];
  const chosen = forms.flatMap((form) =>
    form ? Object.entries(readQuery(serializeForm({ id: form }))) : [],
  );
  // Later entries win: a checked box replaces its "0", and the advanced form prevails over the
  // simple one where both have a field.
  const options = { ...UNCHECKED, ...Object.fromEntries(chosen) };
  const heatMap = forms[1] && forms[1].querySelector<HTMLInputElement>('#heatmap_value');
  const look = { smoothen: options.smoothen, zoom: valueIn(tab, '#nlyz_graph_zoom') ?? chart.zoom };
  // Kept for a later change of the kind of graphic, which builds on this configuration.
  tab.chartConfig = { ...tab.chartConfig, ...look };
  chart.setZoom(look.zoom);
  if (chart instanceof Chart) chart.setSmoothen(look.smoothen);
  if (chart instanceof Gis && heatMap) chart.setHeatMapMode(heatMap.checked);
  chart.setUrl(`mod.php?${stringifyRequest({ ...readQuery(chart.getUrl() ?? ''), ...options })}`);
  // Comes last, once the address and the look are both set.
  chart.loadGraph();
}
