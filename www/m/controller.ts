import App from './app';
import { Consts, type TypeName } from './consts';
import { followConnection } from './corvex/helpers/offline';
import { Events } from './events';
import { t } from './lib/i18n';
import { MnObject, type Id } from './lib/mvc';
import { address } from './lib/navigation/address';
import type { ContextEntry } from './lib/navigation/context';
import type { StateIds } from './lib/navigation/graph';
import type { NavigationRequest } from './lib/navigation/requests';
import { isPhoneApp } from './lib/phone-bridge';
import { applicationRequests } from './lib/shell/applications';
import { showViewInKORVANE, type ClassicViewOptions } from './lib/shell/classic-views';
import { followErrors, handleHTTPGlobalErrors } from './lib/shell/errors';
import { doLogout } from './lib/shell/logout';
import { korvaneChannel, mainChannel, ventChannel } from './message-channels';
import Platform from './ui/zelk/plugins/Platform';
import {
  addUrlParams,
  getCropPathFromImage,
  getImageUrl,
  getLogoutUrl,
  getQivRestUrl,
  getUploadCropUrl,
  getUploadUrl,
} from './lib/helpers-urls';

/** One state's piece of the address; a search carries its options in the query. */
function buildUrlForState(type: TypeName, id?: Id | null, cfg?: object): string {
  const state = mainChannel.request('states:getRoutingDefinitionGraph')[type];
  const route = state?.route ? `/${state.route}` : '';
  const item = id && state?.dataType !== 'collection' ? `/${id}` : '';
  const query = type === Consts.TYPE_META_SEARCH && cfg ? addUrlParams(cfg) : '';
  return route + item + (query.length > 1 ? query : '');
}

/** What a state of the current path adds to the address; `below` is the one that follows. */
const getPiece = ({ url, cfg, node }: ContextEntry, below?: { type: TypeName }) =>
  url + (node.nodeDefinition.state.addressEnd?.(cfg, below?.type) ?? '');

/** Joins the pieces of an address. A search ends with its query, so the address of what it has found begins after it. */
function joinPieces(pieces: readonly string[]): string {
  const search = pieces.findIndex((piece) => piece.includes('?'));
  return pieces.slice(search === pieces.length - 1 ? 0 : search + 1).join('');
}

/** The address to which a navigation to these states would lead from here. */
function getUrlTo(ids: StateIds): string {
  const context = mainChannel.request('states:getRoutePathContext');
  const states = mainChannel.request('states:getRoutingDefinitionGraph');
  // `ids` may name a widget that holds the list, which is no state.
  const route = (Object.keys(ids) as TypeName[]).filter((type) => type in states);
  const pieces = mainChannel.request('states:getPathTo', { route, ids }).map((node, index, path) => {
    const entry = context.find((known) => known.node === node);
    return entry ? getPiece(entry, path[index + 1]) : buildUrlForState(node.type, node.entityId);
  });
  return joinPieces(pieces);
}

/** The address of the current path. */
function getUrl(): string {
  const context = mainChannel.request('states:getRoutePathContext');
  // A document that opens beside the results of a search leaves the address of the search as it is.
  const end = context.findIndex(
    ({ displayPosition }, index) =>
      displayPosition === Consts.STATES_LAYOUT_PARENT && context[index - 1]?.url.includes('?'),
  );
  const shown = context.slice(0, end < 0 ? undefined : end);
  const path = joinPieces(shown.map((entry, index) => getPiece(entry, shown[index + 1])));
  const options = context.flatMap(({ cfg, node }) =>
    (node.nodeDefinition.state.addressOptions ?? []).flatMap((name) => {
      const value = cfg[name] as string | readonly string[] | undefined;
      return value ? [[name, [value].flat().join(',')]] : [];
    }),
  );
  return !path.includes('?') && options.length > 0 ? path + addUrlParams(Object.fromEntries(options)) : path;
}

function updateUrl(): void {
  if (App.withStates() && !App.isInKORVANEContext() && !mainChannel.request('states:isInPrintMode'))
    address.write(getUrl(), mainChannel.request('states:getRoutePathContext').length);
}

function goHome(request: Partial<NavigationRequest> = {}): void {
  const home = mainChannel.request('states:getHomeState');
  if (home && !App.isInKORVANEContext()) {
    ventChannel.trigger(Events.STATES_NAVIGATE, { ...request, route: [home] });
  }
}

function setPageTitle(title?: string): void {
  const name = t(`${APP_NAME}:global.app-name`);
  App.eventAggregator.trigger('domchange:title', title ? `${name} : ${title}` : name);
}

/** Lets style sheets tell devices apart. */
function initBrowserInformation(): void {
  const flags = {
    mobile: Platform.is.mobile,
    desktop: Platform.is.desktop,
    touch: Platform.has.touch,
    mouse: Platform.has.mouse,
  };
  for (const [name, isSet] of Object.entries(flags)) document.body.classList.add(isSet ? name : `no-${name}`);
  if (isPhoneApp()) document.body.classList.add('native-mobile');
}

const requests = {
  ...applicationRequests,
  'controller:getUrl': getUrl,
  'controller:getUrlTo': getUrlTo,
  'controller:buildUrlForState': buildUrlForState,
  'controller:getLogoutUrl': getLogoutUrl,
  'controller:getUploadUrl': getUploadUrl,
  'controller:getUploadCropUrl': getUploadCropUrl,
  'controller:getCropPathFromImage': getCropPathFromImage,
  'controller:getQivRestUrl': getQivRestUrl,
  'controller:getImageUrl': (picture: Id) => getImageUrl(picture),
  'controller:initBrowserInformation': initBrowserInformation,
  'controller:doLogout': doLogout,
};

/** Owns the page as a whole: its address and title, its errors, and the ways out of it. */
export default class AppController extends MnObject {
  initialize(): void {
    mainChannel.reply(requests);
    mainChannel.on('controller:updateUrl', updateUrl);
    mainChannel.on('controller:setPageTitle', setPageTitle);
    mainChannel.on('controller:handleHTTPGlobalErrors', handleHTTPGlobalErrors);
    korvaneChannel.reply('controller:showViewInKORVANE', showViewInKORVANE);
    korvaneChannel.on('controller:showViewInKORVANE', (options) => {
      showViewInKORVANE(options).catch(console.error);
    });
    ventChannel.on(Events.GO_HOME, goHome);
    followErrors();
    followConnection();
    if (APP_NAME === Consts.APP_KORVANE) document.documentElement.setAttribute('dense', '');
  }
}

type ControllerRequests = typeof requests;

declare module './message-channels' {
  interface MainRequests extends ControllerRequests {}
  interface MainNotifications {
    /** Writes where the user is into the address bar. */
    'controller:updateUrl'(): void;
    /** Without a title the page is named after the application. */
    'controller:setPageTitle'(title?: string): void;
  }
  interface KorvaneRequests {
    'controller:showViewInKORVANE': typeof showViewInKORVANE;
  }
  interface KorvaneNotifications {
    'controller:showViewInKORVANE'(options: ClassicViewOptions): void;
  }
}
