/*
 * Gives a list of entities a page with a single region and lets a subclass vary that list.
 * Rendering builds the list through createList and shows it, and a call to select the first
 * element is passed on to whatever list stands in the region, if there is one.
 */
import type Entity from '@/corvex/models/entity.model';
import { html } from '@/lib/html';
import { View, type Collection } from '@/lib/mvc';
import type { StateConfig } from '@/lib/navigation/definitions';
import EntitiesListView, {
  type PortalEntitiesOptions,
} from '@/fenwold/harrowby/components/entity/entities-list/entities-list.view';

export type EntitiesListViewerOptions = PortalEntitiesOptions & { cfg?: StateConfig };

/** A page of entities. Where there is room, the chosen one stands beside them. */
export default class EntitiesListViewerView extends View<
  EntitiesListViewerOptions,
  never,
  Collection<Entity>
> {
  className() {
    return 'fit entities-list-viewer';
  }

  regions() {
    return { docList: '.doclist-viewer-content' };
  }

  template() {
    return html`<div class="doclist-viewer-content"></div>`;
  }

  onRender() {
    if (!this.isDestroyed()) this.showChildView('docList', this.createList());
  }

  selectFirstElementOnList(): void {
    (this.getChildView('docList') as EntitiesListView | undefined)?.selectFirstElementOnList();
  }

  /**
   * Later spreads win: the argument beats the defaults here, and these beat the view's own
   * options.
   */
  protected createList(options?: PortalEntitiesOptions): EntitiesListView {
    return new EntitiesListView({
      ...this.options,
      collection: this.collection,
      displayPaginationButtons: true,
      selectFirstDocOnLoad: true,
      ...options,
    });
  }
}
