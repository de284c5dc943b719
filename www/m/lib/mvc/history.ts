import Backbone, { History, Router as BaseRouter } from 'backbone';
import './setup';

/**
 * Compares addresses decoded: an address that the application has just written with encoded characters would
 * otherwise be taken for a new one, and its route would run a second time.
 */
class DecodedHistory extends History {
  checkUrl(): false | undefined {
    const current = this.decodeFragment(this.getFragment().split('#')[0]!);
    if (current === this.fragment) return false;
    this.loadUrl();
    return undefined;
  }
}

export const history = (Backbone.history = new DecodedHistory());

export class Router extends BaseRouter {}
