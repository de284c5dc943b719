import { keepLook, takeLook } from '@classic/shell/history';
import type { Subscription } from '@classic/shell/hub';
import { fetchAnswer } from '@classic/shell/io/ask';
import { send } from '@classic/shell/io/transport';
import { asHtml, createNode } from '@classic/shell/markup/fragments';
import { byId, one, whenPresent } from '@classic/shell/nodes';
import { Owner, ownerOf } from '@classic/shell/owner';
import { pageView } from '@classic/page/page-view';
import { Splitter } from '@classic/page/splitter';
import { T } from '@classic/shell/labels';
import type { AttributeChange } from '@/corvex/stores/attribute-changes';
import { Events } from '@/events';
import { html, textOf } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { coverPage } from '@/lib/navigation/steps';
import { korvaneChannel } from '@/message-channels';
import type { ArticleList } from './article-list';
import { listenToListKeys } from './list-keys';
import {
  allBoxes,
  allLines,
  boxOf,
  idOfLine,
  lineOf,
  SELECTED,
  selectedLineIds,
} from '@classic/document/lines/lines';
import { ListGrid } from './list-grid';

declare global {
  interface Window {
    /** There while the page shows a list of documents. */
    mailerView?: MailerView;
  }
}

declare module '@/message-channels' {
  interface KorvaneNotifications {
    /** Cells of the list have been drawn anew. */
    [Events.DOCLIST_GRID_REFRESH](): void;
  }
}

export interface MailerOptions {
  articleSelection?: Id[];
  openInPopup?: boolean;
  show_discussion?: boolean;
  container?: HTMLElement;
}

const COLUMNS: Record<string, string> = {
  statut: 'status',
  id_rubrique: 'id_rub',
  date_article: 'collect',
  date_publish: 'publish',
};

/** A second click within this time makes a double click. */
const CLICK_DELAY = 200;
/** A phone, upright or turned: the style sheet shows the list or the document. */
const ONE_AT_A_TIME = '(width < 600px), (width < 960px) and (height < 500px)';
const CHOSEN_WIDTH = 'classic-list-width';
/** Whether the user was reading, for a phone that shows the document in the place of the list. */
const READING = 'reading';
/** How the list was when it was asked for again: its lines, those that were ticked, and how far it was scrolled. */
let kept = { lines: [] as string[], ticked: [] as string[], scrollTop: 0 };

/** The list of documents beside the open one: its selection, its clicks, and the refresh of its lines. */
export class MailerView {
  /** To be selected once the list is in the page. */
  articleSelection: Id[] = [];
  /** Where a range begins. */
  lastClick?: Id;
  /** The open document, which a reload of the pane opens again. */
  aticleMailerView?: Id;
  e_id_art: Id = '';
  shiftUsed = false;
  ctrlUsed = false;
  tempoclick: ReturnType<typeof setTimeout> | null = null;
  openInPopup = false;
  show_discussion = false;
  /** Carries the read state of the open document. */
  container?: HTMLElement;
  updateAuthor = false;
  selectAllListener?: Subscription;

  private body?: HTMLElement;
  /** There while a phone shows a document in the place of the list. */
  private forgetCover?: () => void;
  private owner = new Owner();
  /** For each line, the end of its last refresh: an older answer must not come after a newer one. */
  private readonly refreshes = new WeakMap<Element, Promise<void>>();

  constructor(
    readonly articlelist: ArticleList,
    options: MailerOptions = {},
  ) {
    Object.assign(this, options);
  }

  registerEvents(): void {
    const body = byId('list_article');
    if (body) this.start(body);
    else whenPresent('#list_article', (found) => this.start(found));
  }

  // Selection

  /** Makes it the current document too. */
  selectArticle(id: Id, checked?: boolean): void {
    this.aticleMailerView = id;
    this.articlelist.setInViewArticle(id);
    this.tick(id, checked);
  }

  /** The tick goes along with the open document, unless the user has ticked others. */
  followDocument(id: Id): void {
    const former = String(window.documentViewer?.id);
    if (former === String(id) || selectedLineIds().some((ticked) => ticked !== former)) return;
    this.selectAll(false);
    if (lineOf(id)) this.selectArticle(id, true);
  }

  makeSelection(): void {
    for (const id of this.articleSelection.splice(0)) lineOf(id)?.classList.add(SELECTED);
    this.selectItemsInDataGrid();
  }

  /** The list is about to be drawn anew, as it is. A tick of the open document alone goes along with that. */
  keepPlace(): void {
    const ticked = selectedLineIds();
    const hasOthers = ticked.some((id) => id !== String(window.documentViewer?.id));
    kept = {
      lines: this.articlelist.articlelist,
      ticked: hasOthers ? ticked : [],
      scrollTop: this.getScroller()?.scrollTop ?? 0,
    };
  }

  selectAll(select = true): void {
    for (const box of allBoxes()) box.checked = select;
    for (const line of allLines()) line.classList.toggle(SELECTED, select);
    this.selectItemsInDataGrid();
  }

  /** The box above the list and the number beside it follow the lines. */
  selectItemsInDataGrid(): void {
    const boxes = allBoxes();
    const count = boxes.filter(({ checked }) => checked).length;
    const [master, number] = [byId<HTMLInputElement>('check_all_docs'), byId('selected_docs_count')];
    if (master)
      Object.assign(master, { checked: count > 0, indeterminate: count > 0 && count < boxes.length });
    if (number) number.textContent = String(count);
    for (const control of one('form[name="validation"]')?.querySelectorAll('[data-needs-selection]') ?? [])
      control.toggleAttribute('disabled', count === 0);
  }

  // Clicks

  /** For the lines of the server's markup. The controls in a line have clicks of their own. */
  onClickLine({ target, shiftKey, ctrlKey, metaKey, detail }: MouseEvent, id: Id): void {
    const box = boxOf(id);
    if (target === box && box) {
      if (shiftKey && box.checked) this.selectRange(id);
      else this.lastClick = id;
      return this.tick(id, box.checked);
    }
    if (target instanceof Element && target.closest('label, .bridged-place, button:not([data-summary])'))
      return;
    this.cancelClick();
    Object.assign(this, { e_id_art: id, shiftUsed: shiftKey, ctrlUsed: ctrlKey || metaKey });
    // Neither a key nor a click that selects has a double.
    if (this.shiftUsed || this.ctrlUsed || detail === 0) this.onClickArticle();
    else if (detail === 1) this.tempoclick = setTimeout(() => this.onClickArticle(), CLICK_DELAY);
  }

  onClickArticle(): false {
    const id = this.e_id_art;
    this.tempoclick = null;
    if (this.shiftUsed) this.selectRange(id);
    else {
      this.lastClick = id;
      if (this.ctrlUsed) this.tick(id);
      else {
        this.selectAll(false);
        this.displayArticleUnderList(id);
      }
    }
    return false;
  }

  onDblClick(id: Id): void {
    this.cancelClick();
    if (this.openInPopup) return window.tab_manager?.displayArticleInPopup(id);
    this.lastClick = id;
    this.selectAll(false);
    this.selectArticle(id, true);
    window.tab_manager?.displayArticleInNewTab(id);
  }

  displayArticleUnderList(id: Id): void {
    this.lastClick = id;
    this.selectArticle(id, true);
    window.tab_manager?.displayArticle(id, window.tab_manager.tabarray[0]?.tabid);
    this.coverList();
  }

  /** Shows the list again on a phone, where the open document took its place. Answers whether it did. */
  uncoverList(): boolean {
    if (!this.forgetCover) return false;
    this.forgetCover();
    this.forgetCover = undefined;
    this.getPanes()?.removeAttribute('data-reading');
    keepLook(READING, false);
    return true;
  }

  /** A phone has room for the list or for a document. */
  private coverList(): void {
    const element = this.getPanes();
    if (!element || this.forgetCover || !matchMedia(ONE_AT_A_TIME).matches) return;
    element.setAttribute('data-reading', '');
    this.forgetCover = coverPage({ goBack: () => this.uncoverList(), element, isInView: true });
    keepLook(READING, true);
  }

  private getScroller(): Element | null | undefined {
    return this.body?.closest('.desk__lines');
  }

  private getPanes(): HTMLElement | null | undefined {
    return this.body?.closest('[data-resizable]')?.parentElement;
  }

  scrollToLine(id: Id): void {
    const line = lineOf(id);
    line?.scrollIntoView({ block: 'nearest', behavior: 'instant' });
    // The keyboard goes along, so that Enter and Tab start from the open document.
    if (this.body?.contains(document.activeElement))
      line?.querySelector<HTMLElement>('[data-summary]')?.focus({ preventScroll: true });
  }

  /** A click that still waits would take the place of the document that is being shown now. */
  flushCache(): void {
    this.cancelClick();
  }

  // Lines

  getDataGrid(): ListGrid | undefined {
    const table = this.body?.isConnected && this.body.closest('table');
    return table ? new ListGrid(table) : undefined;
  }

  convertChangedAttributeNamesToColumnNames(names: readonly string[]): string[] {
    return names.map((name) => (Object.hasOwn(COLUMNS, name) ? COLUMNS[name]! : name));
  }

  onDocumentAttributeChange({ id, changes }: AttributeChange): void {
    if (lineOf(id))
      this.updateMailerViewLine(
        id,
        this.convertChangedAttributeNamesToColumnNames(Object.keys(changes?.new ?? {})),
      );
  }

  updateReadCounter(id: Id, readState: 'read' | 'unread' = 'read'): void {
    const line = lineOf(id);
    if (line) this.updateMailerViewLine(id, ['nread', 'read']);
    for (const element of [this.container, line]) {
      element?.classList.toggle('read', readState === 'read');
      element?.classList.toggle('unread', readState === 'unread');
    }
  }

  updateArticleTitle(id: Id, markup: string): void {
    const title = lineOf(id)?.querySelector('[data-summary]');
    if (title) title.textContent = textOf(markup).trim();
    window.tab_manager?.getTabByArticleId(id)?.updateTitle(markup);
  }

  /** Draws some columns of a line anew, or all. What the user has ticked stays as it is. */
  updateMailerViewLine(id: Id, columns?: readonly string[]): boolean {
    const [grid, line] = [this.getDataGrid(), lineOf(id)];
    if (!grid) return false;
    if (!line) {
      // The document of a tab may belong to another search.
      const hasLeft = this.articlelist.articlelist.includes(String(id));
      if (hasLeft && !this.articlelist.showNext()) this.articlelist.showPrevious();
      return false;
    }
    const data = { mod: 'diff', action: 'updateMailerViewLine', id_art: id };
    const answer = new Promise<string | false>((resolve) =>
      send('ajax.php', { method: 'POST', data }, (outcome, { responseText }) =>
        resolve(outcome === 'success' && responseText),
      ),
    );
    const draw = ([markup]: [string | false, unknown]) => {
      if (!markup || !line.isConnected) return;
      grid.fill(line, markup, columns);
      const box = line.querySelector<HTMLInputElement>('[name="f_doc[]"]');
      if (box) box.checked = line.classList.contains(SELECTED);
      korvaneChannel.trigger(Events.DOCLIST_GRID_REFRESH);
    };
    this.refreshes.set(line, Promise.all([answer, this.refreshes.get(line)]).then(draw));
    return true;
  }

  /** Documents that have come since take their places among the lines. Those that are there stay, with their ticks. */
  async addNewLines(): Promise<void> {
    const { body, owner, articlelist } = this;
    if (!body) return;
    const query = `pos=right&${pageView.getCurrentContext()?.params ?? ''}`;
    const answer = await fetchAnswer('mod.php?', query, { signal: owner.signal });
    const present = createNode(html`<div>${asHtml(answer.html)}</div>`);
    let before: Element | undefined;
    for (const line of present.querySelectorAll('#list_article > tr')) {
      const known = [...body.children].find(({ id }) => id === line.id);
      if (!known) {
        if (before) before.after(line);
        else body.prepend(line);
        // What lives in its cells comes with their scripts.
        this.updateMailerViewLine(idOfLine(line));
      }
      before = known ?? line;
    }
    articlelist.articlelist = [...body.children].map(idOfLine);
    articlelist.enableButtons();
    this.selectItemsInDataGrid();
  }

  private start(body: HTMLElement): void {
    this.body = body;
    const owner = (this.owner = ownerOf(body));
    const open = window.documentViewer?.id;
    // Some may have left the list.
    const selection = [...this.articleSelection.splice(0), ...kept.ticked].filter(lineOf);
    if (open) this.selectArticle(open, selection.length === 0);
    for (const id of selection) this.tick(id, true);
    this.selectItemsInDataGrid();
    const scroller = this.getScroller();
    if (scroller && kept.lines.includes(String(open))) scroller.scrollTop = kept.scrollTop;
    else if (open) this.scrollToLine(open);
    kept = { lines: [], ticked: [], scrollTop: 0 };
    this.lastClick = open;
    this.listenToKeys();
    this.addSplitter(body);
    if (takeLook(READING)) this.coverList();

    const follow = (change: AttributeChange) => this.onDocumentAttributeChange(change);
    korvaneChannel.on(Events.ON_DOCUMENT_ATTRIBUTE_CHANGE, follow);
    owner.onEnd(() => {
      korvaneChannel.off(Events.ON_DOCUMENT_ATTRIBUTE_CHANGE, follow);
      this.cancelClick();
      this.forgetCover?.();
      this.withdraw();
    });
  }

  /** Another of the page's parallel views comes forward. The answer makes this list the current one again. */
  setAside(): () => void {
    const { tab_manager, documentViewer } = window;
    this.withdraw();
    return () => {
      // Another list may have taken its place meanwhile.
      if (!this.isInSight()) return;
      const article_list = this.articlelist;
      Object.assign(window, { mailerView: this, article_list, tab_manager, documentViewer });
      this.listenToKeys();
      article_list.registerEvents();
      documentViewer?.registerEvents();
    };
  }

  /** Other code takes these names for a list that the user sees. */
  private withdraw(): void {
    if (window.mailerView === this) window.mailerView = window.article_list = window.tab_manager = undefined;
  }

  private isInSight(): boolean {
    return byId('list_article') === this.body;
  }

  private listenToKeys(): void {
    this.selectAllListener?.detach();
    const onKey = (event: KeyboardEvent) => {
      if (event.key.toLowerCase() !== 'a') return;
      event.preventDefault();
      this.selectAll();
    };
    this.selectAllListener = listenToListKeys(this.owner, () => this.isInSight(), onKey);
  }

  private addSplitter(body: HTMLElement): void {
    const pane = body.closest<HTMLElement>('[data-resizable]');
    if (!pane) return;
    const width = Number(localStorage.getItem(CHOSEN_WIDTH)) || pane.offsetWidth;
    const onResize = (chosen: number) => localStorage.setItem(CHOSEN_WIDTH, String(chosen));
    pane.after(
      new Splitter(pane, { label: T('diff_resize_list'), min: 260, max: 900, width, onResize }).node,
    );
  }

  private tick(id: Id, checked?: boolean): void {
    const box = boxOf(id);
    if (!box) return;
    box.checked = checked ?? !box.checked;
    lineOf(id)?.classList.toggle(SELECTED, box.checked);
    this.makeSelection();
  }

  private selectRange(id: Id): void {
    const ids = this.articlelist.articlelist;
    const [anchor, clicked] = [ids.indexOf(String(this.lastClick)), ids.indexOf(String(id))];
    if (anchor < 0 || clicked < 0) return;
    for (const each of anchor < clicked ? ids.slice(anchor + 1, clicked + 1) : ids.slice(clicked, anchor))
      this.tick(each, true);
  }

  private cancelClick(): void {
    clearTimeout(this.tempoclick ?? undefined);
    this.tempoclick = null;
  }
}
