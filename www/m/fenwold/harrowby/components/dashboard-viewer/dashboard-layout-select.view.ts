/*
 * Offers the page layouts as picture buttons and saves the one that is pressed. The collection is
 * made from LAYOUTS, with selected set where a layout matches the topic. A click reaches the
 * parent as 'choose' and goes through leavePage; then the new mark is shown at once, the update is
 * sent, and success asks for the page to be drawn anew. If sending fails, the earlier mark comes
 * back.
 */
import type Dashboard from '@/corvex/models/dashboard.model';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, View, type Model } from '@/lib/mvc';
import { getVelquorUrl } from '@/lib/helpers-urls';
import { leavePage } from '@/lib/navigation/leaving';
import { mainChannel, ventChannel } from '@/message-channels';
import { sendFrom } from '@/ui/core/dialog-life';
import { LAYOUTS, type Layout } from './layouts';

type LayoutItem = Model<Layout & { selected: boolean }>;

/** A way to divide the page, as a picture. */
export class LayoutSelectItemView extends View<object, LayoutItem> {
  tagName() {
    return 'button';
  }

  className() {
    return 'layout-select__item';
  }

  attributes() {
    return { type: 'button' };
  }

  triggers() {
    return { click: 'choose' };
  }

  modelEvents() {
    return { 'change:selected': 'showSelected' };
  }

  template() {
    const { name, areasNumber } = this.model.attributes;
    const picture = getVelquorUrl(`fenwold/harrowby/assets/img/dashboard-viewer/${name}.png`);
    return html`<img
      src="${safeUrl(picture)}"
      width="96"
      height="64"
      alt="${t('harrowby:dashboard.columns', { count: areasNumber })}"
    />`;
  }

  onRender() {
    // The markup carries no state, so it is set after each drawing; later changes come through
    // change:selected.
    this.showSelected();
  }

  showSelected() {
    const isSelected = this.model.get('selected');
    this.el.classList.toggle('selected', isSelected);
    this.el.setAttribute('aria-pressed', String(isSelected));
  }
}

/** Lets the user choose how the columns of a topic share the page. */
export default class DashboardLayoutSelectView extends CollectionView<
  object,
  Dashboard,
  Collection<LayoutItem>,
  LayoutSelectItemView
> {
  static childView = LayoutSelectItemView;

  className() {
    return 'layout-select';
  }

  initialize() {
    const { areasDisposition, areasNumber } = this.model.attributes;
    // Both numbers have to match. If no layout has the pair, none is marked.
    const isCurrent = (layout: Layout) =>
      layout.areasDisposition === areasDisposition && layout.areasNumber === areasNumber;
    this.collection = new Collection<LayoutItem>(
      LAYOUTS.map((layout) => ({ ...layout, selected: isCurrent(layout) })),
    );
  }

  childViewEvents() {
    // The page is drawn anew with all that is being written in its widgets.
    return { choose: ({ model }: LayoutSelectItemView) => leavePage(() => this.choose(model)) };
  }

  choose(chosen: LayoutItem): void {
    // Read before select moves the mark. It is undefined when no layout was marked, and a failed
    // save then clears the marks again.
    const before = this.collection.findWhere({ selected: true });
    const select = (layout?: LayoutItem) =>
      this.collection.each((item) => void item.set('selected', item === layout));
    select(chosen);
    const { areasDisposition, areasNumber } = chosen.attributes;
    const saving = mainChannel.request('store:dashboard:update', {
      model: this.model,
      data: { areasDisposition, areasNumber },
      success: () => void ventChannel.trigger('dashboard-viewer:refresh'),
    });
    void sendFrom(saving, this.el).catch(() => select(before));
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The page of a topic is to be drawn anew. */
    'dashboard-viewer:refresh'(): void;
  }
}
