/* The ontology window: a page of its own, with one tab for each open entry. */
import { showConfirmDialog } from '@classic/dialogs/messages';
import { hub } from '@classic/shell/hub';
import { platformUrl } from '@classic/shell/io/addresses';
import { fetchAnswer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { Menu, type MenuItem } from '@classic/shell/menus/menu';
import { byId, whenPresent } from '@classic/shell/nodes';
import { publish } from '@classic/shell/publish';
import { getModuleRight, type Right } from '@classic/shell/settings';
import type { Tab } from '@classic/shell/tabs/tab';
import { TabView } from '@classic/shell/tabs/tab-view';
import { html } from '@/lib/html';
import { noteLook, readLook } from '@/lib/navigation/steps';
import InputGuard from '@/ui/core/input-guard';
import { menuOntoAddTab } from './class-menu';
import { contentQueryOf, drawLabel, plainIdOf, sharesTab, type Entry } from './entry';
import { tellOpener } from './opener';

export const ON_INIT_TABVIEW_ONTO = 'qiv:initTabViewOnto';

declare module '@classic/shell/events' {
  interface ClassicPayloads {
    [ON_INIT_TABVIEW_ONTO]: [];
  }
}

declare global {
  /** What the window's page brings. */
  interface Window {
    /** Lays the page out and calls `initTabview`; then it sets `firstinit`. */
    createQIVOntology?(): void;
    firstinit?: boolean;
  }
}

const ANCHOR = 'tab_instances';
const LOOK = 'ontology tabs';

/** The open tabs, from the left. */
interface Look {
  entries: Entry[];
  front: number;
}

let tabview: TabView | undefined;
const entries = new Map<Tab, Entry>();
const guards = new WeakMap<Tab, InputGuard>();

export const getTab = (index?: number) =>
  index === undefined ? tabview?.getTabActive() : tabview?.getTabWithIndex(index);

export const findTab = (entry: Entry) => [...entries].find(([, other]) => sharesTab(entry, other))?.[0];

/** The address names what the window began with, which may have another name by now. */
function noteTabs(): void {
  const front = [...entries.keys()].findIndex((tab) => tab === getTab());
  noteLook(LOOK, { entries: [...entries.values()], front } satisfies Look);
}

/** After a reload, the window shows what it showed before. */
function returnToTabs(): boolean {
  const look = entries.size === 0 ? readLook<Look>(LOOK) : undefined;
  if (!look?.entries.length) return false;
  for (const { uri, concept, mode, className } of look.entries) addOntoTab(uri, concept, mode, className);
  const front = findTab(look.entries[look.front] ?? look.entries[0]!);
  if (front) tabview!.setCurrentTab(tabview!.getTabIndex(front));
  return true;
}

/** Opens one tab for each concept, as soon as there are tabs. */
export function showontoQIVdialog(
  uri: string,
  concepts: string | string[],
  mode: string,
  _id?: unknown,
  className?: string,
): void {
  if (!window.firstinit) window.createQIVOntology?.();
  const names = Array.isArray(concepts) ? concepts : (concepts ?? '').split(',');
  const open = () => returnToTabs() || names.forEach((concept) => addOntoTab(uri, concept, mode, className));
  if (tabview) whenPresent(`#${ANCHOR}`, open);
  else hub.once(ON_INIT_TABVIEW_ONTO, open);
}

export function initTabview(): void {
  if (tabview) return;
  tabview = publish({ tabviewonto: new TabView(ANCHOR) }).tabviewonto;
  if (getModuleRight('onto', 'add')) addAddTab(tabview);
  tabview.afterChangeTab(noteTabs);
  tabview.addNavigate();
  tabview.show();
  hub.fire(ON_INIT_TABVIEW_ONTO);
}

/** It is never selected, but the keyboard reaches it. */
function addAddTab(tabs: TabView): void {
  const label = html`<span class="tab-left-corner"></span
    ><i id="addOntoTab" class="renameSpaceArea renameSpaceAreaAdd icon-plus" aria-hidden="true"></i
    ><span class="modif"></span>`;
  const { node } = tabs.addTab({ id: 'addtabnewtab', label, content: '', disabled: true });
  Object.assign(node, {
    ariaDisabled: 'false',
    ariaHasPopup: 'menu',
    ariaLabel: T('onto_new_tabm'),
    title: T('onto_new_tabm'),
  });
  node.addEventListener('click', (event) => {
    event.stopPropagation();
    menuOntoAddTab(event);
  });
}

/** Brings an entry's tab forward, or opens it. With `update` a new tab takes the place of the old one. */
export function addOntoTab(
  uri: string,
  concept: string,
  mode: string,
  className?: string | null,
  update?: number | boolean,
): void {
  if (!tabview) return;
  const entry = { uri, concept: concept ?? '', mode, className: className ?? '' };
  const old = findTab(entry);
  if (old && !update && mode !== 'graph') return tabview.setCurrentTab(tabview.getTabIndex(old));
  if (old) removeTab(old);
  const id = freeId(plainIdOf(entry));
  const tab = tabview.addTab({
    id,
    label: drawLabel(entry, id),
    url: contentQueryOf(entry),
    cacheData: true,
  });
  entries.set(tab, entry);
  guards.set(tab, new InputGuard(tab.panel));
  offerMenu(tabview, tab, entry);
  tabview.show();
  tabview.setCurrentTab(tabview.getTabIndex(tab));
  tab.node.focus({ preventScroll: true });
}

/** For the user's ways out: closes a tab, by default the one in front, once nothing typed there is lost. */
export function closeOntotab(index?: number): void {
  leaveTab(getTab(index));
}

function leaveTab(tab: Tab | undefined): void {
  if (tab) void InputGuard.leave(tab.panel, () => closeTab(tab));
}

/** The window closes with its last entry. One that was opened by its address can't, and leads to the list of entries. */
export function closeTab(tab: Tab | undefined): void {
  if (!tab || !entries.has(tab)) return;
  removeTab(tab);
  if (entries.size > 0) return getTab()?.node.focus({ preventScroll: true });
  window.close();
  if (!window.closed) window.location.assign(platformUrl('index.php?mod=onto'));
}

/**
 * An entry was saved or deleted. Those that are related to it tell its name, and are read again when they show. What is
 * `gone`, under this name at least, shows no longer.
 */
export function refreshEntries(gone?: Omit<Entry, 'mode'>): void {
  for (const [tab, entry] of entries) {
    if (entry.mode !== 'view' && entry.mode !== 'graph') continue;
    if (gone && sharesTab({ ...gone, mode: 'view' }, { ...entry, mode: 'view' })) closeTab(tab);
    else tab.set('content', '');
  }
  tabview?.requestContent(getTab());
}

/** The tab before it comes forward, which must not be the one that adds. */
function removeTab(tab: Tab): void {
  const tabs = tabview!;
  const others = [...entries.keys()].filter((other) => other !== tab);
  const next = others.findLast((other) => tabs.getTabIndex(other) < tabs.getTabIndex(tab)) ?? others[0];
  if (next && tab === tabs.getTabActive()) tabs.setCurrentTab(tabs.getTabIndex(next));
  entries.delete(tab);
  guards.get(tab)?.destroy();
  tabs.removeTabWithIndex(tabs.getTabIndex(tab));
  noteTabs();
}

function freeId(plain: string): string {
  let id = plain;
  for (let number = 2; !id || byId(id); number++) id = `${plain}_${number}`;
  return id;
}

/** By its button, or by the arrow key that points down. */
function offerMenu(tabs: TabView, tab: Tab, { uri, concept, className, mode }: Entry): void {
  const show = (event: Event) => {
    event.preventDefault();
    tabMenuOnto(uri, concept, className, mode, event, tabs.getTabIndex(tab));
  };
  tab.node.ariaHasPopup = 'menu';
  tab.node.querySelector('.menuTabOnto')!.addEventListener('click', show);
  tab.node.addEventListener('contextmenu', show);
  tab.node.addEventListener('keydown', (event) => event.key === 'ArrowDown' && show(event));
}

let menu: Menu | undefined;

const getMenu = () => (menu ??= publish({ ontoMenuTab: new Menu('ontotabmenu') }).ontoMenuTab);

async function deleteEntry({ uri, className, concept }: Omit<Entry, 'mode'>): Promise<void> {
  const query = stringifyRequest({
    mod: 'onto',
    section: 'ont',
    ont: uri,
    classname: className,
    action: 'delete',
    id: concept,
  });
  await fetchAnswer(`ajax.php?${query}`, '', { method: 'GET', changes: true }).finally(showPageWaiting());
  // First: this may close the window.
  tellOpener()?.reload({ pos: 'right' });
  refreshEntries({ uri, className, concept });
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
  const tab = getTab(index);
  const item = (label: string, icon: string, run: () => void): MenuItem => ({
    text: html`<i class="icon-${icon}" aria-hidden="true"></i>&nbsp;&nbsp;&nbsp;<span class="ontomenutext"
        >${label}</span
      >`,
    onclick: { fn: run },
  });
  const open =
    (as: string, name = concept) =>
    () =>
      addOntoTab(uri, name, as, className);
  const remove = () =>
    showConfirmDialog(
      htmlLabel('onto_delete_question', concept),
      () => deleteEntry({ uri, concept, className }).then(() => true),
      htmlLabel('onto_delete_tabm'),
      { validateLabel: htmlLabel('onto_delete_tabm') },
    );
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
    [item(T('onto_close_tabm'), 'close', () => leaveTab(tab))],
  ];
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
  tabMenu.clear();
  additemOntoMenu(uri, concept, className, mode, event, index);
  if (tab) tabMenu.setCaller(tab.node);
  tabMenu.show();
}
