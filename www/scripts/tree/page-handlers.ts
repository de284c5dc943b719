import { showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { fetchAnswer } from '@classic/shell/io/ask';
import { readQuery } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { byId, whenPresent } from '@classic/shell/nodes';
import { Owner } from '@classic/shell/owner';
import { inVelquorContext } from '@classic/shell/page-state';
import { pageView } from '@classic/page/page-view';
import { Consts } from '@/consts';
import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { diffChannel, ventChannel } from '@/message-channels';
import { noteInput } from '@/ui/core/input-guard';
import { hostOf } from './space-host';
import { keyOf, toCount, trackingKey } from './tree-data';
import { DEFAULT_ANCHOR, TreeView } from './tree-view';

/* What the server's markup and the entries of trees call by name. */

declare module '@classic/shell/events' {
  interface ClassicPayloads {
    /** The sections of a form field have been chosen. */
    [ClassicEvents.ON_CHANGE_SELECT_RUB]: [];
  }
}

/** The tree of the dialog in which sections are chosen for a form field. */
const PICKER = 'tree_rub_select';
const MOST_NAMES_SHOWN = 3;

/** The id in a node's key. */
const idInKey = (key: string) => key.split('_')[1];

/** The label inside an entry's link names its tree and its node. */
function readLabel(link: Element | null | undefined) {
  const label = link?.querySelector<HTMLElement>('[data-tree-id]');
  const [anchor = '', key = ''] = label?.id.split('_object_') ?? [];
  return { anchor, key, data: label?.dataset ?? {} };
}

function openPicker(): TreeView | undefined {
  const tree = TreeView.find(PICKER);
  return tree?.element?.isConnected ? tree : undefined;
}

export function treeNodeClickController(domObject: Element): void {
  const { anchor, data } = readLabel(domObject);
  const tree = TreeView.find(anchor);
  const { label: name = '', treeId: id = '', treeLevel: level } = data;
  tree?.controller.trigger('list-item-select', { name, id, level });
}

export function unselectAll(anchor: string): void {
  const tree = TreeView.find(anchor);
  tree?.controller.setSelectedIds([]);
  tree?.selectItem(false);
  const root = tree?.treeWidget?.getNodeByProperty('r', 0);
  if (root) tree?.offerToolsFor(keyOf({ r: 0, i: root.data.i }));
}

/** Marks an entry and shows what belongs to it: a page, the rules of a section, or the documents of a widget. */
export function rubClicked(
  domNode: Element | null,
  params: string | false,
  key: string,
  treeName?: string,
): void {
  const anchor = treeName || readLabel(domNode).anchor || DEFAULT_ANCHOR;
  const tree = TreeView.find(anchor);
  const element = byId(anchor);
  if (tree?.treeWidget && tree.element === element) {
    tree.markEntries(({ data: { i, r = '' } }) => keyOf({ i, r }) === key);
    tree.offerToolsFor(key);
  } else {
    // The server may have drawn the entries itself.
    const chosen = byId(`${anchor}_object_${key}`)?.closest('.treeviewItem');
    for (const entry of element?.querySelectorAll('.treeviewItem') ?? [])
      entry.classList.toggle('selected', entry === chosen);
  }

  if (params && params.includes('section=filter')) {
    const id = idInKey(key) ?? '';
    const fields = { mod: 'diff', section: 'set_current_rub', id_rubrique: id };
    fetchAnswer('mod.php', fields, { changes: true }).catch(tellFailure);
    return filterFiltersByRubriqueId(id);
  }
  const host = hostOf(element);
  if (host) Object.assign(host, { offset: 0, tempRub: key.slice(key.indexOf('_') + 1) }).updateDocuments();
  if (params) pageView.requestContent(params, { pos: 'right' });
}

export function myspaceClicked(params: string): void {
  if (!inVelquorContext()) return pageView.requestContent(params);
  const section = readQuery(params).id_rubrique;
  const filters = section ? { section: [section], type: Consts.TYPE_CAPITALIZED_DOCUMENT } : {};
  ventChannel.trigger(Events.STATES_NAVIGATE, {
    route: [Consts.TYPE_META_SEARCH],
    ids: null,
    cfg: { filters },
  });
}

/** Chooses a section in the picker, or gives it up. The whole plan and single sections exclude each other. */
export function rubSelected(key: string): void {
  const tree = openPicker();
  const id = idInKey(key);
  if (!tree || id === undefined) return;
  const wasSelected = tree.itemIsSelected(id);
  if (id === '0') tree.controller.setSelectedIds([]);
  else tree.controller.selectItem(false, '0');
  tree.controller.selectItem(!wasSelected, id);
}

/** Takes the picker's choice into a form field; false when there is none to take. */
export function getSelectRub(id: string, ct_menu: Id = 0, inline = false, required = false): boolean {
  const tree = openPicker();
  // Before its nodes are there, a picker knows nothing of what the field holds.
  if (!tree?.hasData()) return false;
  const values = tree.controller.getSelectedIds().join(',');
  if (required && !values) {
    showInformDialog(htmlLabel('diff_select_rubrique'), null, htmlLabel('diff_select_rubrique'));
    return false;
  }
  const field = byId<HTMLInputElement>(`hidden_${id}`);
  // For the field of a document, the request below is what saves.
  const isSavedAtOnce = /\d/.test(id);
  if (field && field.value !== values) {
    field.value = values;
    if (!isSavedAtOnce) noteInput(field);
  }
  hub.fire(ClassicEvents.ON_CHANGE_SELECT_RUB);

  const fields = {
    id,
    values,
    mod: 'main',
    action: 'updateSelectedRubs',
    favorite_pref: 'main_favorite_sections',
    max_displayed: MOST_NAMES_SHOWN,
    inPlaceEditor: Number(inline),
    ct_menu,
    check_display_mailer: Number(Boolean(window.mailerView)),
  };
  const update = async () => {
    const answer = await fetchAnswer('ajax.php?', fields, { method: 'GET', changes: true });
    if (isSavedAtOnce && window.QivDiffController)
      diffChannel.trigger('controller:refreshTreeStats', { treeId: 'section', clearCaches: true });
    return asHtml(answer.html);
  };
  const display = byId(`${id}_selected`);
  if (display) void loadInto(display, update);
  else update().catch(tellFailure);
  return true;
}

let waitForRules: Owner | undefined;

/** Lets the list of rules show those of a section and of all below it. */
export function filterFiltersByRubriqueId(rubId: Id): void {
  waitForRules?.end();
  const { signal } = (waitForRules = new Owner());
  const filter = async () => {
    const view = await window.filterListCreatingView;
    const ids = TreeView.find(DEFAULT_ANCHOR)?.getSubRubsIds(toCount(rubId)) ?? [];
    if (!signal.aborted) view?.filterRulesListByRubriqueId(ids);
  };
  // A list that can't be had says so itself.
  whenPresent('#filter_list #rules', () => void filter().catch(console.warn), signal);
}

/** Chooses a source or a type of data, or gives it up, and writes the whole choice into the form. */
export function dataTrackingSelected(labelId: string, onlyoneselect: boolean, anchor: string): void {
  const tree = TreeView.find(anchor);
  const [, labelAnchor, id] = /^(.*)_object_(?:data|src)_(.+)$/.exec(labelId) ?? [];
  if (!tree || labelAnchor !== anchor || !id) return;
  const { controller } = tree;
  controller.setOptions({ allow_multiple: !onlyoneselect });
  controller.selectItem(!tree.itemIsSelected(id), id);
  const keys = controller
    .getSelectedIds()
    .flatMap((each) => trackingKey(controller.getDataNodeById(each) || {}) ?? []);
  const field = byId<HTMLInputElement>('hidden_select_data');
  if (field) field.value = keys.join(',');
}
