import App from '@/app';
import { Consts, type TypeName } from '@/consts';
import { Events } from '@/events';
import { canGoToContribute } from '@/lib/helpers/helpers-rights';
import { history, type Id } from '@/lib/mvc';
import { readAddressPath } from '@/lib/navigation/address-path';
import type { StateConfig } from '@/lib/navigation/definitions';
import type { StateIds } from '@/lib/navigation/graph';
import type { DisplayModes } from '@/lib/navigation/requests';
import { decodeText, parseQueryString } from '@/lib/helpers-urls';
import { tellOldLink } from '@/lib/shell/errors';
import { mainChannel, ventChannel } from '@/message-channels';
import MainLayoutView from './components/main-layout/views/main-layout.view';
import routes from './constants/routes';

type GivenId = Id | null | undefined;
type Query = string | null;

/** What a link to a document may say about how it is shown. */
const DOCUMENT_OPTIONS = [
  'printMode',
  'pdfExportMode',
  'context',
  'contextId',
  'termsToHighLight',
  'newsletterHistoryId',
  'fullScreen',
  'hideCloseButton',
];

/** The piece of an address that names a sending of its newsletter. */
const SENDING = new RegExp(`/${routes.NEWSLETTER_HISTORY}/(\\d+)`);

/** Turns the addresses of the portal into its screens. */
export default class AppController {
  printMode: unknown = false;
  pdfExportMode: unknown = false;
  // These hold as long as the page
  adminMode = false;
  iframeMode = false;
  popupMode = false;

  showStartingScreen(route: TypeName[] = [], ids: StateIds = {}, cfg: StateConfig = {}): void {
    // A classic page has a frame of its own, and no address: a link only says which state it wants.
    if (App.isInKORVANEContext()) {
      history.navigate('', { replace: true });
      if (route.length > 0) ventChannel.trigger(Events.STATES_NAVIGATE, { route, ids, cfg, absolute: true });
      return;
    }
    this.printMode = cfg.printMode ?? false;
    this.pdfExportMode = cfg.pdfExportMode ?? false;
    const request = { route: route.length > 0 ? route : [Consts.TYPE_SECTIONS_ALL], ids, cfg };
    const modes = this.getModes();
    const layout = App.getRegion().currentView;
    // The frame of the page stays while the user goes back and forth.
    if (layout instanceof MainLayoutView && layout.isBuiltFor(modes)) {
      ventChannel.trigger(Events.STATES_NAVIGATE, request);
      return;
    }
    ventChannel.trigger(Events.SHOW_LOADER);
    App.getRegion().show(new MainLayoutView());
    ventChannel.trigger(Events.HIDE_LOADER);
    ventChannel.trigger(Events.STATES_INIT, { ...request, ...modes });
  }

  /** An address without a pattern of its own may still be one that the portal wrote for a page. */
  onRouteNotFound(address = '', query?: Query): void {
    const [end = '', sending] = SENDING.exec(address) ?? [];
    const graph = mainChannel.request('states:getRoutingDefinitionGraph');
    const path = readAddressPath(address.replace(end, ''), graph);
    const { cards } = parseQueryString(query) as { cards?: string };
    if (path)
      this.open(path, { ...(sending && { newsletterHistoryId: Number(sending) }), ...(cards && { cards }) });
    else if (App.isInKORVANEContext()) this.showStartingScreen();
    else if (App.isStarted) ventChannel.trigger(Events.ROUTE_NOT_FOUND);
    else {
      this.showStartingScreen();
      tellOldLink();
    }
  }

  // The sections and their topics

  showDefaultScreen(): void {
    this.showStartingScreen();
  }

  showAdmin(): void {
    this.adminMode = true;
    this.showDefaultScreen();
  }

  showGroup(group: Id): void {
    this.open({ [Consts.TYPE_GROUP]: group });
  }

  showDashboard(dashboard: Id): void {
    this.open({ [Consts.TYPE_DASHBOARD]: dashboard });
  }

  showDashboardPrintView(dashboard: Id): void {
    this.open({ [Consts.TYPE_DASHBOARD]: dashboard }, { printMode: true });
  }

  showDashboardPdfExportView(dashboard: Id): void {
    this.open({ [Consts.TYPE_DASHBOARD]: dashboard }, { printMode: true, pdfExportMode: true });
  }

  showDashboardInGroupContext(group: Id, dashboard: Id): void {
    this.open({ [Consts.TYPE_GROUP]: group, [Consts.TYPE_DASHBOARD]: dashboard });
  }

  /** A company belongs to a topic; with one id alone it is the company's. */
  showCompany(group: GivenId, dashboard?: GivenId, company?: GivenId): void {
    this.open({
      [Consts.TYPE_GROUP]: company ? group : undefined,
      [Consts.TYPE_DASHBOARD]: dashboard,
      [Consts.TYPE_COMPANY]: company || group,
    });
  }

  // My space

  showMyTopics(): void {
    this.open({ [Consts.TYPE_MY_TOPICS]: null });
  }

  showDashboardInMyTopicsContext(dashboard: Id): void {
    this.open({ [Consts.TYPE_MY_TOPICS]: null, [Consts.TYPE_DASHBOARD]: dashboard });
  }

  showMyFollowedTopics(): void {
    this.open({ [Consts.TYPE_MY_FOLLOWED_TOPICS]: null });
  }

  showDashboardInFollowedTopicsContext(dashboard: Id): void {
    this.open({ [Consts.TYPE_MY_FOLLOWED_TOPICS]: null, [Consts.TYPE_DASHBOARD]: dashboard });
  }

  showMyFollowedNewsletters(): void {
    this.open({ [Consts.TYPE_MY_FOLLOWED_NEWSLETTERS]: null });
  }

  showMyContributions(): void {
    if (!canGoToContribute()) {
      this.showDefaultScreen();
      return;
    }
    const filters = { myContrib: true, type: Consts.TYPE_CAPITALIZED_DOCUMENT };
    this.open({ [Consts.TYPE_MY_CONTRIBUTIONS]: null }, { filters });
  }

  showMyBaskets(document?: GivenId): void {
    this.open({
      [Consts.TYPE_MY_BASKETS]: null,
      ...(document && { [Consts.TYPE_CAPITALIZED_DOCUMENT]: document }),
    });
  }

  showNewsletterInBasketsContext(newsletter: Id): void {
    this.open({ [Consts.TYPE_MY_BASKETS]: null, [Consts.TYPE_NEWSLETTER]: newsletter });
  }

  showMyEntities(entity?: GivenId): void {
    const filters = { type: Consts.TYPE_ENTITY, docType: 'myEnt' };
    this.open(
      { [Consts.TYPE_MY_ENTITIES]: null, ...(entity && { [Consts.TYPE_ENTITY]: entity }) },
      { filters },
    );
  }

  // Entities

  showEntity(entity: Id): void {
    this.open({ [Consts.TYPE_ENTITY]: entity });
  }

  showEntityPrintView(entity: Id): void {
    this.open({ [Consts.TYPE_ENTITY]: entity }, { printMode: true });
  }

  showEntityPdfExportView(entity: Id): void {
    this.open({ [Consts.TYPE_ENTITY]: entity }, { printMode: true, pdfExportMode: true });
  }

  showEntityFromGroup(group: Id, entity: Id): void {
    this.open({ [Consts.TYPE_GROUP]: group, [Consts.TYPE_ENTITY]: entity });
  }

  // Documents

  showCapitalizedDocument(document: Id, query?: Query, printMode?: boolean): void {
    const { print, ...options } = parseQueryString(query);
    const given = Object.entries(options).filter(([name]) => DOCUMENT_OPTIONS.includes(name));
    const cfg = { printMode: Boolean(printMode || print), ...Object.fromEntries(given) };
    this.open({ [Consts.TYPE_CAPITALIZED_DOCUMENT]: document }, cfg);
  }

  showCapitalizedDocumentPrintView(document: Id, query?: Query): void {
    this.showCapitalizedDocument(document, query, true);
  }

  showCapitalizedDocumentFromCompany(group: Id, dashboard: Id, company: Id, document: Id): void {
    this.open({
      [Consts.TYPE_GROUP]: group,
      [Consts.TYPE_DASHBOARD]: dashboard,
      [Consts.TYPE_COMPANY]: company,
      [Consts.TYPE_INDEXED_DOCUMENT]: document,
    });
  }

  showIndexedDocument(document: Id): void {
    this.open({ [Consts.TYPE_INDEXED_DOCUMENT]: document });
  }

  showInbox(): void {
    this.open({ [Consts.TYPE_INBOX]: null });
  }

  showCapitalizedDocumentFromInbox(document: Id): void {
    this.open({ [Consts.TYPE_INBOX]: null, [Consts.TYPE_CAPITALIZED_DOCUMENT]: document });
  }

  /** The query names the documents: by their ids, or by the link of a classic list. */
  showDocumentList(query?: Query): void {
    this.open({ [Consts.TYPE_DOC_LIST]: null }, readListOptions(query));
  }

  showListedDocument(segment: string, document: Id, query?: Query): void {
    const isIndexed = segment === routes.INDEXED_DOCUMENT;
    const type = isIndexed ? Consts.TYPE_INDEXED_DOCUMENT : Consts.TYPE_CAPITALIZED_DOCUMENT;
    this.open({ [Consts.TYPE_DOC_LIST]: null, [type]: document }, readListOptions(query));
  }

  // Newsletters

  showNewsletter(newsletter: Id, document?: GivenId): void {
    const ids = {
      [Consts.TYPE_NEWSLETTER]: newsletter,
      ...(document && { [Consts.TYPE_CAPITALIZED_DOCUMENT]: document }),
    };
    this.open(ids);
  }

  showNewsletterInDashboardContext(group: GivenId, dashboard?: GivenId, newsletter?: GivenId): void {
    const ids = {
      [Consts.TYPE_GROUP]: newsletter ? group : undefined,
      [Consts.TYPE_DASHBOARD]: newsletter ? dashboard : undefined,
      [Consts.TYPE_NEWSLETTER]: newsletter || group,
    };
    this.open(ids);
  }

  showNewsletterInFollowedNewslettersContext(newsletter: Id, document?: GivenId): void {
    const ids = {
      [Consts.TYPE_MY_FOLLOWED_NEWSLETTERS]: null,
      [Consts.TYPE_NEWSLETTER]: newsletter,
      ...(document && { [Consts.TYPE_CAPITALIZED_DOCUMENT]: document }),
    };
    this.open(ids);
  }

  showNewsletterHistory(newsletter: Id, sending: Id): void {
    this.open({ [Consts.TYPE_NEWSLETTER]: newsletter }, { newsletterHistoryId: Number(sending) });
  }

  showCapitalizedDocumentFromNewsletterHistory(newsletter: Id, sending: Id, document: Id): void {
    const ids = {
      [Consts.TYPE_NEWSLETTER]: newsletter,
      [Consts.TYPE_CAPITALIZED_DOCUMENT]: document,
    };
    this.open(ids, { newsletterHistoryId: Number(sending) });
  }

  // Search and help

  showMetasearch(query?: Query): void {
    const options = parseQueryString(query);
    // Links from outside give the filters alone.
    this.open({ [Consts.TYPE_META_SEARCH]: null }, 'filters' in options ? options : { filters: options });
  }

  showHelp(): void {
    this.open({ [Consts.TYPE_HELP]: null });
  }

  // Pages inside others

  initIframeMode(): void {
    this.iframeMode = true;
    history.loadUrl('');
  }

  /** The segment holds the address to open, written as one: "popup/dashboards%2F4". */
  initPopupMode(address: string, query?: Query): void {
    this.popupMode = true;
    history.loadUrl(query ? `${address}?${query}` : address);
  }

  /** Opens the states of a path, which are given in its order. */
  private open(ids: StateIds, cfg?: StateConfig): void {
    this.showStartingScreen(Object.keys(ids) as TypeName[], ids, cfg);
  }

  private getModes(): DisplayModes {
    const { adminMode, iframeMode, popupMode } = this;
    return {
      adminMode,
      printMode: Boolean(this.printMode),
      pdfExportMode: Boolean(this.pdfExportMode),
      iframeMode,
      popupMode,
    };
  }
}

declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    printMode?: unknown;
    pdfExportMode?: unknown;
    /** With the sendings of a newsletter, and with the people who look after it. */
    withHistory?: boolean;
    withOwners?: boolean;
    /** The documents of a list: their ids, or the query of a classic list. */
    docListIds?: string | readonly Id[];
    docListParams?: string;
  }
}

/** The documents of a list: named by their ids, or by the query of a classic page. */
function readListOptions(query: Query = null): StateConfig {
  const { docListIds, docListParams } = parseQueryString(query);
  if (typeof docListIds === 'string') return { docListIds };
  // A pop-up of the classic screens: "url=<link>", then maybe "&highlights=<term>".
  const [, link, term] = /^url=(.*?)(?:&highlights=([^&]*))?$/.exec(query ?? '') ?? [];
  if (link) return { docListParams: link, ...(term && { highlights: [decodeText(term)] }) };
  return { docListParams: typeof docListParams === 'string' ? docListParams : (query ?? '') };
}
