import App from '@/app';
import type { StoreRequest } from '@/corvex/stores/store-request';
import { Events } from '@/events';
import { getDynamicQivUrl } from '@/lib/helpers-urls';
import { lazy } from '@/lib/lazy';
import type { AnyView } from '@/lib/mvc';
import { noteStep } from '@/lib/navigation/steps';
import { korvaneChannel, mainChannel, ventChannel } from '@/message-channels';
import type { NewsletterEdit } from './components/basket/views/basket-content.view';
import type { OpenedBasket } from './components/basket/views/basket.view';

const loadRules = lazy(() => import('./components/rules/views/rules.view'));
const loadWizard = lazy(() => import('./newsletter-page'));
const loadBaskets = lazy(() => import('./components/basket/views/basket.view'));
const loadBasketHeader = lazy(() => import('./components/basket/views/basket-content.view'));
const loadAddressBook = lazy(() => import('./components/address-book/views/address-book.view'));
const loadAdminHashtags = lazy(() => import('./components/hashtags/views/admin-hashtags.view'));
const loadHashtagList = lazy(() => import('./components/hashtags/views/hashtag-list.view'));
const loadTreeView = lazy(() => import('@/corvex/components/treeview/views/treeview.view'));

// A link leads straight there.
if (location.hash.startsWith('#wizard/')) loadWizard.preload();

/** For views that are made to stand in a classic page, and bring no frame. */
function showInCard(view: AnyView): void {
  view.el.classList.add('page-card');
  App.getRegion().show(view);
}

/** No classic page stands around these screens to take what they announce. The place knows that there is one before it. */
function goTo(route: string): void {
  window.addEventListener('hashchange', () => noteStep({ isOpenedHere: true }), { once: true });
  location.assign(`#${route}`);
}

/** The few screens of the main application that have an address of their own. */
export default class AppController {
  /** All else is on the analysts' own page. */
  async showDesk(): Promise<void> {
    if (!App.isInKORVANEContext()) location.replace(getDynamicQivUrl('', config.forceDesktopParam));
  }

  /**
   * The id is that of a basket, or 0. Then "?newsletterId=" may name a newsletter, "startFrom=" its step, and
   * "docList=" the documents of an instant mail.
   */
  async showWizard(basketId: string, query?: string): Promise<void> {
    // Beside the scripts; the wizard takes the answers under way, and tells what fails.
    const ahead: Pick<StoreRequest, 'error'> = {
      error: (_object, _response, event) => event.preventDefault(),
    };
    void mainChannel.request('store:newsletter:getContext', ahead);
    void mainChannel.request('store:newsletter:getCollection', ahead);
    void mainChannel.request('store:newsletter-template:getCollection', ahead);
    const createWizard = await loadWizard();
    const asked = new URLSearchParams(query ?? '');
    const [newsletterId, startFrom, docList] = ['newsletterId', 'startFrom', 'docList'].map(
      (name) => asked.get(name) ?? undefined,
    );
    App.getRegion().show(
      createWizard({ basketId, newsletterId, startFrom, docList, storeName: 'newsletter' }),
    );
  }

  async showBasket(): Promise<void> {
    const BasketView = await loadBaskets();
    const view = new BasketView();
    view.listenTo(ventChannel, Events.BASKET_OPEN, ({ id }: OpenedBasket) => goTo(`basket/${id}`));
    showInCard(view);
  }

  async showBasketContent(basketId: string): Promise<void> {
    const BasketContentView = await loadBasketHeader();
    const view = new BasketContentView({ basketId });
    view.listenTo(
      korvaneChannel,
      Events.NEWSLETTER_EDIT,
      ({ newsletterId, startFrom = '' }: NewsletterEdit) =>
        goTo(`wizard/${basketId}?newsletterId=${newsletterId}&startFrom=${startFrom}`),
    );
    showInCard(view);
  }

  async showAddressBook(): Promise<void> {
    const AddressBook = await loadAddressBook();
    App.getRegion().show(new AddressBook());
  }

  async showAdminHashtags(): Promise<void> {
    const AdminHashtags = await loadAdminHashtags();
    App.getRegion().show(new AdminHashtags());
  }

  /** No page around it knows the document, so it is fetched. */
  async showHashtagList(documentId: string, documentType: string): Promise<void> {
    const HashtagList = await loadHashtagList();
    showInCard(new HashtagList({ documentId, documentType, needFetching: true }));
  }

  async showRules(scenarioId?: string | null): Promise<void> {
    const RulesView = await loadRules();
    App.getRegion().show(new RulesView(scenarioId ? { scenarioId } : {}));
  }

  async showTreeView(): Promise<void> {
    const TreeView = await loadTreeView();
    showInCard(new TreeView({ storeName: 'store:explorer:getRubriquesByParentId', onCheck: console.log }));
  }
}
