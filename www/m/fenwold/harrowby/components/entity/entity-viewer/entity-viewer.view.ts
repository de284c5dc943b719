import EntityViewerComponent, {
  type EntityViewerOptions,
} from '@/corvex/components/entity/entity-viewer/entity-viewer.view';
import type { PageViews } from '@/corvex/components/entity/entity-viewer/page-views';
import PortalPageViews from './portal-page-views';

/** An entity in the portal, whose own bar lies above it. */
export default class PortalEntityViewerView extends EntityViewerComponent {
  preinitialize(options: EntityViewerOptions = {}) {
    super.preinitialize({ ...options, behavior: 'mobile' });
  }

  /** Their code comes with the screen's. */
  protected createPageViews(): Promise<PageViews> {
    return Promise.resolve(new PortalPageViews());
  }
}
