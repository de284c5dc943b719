import { tellFailure } from '@classic/dialogs/tell-failure';
import { ask } from '@classic/shell/io/ask';
import { asHtml, createNode, showFragment } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { html, textOf } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { armLeaveGuard } from '@classic/document/leave-guard';

declare module '@classic/shell/io/ask' {
  interface Actions {
    'diff.addTab': { fields: { id_art: Id; id_tab?: string } };
    'diff.getArticleTitle': { fields: { id_art: Id } };
  }
}

declare global {
  interface Window {
    /** The server's: the id of the element that holds the headers. */
    tab_container?: string;
  }
}

/** One tab of the strip above the open document. */
export class QivTab {
  selected = false;
  /** Holds the header's place while the server draws it. */
  private placeholder?: HTMLElement;

  constructor(
    readonly tabid: string,
    readonly contentid: string,
    public articleid: Id = '',
    readonly type = 'article',
    readonly canclose = false,
  ) {}

  display(): void {
    this.displayTab();
    this.displayContent();
  }

  displayTab(): void {
    window.tab_manager?.unselectTabs();
    this.select();
    if (this.type === 'article') this.ensureHeader().catch(tellFailure);
  }

  select(selected = true): void {
    this.selected = selected;
    if (selected && window.tab_manager) window.tab_manager.current_tab = this;
    const header = byId(this.tabid);
    header?.classList.toggle('selected', selected);
    header?.querySelector('button')?.setAttribute('aria-current', String(selected));
    const closer = byId(`${this.tabid}_delete`);
    if (closer) closer.hidden = !(this.canclose && selected);
  }

  displayContent(): void {
    window.tab_manager?.hideAllTabContent();
    const body = byId(this.contentid);
    if (body) body.hidden = false;
    else if (this.type === 'article')
      byId('tab_content')?.append(createNode(html`<div id="${this.contentid}" tabindex="0"></div>`));
    window.article_list?.fillWithArticle(this.articleid, this.contentid);
  }

  /** Asks for the header unless the page has it. A tab that gets none closes, as nobody could close it. */
  async ensureHeader(): Promise<void> {
    const strip = byId(window.tab_container ?? 'ul_tabs');
    if (!strip || byId(this.tabid) || this.placeholder) return;
    const placeholder = (this.placeholder = strip.appendChild(createNode(html`<li hidden></li>`)));
    try {
      const answer = await ask('diff.addTab', this.headerFields(), ownerOf(placeholder));
      showFragment(placeholder, asHtml(answer.html));
      if (window.tab_manager?.tabarray.includes(this)) placeholder.after(...placeholder.children);
      this.select(this.selected);
    } catch (error) {
      if (strip.isConnected) window.tab_manager?.closeTab(this.tabid);
      throw error;
    } finally {
      placeholder.remove();
      this.placeholder = undefined;
    }
  }

  protected headerFields(): { id_art: Id; id_tab?: string } {
    return { id_art: this.articleid };
  }
}

/** The first tab, which shows whichever document is chosen in the list. */
export class ListTab extends QivTab {
  constructor(tabid: string, contentid: string, articleid?: Id) {
    super(tabid, contentid, articleid, 'list');
  }
}

let count = 0;

/** A document in a tab of its own. */
export class ArticleTab extends QivTab {
  constructor(articleid: Id, canclose = true) {
    super(`tab_article_${++count}`, `tab_body_${count}`, articleid, 'article', canclose);
  }

  displayContent(): void {
    const frame = byId(`art_origin_${this.articleid}`);
    if (frame?.getAttribute('src') && byId(this.contentid)?.contains(frame)) armLeaveGuard();
    super.displayContent();
  }

  /** Takes the title's markup; without any, the server is asked. */
  updateTitle(title?: string): void {
    const label = byId(`tab_title_${this.tabid}`);
    if (!label) return;
    const show = (markup = '') => void (label.textContent = label.title = textOf(markup).trim());
    if (title) return show(title);
    const { articleid } = this;
    // The former title is no reason to interrupt the reader.
    ask('diff.getArticleTitle', { id_art: articleid }, { method: 'GET' }).then(
      (answer) => articleid === this.articleid && show(answer.html),
      console.warn,
    );
  }

  protected headerFields() {
    return { id_art: this.articleid, id_tab: this.tabid };
  }
}
