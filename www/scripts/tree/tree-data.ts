import type { Flag } from '@classic/shell/settings';
import type { Id } from '@/lib/mvc';

export const Kind = { READ_ONLY: 0, WRITABLE: 1, GHOST: 2, SCENARIO: 6 } as const;

/** A node as the server sends it. */
export interface DataNode {
  /** Its id; 0 for the root. A text and a number are the same id. */
  r: Id;
  /** Its name. A child without one isn't shown. */
  n?: string;
  /** Its children. */
  s?: DataNode[] | Record<string, DataNode>;
  /** Its kind, or the markup of its icon. */
  i?: number | string;
  /** 1 when the user left it open. */
  v?: Flag;
  /** How many items it holds itself, and with all that is below it. */
  lc?: number | string;
  rc?: number | string;
  /** The query of the page that a click shows. Empty: no click. Absent: the link builder decides. */
  lk?: string;
  /** Classes of its label. */
  c?: string;
  /** It shows as selected in a tree with `no_hier_highlight`. */
  h?: Flag;
  /** Its tooltip. */
  t?: string;
  attrs?: Record<string, string | number | undefined>;
  parent?: Id;
  finalSource?: Flag;
  clickable?: boolean;
  pinable?: boolean;
  /** False keeps it out of the list of the largest. */
  statable?: boolean;
  /** The names of its ancestors below the root, between slashes; lookups write it. */
  breadCrumb?: string;
}

export interface Pin {
  id: Id;
  /** When, in milliseconds. */
  t?: number;
}

/** What the user pinned and what he chose lately, each oldest first. */
export interface PinRecord {
  pinnedR: Pin[];
  latestR: Pin[];
}

/** The payload of a tree's answer. */
export interface TreePayload {
  hrub?: DataNode | DataNode[];
  pin?: Partial<PinRecord>;
  count?: Flag;
  check?: Flag;
  only_view_rubs?: Id[] | string | false;
  /** The form field that the tree fills. */
  id?: string;
  rub_select?: Id | Id[];
  save_id?: string;
  allow_multiple?: Flag;
  selector?: Flag;
  allow_read_only?: Flag;
  allow_create?: Flag;
  allow_root?: Flag;
  show_dynamic_rss?: Flag;
  no_hier_highlight?: Flag;
  no_expand?: Flag;
  rss_base?: string | false;
  include_subsections?: Flag;
}

export const sameId = (one: Id, other: Id) => String(one) === String(other);
export const isRoot = ({ r }: Pick<DataNode, 'r'>) => sameId(r, 0);
export const toCount = (value: unknown) => Number.parseInt(String(value), 10) || 0;

export const childrenOf = ({ s = [] }: DataNode): DataNode[] =>
  Array.isArray(s) ? s : Object.values(s ?? {});

/** Ids as texts, from a list or from one text with commas. */
export const idList = (ids: Id | readonly Id[] | null | undefined | false): string[] =>
  (ids === false ? [] : [ids ?? []].flat())
    .flatMap((id) => String(id).split(','))
    .map((id) => id.trim())
    .filter(Boolean);

/** A node and all below it, depth first, each with its breadcrumb written. */
export function flatten(root: DataNode): DataNode[] {
  const nodes: DataNode[] = [];
  const visit = (node: DataNode, breadCrumb: string) => {
    nodes.push(Object.assign(node, { breadCrumb }));
    for (const child of childrenOf(node)) visit(child, breadCrumb ? `${breadCrumb}${node.n ?? ''}/` : '/');
  };
  visit(root, '');
  return nodes;
}

/** A node and all below it, depth first, left as they are. */
export const subtree = (node: DataNode): DataNode[] => [node, ...childrenOf(node).flatMap(subtree)];

export const isIconMarkup = (kind: DataNode['i']): kind is string =>
  typeof kind === 'string' && kind.startsWith('<');

/** The kind as ids and keys name it. */
export const kindOf = ({ i }: Pick<DataNode, 'i'>) => (i == null || i === '' || isIconMarkup(i) ? 'u' : i);

/** Tells nodes of different kinds apart that have the same id. */
export const keyOf = (node: Pick<DataNode, 'i' | 'r'>) => `${kindOf(node)}_${node.r}`;

/** How data tracking names a type of data of a source. */
export const trackingKey = ({ attrs }: Pick<DataNode, 'attrs'>) =>
  attrs?.sourcename && attrs.datatype ? `${attrs.sourcename}.${attrs.datatype}` : undefined;
