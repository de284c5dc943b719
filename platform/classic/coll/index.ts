/*
 * Serves the pages of the collection explorer and its tree, which runs from the account to
 * subscribers, subjects and scenarios. `page` picks a page by the asked action id and hands it the
 * object id. `get_json_tree` builds the whole tree on each request, then cuts it down to the
 * branches that match the filter. Open nodes go by the key `coll_list`, which the tree's answer
 * and the test for open nodes have to share.
 */
import type { Call } from '../../core/call';
import { foldText } from '../../core/fold-text';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import { accountOf, scenariosOf, subjectsOf, subscribers } from '../../sources/collection';
import { isOpened } from '../pieces/section-tree';
import { explorerPage, overview, subscriptionPage, WHOLE_COLLECTION } from './explorer-pages';
import { accountPage, scenarioForm, subjectForm } from './forms';
import { exportCollection } from './importm';

interface Node {
  r: string;
  n: string;
  i?: number;
  parent?: string;
  v?: number;
  c?: string;
  s?: Node[];
}

/** By the action id, each for the object that the request names. */
const PAGES: Record<string, (call: Call, id: string) => ClassicAnswer> = {
  SOCIETE_EDIT: (call) => accountPage(call),
  SUBSCRIPTION_EDIT: subscriptionPage,
  // For the two NEW actions the id is that of the parent: a subscriber here, a subject for a
  // scenario.
  SUJET_NEW: (call, id) => explorerPage(subjectForm(call, { subscriber: id }), 'coll_subscription', id),
  SUJET_EDIT: (call, id) => explorerPage(subjectForm(call, call.find('subjects', id)), 'coll_subject', id),
  SCENARIO_NEW: (call, id) => explorerPage(scenarioForm(call, { subject: id }), 'coll_subject', id),
  SCENARIO_EDIT: (call, id) =>
    explorerPage(scenarioForm(call, call.find('scenarios', id)), 'coll_scenario', id),
  EXPORT: exportCollection,
};

function wholeTree(call: Call): Node {
  const account = accountOf(call);
  // The level `i` is 3 for the account, 4 for a subscriber, 5 for a subject and 6 for a scenario.
  // Levels below 5 are always open; subject 12 is open if `isOpened` finds `5_12` for the user.
  const entry = (
    i: number,
    parent: string,
    { id, name, active = 1 }: { id: string; name: string; active?: number },
    s?: Node[],
  ) => ({
    r: id,
    n: name,
    i,
    parent,
    s,
    v: Number(i < 5 || isOpened(call.user, 'coll_list', `${i}_${id}`)),
    c: active ? undefined : 'unact',
  });
  const subjects = (person: string) =>
    subjectsOf(call, person).map((subject) =>
      entry(
        5,
        person,
        subject,
        scenariosOf(call, subject).map((scenario) => entry(6, subject.id, scenario)),
      ),
    );
  const subscriptions = subscribers(call).map(({ id, name }) =>
    entry(4, account.id, { id, name }, subjects(id)),
  );
  return { r: '0', n: call.say(WHOLE_COLLECTION), v: 1, s: [entry(3, '0', account, subscriptions)] };
}

/** The nodes that hold a text, with all below them and the open way to them. */
const narrowed = (nodes: Node[] = [], text: string): Node[] =>
  nodes.flatMap((node) => {
    // A match keeps its whole branch unchanged, so a blank filter, which every name contains,
    // leaves the tree as it was.
    if (foldText(node.n).includes(text)) return node;
    const s = narrowed(node.s, text);
    return s.length > 0 ? { ...node, s, v: 1 } : [];
  });

export default {
  page(call) {
    const action = call.asked.text('ACTION_ID');
    // An own-key test, so that an inherited name such as `toString` leads to the overview and
    // isn't called as a page.
    return Object.hasOwn(PAGES, action)
      ? PAGES[action]!(call, call.asked.text('OBJECT_ID'))
      : explorerPage(overview(call, call.say(WHOLE_COLLECTION)));
  },

  get_json_tree(call) {
    const root = wholeTree(call);
    const text = foldText(call.asked.texts('collfilter')[0]?.trim() ?? '');
    // The root is kept outside the filter, so a text without a match gives a bare root.
    return {
      YUIParam: {
        hrub: [{ ...root, s: narrowed(root.s, text) }],
        rub_select: call.asked.list('selec_tree_id'),
        allow_root: 1,
        save_id: 'coll_list',
      },
    };
  },
} satisfies ClassicModule;
