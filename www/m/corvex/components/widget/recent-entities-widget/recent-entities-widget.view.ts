/*
 * Lists the entities that changed last, at most `nb_display` of them. Once attached, the view
 * fills its one region with a loader, requests a single page over the main channel, then puts the
 * list or a failure view in the loader's place.
 */
import EntitiesListView from '@/corvex/components/generic-list/entities-list/entities-list.view';
import LoaderView from '@/corvex/components/loader/views/loader.view';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';
import { html } from '@/lib/html';
import { mainChannel } from '@/message-channels';
import WidgetContentView from '@/corvex/components/widget/widget-content.view';
import WidgetFailureView from '@/corvex/components/widget/widget-failure.view';

export interface RecentEntitiesAttributes extends WidgetAttributes {
  /** How many entities are shown. */
  nb_display: number;
}

/** What changed last in the knowledge base. */
export default class RecentEntitiesWidgetView extends WidgetContentView<RecentEntitiesAttributes> {
  className() {
    return 'recent-entities-widget';
  }

  regions() {
    return { list: 'div' };
  }

  template() {
    return html`<div></div>`;
  }

  onAttach() {
    this.showChildView('list', new LoaderView());
    mainChannel
      .request('store:entity:getCollection', {
        pageSize: this.model.get('nb_display'),
        sortKey: '-lastModif',
        // Cancels the event's default handling, as `fail` below shows the error within the widget.
        error: (_entities, _response, event) => event.preventDefault(),
      })
      .done((collection) => {
        // The answer may come after the widget was closed, when there is no region left to fill.
        if (this.isDestroyed()) return;
        this.showChildView('list', new EntitiesListView({ collection, displayPaginationButtons: false }));
        sayIsDrawn(this);
      })
      .fail(() => {
        if (this.isDestroyed()) return;
        // A retry repeats the whole sequence, so the loader replaces this failure view first.
        this.showChildView('list', new WidgetFailureView({ retry: () => this.onAttach() }));
      });
  }
}
