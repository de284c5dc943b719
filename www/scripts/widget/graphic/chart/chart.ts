/*
 * Turns a chart configuration and its data into a `KitChartView` standing in the graphic's
 * container. The constructor settles the defaults and starts loading; `render` then reads the XML
 * or JSON into a `KitChart` and passes it to `drawChart`, which builds, labels, sizes and attaches
 * the view before asking it to show anything. The view is held in `kitChart` only while its
 * drawing lasts.
 */
import { T } from '@classic/shell/labels';
import { isOn, settings, type Flag } from '@classic/shell/settings';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import type { KitJson, Numeric } from '@classic/widget/graphic/data';
import { isPixels } from '@classic/widget/graphic/drawing';
import { chartNameOf } from './chart-types';
import KitChartView, { MESSAGES } from './kit-chart.view';
import { readKitJson, readKitXml, type KitChart } from './kit-data';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** Charts are known by their names, and not as files under `QIV_CHART_KIT_PATH`. */
    QIV_HTML5_CHART?: Flag;
    QIV_CHART_KIT_PATH?: string;
  }
}

export interface ChartConfig<Data = string> extends GraphicConfig<Data> {
  caption?: string;
  graphType?: string;
  /** 1 for several series. */
  ms?: Flag;
  smoothen?: Flag;
  /** Wins over `data`, which is the kit's XML. */
  jsonData?: KitJson;
}

/**
 * Shared by all charts of the page. It keeps the ids of drawings rising even within one
 * millisecond: if the clock and the last number are both 1000, the next is 1001.
 */
let lastDrawn = 0;

/** A bar, line, area, pie, radar or bubble chart from the XML or the JSON of the chart kit. */
export class Chart<Data = string> extends AbstractGraphic<Data> {
  graphType: string;
  ms: boolean;
  smoothen = false;
  jsonData?: KitJson;
  private kitChart?: KitChartView;

  constructor(cfg: ChartConfig<Data>) {
    // The defaults are written into the caller's own object, before `super` receives it. An empty
    // string or 0 is replaced as well.
    cfg.width ||= 700;
    cfg.height ||= 400;
    cfg.graphId ||= 'charts';
    super(cfg, 'fusionchart');
    this.setTitle(cfg.caption ?? '');
    this.setSmoothen(cfg.smoothen);
    this.graphType = cfg.graphType || 'Bar';
    this.ms = Number(cfg.ms) === 1;
    this.jsonData = cfg.jsonData;
    // Has to stay last: loading can draw at once, and `render` needs the type, `ms` and `jsonData`
    // set above. Field initialisers of a subclass run only after this call.
    this.loadGraph();
  }

  setSmoothen(smoothen: Flag | undefined): void {
    this.smoothen = Number(smoothen) === 1;
  }

  getThemingValue(attribute: string) {
    return super.getThemingValue(attribute, undefined, this.type);
  }

  /**
   * Undefined before the first drawing and after a drawing has ended.
   */
  getChartObject(): KitChartView | undefined {
    return this.kitChart;
  }

  getFlashFileName(): string {
    const name = chartNameOf(this.graphType, this.ms, this.smoothen);
    return isOn(settings.QIV_HTML5_CHART) ? name : `${settings.QIV_CHART_KIT_PATH ?? ''}/${name}.swf`;
  }

  /**
   * Works on the current view only, so it must run after `kitChart` is set and before `show`,
   * which reads the messages.
   */
  configureChart(): void {
    if (this.kitChart) this.kitChart.messages = Object.fromEntries(MESSAGES.map((name) => [name, T(name)]));
  }

  render(): void {
    if (!this.hasData()) return this.drawEmptyGraph();
    lastDrawn = Math.max(Date.now(), lastDrawn + 1);
    this.drawChart(`${this.getId()}_${lastDrawn}`, this.readData());
  }

  protected hasData(): boolean {
    return Boolean(this.jsonData) || super.hasData();
  }

  protected loadingText() {
    return super.loadingText() ?? T('XMLLoadingText');
  }

  /**
   * `MoodChart` calls this directly with its own id and chart. An undefined `chart` stands for
   * unreadable XML and is still passed on, so that the view can say so.
   */
  protected drawChart(chartId: string, chart: KitChart | undefined): void {
    const drawing = this.beginDrawing();
    if (!drawing) return;
    const view = new KitChartView({
      chartId,
      chartName: chartNameOf(this.graphType, this.ms, this.smoothen),
      title: this.getTitle(),
      look: {
        palette: this.paletteCustom.map((color) => `#${color}`),
        fontFamily: this.baseFont,
        fontSize: this.baseFontSize,
      },
      isPrinted: this.onRendering === AbstractGraphic.onRenderingPrint,
    });
    this.kitChart = view;
    this.configureChart();
    // Size and attachment come before `show`, because the view measures its width to lay out the
    // labels.
    Object.assign(view.el.style, this.drawnSize());
    drawing.node.style.backgroundColor = '#FFF';
    drawing.node.append(view.el);
    // Ties the view to this drawing: when its owner ends, the view is destroyed and no longer
    // reachable through `getChartObject`.
    drawing.owner.onEnd(() => {
      view.destroy();
      this.kitChart = undefined;
    });
    // The base class finishes rendering once the view stands or has shown its message, unless the
    // drawing ended during the wait.
    void view.show(chart).then(() => drawing.owner.hasEnded || super.render());
  }

  /**
   * A string is read as XML and anything else as JSON. With no data at all, an empty chart results
   * and not an error.
   */
  private readData(): KitChart | undefined {
    const data = this.jsonData ?? this.getData();
    return typeof data === 'string' ? readKitXml(data) : readKitJson(data ?? {});
  }

  /** The style sheet keeps it within its container. */
  private drawnSize() {
    // `ratio` is height over width, while CSS wants width over height: 0.5 becomes an aspect ratio
    // of 2.
    if (this.updateOffset) return { width: '100%', aspectRatio: String(1 / this.ratio) };
    const zoomed = (size: Numeric) => (isPixels(size) ? `${Number(size) * this.zoom}px` : size);
    return { width: zoomed(this.width), height: zoomed(this.height) };
  }
}
