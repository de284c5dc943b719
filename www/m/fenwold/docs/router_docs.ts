/*
 * Sends the empty address to the controller's default screen, bound so that `this` survives the
 * later call.
 */
import { Router } from '@/lib/mvc';
import AppController from './controller_docs';

class DocsRouter extends Router {
  readonly controller = new AppController();

  constructor() {
    super();
    this.route('', 'showDefaultScreen', this.controller.showDefaultScreen.bind(this.controller));
  }
}

export default new DocsRouter();
