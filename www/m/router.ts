import AppController from './controller';
import { Router } from './lib/mvc';

/** The shared router has no routes of its own: applications bring theirs. With it comes the one controller. */
class SharedRouter extends Router {
  readonly controller = new AppController();
}

export default new SharedRouter();
