import type { TypeName } from '@/consts';
import type { Events } from '@/events';
import type { AnyModel } from '@/lib/mvc';
import type { ContextEntry } from './context';
import type { RoutingDefinitionGraph, StateConfig } from './definitions';
import type { RouteOptions, StateIds } from './graph';
import type { RouteNode } from './route-path';
import type { StateModule } from './state-views';

export interface StateRequest {
  /** The states to go to, each one a child of the one before. */
  route: TypeName[];
  ids?: StateIds | null;
  cfg?: StateConfig | null;
}

export interface NavigationRequest extends StateRequest, RouteOptions {
  /** Takes the place of a navigation that is still running, and builds every view anew. */
  forceNavigation?: boolean;
  /** Failed requests show no alert. */
  silentError?: boolean;
  /** The user comes back to the page, and had scrolled it that far. */
  returnsTo?: number;
  /** A component page shows the state already. */
  componentContext?: boolean;
}

/** How the page was opened; it stays so until it is left. */
export interface DisplayModes {
  adminMode?: boolean;
  printMode?: boolean;
  pdfExportMode?: boolean;
  iframeMode?: boolean;
  popupMode?: boolean;
}

export type StartParameters = NavigationRequest & DisplayModes;

export interface StateActionRequest {
  type: TypeName;
  callback: string;
  location?: string;
  model?: AnyModel;
}

export interface NavigationResult extends Required<Omit<DisplayModes, 'pdfExportMode'>> {
  type: TypeName;
  currentContext: ContextEntry;
}

export interface FetchOptions {
  typeName?: TypeName;
  cfg?: StateConfig;
  params?: { id?: StateConfig['id'] };
  filters?: object;
}

/**
 * What ends when the user leaves. "page" is the usual one: dialogs and the parallel views of a classic page stay. "view" sets
 * such a view aside, and ends only the portal's pages in it. "all" ends the document.
 */
export type Ending = 'page' | 'view' | 'all';

declare module '@/message-channels' {
  interface MainRequests {
    'states:setNavigationStates'(request: NavigationRequest): Promise<readonly ContextEntry[]>;
    'states:replaceCurrentState'(
      route: TypeName[],
      ids?: StateIds | null,
      cfg?: StateConfig | null,
    ): Promise<readonly ContextEntry[]>;
    'states:fetchDataFromType'(options?: FetchOptions): Promise<unknown>;
    /** The states in which a navigation would end, from the root on. */
    'states:getPathTo'(request: StateRequest): readonly RouteNode[];
    'states:getCurrentContext'(): ContextEntry | undefined;
    'states:getRoutePathContext'(): readonly ContextEntry[];
    'states:getContextFromType'(type: TypeName): ContextEntry | undefined;
    'states:isInContextOf'(type: TypeName): boolean;
    /** The states that the user left, oldest first. */
    'states:getRoutePathHistory'(): readonly ContextEntry[];
    'states:isNavigatingThroughHistory'(): boolean;
    'states:getHomeState'(): TypeName | undefined;
    /** The states that can be shown: menus offer no other ones. */
    'states:getRoutingDefinitionGraph'(): RoutingDefinitionGraph;
    'states:getPageTitleFromContext'(): string;
    'states:getNavbarLabel'(): string | false;
    'states:getNavbarSubLabel'(): string;
    'states:getCurrentModule'(): StateModule | undefined;
    'states:isInPrintMode'(): boolean;
    'states:isInPdfExportMode'(): boolean;
    'states:isInIframeMode'(): boolean;
    'states:isInPopupMode'(): boolean;
    /** Asks the user whether he gives up the unsaved input that would end. Without any, there is no answer. */
    'states:confirmLeaving'(ending?: Ending): Promise<boolean> | undefined;
    /** Whether somebody is writing in the page. */
    'states:holdsInput'(): boolean;
  }
  interface MainNotifications {
    'states:resetRoutePathHistory'(): void;
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The application's main layout is there: its frame can be built, and the first navigation sent. */
    [Events.STATES_INIT](parameters: StartParameters): void;
    [Events.APP_START_MAIN_LAYOUT](parameters: StartParameters): void;
    [Events.STATES_NAVIGATE](request: NavigationRequest): void;
    /** Puts another state in the place of the current one, such as the next document of a list. */
    [Events.STATES_REPLACE](request: StateRequest): void;
    /** Goes back to a state of the current path, by default to the one above. */
    [Events.STATES_GO_BACK](index?: number | false, useCache?: boolean): void;
    [Events.STATES_UPDATE_AFTER_NAVIGATE](result: NavigationResult): void;
    [Events.STATES_TRIGGER_STATE_ACTION](request: StateActionRequest): void;
    [Events.STATES_AFTER_STATE_ACTION](): void;
    [Events.GO_HOME](request?: Partial<NavigationRequest>): void;
    [Events.ROUTE_NOT_FOUND](): void;
  }
}
