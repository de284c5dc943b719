import SortableCollectionView, {
  type SortableListOptions,
  type SortableMove,
} from '@/corvex/components/sortable/sortable-collection.view';
import { Consts } from '@/consts';
import type Widget from '@/corvex/models/widget/widget.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { AnyModel } from '@/lib/mvc';
import App from '@/app';
import { mayChangeWidgets } from '@/fenwold/harrowby/components/widget/widget-menu';
import WidgetView, { type WidgetHostOptions } from '@/fenwold/harrowby/components/widget/widget.view';
import type { WidgetColumn } from './widget-columns';

export interface ColumnOptions extends SortableListOptions {
  /** Its place among the columns of the page. */
  indexRegion: number;
  columnsNb: number;
  hostOptions: WidgetHostOptions;
}

const ID = 'dashboard-sortable-col-';

/** What dragging leaves alone: contents and buttons. A widget is taken by its header. */
const IGNORED = 'input, select, textarea, span, ul, li, canvas, .widget__actions, .widget__body';

const STEPS: Partial<Record<string, [columns: number, places: number]>> = {
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
};

/**
 * A column of widgets, which editors move within the page: by mouse, by finger, and by the arrow keys on a widget's
 * grip. Triggers "widget:drop" with the model, a widget or an entry of the catalogue, and its new place.
 */
export default class SortableColumnView extends SortableCollectionView<
  ColumnOptions,
  AnyModel,
  WidgetColumn,
  WidgetView
> {
  static childView = WidgetView;

  tagName() {
    return 'div';
  }

  id() {
    return ID + this.options.indexRegion;
  }

  className() {
    return 'dashboard-column';
  }

  events() {
    return { 'keydown .widget__grip': 'onGripKey' };
  }

  childViewOptions(): WidgetHostOptions {
    return this.options.hostOptions;
  }

  getConnectWith() {
    const { columnsNb, indexRegion } = this.options;
    const others = [...Array(columnsNb).keys()].filter((index) => index !== indexRegion);
    return others.map((index) => `#${ID}${index}`).join();
  }

  getIgnoredAreas() {
    return this.canMove() ? IGNORED : '*';
  }

  getHintElement(element: HTMLElement) {
    const copy = super.getHintElement(element);
    const { hintClass } = element.dataset;
    const hint = hintClass && copy.querySelector<HTMLElement>(hintClass);
    if (!hint) return copy;
    // After the name: before it, it would read as if that were the place.
    const action = html` <span class="hintAction js-hint-action">${t('main:widget.move-to')}</span>`;
    hint.insertAdjacentHTML('beforeend', action.text);
    hint.classList.add('paper', 'boxContent');
    return hint;
  }

  onStart() {
    // Only the title follows the pointer: widgets can be higher than the window.
    const hint = document.querySelector<HTMLElement>('.sortable-hint');
    if (hint) hint.style.height = 'auto';
  }

  onChange({ view, newIndex, action }: SortableMove) {
    if (action !== 'remove' && view) this.drop(view.model as AnyModel, this.options.indexRegion, newIndex);
  }

  onGripKey(event: JQuery.KeyDownEvent<HTMLElement, unknown, HTMLElement>) {
    const [columns, places] = STEPS[event.key] ?? [0, 0];
    const widget = this.children.find(({ el }) => el.contains(event.currentTarget))!.model;
    const place = this.collection.indexOf(widget) + places;
    const column = this.options.indexRegion + columns;
    const isHere = place >= 0 && place < this.collection.length;
    if (!(columns || places) || !isHere || column < 0 || column >= this.options.columnsNb) return;
    event.preventDefault();
    this.drop(widget, column, place);
  }

  /** Takes a widget of another column with all that it shows. */
  takeWidget(view: WidgetView, place: number): void {
    this.collection.add(view.model, { at: place, silent: true });
    this.addChildView(view);
  }

  private canMove(): boolean {
    return !App.isMobileSize() && mayChangeWidgets();
  }

  private drop(model: AnyModel, col: number, vord: number): void {
    this.triggerMethod('widget:drop', model as Widget, { col, vord });
  }
}

/** Whether something that was dropped is an entry of the catalogue, of which a widget is to be made. */
export const isDefinition = (model: AnyModel): boolean => model.get('type') === Consts.TYPE_WIDGET_DEFINITION;
