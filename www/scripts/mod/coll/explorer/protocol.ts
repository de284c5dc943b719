import type { DataNode } from '@classic/tree/tree-data';
import type { Id } from '@/lib/mvc';

/** The kinds of the collection's nodes. */
export const Level = { ACCOUNT: 3, SUBSCRIPTION: 4, SUBJECT: 5, SCENARIO: 6 } as const;

/** How action ids name each kind. */
export const typenode: Partial<Record<string, string>> = {
  [Level.ACCOUNT]: 'SOCIETE',
  [Level.SUBSCRIPTION]: 'SUBSCRIPTION',
  [Level.SUBJECT]: 'SUJET',
  [Level.SCENARIO]: 'SCENARIO',
};

/** The kinds by the names of the server's tables. */
export const nodetype: Partial<Record<string, number>> = {
  account: Level.ACCOUNT,
  coll_subscription: Level.SUBSCRIPTION,
  coll_subject: Level.SUBJECT,
  coll_scenario: Level.SCENARIO,
};

/** What the start, a node's click, a save and a deletion all answer. */
export interface ExplorerPage {
  /** The address of the tree. */
  linktree?: string;
  /** What a node's click asks for, as its action id ends. */
  actionNode?: string;
  OBJECT_TABLE?: string;
  OBJECT_ID?: Id;
  formularRight?: string;
}

/** A query as the server has understood it: an operator with its operands, or a term. */
export interface QueryNode {
  label: string;
  /** How many documents it finds. */
  count?: number;
  children?: QueryNode[];
}

export type TransferMode = 'move' | 'copy';

export interface Item {
  level: number;
  id: Id;
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'coll.explain_query': { fields: { query: string }; payload: { data?: QueryNode } };
    'coll.copy_or_move_collitem': {
      fields: { mode: TransferMode; sourceLevel: number; sourceId: Id; targetLevel: number; targetId: Id };
    };
  }
}

export const isMovable = (level: unknown) =>
  [Level.SUBJECT, Level.SCENARIO].some((one) => one === Number(level));

/** The kind of the nodes that hold those of a kind. */
export const holderLevel = (level: number) => level - 1;

/** The query of a node's form. */
export function queryOf({ i = 0, r, parent = '' }: DataNode, actionNode: string): string {
  const type = typenode[i];
  if (!type) return 'mod=coll';
  const fields = {
    ACTION_ID: `${type}_${actionNode}`,
    FULL_OBJECT_ID: `${parent}_${r}`,
    OBJECT_ID: String(r),
  };
  return `mod=coll&${new URLSearchParams(fields)}`;
}
