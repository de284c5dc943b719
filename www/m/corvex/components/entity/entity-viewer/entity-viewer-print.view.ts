/*
 * Lays out an entity for paper: a first page with its head and its home content, then each
 * dashboard under a numbered heading. The pages are made by the `PageViews` that is handed in, and
 * each of them tells by a DOM event that it is drawn. `printWhenDrawn` waits for these events,
 * then marks the body for an export or opens the print dialog and closes the window.
 */
import { waitForMultipleDomEvents } from '@/corvex/helpers/actions/waiting';
import type Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type Collection } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import EntityAvatar from '@/corvex/components/entity/entity-avatar/entity-avatar.view';
import { displayHeader } from './entity-header';
import HomeContent from './home-content.view';
import type { PageViews } from './page-views';

interface PrintOptions {
  pageViews: PageViews;
}

/** How long the document waits for the widgets of its pages. */
const MAX_WAIT = 45_000;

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

/** One page under its name and its number. */
class PrintedPageView extends View<PrintOptions & { childIndex: number; total: number }, Dashboard> {
  className() {
    return 'printable-dashboard';
  }

  regions() {
    return { page: '.js-printed' };
  }

  template() {
    const { childIndex, total } = this.options;
    return html`<header class="entity-print__heading">
        <h2>${this.model.get('name')}</h2>
        <span>${t('main:entity.pages.number', { number: childIndex + 1, total })}</span>
      </header>
      <div class="js-printed"></div>`;
  }

  onRender() {
    this.showChildView('page', this.options.pageViews.createPage(this.model, { printPage: 'entity' }));
  }
}

class DashboardListView extends CollectionView<PrintOptions, Dashboard, Collection<Dashboard>> {
  static childView = PrintedPageView;

  /**
   * The index counts from 0 and the heading adds 1: the second of three pages gets `childIndex` 1
   * and `total` 3, and is printed as number 2 of 3.
   */
  childViewOptions(page: Dashboard) {
    const { collection } = this;
    return {
      pageViews: this.options.pageViews,
      childIndex: collection.indexOf(page),
      total: collection.length,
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
    // Comes before the child views are shown. An async function runs at once up to its first
    // `await`, so the wait for the events is asked for before any page can send one; called last,
    // it could miss a page that is drawn immediately.
    this.printWhenDrawn().catch(console.error);
    this.showChildView('first', new FirstPageView({ model }));
    this.showChildView('pages', new DashboardListView({ collection, pageViews: this.options.pageViews }));
  }

  private async printWhenDrawn(): Promise<void> {
    // Read before the wait, because the mode may have changed by the time the pages are drawn.
    const isExported = mainChannel.request('states:isInPdfExportMode');
    // One event is expected for each page. `idKey` names the field that tells the senders apart,
    // so a page that reports twice does not stand in for one that is still drawing.
    await waitForMultipleDomEvents({
      $element: this.$el,
      eventName: Events.DASHBOARD_RENDERED,
      eventCount: this.collection.length,
      idKey: 'viewId',
      maxWait: MAX_WAIT,
    });
    // The view may have been removed during the wait; then there is nothing to print, and the
    // window must stay open.
    if (this.isDestroyed()) return;
    if (isExported) {
      // The platform's export waits for it.
      document.body.classList.add('qiv-entity-rendered');
    } else {
      window.print();
      window.close();
    }
  }
}
