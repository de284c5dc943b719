import type { DataPoint } from '@classic/widget/graphic/map/data-point';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import { loadClassicUnit } from '@/lib/classic';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { ChartViewOptions } from '@/corvex/components/charts/chart-options';

/** Paper waits for the tiles, which come one after the other. */
const SETTLE_TIME = 1000;

/** The places that documents speak of: the classic map draws them in this view's element. */
export default class GisChartView extends View<ChartViewOptions> {
  /** Whoever waits for the widget to be drawn hears it from the view itself. */
  static sayIsReady = true;

  id() {
    return this.getWidgetContainer();
  }

  className() {
    return 'chart-container map-chart';
  }

  events() {
    return { 'click .js-retry': 'render' };
  }

  template() {
    return html`<div class="map-chart__waiting chart-content--waiting"></div>`;
  }

  onDomRefresh() {
    void this.showMap();
  }

  getWidgetContainer(): string {
    return `gis_widget_${this.options.widgetId}`;
  }

  private async showMap(): Promise<void> {
    try {
      // The map's links need the globals of the analyses.
      const [{ Gis, loadMapService }] = await Promise.all([
        loadClassicUnit('qivGIS', { isQuiet: true }),
        loadClassicUnit('qivNlyzStatic', { isQuiet: true }),
      ]);
      await loadMapService();
      if (this.isDestroyed()) return;
      const data = (this.options.data as AnyModel).get('data') as DataPoint[] | undefined;
      const map = new Gis({
        GMap_qiv_level: -2,
        rootPath: '..',
        heatmap: false,
        anchor: `#${this.getWidgetContainer()}`,
        data,
      });
      this.own(() => map.clean(), 'map');
      if (mainChannel.request('states:isInPrintMode'))
        await new Promise((resolve) => setTimeout(resolve, SETTLE_TIME));
    } catch (error) {
      console.warn(error);
      if (!this.isDestroyed()) this.showFailure();
    }
    sayIsDrawn(this);
  }

  private showFailure(): void {
    this.el.innerHTML = html`<div class="chart-container-empty" role="alert">
      <p>${t('main:map.failed')}</p>
      <button type="button" class="mdc-button js-retry">${t('main:map.try-again')}</button>
    </div>`.text;
  }
}
