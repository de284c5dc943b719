import EntityViewerComponent, {
  type EntityViewerOptions,
} from '@/corvex/components/entity/entity-viewer/entity-viewer.view';

/** An entity in the portal, whose own bar lies above it. */
export default class PortalEntityViewerView extends EntityViewerComponent {
  preinitialize(options: EntityViewerOptions = {}) {
    super.preinitialize({ ...options, behavior: 'mobile' });
  }
}
