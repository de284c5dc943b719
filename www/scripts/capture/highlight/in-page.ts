import { findTerms } from './words';

const NOT_TEXT = /^(SCRIPT|STYLE|NOSCRIPT|TEXTAREA|SELECT|TEMPLATE|IFRAME|OBJECT|TITLE)$/;
/** A term of several words goes on across these, and ends at any other element. */
const INLINE = /^(A|ABBR|B|BR|CITE|CODE|EM|FONT|I|MARK|Q|S|SMALL|SPAN|STRONG|SUB|SUP|TIME|U)$/;

// Not by their classes: a frame has its own.
const isText = (node: Node | null): node is Text => node?.nodeType === Node.TEXT_NODE;
const isHtml = (node: Node): node is HTMLElement =>
  'namespaceURI' in node && node.namespaceURI === 'http://www.w3.org/1999/xhtml';

/** The readable text below an element, and where each of its nodes begins in it. */
function readText(root: Element) {
  const nodes: { node: Text; start: number; end: number }[] = [];
  let text = '';
  const read = (parent: Node) => {
    for (let node = parent.firstChild; node; node = node.nextSibling) {
      if (isText(node)) {
        nodes.push({ node, start: text.length, end: text.length + node.length });
        // A page's scripts may have written one word in several nodes.
        text += isText(node.nextSibling) ? node.data : `${node.data} `;
      } else if (isHtml(node) && !NOT_TEXT.test(node.tagName) && !node.isContentEditable) {
        const border = INLINE.test(node.tagName) ? '' : '\0';
        text += border;
        read(node);
        text += border;
      }
    }
  };
  read(root);
  return { nodes, text };
}

/**
 * Wraps the terms in the text nodes of a page; its elements, attributes and scripts aren't touched. An occurrence
 * across elements is wrapped in pieces. Answers the function that takes all of it back.
 */
export function wrapInPage<Term extends { term: string }>(
  root: Element,
  terms: Term[],
  makeWrapper: (term: Term, isFirstPiece: boolean) => HTMLElement,
): () => void {
  const { nodes, text } = readText(root);
  const found = findTerms(text, terms);
  const undo: (() => void)[] = [];
  let next = 0;

  for (const { node, start, end } of nodes) {
    const pieces: Node[] = [];
    let done = start;
    const slice = (to: number) => new Text(node.data.slice(done - start, (done = to) - start));
    for (let one = found[next]; one && one.start < end; one = found[++next]) {
      pieces.push(slice(Math.max(one.start, start)));
      const piece = slice(Math.min(one.end, end));
      const wrapper = piece.data.trim() ? makeWrapper(one.term, one.start >= start) : undefined;
      wrapper?.append(piece);
      pieces.push(wrapper ?? piece);
      if (one.end > end) break;
    }
    if (pieces.length === 0) continue;

    // The node itself stays in the page, since the page's scripts may hold it.
    const whole = node.data;
    pieces.push(slice(end));
    const [first, ...added] = pieces;
    const fragment = new DocumentFragment();
    for (const piece of added) fragment.append(piece);
    node.data = first!.textContent!;
    node.after(fragment);
    undo.push(() => {
      for (const piece of added) piece.parentNode?.removeChild(piece);
      node.data = whole;
    });
  }
  return () => undo.forEach((step) => step());
}
