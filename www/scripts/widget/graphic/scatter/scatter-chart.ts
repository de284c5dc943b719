/*
 * Builds the frame of a scatter chart and leaves the plotting to a module that is loaded on
 * demand. `render` sets up the foldable box, the legend, the list of figures and the tooltip, then
 * starts `draw` without waiting for it. `draw` loads the plotting code and gives it a new scene
 * for every width that `followWidth` reports. The tooltip has to exist before `draw` starts,
 * because the scenes carry it.
 */
import { describeFailure } from '@classic/shell/io/failure';
import { T } from '@classic/shell/labels';
import { showFragment, type Markup } from '@classic/shell/markup/fragments';
import { showFailure, waitingMessage } from '@classic/shell/markup/waiting';
import type { Owner } from '@classic/shell/owner';
import { isOn, type Flag } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import { CATEGORY_COLORS } from '@classic/widget/graphic/colors';
import type { ScatterPoint } from '@classic/widget/graphic/data';
import { add, addValues, followWidth, legend, runOn } from '@classic/widget/graphic/drawing';
import { GraphicTooltip } from '@classic/widget/graphic/tooltip';

const loadDrawing = lazy(() => import('./scatter-drawing'));

export interface ScatterConfig extends GraphicConfig<ScatterPoint[]> {
  xtitle?: string;
  ytitle?: string;
  /** The titles of the series. */
  legend?: string[] | false;
  label?: string;
  /** The x values are times. */
  temporel?: Flag;
  tooltip?: Flag;
  /** Points are drawn as their names. */
  tags?: Flag;
  /** The CSS colours of the series. */
  colormap?: string[] | false;
  /** With false it is folded up to its label at first. */
  display?: Flag;
}

/** Named points on two axes, which spread under the pointer as under a lens. */
export class ScatterChartSvg extends AbstractGraphic<ScatterPoint[]> {
  private tooltip?: GraphicTooltip;

  constructor(private readonly cfg: ScatterConfig) {
    // A size that is absent or 0 becomes 700 by 400, written into the caller's own object before
    // `super` gets it.
    cfg.width ||= 700;
    cfg.height ||= 400;
    super(cfg);
    this.renderWhenPresent();
  }

  render(): void {
    const drawing = this.beginDrawing();
    if (!drawing) return;
    const { label, display = true, tooltip = true, legend: titles } = this.cfg;
    const frame = add(
      drawing.node,
      html`<details class="scatter-chart" ${isOn(display) && html`open`}>
        <summary>${label || 'FishEye Scatter Chart'}</summary>
        ${titles && legend(titles.map((title, series) => [title, this.colorOf(series)]))}
      </details>`,
    );
    const holder = add(frame, html`<div class="graphic-holder"></div>`);
    const area = add(holder, html`<div></div>`);
    const points = this.getData() ?? [];
    // The rows keep the order of `points`, so a row's index leads back to its point.
    addValues(
      holder,
      T('graphic_figures'),
      points.map(({ name, y }) => [name, y]),
      (index, event) => runOn(holder, points[index]!.l, event),
    );
    // Measured anew at each call, so it follows a holder that changes its width. A width that is 0
    // or no number sets no limit: 700 in a holder of 500 pixels gives 500.
    const room = () => ({
      width: Math.min(Number(this.width) || Infinity, holder.clientWidth || Infinity),
      height: Number(this.height),
    });
    this.tooltip = isOn(tooltip) ? new GraphicTooltip(holder, drawing.owner, room) : undefined;
    void this.draw(area, drawing.owner);
  }

  updateTooltip(content: Markup): void {
    this.tooltip?.update(content);
  }

  protected hasData(): boolean {
    return Boolean(this.getData()?.length);
  }

  private colorOf(series: number): string {
    const colors = this.cfg.colormap || CATEGORY_COLORS;
    // The colours start over after the last one: with 10 of them, series 12 gets the one at index
    // 2.
    return colors[series % colors.length]!;
  }

  private async draw(area: HTMLElement, owner: Owner): Promise<void> {
    const { xtitle = '', ytitle = '', tags, temporel } = this.cfg;
    showFragment(area, waitingMessage());
    try {
      const drawScatter = await loadDrawing();
      // The owner may end while the module loads; then no drawing is begun for it.
      if (owner.hasEnded) return;
      followWidth(area, this.width, owner, (width) =>
        drawScatter(area, {
          points: this.getData() ?? [],
          width,
          height: Number(this.height) || 400,
          xtitle,
          ytitle,
          asNames: isOn(tags),
          isTemporal: isOn(temporel),
          colorOf: (series) => this.colorOf(series),
          tooltip: this.tooltip,
        }),
      );
      // The base class's `render` is called here and not in `render` above, because the plotting
      // code is there only after the wait.
      super.render();
    } catch (error) {
      // The retry runs the whole method again in the same area, so the waiting message takes the
      // place of the failure.
      showFailure(area, describeFailure(error), () => void this.draw(area, owner));
    }
  }
}
