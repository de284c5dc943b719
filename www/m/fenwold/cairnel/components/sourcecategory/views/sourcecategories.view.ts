/*
 * Shows a list of cards in its region after rendering, and leaves to createCards which cards those
 * are. A subclass overrides that one method to fill the same frame with another collection.
 */
import { html } from '@/lib/html';
import { View, type AnyModel } from '@/lib/mvc';
import SourcesCollectionView from './sources-collection.view';

/** The catalogue's home: a card for each category. */
export default class SourceCategoriesView<M = AnyModel> extends View<object, M> {
  className() {
    return 'sourcetype-container boxContent--horizontal';
  }

  regions() {
    return { list: '.sourcecategory__sources' };
  }

  template() {
    return html`<div class="sourcecategory__sources"></div>`;
  }

  onRender() {
    this.showChildView('list', this.createCards());
  }

  protected createCards(): SourcesCollectionView {
    return new SourcesCollectionView({ collection: this.collection });
  }
}
