/*
 * Handlers for addresses clean their parameters and go through openList, which puts the home
 * layout into the application's region and then announces the wanted list on the vent channel. The
 * one piece of state is displayMode: the handlers for single documents set it just before they
 * call showDocumentReader, which reads it to choose between the inbox and a widget's list. Besides
 * addresses, the controller answers capitalization errors with an alert and hands navigation
 * requests to the portal in a new window.
 */
import App from '@/app';
import { Consts } from '@/consts';
import type { FailedResponse } from '@/corvex/stores/store';
import { Events } from '@/events';
import { MnObject } from '@/lib/mvc';
import type { NavigationRequest } from '@/lib/navigation/requests';
import { mainChannel, ventChannel } from '@/message-channels';
import HomeLayout from './components/home/views/home.view';
import type { DisplayMode, ListFilters } from './notifications';

type Parameter = string | null | undefined;

/** Turns the addresses of the news feed into the list and the document that its one layout shows. */
export default class FeedController extends MnObject {
  declare private displayMode: DisplayMode;

  initialize() {
    this.displayMode = Consts.TYPE_DASHBOARD;
    this.listenTo(mainChannel, 'controller:handleCapitalizationError', this.handleCapitalizationError);
    this.listenTo(ventChannel, Events.STATES_NAVIGATE, this.showInPortal);
  }

  showDocumentListByFolder(...[dashboardId, widgetId, state]: Parameter[]): void {
    const clean = this.getCleanUrlParameter;
    this.openList({ id: clean(dashboardId), widgetId: clean(widgetId), state: clean(state) });
  }

  showInboxDocumentList(...[state]: Parameter[]): void {
    this.openList({ id: Consts.INBOX, state: this.getCleanUrlParameter(state) });
  }

  showCapitalizedDocumentReader(...[dashboardId, widgetId, state, id]: Parameter[]): void {
    // Has to come before the call: showDocumentReader takes no mode, so one left over from an
    // inbox document would open the inbox instead of this widget's list.
    this.displayMode = Consts.TYPE_DASHBOARD;
    this.showDocumentReader(dashboardId, widgetId, state, id!, Consts.TYPE_CAPITALIZED_DOCUMENT);
  }

  showIndexedDocumentReader(...[dashboardId, widgetId, state, id]: Parameter[]): void {
    this.displayMode = Consts.TYPE_DASHBOARD;
    this.showDocumentReader(dashboardId, widgetId, state, id!, Consts.TYPE_INDEXED_DOCUMENT);
  }

  showBasketArticleCapitalizedDocumentReader(...[state, id]: Parameter[]): void {
    this.displayMode = Consts.TYPE_BASKET;
    this.showDocumentReader(null, null, state, id!, Consts.TYPE_CAPITALIZED_DOCUMENT);
  }

  showDocumentReader(
    dashboardId: Parameter,
    widgetId: Parameter,
    state: Parameter,
    docId: string,
    docType: string,
  ): void {
    const clean = this.getCleanUrlParameter;
    const list =
      this.displayMode === Consts.TYPE_BASKET
        ? { id: Consts.INBOX }
        : { id: clean(dashboardId), widgetId: clean(widgetId) };
    this.openList({ ...list, state: clean(state), articleToDisplay: { docId, docType } });
  }

  /** What is shown stays; at the start that would be an empty page. */
  onRouteNotFound(..._address: Parameter[]): void {
    // Without arguments the id, widget and state all become null, which asks for the first
    // dashboard that has lists.
    if (!App.getRegion().hasView()) this.showDocumentListByFolder();
  }

  handleCapitalizationError(response: FailedResponse): void {
    // The server's own description is preferred; the bare status text stands in when the response
    // has no JSON or no such field.
    ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, {
      response,
      message: response.responseJSON?.['hydra:description'] ?? response.statusText,
      onConfirm: () => ventChannel.trigger(Events.DOCUMENT_PROCESS_ERROR),
    });
  }

  getCleanUrlParameter(parameter: Parameter): string | null {
    // Null, empty text and the literal word "undefined" all become null. The method doesn't use
    // `this`, which is why callers can detach it as `clean`.
    return parameter && parameter !== 'undefined' ? parameter : null;
  }

  private openList(filters: ListFilters): void {
    const region = App.getRegion();
    // A layout already in place is kept, so going from one address to the next doesn't rebuild the
    // page. A new one must be shown before the event below goes out, because a trigger reaches
    // only those who listen at that moment.
    if (!(region.currentView instanceof HomeLayout)) region.show(new HomeLayout());
    ventChannel.trigger(Events.ARTICLE_LIST_OPEN, { ...filters, fromAddress: true });
  }

  /** A document leads to entities, searches and other documents, whose pages are the portal's. */
  private showInPortal({ route, ids, cfg }: NavigationRequest): void {
    // The last part of the route names the type and is also the key of its id. Types without a
    // branch below are ignored.
    const type = route.at(-1);
    const id = type && ids?.[type];
    if (type === Consts.TYPE_META_SEARCH) {
      const { query = [] }: { query?: string | readonly string[] } = cfg?.filters ?? {};
      // One text and a list of texts both end up as a single string: ['a', 'b'] becomes "a b", and
      // no query becomes "".
      mainChannel.request('controller:goToMetasearch', { search: [query].flat().join(' '), newWindow: true });
    } else if (type === Consts.TYPE_ENTITY || type === Consts.TYPE_CAPITALIZED_DOCUMENT) {
      const segment = type === Consts.TYPE_ENTITY ? 'entities' : 'capitalized-documents';
      mainChannel.request('controller:goToBrightfold', { route: `${segment}/${id}`, newWindow: true });
    }
  }
}
