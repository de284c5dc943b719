/*
 * Fills and shows the menu that belongs to a tab with an entry. One menu serves every tab:
 * `tabMenuOnto` empties it, has `additemOntoMenu` fill it according to the user's rights and the
 * tab's mode, and shows it. An item opens the entry in another mode, closes the tab, or deletes
 * the entry on the server, after which the opener is told and the tab closed.
 */
import { tellFailure } from '@classic/dialogs/tell-failure';
import { fetchAnswer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { Menu, type MenuItem } from '@classic/shell/menus/menu';
import { publish } from '@classic/shell/publish';
import { getModuleRight, type Right } from '@classic/shell/settings';
import type { Tab } from '@classic/shell/tabs/tab';
import { html } from '@/lib/html';
import type { Entry } from './entry';
import { addOntoTab, closeTab, getTab } from './onto-tabs';
import { tellOpener } from './opener';

let menu: Menu | undefined;

/**
 * Made at the first call and kept in `menu`, so that later calls get the same object.
 */
const getMenu = () => (menu ??= publish({ ontoMenuTab: new Menu('ontotabmenu') }).ontoMenuTab);

/**
 * If the request fails, the error goes on to the caller, and both the opener and the tab stay as
 * they are.
 */
async function deleteEntry({ uri, className, concept }: Entry, tab: Tab | undefined): Promise<void> {
  const query = stringifyRequest({
    mod: 'onto',
    section: 'ont',
    ont: uri,
    classname: className,
    action: 'delete',
    id: concept,
  });
  // `showPageWaiting()` runs at once, and the function it returns runs when the request ends, in
  // success or failure.
  await fetchAnswer(`ajax.php?${query}`, '', { method: 'GET', changes: true }).finally(showPageWaiting());
  // First: closing may close this window.
  tellOpener()?.reload({ pos: 'right' });
  closeTab(tab);
}

/** Fills the menu with what the user may do with the entry of a tab. */
export function additemOntoMenu(
  uri: string,
  concept: string,
  className: string,
  mode: string,
  _event?: Event,
  index?: number,
): void {
  // Looked up while the menu is being filled, so closing and deleting act on this tab even if
  // another has become current by then.
  const tab = getTab(index);
  const item = (label: string, icon: string, run: () => void): MenuItem => ({
    text: html`<i class="icon-${icon}" aria-hidden="true"></i>&nbsp;&nbsp;&nbsp;<span class="ontomenutext"
        >${label}</span
      >`,
    onclick: { fn: run },
  });
  // Returns a handler rather than opening anything now. `open('new', '')` replaces the concept
  // with an empty name, for an entry that doesn't exist yet.
  const open =
    (as: string, name = concept) =>
    () =>
      addOntoTab(uri, name, as, className);
  const remove = () => void deleteEntry({ uri, concept, className, mode }, tab).catch(tellFailure);
  // The user needs the right, and the mode must not be among those listed: `may('view', 'view',
  // 'new')` fails in the modes `view` and `new`, whatever the rights.
  const may = (right: Right, ...unless: string[]) => getModuleRight('onto', right) && !unless.includes(mode);
  const inForm = ['edit', 'new', 'clone'];
  const groups = [
    [
      may('view', 'view', 'new') && item(T('onto_viewold_tabm'), 'eye', open('view')),
      may('view', 'graph', 'new', 'clone') && item(T('onto_graph_tabm'), 'relations', open('graph')),
      may('edit', ...inForm) && item(T('onto_edit_tabm'), 'pencil', open('edit')),
      may('delete', ...inForm) && item(T('onto_delete_tabm'), 'trash', remove),
    ],
    [
      may('add', ...inForm) && item(T('onto_clone_tabm'), 'copy', open('clone')),
      may('add', ...inForm) && item(T('onto_new_tabm'), 'plus', open('new', '')),
    ],
    [item(T('onto_close_tabm'), 'close', () => closeTab(tab))],
  ];
  // Refused items are `false` and are dropped here, but their group stays: the mode `new` gives
  // two empty groups and one with the close item.
  getMenu().addItems(groups.map((group) => group.filter((one) => one !== false)));
}

/** Shows the menu of a tab, below it. */
export function tabMenuOnto(
  uri: string,
  concept: string,
  className: string,
  mode: string,
  event?: Event,
  index?: number,
): void {
  const [tabMenu, tab] = [getMenu(), getTab(index)];
  // Without this, the items of the tab shown before would stay in the shared menu.
  tabMenu.clear();
  additemOntoMenu(uri, concept, className, mode, event, index);
  if (tab) tabMenu.setCaller(tab.node);
  tabMenu.show();
}
