/*
 * Decides which toolbar place or menu each document action stands in. Callers take a fresh copy of
 * the default positions, may change it, and pass it on to have the platform's configuration
 * applied, which has the last word.
 */
import { Consts } from '@/consts';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';

const {
  DOC_TOOLBAR_ACTIVITY,
  DOC_TOOLBAR_ADD_TO_BASKET,
  DOC_TOOLBAR_ATTACH,
  DOC_TOOLBAR_COMMENTS,
  DOC_TOOLBAR_DELETE,
  DOC_TOOLBAR_EDIT,
  DOC_TOOLBAR_EXPERT,
  DOC_TOOLBAR_EXPORT,
  DOC_TOOLBAR_GEOLOC,
  DOC_TOOLBAR_HIGHLIGHT,
  DOC_TOOLBAR_ORIGINAL,
  DOC_TOOLBAR_PRINT,
  DOC_TOOLBAR_READ,
  DOC_TOOLBAR_RECOMMEND,
  DOC_TOOLBAR_SOURCE_REPORT,
  DOC_TOOLBAR_SYNTHESIS,
  DOC_TOOLBAR_TRANSLATE,
} = Consts;

const defaults = {
  toolbar_left: [
    DOC_TOOLBAR_EDIT,
    DOC_TOOLBAR_ATTACH,
    DOC_TOOLBAR_HIGHLIGHT,
    DOC_TOOLBAR_SYNTHESIS,
    DOC_TOOLBAR_COMMENTS,
  ],
  toolbar_right: [
    DOC_TOOLBAR_EXPERT,
    DOC_TOOLBAR_TRANSLATE,
    DOC_TOOLBAR_ORIGINAL,
    DOC_TOOLBAR_EXPORT,
    DOC_TOOLBAR_RECOMMEND,
    DOC_TOOLBAR_GEOLOC,
    DOC_TOOLBAR_ADD_TO_BASKET,
    DOC_TOOLBAR_DELETE,
  ],
  menu: [DOC_TOOLBAR_READ, DOC_TOOLBAR_PRINT, DOC_TOOLBAR_SOURCE_REPORT, DOC_TOOLBAR_ACTIVITY],
  hidden: [],
} as const;

/**
 * Derived from the defaults, so an action missing there is not a valid key.
 */
export type ActionKey = (typeof defaults)['toolbar_left' | 'toolbar_right' | 'menu'][number];
export type Position = keyof typeof defaults;
export type ActionPositions = Record<Position, ActionKey[]>;

/**
 * The lists are copied, so a caller may change them without touching the shared defaults.
 */
export function getDefaultPositions(): ActionPositions {
  const { toolbar_left, toolbar_right, menu, hidden } = defaults;
  return {
    toolbar_left: [...toolbar_left],
    toolbar_right: [...toolbar_right],
    menu: [...menu],
    hidden: [...hidden],
  };
}

/** Where the actions stand: those that the platform's configuration names come behind the others of their place. */
export function applyConfiguredPositions(positions: ActionPositions): ActionPositions {
  const configured = getQivConfigValue('documentViewer', 'actionPositions') ?? {};
  // Collects the actions under every configured name, even one that is no known place; such
  // actions are removed below and put nowhere.
  const moved = new Set(Object.values(configured).flat().filter(Boolean));
  // Configured actions are first taken out and then appended. With { menu: [delete] }, delete
  // leaves the right toolbar and the menu becomes read, print, source-report, activity, delete.
  // The set keeps the first of any duplicates, and empty entries are dropped.
  const place = (name: Position) => [
    ...new Set([
      ...positions[name].filter((key) => !moved.has(key)),
      ...(configured[name] ?? []).filter(Boolean),
    ]),
  ];
  return {
    toolbar_left: place('toolbar_left'),
    toolbar_right: place('toolbar_right'),
    menu: place('menu'),
    hidden: place('hidden'),
  };
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'documentViewer.actionPositions': Partial<Record<string, ActionKey[]>>;
  }
}
