/* The states that a document goes through, and the actions that lead from one to another. */
import { Consts } from '@/consts';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import type { DisplayMode } from './notifications';

/** The user state of a document that has left the inbox. */
export const REMOVED = 'removed';

/** The lists that there are in each mode; the first one opens unless another is asked for. */
export const STATES: Record<DisplayMode, readonly [string, ...string[]]> = {
  [Consts.TYPE_DASHBOARD]: [Consts.ARTICLE_UNPROCESSED, Consts.ARTICLE_VALIDATED, Consts.ARTICLE_DISCARDED],
  [Consts.TYPE_BASKET]: [Consts.BASKET_ARTICLE_UNPROCESSED, Consts.BASKET_ARTICLE_SAVED],
};

const UNPROCESS = {
  cls: 'unprocess',
  evt: Events.ARTICLE_UNPROCESS,
  msg: 'quillet:articleList.unprocessingArticle',
  mark: 'article-unprocess',
  icon: 'icon-newspaper',
  label: 'quillet:global.unprocess',
} as const;

const VALIDATE = {
  cls: 'validate',
  evt: Events.ARTICLE_VALIDATE,
  msg: 'quillet:articleList.validatingArticle',
  mark: 'article-validate',
  icon: 'icon-check-1',
  label: 'quillet:global.validate',
} as const;

const DISCARD = {
  cls: 'discard',
  evt: Events.ARTICLE_DISCARD,
  msg: 'quillet:articleList.discardingArticle',
  mark: 'article-discard',
  icon: 'icon-cancel-1',
  label: 'quillet:global.discard',
} as const;

const SAVE = {
  cls: 'basketArticleSave',
  evt: Events.BASKET_ARTICLE_SAVE,
  msg: 'quillet:articleList.savingBasketArticle',
  mark: 'basket-article-save',
  icon: 'icon-bookmark',
  label: 'quillet:global.basket_article_save',
} as const;

const REMOVE = {
  cls: 'basketArticleRemove',
  evt: Events.BASKET_ARTICLE_REMOVE,
  msg: 'quillet:articleList.removingBasketArticle',
  mark: 'basket-article-remove',
  icon: 'icon-trash',
  label: 'quillet:global.basket_article_remove',
} as const;

/** Swipe, list button and viewer button share it. */
export type Action = typeof UNPROCESS | typeof VALIDATE | typeof DISCARD | typeof SAVE | typeof REMOVE;

export type Side = 'left' | 'right';

/**
 * What becomes of a decision in the list when its document is open: an editor can take it over with the text, or its reader
 * stays.
 */
export type DecisionAnswer = 'go on' | 'stay' | 'taken over';

/** The left one shows, and runs, when the document is pushed to the right. */
export type Actions = Partial<Record<Side, Action>>;

const ACTIONS: Record<string, Actions> = {
  [Consts.ARTICLE_UNPROCESSED]: { left: VALIDATE, right: DISCARD },
  [Consts.ARTICLE_VALIDATED]: { left: UNPROCESS, right: DISCARD },
  [Consts.ARTICLE_DISCARDED]: { left: VALIDATE, right: UNPROCESS },
  [Consts.BASKET_ARTICLE_UNPROCESSED]: { left: REMOVE, right: SAVE },
  [Consts.BASKET_ARTICLE_SAVED]: { left: REMOVE },
};

/** A document has one state in the dashboards and another in the inbox. */
export function stateOf(document: Document, mode: DisplayMode): string {
  const userState = document instanceof CapitalizedDocument ? document.get('userState') : undefined;
  return (mode === Consts.TYPE_BASKET ? userState : document.get('state')) || STATES[mode][0];
}

export function actionsOf(document: Document, mode: DisplayMode): Actions {
  // One in the trash can only be taken out of the inbox.
  if (document.isDeleted()) return mode === Consts.TYPE_BASKET ? { left: REMOVE } : {};
  return ACTIONS[stateOf(document, mode)] ?? ACTIONS[STATES[mode][0]]!;
}
