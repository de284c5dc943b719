import type Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import { html } from '@/lib/html';
import { CollectionView, View, type Collection, type ViewClass } from '@/lib/mvc';
import EntityAvatar from '../entity-avatar/entity-avatar.view';
import { displayHeader } from './entity-header';
import HomeContent from './home-content.view';

interface PrintOptions {
  /** Shows a page; it belongs to the portal. */
  pageView: ViewClass;
  /** What every page gets. */
  pageOptions: object;
}

class FirstPageView extends View<object, Entity> {
  className() {
    return 'entity-print__first';
  }

  regions() {
    return { avatar: '.js-avatar', home: '.js-home' };
  }

  template() {
    return html`${displayHeader(this.model)}
      <div class="js-home"></div>`;
  }

  onRender() {
    const { model } = this;
    this.showChildView('avatar', new EntityAvatar({ model }));
    this.showChildView('home', new HomeContent({ model }));
  }
}

class DashboardListView extends CollectionView<PrintOptions, Dashboard, Collection<Dashboard>> {
  childView() {
    return this.options.pageView;
  }

  childViewOptions(page: Dashboard) {
    return {
      ...this.options.pageOptions,
      className: 'dashboard-viewer printable-dashboard',
      printMode: true,
      printPage: 'entity',
      childIndex: this.collection.indexOf(page),
    };
  }
}

/** An entity with all its pages on paper; its name stands on every sheet. */
export default class EntityViewerPrintView extends View<PrintOptions, Entity, Collection<Dashboard>> {
  className() {
    return 'entity-print';
  }

  regions() {
    return { first: '.js-first', pages: '.js-pages' };
  }

  template() {
    const { normalizedTitle, title } = this.model.attributes;
    return html`<table class="entity-print__table">
      <thead>
        <tr>
          <th>${(normalizedTitle ?? title).toUpperCase()}</th>
        </tr>
      </thead>
      <tbody>
        <tr>
          <td>
            <div class="js-first"></div>
            <div class="js-pages"></div>
          </td>
        </tr>
      </tbody>
    </table>`;
  }

  onRender() {
    const { model, collection } = this;
    const { pageView, pageOptions } = this.options;
    this.showChildView('first', new FirstPageView({ model }));
    this.showChildView('pages', new DashboardListView({ collection, pageView, pageOptions }));
  }
}
