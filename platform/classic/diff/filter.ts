/*
 * Shows the rules for documents beside a tree of sections, in which each section carries the
 * number of its rules. The page sends two empty elements with the scripts that fill them; the
 * tree's script then asks for `get_rules_tree`, which adds the counts to the common section tree.
 * Both the list of rules and the tree start from the current section.
 */
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import type { ClassicModule } from '../../core/classic-module';
import { label } from '../pieces/labels';
import { js, script } from '../pieces/script';
import { sectionTree } from '../pieces/section-tree';
import { currentSection } from './set_current_rub';

/**
 * `r` is the section's id, with 0 for the root, and `s` holds its children. `countRules` fills in
 * `lc`, the node's own rules, and `rc`, those rules and the ones below it.
 */
interface Node {
  r: number;
  lc?: number;
  rc?: number;
  s: Node[];
}

/** The tree counts the rules that are attached to each section. */
function countRules(node: Node, call: Call): Node {
  // The children come first, as their totals go into this node's.
  const s = node.s.map((child) => countRules(child, call));
  // The root takes the rules that are attached to no section at all.
  const isAttached = (ids: string[]) => (node.r === 0 ? ids.length === 0 : ids.includes(String(node.r)));
  const lc = call
    .table('rules')
    .filter(({ scenario, rubriques }) => !scenario && isAttached(rubriques)).length;
  // With 2 rules of its own and children whose `rc` are 3 and 1, a node gets 6. A rule attached to
  // two sections is counted in each, so a total may exceed the number of different rules. The node
  // is copied, not changed.
  return { ...node, s, lc, rc: s.reduce((sum, { rc = 0 }) => sum + rc, lc) };
}

const showTree = (call: Call) => js`new jsonTreeView({
  id: 'tree_rub_menu',
  jsonUrl: 'ajax.php?mod=diff&action=get_rules_tree&count=1&allow_root=1&allow_read_only=1',
  mainLabel: ${label(call, 'main_tree_label')},
  inlineSearch: true,
  onBuildLink: (node) => (link) => rubClicked(link, 'mod=diff&section=filter', node.i + '_' + node.r, 'tree_rub_menu'),
});`;

// By `onRender`: the bridge's own promise is lost when the view comes only at the user's second try.
const showRules = (call: Call) => js`window.filterListCreatingView = new Promise((onRender) => {
  const viewOptions = { filters: { rubId: ${Number(currentSection(call))} } };
  ViewBridge.createView({ target: '#filter_list', where: 'replace', component: 'rules', viewOptions, onRender });
});`;

/** The rules for documents, beside the sections that they are attached to. */
export default {
  page(call) {
    call.need('editor');
    return {
      jsFiles: ['scripts/qivTreeView.js'],
      js: showTree(call),
      left: html`<div id="tree_rub_menu"></div>`,
      right: html`<div id="filter_list"></div>
        ${script(showRules(call))}`,
    };
  },

  get_rules_tree(call) {
    const { YUIParam } = sectionTree(call);
    const hrub = YUIParam.hrub.map((node) => countRules(node, call));
    return { YUIParam: { ...YUIParam, hrub, rub_select: [currentSection(call)] } };
  },
} satisfies ClassicModule;
