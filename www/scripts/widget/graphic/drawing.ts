/* Small things that several drawings need. */
import { createNode } from '@classic/shell/markup/fragments';
import { compileHandler } from '@classic/shell/scripts';
import type { Owner } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { chartTable, walkTable, type Figures } from '@/corvex/components/charts/chart-table';
import { html, type Html } from '@/lib/html';
import { formatNumber } from '@/lib/numbers';
import type { Numeric, Script } from './data';

const MANY_FIGURES = 200;

/** Runs a script of the platform's data as the handler of an element. */
export function runOn(element: Element, script: Script | undefined, event?: Event): void {
  if (script) compileHandler(script.replace(/^\s*javascript:/i, '')).call(element, event);
}

export const add = <E extends Element = HTMLElement>(parent: Element, markup: Html): E =>
  parent.appendChild(createNode<E>(markup));

export const writeNumber = (value: number) => formatNumber(value, settings.lang);

export const isPixels = (size: Numeric) => Number.isFinite(Number(size));

/** The title line above a graphic. */
export const titleLine = (text: string) => html`<div class="graphic-title">${text}</div>`;

/** A drop-down list with its label. */
export function addSelector<Value extends string>(
  parent: Element,
  label: string,
  entries: [value: Value, text: string][],
  chosen: string | undefined,
  choose: (value: Value) => void,
): HTMLSelectElement {
  const option = ([value, text]: [Value, string]) =>
    html`<option value="${value}" ${value === chosen && html`selected`}>${text}</option>`;
  const field = add(
    parent,
    html`<label class="graphic-field"
      >${label}<select class="form-control">
        ${entries.map(option)}
      </select></label
    >`,
  );
  const select = field.querySelector('select')!;
  select.addEventListener('change', () => choose(entries[select.selectedIndex]![0]));
  return select;
}

/** Draws as wide as asked, or as an element allows, and again whenever that changes. */
export function followWidth(
  box: HTMLElement,
  most: Numeric,
  owner: Owner,
  draw: (width: number) => void,
): void {
  const asked = isPixels(most) ? Number(most) : Infinity;
  let drawn: number | undefined;
  const fit = () => {
    // Out of sight it has no width, and stays as it is.
    const width = box.clientWidth ? Math.min(asked, box.clientWidth) : (drawn ?? Math.min(asked, 1024));
    if (width !== drawn) draw((drawn = width));
  };
  fit();
  // In the next frame: a drawing that changes its height would call the observer from within itself.
  const observer = new ResizeObserver(() => requestAnimationFrame(() => owner.hasEnded || fit()));
  observer.observe(box);
  owner.onEnd(() => observer.disconnect());
}

/** What a drawing shows, for those who can't see it or use no mouse. It covers its holder while it has the focus. */
export function addFigures(
  holder: Element,
  figures: Omit<Figures, 'write'>,
  choose?: (series: number, point: number, event: MouseEvent) => void,
): HTMLElement {
  const table = add(holder, chartTable({ ...figures, write: writeNumber }));
  table.classList.toggle(
    'chart-table--long',
    figures.categories.length * figures.series.length > MANY_FIGURES,
  );
  table.addEventListener('keydown', walkTable);
  table.addEventListener('click', (event) => {
    const { series, point } = (event.target as HTMLElement).dataset;
    if (point) choose?.(Number(series), Number(point), event);
  });
  return table;
}

/** The same for one value to each name. */
export const addValues = (
  holder: Element,
  title: string,
  rows: [name: string, value: number][],
  choose?: (index: number, event: MouseEvent) => void,
) =>
  addFigures(
    holder,
    {
      title,
      categories: rows.map(([name]) => name),
      series: [{ name: '', data: rows.map(([, value]) => value) }],
      hasDocuments: () => Boolean(choose),
    },
    (_series, index, event) => choose?.(index, event),
  );

/** Which colour stands for what. */
export const legend = (entries: [name: string, color: string][]) =>
  html`<div class="graphic-legend">
    ${entries.map(([name, color]) => html`<span><i class="colorBox" style="background: ${color}"></i>${name}</span>`)}
  </div>`;
