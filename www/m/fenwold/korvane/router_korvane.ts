import App from '@/app';
import { history, Router } from '@/lib/mvc';
import { leavePlace } from '@/lib/navigation/steps';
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
  private address = '';

  constructor() {
    super();
    for (const [pattern, operation] of Object.entries(routes)) {
      const show: (...parameters: string[]) => Promise<void> = this.controller[operation].bind(
        this.controller,
      );
      this.route(
        pattern,
        operation,
        (...parameters: string[]) => void this.follow(() => show(...parameters)).catch(console.error),
      );
    }
    // A view has places of its own below one address.
    window.addEventListener('popstate', () => {
      if (!App.isInKORVANEContext() && !history.isBrowserAhead()) history.loadUrl();
    });
  }

  /** The address has changed already: whoever stays with what he has entered gets its own back. */
  private async follow(show: () => Promise<void>): Promise<void> {
    // A classic page asks by itself.
    const question = App.isInKORVANEContext() ? undefined : leavePlace();
    if (question && !(await question)) {
      history.navigate(this.address, { replace: true });
      return;
    }
    this.address = history.getFragment();
    await show();
  }
}

export default new MainRouter();
