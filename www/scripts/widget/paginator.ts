import { fetchAnswer } from '@classic/shell/io/ask';
import { describeFailure } from '@classic/shell/io/failure';
import type { Fields } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { loadInto, showFailure, waitingMessage } from '@classic/shell/markup/waiting';
import { Owner } from '@classic/shell/owner';
import { html } from '@/lib/html';
import { rangeLabel } from './data-table/pager';

export interface PaginatorOptions<Item> {
  /** The fields of the request, to which `offset` and `limit` are added. */
  data: Fields;
  perPage: number;
  drawItem(item: Item): Node;
  /** What `drawItem` is called on. */
  context?: unknown;
  /** Further pages come below the first as the reader goes on. */
  infinite_list?: boolean;
  /** What an empty list says, in the place of the usual words. */
  emptyLabel?: string;
  /** Nothing is said at the end of the list, nor of an empty one. */
  emptyEndLabel?: boolean;
}

interface Page<Item> {
  items?: Item[];
  total?: number;
}

function button(label: string, press: () => void): HTMLButtonElement {
  const node = createNode<HTMLButtonElement>(
    html`<button type="button" class="mdc-button">${label}</button>`,
  );
  node.addEventListener('click', press);
  return node;
}

/** A list that the server gives a page at a time. It ends with the content of its element. */
export class Paginator<Item> {
  private node: HTMLElement | null = null;
  private readonly root = createNode(html`<div class="paginator" tabindex="-1"></div>`);

  constructor(private readonly options: PaginatorOptions<Item>) {}

  setNode(node: HTMLElement | null): void {
    this.node = node;
  }

  /** Shows the first page. The promise never rejects. */
  async draw(): Promise<void> {
    if (!this.node) return;
    showFragment(this.node, this.root);
    await this.showPage(0);
  }

  private async fetch(offset: number, { signal }: Owner) {
    const { data, perPage: limit, context } = this.options;
    const { YUIParam } = await fetchAnswer<Page<Item>>('ajax.php', { ...data, offset, limit }, { signal });
    const nodes = (YUIParam.items ?? []).map((item) => this.options.drawItem.call(context, item));
    const end = offset + nodes.length;
    return { nodes, end, total: nodes.length > 0 ? (YUIParam.total ?? end) : end };
  }

  private showPage(offset: number): Promise<void> {
    return loadInto(this.root, async (owner) => {
      const { nodes, end, total } = await this.fetch(offset, owner);
      const list = createNode(html`<div class="paginator__items"></div>`);
      const foot = createNode(html`<div class="paginator__foot print-hide"></div>`);
      list.append(...nodes);
      if (total === 0) this.say(foot, this.options.emptyLabel ?? T('conso_list_empty'));
      else if (this.options.infinite_list) this.offerMore(list, foot, end, total, owner);
      else if (offset > 0 || end < total) foot.append(...this.pager(offset, end, total));
      const content = document.createDocumentFragment();
      content.append(list, foot);
      return content;
    });
  }

  private pager(offset: number, end: number, total: number): Node[] {
    const turn = (to: number) => async () => {
      // The page neither jumps nor loses the focus while the buttons are away.
      this.root.style.minHeight = `${this.root.offsetHeight}px`;
      this.root.focus({ preventScroll: true });
      await this.showPage(to);
      this.root.style.minHeight = '';
    };
    const previous = createIconButton(
      'icon-chevron-left',
      T('conso_list_previous'),
      turn(Math.max(0, offset - this.options.perPage)),
    );
    const next = createIconButton('icon-chevron-right', T('conso_list_next'), turn(end));
    previous.disabled = offset === 0;
    next.disabled = end >= total;
    return [
      previous,
      createNode(html`<span>${end > offset && rangeLabel(offset + 1, end, total)}</span>`),
      next,
    ];
  }

  private offerMore(list: HTMLElement, foot: HTMLElement, offset: number, total: number, owner: Owner): void {
    if (offset >= total) return this.say(foot, T('conso_list_end'));
    const offer = new Owner(owner.signal);
    const load = async () => {
      offer.end();
      showFragment(foot, waitingMessage(null, true, true));
      try {
        const page = await this.fetch(offset, owner);
        list.append(...page.nodes);
        this.offerMore(list, foot, page.end, page.total, owner);
      } catch (error) {
        if (!owner.hasEnded) showFailure(foot, describeFailure(error), () => void load());
      }
    };
    const more = button(T('conso_list_more'), () => void load());
    showFragment(foot, more);
    const observer = new IntersectionObserver((seen) => seen.at(-1)?.isIntersecting && more.click());
    observer.observe(more);
    offer.onEnd(() => observer.disconnect());
  }

  private say(foot: HTMLElement, text: string): void {
    showFragment(foot, this.options.emptyEndLabel ? html`` : html`<p class="paginator__note">${text}</p>`);
  }
}
