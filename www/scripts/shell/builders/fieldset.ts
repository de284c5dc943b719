/*
 * Collects nodes under a title and draws them as one block. Nodes may come before or after
 * `Build`: the list keeps them all, and `content` exists only once the block is built. `getNode`
 * builds on first use and then answers the same element.
 */
import { html } from '@/lib/html';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';

/** A titled block of a left pane. */
export class Fieldset {
  readonly nodes: Node[] = [];
  node?: HTMLElement;
  header?: HTMLElement;
  content?: HTMLElement;

  constructor(
    readonly key: string,
    public title: Markup | Node | false,
  ) {}

  /** One that is added after `Build` shows at once. */
  addNode(node: Node): void {
    this.nodes.push(node);
    this.content?.append(node);
  }

  Build(): HTMLElement {
    const { title } = this;
    this.header = document.createElement('div');
    // Only `false` means no title; an empty text still gets the title's class.
    if (title !== false) {
      this.header.className = 'h_fieldset_lg';
      showFragment(this.header, title instanceof Node ? title : asHtml(title));
    }
    this.content = createNode(html`<div class="h_fieldset_ct"></div>`);
    // Appending moves the nodes, so a second `Build` takes them out of the block that the first
    // one made.
    this.content.append(...this.nodes);
    this.node = createNode(html`<div id="h_fieldset_${this.key}" class="h_fieldset"></div>`);
    this.node.append(this.header, this.content);
    return this.node;
  }

  getNode(): HTMLElement {
    return this.node ?? this.Build();
  }

  GetTitleNode(): HTMLElement | undefined {
    return this.header;
  }
}
