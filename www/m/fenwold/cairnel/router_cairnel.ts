import { Router } from '@/lib/mvc';
import routes from './constants/routes';
import CairnelController from './controller_cairnel';

/** An address names all the states on the way to its own, which is the last. */
const ABOVE = '(*above/)';

class CairnelRouter extends Router {
  readonly controller = new CairnelController();

  /** The framework tries the last address first. */
  constructor() {
    super();
    const { controller } = this;
    this.route('*404', 'onRouteNotFound', () => controller.onRouteNotFound());
    this.route(routes.SOURCE_CATEGORY, 'showSourceCategories', () => controller.showSourceCategories());
    this.route(`${ABOVE}${routes.SOURCE_CATEGORY}/:key`, 'showSourceCategory', (_above, key) =>
      controller.showSourceCategory(key!),
    );
    this.route(`${ABOVE}${routes.SOURCE_TYPE}/:key`, 'showSourceType', (_above, key) =>
      controller.showSourceType(key!),
    );
    this.route(`${ABOVE}${routes.SOURCE_FORM}/:key(/:id)`, 'showSourceForm', (_above, key, id) =>
      controller.showSourceForm(key!, id),
    );
  }
}

export default new CairnelRouter();
