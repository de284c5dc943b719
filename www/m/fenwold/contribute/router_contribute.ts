import { Router } from '@/lib/mvc';
import routes from './constants/routes';
import AppController from './controller_contribute';

/** Each address with its operation. The framework tries the last one first. */
const OPERATIONS = [
  ['*address', 'onRouteNotFound'],
  ['', 'showDefaultScreen'],
  [routes.CONTRIBUTE_NOTE, 'showNote'],
  [routes.CONTRIBUTE_FILE, 'showFile'],
  [routes.CONTRIBUTE_URL, 'showUrl'],
  [`${routes.CONTRIBUTE_ENTITY}(/)`, 'showEntity'],
  [`${routes.CONTRIBUTE_ENTITY}/:name`, 'showEntity'],
] as const;

class ContributeRouter extends Router {
  readonly controller = new AppController();

  constructor() {
    super();
    for (const [address, operation] of OPERATIONS) {
      // The last value is the address's query, which must not set options of a view.
      this.route(address, operation, (...values) => this.controller[operation](values.slice(0, -1)[0]));
    }
  }
}

export default new ContributeRouter();
