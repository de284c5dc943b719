/*
 * Shows a dashboard or an entity as a card: a header that links to it, then a view for each of its
 * widgets. The card doesn't choose its widgets' rows itself: `getKinds` tells what it holds, and
 * `placeWidgets` takes the rows in that same order.
 */
import { Consts } from '@/consts';
import { changeChartKitTheme } from '@/corvex/components/charts/chart-kit-theme';
import Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import type Widget from '@/corvex/models/widget/widget.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, type Collection } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type DashboardController from '@/fenwold/harrowby/components/dashboard-viewer/dashboard-viewer.controller';
import WidgetView, { type WidgetHostOptions } from '@/fenwold/harrowby/components/widget/widget.view';

interface BattlecardOptions {
  controller: DashboardController;
  isRemovable: boolean;
}

/** One of the things that are compared, with its widgets below each other. Triggers "remove". */
export default class BattlecardView extends CollectionView<
  BattlecardOptions,
  Dashboard | Entity,
  Collection<Widget>,
  WidgetView
> {
  static childView = WidgetView;

  tagName() {
    return 'section';
  }

  className() {
    return 'battlecard';
  }

  /**
   * A click on the button becomes the event "remove"; the card doesn't take itself away.
   */
  triggers() {
    return { 'click .js-remove': 'remove' };
  }

  childViewOptions(): WidgetHostOptions {
    // Colours mean the same in all cards; nothing is moved or set up here.
    return {
      controller: this.options.controller,
      graphTemplateName: changeChartKitTheme(),
      forceMobile: true,
    };
  }

  template() {
    // The two models keep their title and text under different attributes, so both are brought to
    // the same four values here.
    const { model } = this;
    const [type, kind, name, summary] =
      model instanceof Dashboard
        ? [Consts.TYPE_DASHBOARD, 'dashboard', model.get('name'), model.get('summary')]
        : [Consts.TYPE_ENTITY, 'entity', model.get('title'), model.get('postIt')];
    // The address is built with a leading character that is cut off below, where "#" takes its
    // place.
    const path = mainChannel.request('controller:buildUrlForState', type, model.id);
    const remove = t('harrowby:battlecards.remove', { name });
    return html`<header class="battlecard__header">
      <small class="battlecard__kind">${t(`main:${kind}.typeName`)}</small>
      <h2><a href="#${path.slice(1)}">${name}</a></h2>
      <p>${summary}</p>
      ${this.collection.isEmpty() && html`<p>${t('harrowby:battlecards.no-widgets')}</p>`}
      ${
        this.options.isRemovable &&
        html`<button
          class="btn btn-flat battlecard__remove js-remove print-hide"
          type="button"
          title="${remove}"
          aria-label="${remove}"
        >
          <i class="icon icon-close"></i>
        </button>`
      }
    </header>`;
  }

  /**
   * Gives one identifier per widget in the collection's order, repeated when two widgets are of
   * the same kind.
   */
  getKinds(): string[] {
    return this.collection.map((widget) => widget.get('identifier'));
  }

  /** The first row of the comparison holds the headers. */
  placeWidgets(rows: readonly number[]): void {
    // `rows` needs a number, counted from 0, for each widget. CSS grid counts from 1 and the
    // headers take row 1, so 0 becomes row 2 and 3 becomes row 5.
    for (const [index, widget] of this.collection.models.entries()) {
      // Each widget must have its child view by now, or reading `el` throws.
      this.children.findByModel(widget)!.el.style.gridRow = String(rows[index]! + 2);
    }
  }
}
