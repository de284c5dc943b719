import { Router } from '@/lib/mvc';
import AppController from './controller_korvane';

/** The parameters of an address go to its operation in order, as texts. A later pattern is tried before an earlier one. */
const routes: Record<string, keyof AppController> = {
  '*address': 'showDesk',
  rules: 'showRules',
  'rulesScenario/:scenarioId': 'showRules',
  'wizard/:id': 'showWizard',
  basket: 'showBasket',
  'basket/:id': 'showBasketContent',
  treeview: 'showTreeView',
  addressBook: 'showAddressBook',
  adminHashtags: 'showAdminHashtags',
  'hashtags/:id/:type': 'showHashtagList',
};

class MainRouter extends Router {
  readonly controller = new AppController();

  constructor() {
    super();
    for (const [pattern, operation] of Object.entries(routes)) {
      const show: (...parameters: string[]) => Promise<void> = this.controller[operation].bind(
        this.controller,
      );
      this.route(
        pattern,
        operation,
        (...parameters: string[]) => void show(...parameters).catch(console.error),
      );
    }
  }
}

export default new MainRouter();
