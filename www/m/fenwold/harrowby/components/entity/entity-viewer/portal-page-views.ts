/*
 * Builds the pages of an entity from the dashboard viewer, and the catalogue from which widgets
 * are added. One controller, made with the instance, goes to each page and to the catalogue, and
 * addWidget reaches its listeners by an event on it. Since it is shared, destroy ends it for them
 * all.
 */
import type { PageOptions, PageViews } from '@/corvex/components/entity/entity-viewer/page-views';
import type Dashboard from '@/corvex/models/dashboard.model';
import type WidgetDefinition from '@/corvex/models/widget/widget-definition.model';
import { lazy } from '@/lib/lazy';
import type { AnyView } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import DashboardController from '@/fenwold/harrowby/components/dashboard-viewer/dashboard-viewer.controller';
import DashboardViewerView from '@/fenwold/harrowby/components/dashboard-viewer/dashboard-viewer.view';

const loadCatalogue = lazy(
  () => import('@/fenwold/harrowby/components/dashboard-viewer/widget-add-menu.view'),
);

/** The portal shows the pages of an entity as it shows its topics. */
export default class PortalPageViews implements PageViews {
  private readonly controller = new DashboardController();

  createPage(model: Dashboard, options: PageOptions): AnyView {
    const { controller } = this;
    // The fixed keys follow the spread, so the options can't replace the shared controller.
    return new DashboardViewerView({ ...options, model, controller, hideHeader: true, pageOnly: true });
  }

  async createCatalogue(): Promise<AnyView> {
    // Code and list are fetched side by side; if either fails, no catalogue is made.
    const [Catalogue, collection] = await Promise.all([
      loadCatalogue(),
      mainChannel.request('store:widget:getWidgetList'),
    ]);
    return new Catalogue({ collection, controller: this.controller, entityMode: true });
  }

  addWidget(definition: WidgetDefinition): void {
    this.controller.trigger('widget:add', definition);
  }

  destroy(): void {
    this.controller.destroy();
  }
}
