import { lazy } from '@/lib/lazy';
import { View, type AnyCollection, type AnyModel } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { EChartsCoreOption, EChartsType } from './chart-kit';

const loadKit = lazy(() => import('./chart-kit'));

/** The base of everything that the chart kit draws: it loads the kit, and keeps drawings as wide as their element. */
export default class ChartKitView<O extends object = object, M = AnyModel, C = AnyCollection> extends View<
  O,
  M,
  C
> {
  /** Whoever waits for the widget to be drawn hears it from the view itself. */
  static sayIsReady = true;

  declare protected chart?: EChartsType;
  declare private observer?: ResizeObserver;

  onBeforeDestroy() {
    this.endDrawing();
  }

  /** Draws in an element; answers nothing when the view was gone before the kit was there. */
  protected async draw(
    element: HTMLElement,
    options: () => EChartsCoreOption,
  ): Promise<EChartsType | undefined> {
    element.classList.add('chart-content--waiting');
    // Nothing moves when the drawing comes.
    this.fit(element);
    const create = await loadKit().finally(() => element.classList.remove('chart-content--waiting'));
    if (this.isDestroyed() || !element.isConnected) return undefined;
    this.endDrawing();
    const isPrinted = Boolean(mainChannel.request('states:isInPrintMode'));
    const chart = create(element, isPrinted);
    this.chart = chart;
    this.fit(element);
    const isStill = isPrinted || matchMedia('(prefers-reduced-motion: reduce)').matches;
    chart.setOption({ ...options(), animation: !isStill });
    this.observer = new ResizeObserver(() => this.fit(element));
    this.observer.observe(element);
    return chart;
  }

  /** Lets the drawing follow its element. Out of sight it stays as it is: the kit can't draw a map without a size. */
  protected fit(element: HTMLElement): void {
    if (element.clientWidth > 0 && element.clientHeight > 0) this.chart?.resize();
  }

  private endDrawing(): void {
    this.observer?.disconnect();
    this.chart?.dispose();
    this.chart = undefined;
  }
}
