/*
 * Builds the left pane beside the validation list and answers the requests that keep it filled.
 * sidePane renders the markup and hands desk.showSide a description of three trees, two of whose
 * addresses lead back to scenario_tree and source_tree here, while the section tree is loaded from
 * mod=main. get_search_stats runs the current search again to put a count beside the entries of
 * one tree. drop_on_section files dragged documents under a section and answers with the message
 * to show.
 */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words, type Words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { scenarioOf } from '../../data/collection';
import type { Source } from '../../data/types';
import { label } from '../pieces/labels';
import { iconButton } from '../pieces/page';
import { js, script } from '../pieces/script';
import { findInList, periodOf, searchOf } from './list-search';

/* The left pane of the validation list: the search box, the trees with their counts, the baskets. */

interface Facet {
  name: string;
  /** The search's own choice in that tree, which its counts leave out. */
  field: string;
  /**
   * May give several keys for one document, or an empty string for none. get_search_stats drops
   * the empty ones before it counts.
   */
  keysOf(document: CapturedDocument): string[];
}

/**
 * The keys are the same types that trees() gives to the three trees. The name of a facet becomes
 * the property of the answer that holds its counts, so changing one changes what the browser
 * receives.
 */
const FACETS: Record<string, Facet> = {
  section: { name: 'rubrique', field: 'id_rubrique', keysOf: ({ rubriques }) => rubriques },
  scenario: { name: 'qiv:scenarioid', field: 'scenario', keysOf: (document) => [scenarioOf(document)] },
  source: { name: 'sourcekey', field: 'source', keysOf: ({ source }) => [source ?? ''] },
};

/**
 * Typed over every source type, so a new type doesn't compile until it has a name here.
 * source_tree shows its branches in the order of these entries.
 */
const SOURCE_TYPES: Record<Source['type'], Words> = {
  press: words('Press', 'Presse'),
  web: words('Web sites', 'Sites web'),
  blog: words('Blogs', 'Blogs'),
  social: words('Social networks', 'Réseaux sociaux'),
  patents: words('Patents', 'Brevets'),
  newsletter: words('Newsletters', 'Newsletters'),
};

const SCENARIO = 6;

function trees(call: Call) {
  const tree = (type: string, name: Words, query: string) => ({
    type,
    label: call.say(name),
    jsonUrl: `ajax.php?${query}&type=${type}&allow_root=1&allow_read_only=1`,
    inlineSearch: true,
  });
  // The section tree starts from the same base as the other two, and the spread below adds the
  // options that it alone has.
  const sections = tree('section', words('Sections', 'Rubriques'), 'mod=main&action=get_json_tree');
  return [
    {
      ...sections,
      mainLabel: call.say(words('Section plan', 'Plan de classement')),
      quickAccessMode: true,
      listMode: true,
    },
    tree('scenario', words('Scenarios', 'Scénarios'), 'mod=diff&action=scenario_tree'),
    tree('source', words('Sources', 'Sources'), 'mod=diff&action=source_tree'),
  ];
}

export function sidePane(call: Call, basket?: string) {
  const hint = call.say(words('Words or #hashtags', 'Mots ou #hashtags'));
  const search = label(call, 'search');
  const period = periodOf(call.user);
  // Milliseconds become seconds, and whatever gives no usable number becomes null: '1700000000000'
  // gives 1700000000, while a missing value (NaN) and an empty one (0) both end as null.
  const inSeconds = (name: string) => Number(period[name]) / 1000 || null;
  const periodOptions = {
    initialValue: period.sliderValue || 'all',
    initialFrom: inSeconds('archiveFromValue'),
    initialTo: inSeconds('archiveToValue'),
    initialSince: period.archiveSinceValue || null,
  };
  return html`<div class="desk-side">
      <form class="searchform" role="search" onsubmit="return desk.search(this)">
        <div class="newsearch">
          <input
            class="form-control js-diff-input-search"
            name="req"
            autocomplete="off"
            onfocus="QivClassic.use('qivSrchAutocomplete')"
            placeholder="${hint}"
            aria-label="${search}"
          />
          ${iconButton('icon-search', search, { type: 'submit' })}
        </div>
      </form>
      <div id="dateExpiration"></div>
      <div
        id="diff_tree_selector"
        ondragover="desk.dragOver(event)"
        ondragleave="desk.markTarget()"
        ondrop="desk.drop(event)"
      ></div>
      <p id="desk_notice" role="status"></p>
      <label class="checkbox"
        ><input
          type="checkbox"
          name="include_subsections"
          ${searchOf(call).flag('include_subsections') && html`checked`}
          onchange="desk.filter({ type: 'include_subsections', value: Number(this.checked) })"
        />${call.say(words('With sub-sections', 'Avec les sous-rubriques'))}</label
      >
      <details class="desk-side__baskets" open>
        <summary>${call.say(words('Baskets', 'Paniers'))}</summary>
        <div id="diff_baskets"></div>
      </details>
    </div>
    ${script(js`desk.showSide(${{ trees: trees(call), period: periodOptions, basket }});`)}`;
}

/**
 * Hangs all children under a single root with the id 0. Without a kind the root's "i" stays
 * undefined, as for the sources.
 */
const wholeTree = (name: string, children: object[], kind?: number): ClassicAnswer => ({
  YUIParam: {
    hrub: [{ r: 0, n: name, i: kind, v: 1, s: children }],
    allow_root: 1,
    allow_read_only: 1,
    allow_multiple: 1,
  },
});

export default {
  // Scenarios with a negative "active" are left out, but those with 0 still appear. The ids become
  // numbers, as in the leaves of the source tree.
  scenario_tree: (call) =>
    wholeTree(
      call.say(words('All scenarios', 'Tous les scénarios')),
      call
        .table('scenarios')
        .filter(({ active }) => active >= 0)
        .map(({ id, name }) => ({ r: Number(id), n: name, i: SCENARIO })),
      // Else it couldn't be pressed.
      SCENARIO,
    ),

  // Groups the sources by type. The branches have the type's name as their id and can't be
  // clicked; the sources below them have numeric ids.
  source_tree(call) {
    // A source is listed only if it is among the world's sources and the table still finds its id,
    // so one that is gone from the table disappears from the tree as well.
    const branches = Object.entries(SOURCE_TYPES).map(([kind, name]) => ({
      r: kind,
      n: call.say(name),
      clickable: false,
      s: call.world.sources
        .filter(({ id, type }) => type === kind && call.table('sources').get(id))
        .map((source) => ({ r: Number(source.id), n: source.name, i: 'rss' })),
    }));
    // A type without any source left gets no branch.
    return wholeTree(
      call.say(words('All sources', 'Toutes les sources')),
      branches.filter(({ s }) => s.length > 0),
    );
  },

  // Counts the documents of the current search for one tree. That tree's own choice is cleared
  // first: with section 12 chosen, the other sections would otherwise count only documents that
  // are also in 12. The choices made in the other trees still apply.
  get_search_stats(call) {
    // A missing or unknown tree type falls back to the sections.
    const { name, field, keysOf } = FACETS[call.asked.text('forTreeview')] ?? FACETS.section!;
    const found = findInList(searchOf(call).with({ [field]: '' }), call);
    // The total is the number of documents, not the sum of the counts below it, and it stands
    // first because a Map keeps the order of insertion.
    const counts = new Map([['globalCount', found.length]]);
    // A document counts once for each of its keys. Two documents in sections ['3', '5'] and ['3']
    // give globalCount 2, '3' 2 and '5' 1. Entries without documents get no line at all, not a
    // zero.
    for (const key of found.flatMap(keysOf).filter(Boolean)) counts.set(key, (counts.get(key) ?? 0) + 1);
    // The facets stand at the top of the answer.
    return { respType: 'OK', [name]: [...counts].map(([key, cnt]) => ({ key, cnt })) };
  },

  /** Documents that were dropped on a section leave their former ones, unless they are copied. */
  drop_on_section(call) {
    // The section and all documents are looked up before the first document is changed.
    const { id, name } = call.find('rubriques', call.asked.text('section_id'));
    const documents = call.asked.list('f_doc').map((one) => call.find('capitalized-documents', one));
    const isCopy = call.asked.flag('copy');
    // Worked out before the loop, while the documents still have their former sections. One
    // document with another section is enough: from ['3'] onto '5' counts as a move, from ['3']
    // onto '3' does not.
    const areMoved = !isCopy && documents.some(({ rubriques }) => rubriques.some((other) => other !== id));
    for (const document of documents) {
      // A copy keeps the former sections and a move starts from none. The Set keeps a section from
      // being listed twice: copying ['3', '5'] onto '5' leaves ['3', '5'], while moving it there
      // leaves ['5'].
      const kept = isCopy ? document.rubriques : [];
      call.change('capitalized-documents', document, { rubriques: [...new Set([...kept, id])] });
    }
    // The number in either message is that of all dropped documents, even if just some of them had
    // another section to leave.
    const told = areMoved
      ? words(
          `Moved to “${name}”: ${documents.length}. With Ctrl, documents stay in their other sections, too.`,
          `Déplacés vers « ${name} » : ${documents.length}. Avec Ctrl, les documents restent aussi dans leurs autres rubriques.`,
        )
      : words(`Filed in “${name}”: ${documents.length}`, `Classés dans « ${name} » : ${documents.length}`);
    return { YUIParam: { message: call.say(told) } };
  },
} satisfies ClassicModule;
