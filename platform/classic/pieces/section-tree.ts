/*
 * Turns the flat table of sections into the nested tree that the client draws, and adds the
 * settings and pins of the request. The root has id "0" but no row of its own: its children are
 * the sections whose parent is null. From there each node builds its children first and then sums
 * their counts. What a person has pinned or opened is kept in memory by user object, and is read
 * while the tree is built.
 */
import type { Call } from '../../core/call';
import type { Rubrique, User } from '../../data/types';
import { WHOLE_PLAN } from './pickers';

/**
 * In lc are the documents filed in the section itself, in rc those together with the rc of its
 * children. Both are undefined unless the request asks for counts.
 */
interface Node {
  r: number;
  n: string;
  i: number;
  v: number;
  lc?: number;
  rc?: number;
  s: Node[];
}

interface Pins {
  pinnedR: { id: number | string }[];
  latestR: { id: number | string }[];
}

/** What a person's trees remember, each by the type of the tree. */
interface Memory {
  pins: Map<string, Pins>;
  /**
   * Keys are the type and the key with a slash between them, such as "section/12".
   */
  opened: Set<string>;
}

/**
 * Held weakly and by identity: the memory goes when the user object does, and a copy of a user
 * would start with none.
 */
const memories = new WeakMap<User, Memory>();

/**
 * It hands out the stored object itself, so a change that a caller makes to it lasts.
 */
export function memoryOf(user: User): Memory {
  if (!memories.has(user)) memories.set(user, { pins: new Map(), opened: new Set() });
  return memories.get(user)!;
}

export const isOpened = (user: User, type: string, key: string) =>
  memoryOf(user).opened.has(`${type}/${key}`);

/** The pins of sections that still exist: nobody could take one from a section that is gone, and it would count. */
function pinsOf({ asked, table, user }: Call): Pins | undefined {
  const record = memoryOf(user).pins.get(asked.text('type') || 'section');
  // Ids may be numbers or texts, hence the conversion before they are compared. The root is let
  // through because the table doesn't have it.
  const exists = ({ id }: { id: number | string }) =>
    String(id) === '0' || table('rubriques').get(String(id));
  return record && { pinnedR: record.pinnedR.filter(exists), latestR: record.latestR.filter(exists) };
}

/** The settings that come back as they were asked for. */
export const SWITCHES = [
  'check',
  'selector',
  'allow_multiple',
  'allow_read_only',
  'allow_create',
  'allow_root',
];

/**
 * For the top level the parent must be null; whoever holds "0" has to translate it first.
 */
export const childrenOf = ({ table }: Call, parent: string | null) =>
  table('rubriques').filter(({ parentId }) => parentId === parent);

/**
 * The section comes first, then each branch in full: 1 with child 2, which has child 3, gives 1,
 * 2, 3. It ends only because no section lies below itself.
 */
const withAllBelow = (call: Call, id: string): string[] => [
  id,
  ...childrenOf(call, id === '0' ? null : id).flatMap((child) => withAllBelow(call, child.id)),
];

export const documentsIn = ({ table }: Call, id: string) =>
  table('capitalized-documents').filter(
    ({ rubriques, status }) => status !== 'trash' && rubriques.includes(id),
  );

function node(call: Call, { id, name }: Pick<Rubrique, 'id' | 'name'>): Node {
  const isRoot = id === '0';
  // The children come before the sums: with 2 documents of its own and children that sum to 3 and
  // 1, a section gets an rc of 6. A document filed in both parent and child counts twice in that.
  const s = childrenOf(call, isRoot ? null : id).map((child) => node(call, child));
  const lc = call.asked.flag('count') ? documentsIn(call, id).length : undefined;
  return {
    r: Number(id),
    n: name,
    i: Number(call.may('editor')),
    v: Number(
      isRoot ||
        call.asked.list('only_view_rubs').includes(id) ||
        memoryOf(call.user).opened.has(`section/${id}`),
    ),
    lc,
    rc: lc === undefined ? lc : s.reduce((sum, { rc = 0 }) => sum + rc, lc),
    s,
  };
}

/** The tree of sections as the client's tree takes it, with what the request says of it. */
export function sectionTree(call: Call) {
  const { asked } = call;
  const only = asked.list('only_view_rubs');
  const shown = asked.flag('only_view_with_sub') ? only.flatMap((id) => withAllBelow(call, id)) : only;
  // The whole tree is sent in any case; only_view_rubs names the sections to show, and is false
  // when none were named or the root was among them.
  return {
    YUIParam: {
      hrub: [node(call, { id: '0', name: call.say(WHOLE_PLAN) })],
      pin: pinsOf(call),
      ...Object.fromEntries(SWITCHES.map((name) => [name, Number(asked.flag(name))])),
      count: asked.number('count') ?? 0,
      only_view_rubs: shown.length > 0 && !only.includes('0') && shown,
      id: asked.text('id') || undefined,
      rub_select: asked.has('rub_select') ? asked.list('rub_select') : undefined,
    },
  };
}
