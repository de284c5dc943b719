/*
 * Ties each address of the media search to a method of the controller. Importing the module is
 * enough to register the routes, as it exports an instance.
 */
import { Router } from '@/lib/mvc';
import AppController from './controller_orbelle';

class MediaSearchRouter extends Router {
  readonly controller = new AppController();

  constructor() {
    super();
    const { controller } = this;
    // The framework tries the route first that was added last.
    this.route('*address', 'onRouteNotFound', () => controller.onRouteNotFound());
    this.route('search', 'showMetasearch', (query) => controller.showMetasearch(query));
    // For "indexed-documents/web-3" the id is "web-3".
    this.route('indexed-documents/:id', 'showIndexedDocument', (id) => controller.showIndexedDocument(id!));
    this.route('', 'showDefaultScreen', () => controller.showDefaultScreen());
  }
}

export default new MediaSearchRouter();
