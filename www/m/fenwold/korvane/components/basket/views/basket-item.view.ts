/*
 * Shows a basket as a button whose name, count and mark are filled in by showState, after
 * rendering and again when the model changes. A press is passed up to the list as an event.
 * Documents dragged over it highlight the button, and a drop reads their ids and adds them to the
 * basket.
 */
import { addToBasket, iconOf, nameOf } from '@/corvex/components/basket/basket-commands';
import type Basket from '@/corvex/models/basket.model';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { holdFor } from '@/ui/core/hold';

/** The list drags its lines by their element ids: "tr12,tr15". */
const draggedIds = ({ dataTransfer }: DragEvent) =>
  (dataTransfer?.getData('text') ?? '').split(',').flatMap((line) => /^tr(\d+)$/.exec(line)?.[1] ?? []);

/** A basket in the chooser. Documents of the list can be dropped on it. */
export default class BasketItemView extends View<object, Basket> {
  tagName() {
    return 'li';
  }

  events() {
    return {
      'click button': () => this.trigger('press', this.model),
      dragover: 'onDragOver',
      dragleave: () => this.showTarget(false),
      drop: 'onDrop',
    };
  }

  modelEvents() {
    return { 'change:name change:articlesCount change:selected': 'showState' };
  }

  template() {
    return html`<button type="button" class="basket-item mdc-list-item">
      <i class="icon ${iconOf(this.model)}" aria-hidden="true"></i>
      <span class="basket-item__name"></span>
      <span class="basket-item__count"></span>
    </button>`;
  }

  onRender() {
    this.showState();
  }

  /**
   * During dragover a browser tells only the types of the data, not the data itself, so the ids
   * are checked in onDrop. Without preventDefault the browser would refuse the drop.
   */
  onDragOver(event: JQuery.DragOverEvent) {
    if (!event.originalEvent?.dataTransfer?.types.includes('text/plain')) return;
    event.preventDefault();
    this.showTarget(true);
  }

  onDrop(event: JQuery.DropEvent) {
    event.preventDefault();
    this.showTarget(false);
    const ids = draggedIds(event.originalEvent!);
    // Dropped text without any document ids changes nothing.
    if (ids.length > 0) void holdFor(addToBasket(this.model, ids), [this.el]);
  }

  showState(): void {
    const { selected = false, articlesCount } = this.model.attributes;
    this.$('button').toggleClass('mdc-list-item--selected', selected).attr('aria-current', String(selected));
    this.$('.basket-item__name').text(nameOf(this.model));
    // A count of 0 leaves the place empty, as an undefined one does.
    this.$('.basket-item__count').text(articlesCount || '');
  }

  private showTarget(isTarget: boolean): void {
    this.$('button').toggleClass('basket-item--target', isTarget);
  }
}
