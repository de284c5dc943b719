/*
 * Keeps the ordered list of tabs and opens, switches, closes and restores them. The tabs do the
 * drawing: display() on a tab calls back through window.tab_manager to unselect the others, hide
 * their bodies and record itself as current. The manager must therefore be set there, and a new
 * tab listed, before it is displayed. Document ids go to sessionStorage after a tab opens, closes
 * or changes document.
 */
import { all, byId } from '@classic/shell/nodes';
import { removeNode } from '@classic/shell/owner';
import { TMP } from '@classic/shell/page-state';
import { currentUser } from '@classic/shell/settings';
import type { Id } from '@/lib/mvc';
import { putAside } from './article-list';
import { openEditor } from '@classic/document/lines/lines';
import { ArticleTab, type QivTab } from './tabs';

declare global {
  interface Window {
    tab_manager?: TabManager;
  }
}

const storageKey = () => `classic-document-tabs-${currentUser.id}`;

/** The tabs above the open document. They outlast searches and reloads, for as long as the browser's tab lives. */
export class TabManager {
  readonly tabarray: QivTab[];
  /**
   * Set by the tab's own select(), not in this class.
   */
  current_tab?: QivTab;

  constructor(first?: QivTab) {
    this.tabarray = first ? [first] : [];
  }

  addTab(tab: QivTab): void {
    this.tabarray.push(tab);
    this.showStrip();
  }

  /** Brings back the tabs that were open, without fetching their documents. */
  restoreTabs(): void {
    // An empty list is saved as '', which splits into one empty entry; the filter drops it.
    for (const id of sessionStorage.getItem(storageKey())?.split(',').filter(Boolean) ?? []) {
      const tab = new ArticleTab(id);
      this.addTab(tab);
      // Its document may have been deleted since.
      tab.ensureHeader().catch(() => {});
    }
  }

  saveTabList(): void {
    sessionStorage.setItem(
      storageKey(),
      this.documentTabs()
        .map(({ articleid }) => articleid)
        .join(','),
    );
  }

  /**
   * The first tab gives 0 and an unknown id gives false, so a caller that tests only for falsiness
   * treats both alike.
   */
  findTabIndexById(tabId: string): number | false {
    const index = this.tabarray.findIndex(({ tabid }) => tabid === tabId);
    return index >= 0 && index;
  }

  getTabByArticleId(id: Id): ArticleTab | undefined {
    // Restored ids are strings, so 12 must match '12'.
    return this.documentTabs().find(({ articleid }) => String(articleid) === String(id));
  }

  unselectTabs(): void {
    for (const tab of this.tabarray) tab.select(false);
  }

  hideAllTabContent(): void {
    for (const { contentid } of this.tabarray) byId(contentid)?.toggleAttribute('hidden', true);
  }

  /** For a press on its header. */
  showTab(tabId: string): void {
    const tab = this.find(tabId);
    if (tab !== this.current_tab) tab?.display();
  }

  closeTab(tabId: string): void {
    const index = this.findTabIndexById(tabId);
    // Stops for an unknown tab and for the first one, so index - 1 below always exists.
    if (!index) return;
    const [tab] = this.tabarray.splice(index, 1);
    // Read before the header is removed, since removal loses the focus.
    const hadFocus = byId(tabId)?.contains(document.activeElement);
    const before = this.tabarray[index - 1]!;
    if (tab === this.current_tab) before.display();
    putAside(byId(tab!.contentid));
    for (const id of [tabId, tab!.contentid]) removeNode(byId(id));
    this.showStrip();
    this.saveTabList();
    if (hadFocus) byId(before.contentid)?.focus();
  }

  displayArticleInNewTab(id: Id, { showDiscussion = false, showAttached = false } = {}): void {
    const open = this.getTabByArticleId(id);
    const tab = open ?? new ArticleTab(id);
    // Comments that are there already need nobody to wait for them.
    const hasComments = Boolean(byId(`discussion_${id}`)?.firstChild);
    // Both are set before display(), which requests the document, and overwritten on each call so
    // that no earlier wish lingers.
    TMP.go_to_discussion = showDiscussion && !hasComments;
    TMP.go_to_attached = showAttached;
    if (!open) this.addTab(tab);
    tab.display();
    if (!open) this.saveTabList();
    if (showDiscussion && hasComments) window.documentViewer?.go_to_discussion(id);
  }

  displayArticle(id: Id, tabId?: string): boolean {
    if (!tabId) {
      this.displayArticleInNewTab(id);
      return true;
    }
    const tab = this.find(tabId);
    if (!tab) return false;
    tab.articleid = id;
    tab.display();
    if (tab instanceof ArticleTab) {
      // An existing header isn't fetched again by display(), so its title is renewed here.
      tab.updateTitle();
      this.saveTabList();
    }
    return true;
  }

  displayArticleInPopup(id: Id): void {
    openEditor(id);
  }

  private find(tabId: string): QivTab | undefined {
    return this.tabarray.find(({ tabid }) => tabid === tabId);
  }

  private documentTabs(): ArticleTab[] {
    return this.tabarray.filter((tab) => tab instanceof ArticleTab);
  }

  private showStrip(): void {
    // One tab alone leaves nothing to switch between.
    for (const part of all('#divTabs, #divTabsOuter')) part.hidden = this.tabarray.length < 2;
  }
}
