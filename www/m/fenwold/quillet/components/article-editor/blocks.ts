const BLOCKS =
  'address, article, aside, blockquote, div, dl, figure, footer, h1, h2, h3, h4, h5, h6, header, hr, img, main, nav, ol, p, pre, section, table, ul';
const WRAPPERS = 'article, div, main, section';

export interface Block {
  /** As it came from outside. */
  content: string;
  /** Takes it out of its text. */
  remove(): void;
}

const markupOf = (nodes: ChildNode[], within: Document) => {
  const holder = within.createElement('div');
  holder.append(...nodes.map((node) => node.cloneNode(true)));
  return holder.innerHTML;
};

/** The nodes of each block: an element that is one, or a line of text between such elements. */
function groupsIn(parent: ParentNode): ChildNode[][] {
  const groups: ChildNode[][] = [[]];
  for (const node of parent.childNodes) {
    if (node instanceof Element && node.matches(WRAPPERS)) groups.push(...groupsIn(node), []);
    else if (node instanceof Element && node.matches(BLOCKS)) groups.push([node], []);
    else groups.at(-1)!.push(node);
    if (node.nodeName === 'BR') groups.push([]);
  }
  return groups;
}

const isVisible = (node: ChildNode) =>
  node instanceof Element
    ? !node.matches('script, style') && (node.textContent.trim() !== '' || node.matches('img, hr, :has(img)'))
    : node instanceof Text && node.data.trim() !== '';

/** A text as the blocks that can be cut out of it. What isn't cut out stays as it was written. */
export function splitIntoBlocks(markup: string): { blocks: Block[]; remaining(): string } {
  // Nothing in a template is loaded or run.
  const template = Object.assign(document.createElement('template'), { innerHTML: markup });
  const blocks = groupsIn(template.content)
    .filter((nodes) => nodes.some(isVisible))
    .map((nodes) => ({
      content: markupOf(nodes, template.content.ownerDocument),
      remove: () => nodes.forEach((node) => node.remove()),
    }));
  return { blocks, remaining: () => template.innerHTML };
}
