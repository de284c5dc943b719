import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { ownerOf, type Owner } from '@classic/shell/owner';
import type { Context } from '@classic/page/context';
import { pageView } from '@classic/page/page-view';
import { html } from '@/lib/html';

/** A section that the client draws: a list below a header on the right, its menus on the left. */
export abstract class ConsoSection {
  header?: HTMLElement;
  readonly content = createNode(html`<div class="classic-card conso-page"></div>`);
  /** Ends when the panes show something else. */
  protected readonly owner: Owner;

  constructor(protected readonly panes: Context['panes'] = pageView.getCurrentContext()!.panes) {
    this.owner = ownerOf(panes.right);
  }

  abstract BuildHeader(): HTMLElement;
  abstract IHMenu(): void;
  protected abstract drawList(): Promise<void>;

  IHContent(): void {
    if (!this.header?.isConnected) {
      this.header = this.BuildHeader();
      this.header.classList.add('conso-page');
      showFragment(this.panes.right, this.header);
      this.panes.right.append(this.content);
    }
    void this.drawList();
  }
}
