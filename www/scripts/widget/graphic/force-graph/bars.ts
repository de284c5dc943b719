/* What stands around the drawing of a network: the information bar, the legend of groups and the panel. */
import { select } from 'd3-selection';
import { T } from '@classic/shell/labels';
import type { Owner } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { LIST_SLIDER, TRACK_LENGTH } from '@classic/widget/slider/scale';
import { Slider } from '@classic/widget/slider/slider';
import { html } from '@/lib/html';
import { shownDay, type Numeric } from '@classic/widget/graphic/data';
import { add } from '@classic/widget/graphic/drawing';
import type { ForceGraphSvg } from './force-graph';
import { LEGEND_LINE } from './surface';

/**
 * The wait before each step while the dates play.
 */
const PLAY_STEP = 100;

/**
 * Adds the bar and hands the search field's text to the graph. The graph later finds scaleBox and
 * infoBox by their ids within its frame, so both ids have to stay as they are there.
 */
export function addInformationBar(parent: HTMLElement, graph: ForceGraphSvg): HTMLElement {
  const swatch = (kind: string, text: string) => html`<span><i class="colorBox ${kind}"></i>${text}</span>`;
  const neighbours = graph.directed
    ? [swatch('rtwittedNode', T('d3_tolink')), swatch('twittedNode', T('d3_fromlink'))]
    : swatch('rtwittedNode', T('graphic_link'));
  const { search } = settings.imgs;
  // The 1 in scaleBox is more than a first value: redraw writes into that text node, and without
  // one it would fail at the first zoom.
  const bar = add(
    parent,
    html`<div class="force-graph__information print-hide">
      ${!graph.icons && [swatch('centralNode', T('d3_node_sel')), neighbours]}
      <span>${T('d3_nodes')} : <b id="nbNodes">${graph.nodes.length}</b></span>
      <span>${T('d3_scale')} : <b id="scaleBox">1</b></span>
      <label>
        ${search ? html`<img src="${search}" alt="" />` : html`<i class="icon-search" aria-hidden="true"></i>`}
        <input class="form-control" size="10" aria-label="${T('search')}" />
      </label>
      <span id="infoBox" role="status"></span>
    </div>`,
  );
  const field = bar.querySelector('input')!;
  // A change event comes when the entry is finished, not at each key, so the network doesn't jump
  // about during typing.
  field.addEventListener('change', () => graph.search(field.value));
  return bar;
}

/**
 * One line of the legend. Without choose a click on it does nothing.
 */
export interface GroupEntry {
  name: string;
  color: string;
  choose?(): void;
}

/**
 * The legend goes into the svg itself and not into the layer that a zoom transforms, so it keeps
 * its place and size.
 */
export function addGroupLegend(svg: SVGSVGElement, entries: GroupEntry[]): SVGGElement {
  const legend = select(svg)
    .append('g')
    .attr('class', 'force-graph__groups')
    .attr('transform', 'translate(10,10)');
  const lines = legend
    .selectAll('g')
    .data(entries)
    .join('g')
    .attr('transform', (_, index) => `translate(0,${index * LEGEND_LINE})`)
    .on('click', (_event, { choose }) => choose?.());
  lines
    .append('rect')
    .attr('width', 14)
    .attr('height', 16)
    .attr('fill', ({ color }) => color);
  lines
    .append('text')
    .attr('x', 20)
    .attr('y', 10)
    .attr('dy', 2)
    .text(({ name }) => name);
  return legend.node()!;
}

/**
 * A switch of the panel. It holds no state of its own: isOn asks the graph each time, so a feature
 * that is turned from elsewhere can't leave a stale copy here.
 */
export interface Toggle {
  /** The button's id while the feature is off, and while it is on. */
  ids: [off: string, on: string];
  label: string;
  isOn(): boolean;
  turn(isOn: boolean): void;
}

export function addPanel(parent: HTMLElement, toggles: Toggle[]): HTMLElement {
  const panel = add(parent, html`<div class="graphic-bar print-hide"></div>`);
  // Each button yields a function that writes its state anew. The click handler may use the whole
  // list, as no click can come before the list is complete.
  const refreshers = toggles.map(({ ids, label, isOn, turn }) => {
    const button = add(panel, html`<button type="button" class="mdc-button"></button>`);
    button.addEventListener('click', () => {
      turn(!isOn());
      // One feature may turn another one.
      for (const refresh of refreshers) refresh();
    });
    return () => {
      // The id changes with the state: ids[0] while off, ids[1] while on. A selector for one of
      // them therefore finds the button in that state alone.
      Object.assign(button, { id: ids[Number(isOn())], textContent: `${isOn() ? '-' : '+'} ${label}` });
      button.setAttribute('aria-pressed', String(isOn()));
    };
  });
  for (const refresh of refreshers) refresh();
  return panel;
}

/** It begins at the last date, where the whole network is shown. */
export function addTimeSlider(
  panel: HTMLElement,
  id: string,
  dates: Numeric[],
  owner: Owner,
  show: (date: Numeric) => void,
) {
  // There must be at least two dates, or the tick below would divide by zero; draw_panel sees to
  // that.
  const last = dates.length - 1;
  const days = dates.map(shownDay);
  const line = add(
    panel,
    html`<div class="force-graph__time">
      <div id="${id}" data-label="${T('graphic_date')}"></div>
      <output>${days[last]}</output>
      <button type="button" class="mdc-button" disabled>${T('graphic_play')}</button>
      <span id="playingMod" role="status"></span>
    </div>`,
  );
  const [play, state] = [line.querySelector('button')!, line.lastElementChild!];
  // Reads slider, which is declared further down, so it can run only after the constructor has
  // returned.
  const onChange = () => {
    line.querySelector('output')!.textContent = days[slider.indice]!;
    play.disabled = slider.indice === last;
    show(dates[slider.indice]!);
  };
  // The track is split evenly between the dates: five dates make four steps, each a quarter of its
  // length.
  const slider = new Slider(id, onChange, {
    type: LIST_SLIDER,
    data: days,
    value: last,
    tick: TRACK_LENGTH / last,
  });
  // Goes one date on from where the slider stands now, and asks for the next step until the last
  // date is reached. Emptying the text then allows another start.
  const step = () => {
    slider.setValue(slider.indice + 1, true);
    if (slider.indice < last) owner.later(PLAY_STEP, step);
    else state.textContent = '';
  };
  play.addEventListener('click', () => {
    // The text is also the mark that it is playing. A second click has to be ignored, or two
    // chains of steps would move the slider at once.
    if (state.textContent) return;
    state.textContent = T('graphic_playing');
    owner.later(PLAY_STEP, step);
  });
}
