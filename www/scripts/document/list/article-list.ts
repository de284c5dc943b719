/*
 * Steps through the documents of a list and swaps the one on display, keeping earlier ones in a
 * hidden container. A move goes through displayArticle to fillWithArticle, which puts the present
 * document aside and then either takes the wanted one from the container or requests it. Both ways
 * end in putArticleContent, which moves the fragment into the area and readies the viewer. The
 * list, the position in it and the request under way belong to the instance, while the viewer, the
 * tabs and the list beside it are reached through window.
 */
import { ClassicEvents } from '@classic/shell/events';
import { hub, type Subscription } from '@classic/shell/hub';
import { ask } from '@classic/shell/io/ask';
import { describeFailure, isAborted } from '@classic/shell/io/failure';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { showFailure } from '@classic/shell/markup/waiting';
import { byId, isActive } from '@classic/shell/nodes';
import { Owner, ownerOf, removeNode } from '@classic/shell/owner';
import { TMP } from '@classic/shell/page-state';
import { pageView } from '@classic/page/page-view';
import type { Id } from '@/lib/mvc';
import { isHeldIn } from '@/ui/core/input-guard';
import { DocumentView } from '@classic/document/document-view';
import { infoSwitcherOf, switcherOf, type ViewMode } from '@classic/document/view-switcher';
import { displayList, showTooltip } from './floating';
import { listenToListKeys } from './list-keys';
import { markOpenLine, updateTooltip } from '@classic/document/lines/lines';

declare module '@classic/shell/io/ask' {
  interface Actions {
    'main.editArticle': { fields: { id_art: Id; from_module?: string; use_list?: string; edit_mode?: 1 } };
  }
}

declare global {
  interface Window {
    article_list?: ArticleList;
    ArticleList?: typeof ArticleList;
    DocumentView?: typeof DocumentView;
  }
}

/** So many documents wait out of sight to be shown again without a request. A day's reading must not fill the page. */
const KEPT = 10;
/**
 * The order in which a mode is sought when the chosen one isn't available.
 */
const MODES: ViewMode[] = ['read', 'original', 'edit'];

const fragmentId = (id: Id) => `content_${id}`;
const cache = () => byId('article_container');
const showMask = (isShown: boolean) => byId('webpreview_mask')?.classList.toggle('hidden', !isShown);

/**
 * Moves what a display area shows out of sight, and lets the documents go that have waited there longest, unless something
 * is half written in them.
 */
export function putAside(area: Element | null): void {
  const holder = cache();
  if (!area || !holder) return;
  // A copy, because the live collection shrinks as children are moved, and a loop over it would
  // skip some.
  for (const child of Array.from(area.children)) {
    if (child.matches('.error_io')) child.remove();
    else if (child !== holder) holder.append(child);
  }
  const kept = [...holder.querySelectorAll(':scope > [id^="content_"]')];
  // Appending puts the latest last, so the oldest stand in front: of 12 documents the first 2 go.
  // One that is held stays, so more than KEPT can remain.
  for (const fragment of kept.slice(0, -KEPT)) if (!isHeldIn(fragment)) removeNode(fragment);
}

/** A document that is shown again comes in the mode that the user chose last, if it has that. */
function restoreMode(id: Id, chosen: string): void {
  const switcher = switcherOf(id);
  // If "edit" was chosen but this document doesn't show it, "read" is tried next, then "original".
  // Without a match the mode stays as it is.
  const mode = [chosen, ...MODES].find((one) => switcher?.isVisible(`${one}${id}`));
  if (mode) switcher?.changeSelectById(`${mode}${id}`);
}

/** Leads through the documents of a list, and puts them on display. */
export class ArticleList {
  /** The arrow keys. */
  static listener?: Subscription;
  static readonly showTooltip = showTooltip;
  static readonly updateTooltip = updateTooltip;

  articlelist: string[];
  private inView: string;
  /** The area in which a document was shown last. */
  private areaId?: string;
  /** Of the document that is on its way. The one that was asked for last shows. */
  private fetching?: Owner;

  constructor(ids: readonly Id[] = [], inView: Id = '') {
    // Ids become strings here and in setInViewArticle, because indexOf and includes compare
    // strictly: 7 would not be found among "7" and "8".
    this.articlelist = ids.map(String);
    this.inView = String(inView);
  }

  registerEvents(): void {
    // The listener is static, so a new list takes the keys over from the former one and one press
    // doesn't move twice.
    ArticleList.listener?.detach();
    const holder = cache();
    const owner = holder ? ownerOf(holder) : new Owner();
    // Checked at each key press: this list must still be the page's current one, and the container
    // must be the one that was there at registration.
    const isInSight = () => window.article_list === this && cache() === holder;
    ArticleList.listener = listenToListKeys(owner, isInSight, (event) => {
      const { key, ctrlKey, shiftKey, altKey, metaKey } = event;
      if (ctrlKey || shiftKey || altKey || metaKey || !['ArrowDown', 'ArrowUp'].includes(key)) return;
      event.preventDefault();
      if (key === 'ArrowDown') this.showNext();
      else this.showPrevious();
    });
  }

  // Moving

  getInViewArticle(): string {
    return this.inView;
  }

  setInViewArticle(id: Id): void {
    this.inView = String(id);
  }

  getNextArticleId(): string | undefined {
    return this.neighbour(1);
  }

  getPreviousArticleId(): string | undefined {
    return this.neighbour(-1);
  }

  showNext(): boolean {
    const next = this.getNextArticleId();
    if (next) this.moveTo(next);
    return Boolean(next);
  }

  showPrevious(): false {
    const [previous, center] = [this.getPreviousArticleId(), pageView.getCenter()];
    // Read before the move and written back after it, so the center pane stays where it was, even
    // if the move scrolled it.
    const top = center?.scrollTop ?? 0;
    if (previous) this.moveTo(previous);
    if (center) center.scrollTop = top;
    return false;
  }

  enableButtons(): void {
    const fragment = window.documentViewer && byId(fragmentId(window.documentViewer.id));
    const enable = (name: string, target: string | undefined, move: () => unknown) => {
      // Sought within the open fragment, because documents that were put aside can hold buttons
      // with the same id.
      const button = fragment?.querySelector<HTMLElement>(`[id="view_article_list_${name}"]`);
      if (!button) return;
      button.classList.toggle('disabled', !target);
      button.ariaDisabled = String(!target);
      // Assigned rather than added, so repeated calls replace the handler instead of stacking it.
      // The neighbour is worked out again at the click.
      button.onclick = (event) => {
        event.stopPropagation();
        move();
      };
    };
    enable('next', this.getNextArticleId(), () => this.showNext());
    enable('previous', this.getPreviousArticleId(), () => this.showPrevious());
  }

  displayList(sender: HTMLElement): false {
    // If the document covered the list on a phone, showing the list again is all that this press
    // does.
    if (window.mailerView?.uncoverList()) return false;
    displayList(sender, String(window.documentViewer?.id ?? this.inView), this.articlelist);
    return false;
  }

  /** The document to open once these are gone; 0 when none is left. */
  getNextIdAfterRemove(removed: readonly Id[]): string | 0 {
    const ids = removed.map(String);
    const last = ids.pop();
    if (last === undefined) return 0;
    // The last removed id stays in for now, as it marks the place. From 1, 2, 3, 4 with 2 and 3
    // removed, 1, 3, 4 is left and 4 follows. With 3 and 4 removed nothing follows 4, so 2 is
    // taken.
    this.articlelist = this.articlelist.filter((id) => !ids.includes(id));
    const position = this.articlelist.indexOf(last);
    return this.articlelist[position + 1] ?? this.articlelist[position - 1] ?? 0;
  }

  /** They are taken away, and the list stays as it is: the next one takes the place of what showed beside it. */
  dropArticles(ids: readonly string[]): void {
    // Has to come before the filter below, which takes out the id that marks the place.
    const next = this.getNextIdAfterRemove(ids);
    this.articlelist = this.articlelist.filter((id) => !ids.includes(id));
    const { tab_manager: tabs } = window;
    const [first] = tabs?.tabarray ?? [];
    // The first tab is kept and given the next document before the loop looks for tabs to close,
    // so it no longer carries a removed id there.
    if (first && ids.includes(String(first.articleid))) {
      first.articleid = next || '';
      if (first === tabs?.current_tab) first.display();
    }
    for (const id of ids) {
      tabs?.closeTab(tabs.getTabByArticleId(id)?.tabid ?? '');
      removeNode(byId(fragmentId(id)));
    }
    this.enableButtons();
  }

  // Showing

  displayArticle(id: Id): void {
    const shown = window.documentViewer && byId(fragmentId(window.documentViewer.id));
    // The area used last wins. Before any was used, the parent of the open document serves, and
    // without either nothing is shown unless there is a mailerView.
    const areaId = this.areaId ?? shown?.parentElement?.id;
    if (window.mailerView) window.mailerView.displayArticleUnderList(id);
    else if (areaId) this.fillWithArticle(id, areaId);
  }

  onDocumentChange(id: Id): void {
    this.setInViewArticle(id);
    markOpenLine(id);
  }

  fillWithArticle(id: Id | undefined, areaId: string, forceReload = false): void {
    // Set while a document is on its way, and cleared once it is in place or its request has
    // failed.
    DocumentView.inArticle = id || false;
    window.documentViewer?.offRichEditor();
    window.mailerView?.flushCache();
    this.areaId = areaId;
    if (!id) return;
    // Has to run before putArticleContent changes the viewer's id, since it compares the new
    // document with the one still open.
    window.mailerView?.followDocument(id);
    if (window.mailerView) pageView.noteOpened(`id_art_old=${encodeURIComponent(id)}`);
    putAside(byId(areaId));
    this.onDocumentChange(id);
    this.getArticleContent(id, areaId, forceReload);
  }

  getArticleContent(id: Id, areaId: string, forceReload = false): string {
    // Ended even when the wanted document is at hand, or a slower answer would replace it later.
    this.fetching?.end();
    const known = byId(fragmentId(id));
    if (known && !forceReload) this.putArticleContent(id, areaId, true);
    else {
      // The old fragment goes first, as the new one bears the same id and byId must not find the
      // old one.
      removeNode(known);
      void this.fetch(id, areaId);
    }
    return fragmentId(id);
  }

  putArticleContent(id: Id, areaId: string, fromCache = false): boolean {
    const [fragment, area] = [byId(fragmentId(id)), byId(areaId)];
    const { documentViewer: viewer, mailerView } = window;
    if (fragment && area && viewer) {
      // Comes before the steps below, as enableButtons finds the fragment by the viewer's id.
      viewer.id = id;
      area.append(fragment);
      area.scrollTop = 0;
      viewer.initReadTime(id);
      mailerView?.updateReadCounter(id);
      viewer.initEditors();
      viewer.buildEmbeddedViews(id);
      if (TMP.go_to_attached) viewer.viewer_selected = 'original';
      // Only for a document taken from the container. A fetched one gets its mode from onReady,
      // after this method has returned.
      if (fromCache && viewer.viewer_selected) restoreMode(id, viewer.viewer_selected);
      if (viewer.PropertyTabSelect) infoSwitcherOf(id)?.changeSelectById(`${viewer.PropertyTabSelect}${id}`);
      if (TMP.go_to_attached) viewer.gotoScroll(`#attachments_viewer_${id}`);
      if (mailerView) TMP.go_to_attached = false;
      this.enableButtons();
    }
    // Runs even if the fragment or the area is missing, so the mask doesn't stay over the page.
    showMask(false);
    DocumentView.inArticle = false;
    return Boolean(fragment && area);
  }

  /** From a document that isn't in the list, the next one is the first. */
  private neighbour(step: number): string | undefined {
    // With 7, 9, 12 and 9 in view, the steps give 12 and 7. An unknown id has index -1, so step 1
    // gives index 0 and step -1 gives index -2, which is undefined, as past either end.
    return this.articlelist[this.articlelist.indexOf(this.inView) + step];
  }

  private moveTo(id: string): void {
    window.mailerView?.selectAll(false);
    this.displayArticle(id);
    window.mailerView?.scrollToLine(id);
  }

  private async fetch(id: Id, areaId: string): Promise<void> {
    const area = byId(areaId);
    const holder = cache() ?? area;
    if (!area || !holder) return;
    // Tied to the container's owner as well, so the request ends with the container and not only
    // when another document is asked for.
    const fetching = (this.fetching = new Owner(ownerOf(holder).signal));
    const { signal } = fetching;
    const onReady = (ready: Id, mode: ViewMode) => {
      // Another view may open the same document.
      if (String(ready) !== String(id) || !isActive(area)) return;
      fetching.end();
      if (this.putArticleContent(id, areaId)) switcherOf(id)?.changeSelectById(`${mode}${id}`);
    };
    // Listens before the request goes out, so the signal isn't missed if it comes while the markup
    // is being inserted.
    hub.listen(ClassicEvents.ON_DISPLAYED_SWITCH_VIEW, onReady, signal);
    showMask(true);
    const module = String(window.viewerVariables?.get('module') ?? 'diff');
    const fields = {
      id_art: id,
      from_module: module,
      use_list: module,
      edit_mode: 1,
      search_terms: window.documentViewer?.searchTerms.join(','),
      ...(TMP.go_to_attached && { view: 'original' }),
      ...(window.mailerView?.show_discussion && { open_disc: 1 }),
    } as const;
    try {
      // The markup goes into the hidden container, and onReady has it moved into the area. Without
      // a container it goes straight into the area.
      showFragment(holder, asHtml((await ask('main.editArticle', fields, { signal })).html), 'append');
    } catch (error) {
      // The mask and the flag are left alone here, because a newer request may already have set
      // them for itself.
      if (isAborted(error)) return;
      fetching.end();
      showMask(false);
      DocumentView.inArticle = false;
      // A retry takes the whole path again, which also clears the failure message out of the area.
      showFailure(area, describeFailure(error), () => this.fillWithArticle(id, areaId));
    }
  }
}
