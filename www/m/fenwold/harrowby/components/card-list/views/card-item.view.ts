import { noHtml } from '@/lib/html';
import { Region, View, type AnyModel, type Id, type ViewClass } from '@/lib/mvc';

export interface CardItemOptions {
  /** The class of the card. */
  customCardView: ViewClass;
  /** What the card shows, when it isn't the item itself: the page of a publication. */
  shown?: AnyModel | null;
  publishedTopicId?: Id;
  /** Classes for the item. */
  classes?: string;
  cardOptions?: object;
}

/** An item of a list of cards. It holds the card, and tells dragging which model that is. */
export default class CardView extends View<CardItemOptions> {
  className() {
    return `card-list_item ${this.options.classes ?? ''}`.trim();
  }

  template() {
    return noHtml;
  }

  onRender() {
    const { customCardView, shown, publishedTopicId, cardOptions = {} } = this.options;
    const model = shown ?? this.model;
    this.el.dataset.id = String(model.id);
    this.addRegion('card', new Region({ el: this.el }));
    const { collection } = this;
    this.showChildView('card', new customCardView({ model, publishedTopicId, collection, cardOptions }));
  }
}
