import type { EChartsCoreOption } from '@/corvex/components/charts/chart-kit';
import ChartKitView from '@/corvex/components/charts/chart-kit.view';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import { html, noHtml, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { $ } from '@/lib/mvc';
import { noteLook, readLook } from '@/lib/navigation/steps';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

const loadWorld = lazy(() => import('./world'));

/** Each level is twice as large as the one before; the first shows the whole world. */
const FIRST_LEVEL = 2;
const LAST_LEVEL = 8;
const FULL = { left: 0, right: 0, top: 0, bottom: 0 };

/** How the reader has left a map, whose centre is kept as it is drawn. */
interface MapLook {
  level: number;
  center?: number[];
}

/** The base of maps. They zoom by their buttons: the wheel is for the page. */
export default abstract class MapLayoutView<O extends object = object> extends ChartKitView<O> {
  declare private level: number;
  declare private firstCenter?: number[];

  preinitialize() {
    this.level = FIRST_LEVEL;
  }

  className() {
    return 'map';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    return { 'pointerup .map__drawing': 'noteView' };
  }

  template() {
    return html`<div class="map__drawing chart-content chart-content--waiting"></div>
      <div class="map__zoom print-hide">
        <button
          zelk-btn
          flat
          dense
          icon="plus"
          aria-label="${t('main:map.zoom-in')}"
          on-click="zoomIn"
        ></button>
        <button
          zelk-btn
          flat
          dense
          icon="minus"
          aria-label="${t('main:map.zoom-out')}"
          on-click="zoomOut"
        ></button>
      </div>
      ${this.drawFigures()}`;
  }

  onDomRefresh() {
    this.createMap().catch(console.error);
  }

  zoomIn(): void {
    this.zoom(1);
  }

  zoomOut(): void {
    this.zoom(-1);
  }

  protected abstract getMapOptions(): EChartsCoreOption;

  /** The longitude and the latitude that the map begins with. */
  protected getCenter(): number[] | undefined {
    return undefined;
  }

  /** Names it among what the reader finds as he has left it. */
  protected lookName(): string | undefined {
    return undefined;
  }

  /** The figures of the map for those who can't see it. */
  protected drawFigures(): Html {
    return noHtml;
  }

  private async createMap(): Promise<void> {
    const { mercator } = await loadWorld();
    const style = getComputedStyle(this.el);
    const token = (name: string) => style.getPropertyValue(name).trim();
    const geo = {
      map: 'world',
      nameProperty: 'iso_a2',
      projection: mercator,
      selectedMode: false,
      itemStyle: { areaColor: token('--sunken'), borderColor: token('--surface') },
      ...FULL,
    };
    const drawing = this.el.querySelector<HTMLElement>('.map__drawing');
    // The kit wants the centre as it is drawn.
    const center = this.getCenter();
    this.firstCenter = center && mercator.project(center);
    if (center) Object.assign(geo, { center: this.firstCenter });
    const name = this.lookName();
    const look = name ? readLook<MapLook>(name) : undefined;
    if (look) {
      this.level = look.level;
      Object.assign(geo, this.zoomed(), look.center && { center: look.center });
    }
    const options = () => $.extend(true, { geo }, this.getMapOptions()) as EChartsCoreOption;
    if (drawing) await this.whenShown(drawing);
    const chart = drawing && (await this.draw(drawing, options));
    if (!chart) return;
    sayIsDrawn(this);
  }

  /** The kit can't draw a map without a size. */
  private whenShown(element: HTMLElement): Promise<void> {
    const hasSize = () => element.clientWidth > 0 && element.clientHeight > 0;
    if (hasSize()) return Promise.resolve();
    return new Promise((resolve) => {
      const observer = this.own(new ResizeObserver(() => hasSize() && resolve()), 'waiting');
      observer.observe(element);
    });
  }

  private zoom(step: number): void {
    this.level = Math.min(LAST_LEVEL, Math.max(FIRST_LEVEL, this.level + step));
    this.chart?.setOption({ geo: this.zoomed() });
    this.noteView();
  }

  private zoomed() {
    // The whole world needs no moving, and a finger on it scrolls the page.
    const view = this.level === FIRST_LEVEL ? { roam: false, center: this.firstCenter } : { roam: 'move' };
    return { zoom: 2 ** (this.level - FIRST_LEVEL), ...view };
  }

  noteView(): void {
    const name = this.lookName();
    const [geo] = (this.chart?.getOption() as { geo?: { center?: number[] }[] } | undefined)?.geo ?? [];
    if (name && geo) noteLook(name, { level: this.level, center: geo.center } satisfies MapLook);
  }
}
