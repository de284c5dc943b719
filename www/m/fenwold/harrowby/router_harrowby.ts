/*
 * Turns addresses into calls of the controller. A table pairs each pattern with the name of a
 * controller method, and the router's constructor binds these methods and registers them in
 * reverse. In a pattern, `:id` stands for one segment, brackets enclose an optional part, and
 * `*address` at the end takes whatever is left. The single router made here also gives access to
 * its controller.
 */
import { Router } from '@/lib/mvc';
import AppController from './controller_harrowby';

/**
 * The names of the controller's methods. Keys that hold something else map to `never` and drop out
 * of the union, so a misspelt operation or a plain field in the table does not compile.
 */
type Operation = {
  [K in keyof AppController]: AppController[K] extends (...args: never[]) => unknown ? K : never;
}[keyof AppController];

/** The first pattern that an address matches decides. Ids and, behind them, the query go to the operation in order. */
const routes: Record<string, Operation> = {
  '': 'showDefaultScreen',
  mytopics: 'showMyTopics',
  'followed-topics': 'showMyFollowedTopics',
  'followed-newsletters': 'showMyFollowedNewsletters',
  mycontributions: 'showMyContributions',
  admin: 'showAdmin',
  inbox: 'showInbox',
  help: 'showHelp',
  'entities/:id': 'showEntity',
  'entities/:id/print': 'showEntityPrintView',
  'entities/:id/pdf-export': 'showEntityPdfExportView',
  'groups/:id/entities/:id': 'showEntityFromGroup',
  'mybaskets(/capitalized-documents/:id)': 'showMyBaskets',
  'mybaskets/newsletters/:id': 'showNewsletterInBasketsContext',
  'myentities(/entities/:id)': 'showMyEntities',
  'groups/:id': 'showGroup',
  'dashboards/:id': 'showDashboard',
  'dashboards/:id/print': 'showDashboardPrintView',
  'dashboards/:id/pdf-export': 'showDashboardPdfExportView',
  'groups/:id/dashboards/:id': 'showDashboardInGroupContext',
  'mytopics/dashboards/:id': 'showDashboardInMyTopicsContext',
  'followed-topics/dashboards/:id': 'showDashboardInFollowedTopicsContext',
  '(groups/:id/dashboards/:id)/companies/:id': 'showCompany',
  'capitalized-documents/:id': 'showCapitalizedDocument',
  'capitalized-documents/:id/print': 'showCapitalizedDocumentPrintView',
  'groups/:id/dashboards/:id/companies/:id/capitalized-documents/:id': 'showCapitalizedDocumentFromCompany',
  'inbox/capitalized-documents/:id': 'showCapitalizedDocumentFromInbox',
  'newsletters/:id/newsletter-history/:id': 'showNewsletterHistory',
  'newsletters/:id/newsletter-history/:id/capitalized-documents/:id':
    'showCapitalizedDocumentFromNewsletterHistory',
  'indexed-documents/:id': 'showIndexedDocument',
  'newsletters/:id(/capitalized-documents/:id)': 'showNewsletter',
  '(groups/:id/dashboards/:id)/newsletters/:id(/capitalized-documents/:id)':
    'showNewsletterInDashboardContext',
  'followed-newsletters/newsletters/:id(/capitalized-documents/:id)':
    'showNewsletterInFollowedNewslettersContext',
  search: 'showMetasearch',
  'doc-list': 'showDocumentList',
  'doc-list/:segment/:id': 'showListedDocument',
  iframe: 'initIframeMode',
  'popup/:route': 'initPopupMode',
  '*address': 'onRouteNotFound',
};

class PortalRouter extends Router {
  /**
   * Set as soon as `super()` returns, so it is ready for the loop in the constructor.
   */
  readonly controller = new AppController();

  constructor() {
    super();
    // The framework tries the route first that was added last.
    for (const [pattern, operation] of Object.entries(routes).toReversed()) {
      // `newsletters/6` also fits the longer pattern with the optional group and topic, but
      // `showNewsletter` stands higher in the table and gets it. Binding keeps `this` on the
      // controller, and fixes the method now: replacing it on the controller later does not change
      // the route.
      this.route(pattern, operation, this.controller[operation].bind(this.controller));
    }
  }
}

export default new PortalRouter();
