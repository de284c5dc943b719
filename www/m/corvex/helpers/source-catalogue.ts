/** What the explorer of the sources, its list and the catalogues in their frames agree on. */
import { Consts } from '@/consts';
import type Source from '@/corvex/models/source.model';
import type { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import type { StateRequest } from '@/lib/navigation/requests';

/** The server of a catalogue for which none is named. */
export const NO_SERVER = -3;

export const getCairnelMenuId = (serverId: Id) => `${serverId}_cairnelMenu`;
export const getCairnelIframeId = (serverId: Id) => `${getCairnelMenuId(serverId)}-iframe`;

/** Servers of the media search have no catalogue. The tree calls their type one way, their sources the other. */
export const isMediaServer = (type?: string) => type === 'OB' || type === 'QX';

/** A classic page keeps the screens of its other contexts, and they all hear the same channels. */
export const isInCurrentContext = (element: Element) => element.closest('.inactive_context') === null;

export type TreeKind = 'mode' | 'hashtag';

/** A node of the explorer's tree. */
export interface SourceFilter {
  /** "mode" in the tree of sources; "all" and "tag" in that of the hashtags. */
  type: 'none' | 'all' | 'tag' | 'mode' | false;
  /** The key of a category or a type, the id of a hashtag, or "none" for no hashtag. */
  value: Id;
  /** Or the text "none". */
  server: { id: Id; type?: string } | Id;
  subtype: 'category' | 'type' | '';
  category: string | false;
  parent?: string;
  source_ids?: string;
}

export interface FilterInput extends Partial<Omit<SourceFilter, 'source_ids'>> {
  source_ids?: readonly Id[];
  /** False when the catalogue is there already. */
  navigateInCairnelMenu?: boolean;
}

export interface CatalogueOptions {
  serverId?: Id;
  /** The route at which the frame opens. */
  url?: string;
  hidden?: boolean;
  isOrbelle?: boolean;
}

export interface Steering extends Partial<Pick<StateRequest, 'route' | 'ids'>> {
  serverId?: Id;
}

export interface FocusOptions extends CatalogueOptions {
  /** Where a catalogue that is there already goes; a new one opens at `url`. */
  navigate?: Steering;
}

/** Leads the catalogue of a server to the form of a source. */
export const steerToForm = (serverId: Id, sourceId: Id): FocusOptions => ({
  serverId,
  url: `sourceform/${encodeURIComponent(sourceId)}`,
  navigate: { route: [Consts.TYPE_SOURCE_FORM], ids: { [Consts.TYPE_SOURCE_FORM]: sourceId } },
});

export interface SourceExport {
  search?: string;
  /** The ids of the selected sources. */
  collection?: readonly Id[];
  active?: boolean;
  inactive?: boolean;
}

declare module '@/events' {
  interface EventPayloads {
    /** A form has opened in a catalogue: that of a source of the list, or that of a new one. */
    [Events.SOURCE_EDIT](source?: Source): void;
    [Events.SOURCE_EDIT_CANCEL](): void;
    /** The user may have left the form while it was being saved. */
    [Events.SOURCE_EDIT_SUCCESS](isLeft?: boolean): void;
    [Events.SOURCE_EXPORT](request: SourceExport): void;
    /** With `isNew` a source has been added, which the list then begins with. */
    [Events.SOURCE_LIST_REFRESH](request: { filters: SourceFilter; isNew?: boolean }): void;
    [Events.SOURCE_TREE_NAVIGATE](filter: FilterInput): void;
    [Events.SOURCE_TREE_REFRESH](): void;
    'sourceFilter:onChange'(kind: TreeKind): void;
    'sourceStore:navigate'(steering: Steering): void;
  }
}
