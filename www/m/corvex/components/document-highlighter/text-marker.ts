import { patternOf, withoutAccents } from './text-pattern';

/** After these, a new word begins, even where the markup has no space. */
const BREAKS = 'br, p, div, li, dt, dd, h1, h2, h3, h4, h5, h6, td, th, tr, blockquote, pre, figcaption';

/** Their text isn't read, or can't hold a mark. */
const SKIPPED = /^(script|style|textarea|select|iframe|svg)$/;

interface MarkSettings {
  className: string;
  /** Finds the texts with punctuation inside, too. */
  ignorePunctuation?: boolean;
  /** Gets the marks of one match: more than one where it reaches from one element into the next. */
  each(marks: HTMLElement[]): void;
}

/** A part of one text node that belongs to a match. */
interface Piece {
  from: number;
  to: number;
  marks: HTMLElement[];
}

const endsWithSpace = (node: Node | null) => /\s$/.test(node?.textContent ?? '');
const startsWithSpace = (node: Node | null) => /^\s/.test(node?.textContent ?? '');

function collectTexts(parent: Element, found: Text[]): void {
  for (let node = parent.firstChild; node; node = node.nextSibling) {
    if (node instanceof Text) found.push(node);
    else if (node instanceof Element && !SKIPPED.test(node.localName)) collectTexts(node, found);
  }
}

/** Cuts a node once for all its pieces: each single cut would copy the rest of it. */
function wrap(node: Text, pieces: readonly Piece[], className: string): void {
  const { data } = node;
  const parts = document.createDocumentFragment();
  let done = 0;
  for (const { from, to, marks } of pieces) {
    const textContent = data.slice(from, to);
    // Between the elements of one match: nothing that could be seen or pressed.
    if (!textContent.trim()) continue;
    const mark = Object.assign(document.createElement('mark'), { className, textContent });
    if (from > done) parts.append(data.slice(done, from));
    parts.append(mark);
    marks.push(mark);
    done = to;
  }
  if (done < data.length) parts.append(data.slice(done));
  node.replaceWith(parts);
}

/**
 * Marks words in parts of the page, which it reads as one text: a match may reach from one element into the next. The
 * work grows in step with the text.
 */
export default class TextMarker {
  private readonly elements: readonly HTMLElement[];
  /** The marks of each match, by each of them. */
  private readonly matches = new WeakMap<Element, readonly HTMLElement[]>();

  constructor(elements: readonly HTMLElement[]) {
    // What lies inside another one is read with it.
    this.elements = elements.filter((one) => !elements.some((other) => other !== one && other.contains(one)));
    this.keepWordsApart();
  }

  /** Longer phrases come first, so that a shorter one is marked inside them. See `patternOf` for their form. */
  mark(phrases: readonly string[], settings: MarkSettings): void {
    for (const phrase of [...new Set(phrases)].toSorted((one, other) => other.length - one.length)) {
      const pattern = patternOf(phrase, settings.ignorePunctuation);
      if (pattern) this.markMatches(pattern, settings);
    }
  }

  unmark(className: string): void {
    const parents = new Set<Node>();
    for (const mark of this.find(className)) {
      parents.add(mark.parentNode!);
      mark.replaceWith(...mark.childNodes);
    }
    for (const parent of parents) parent.normalize();
  }

  /** The marks of a class, in the order in which they are read. */
  find(className: string): HTMLElement[] {
    return this.elements.flatMap((element) => [
      ...element.querySelectorAll<HTMLElement>(`mark.${className}`),
    ]);
  }

  /** All marks of the match that a mark belongs to, in the order in which they are read. */
  partsOf(mark: HTMLElement): readonly HTMLElement[] {
    return this.matches.get(mark) ?? [mark];
  }

  private markMatches(pattern: RegExp, { className, each }: MarkSettings): void {
    const nodes: Text[] = [];
    for (const element of this.elements) collectTexts(element, nodes);
    const texts = nodes.map(({ data }) => data);
    const pieces = new Map<Text, Piece[]>();
    const matches: HTMLElement[][] = [];
    // Matches and nodes are in the same order: one walk through both
    let [index, start] = [0, 0];
    for (const match of withoutAccents(texts.join('')).matchAll(pattern)) {
      const marks: HTMLElement[] = [];
      const end = match.index + match[0].length;
      matches.push(marks);
      for (let place = match.index; place < end;) {
        while (start + texts[index]!.length <= place) start += texts[index++]!.length;
        const node = nodes[index]!;
        const to = Math.min(end - start, texts[index]!.length);
        if (!pieces.has(node)) pieces.set(node, []);
        pieces.get(node)!.push({ from: place - start, to, marks });
        place = start + to;
      }
    }
    for (const [node, own] of pieces) wrap(node, own, className);
    for (const marks of matches) {
      if (marks.length === 0) continue;
      for (const mark of marks) this.matches.set(mark, marks);
      each(marks);
    }
  }

  private keepWordsApart(): void {
    for (const element of this.elements) {
      for (const part of element.querySelectorAll(BREAKS)) {
        if (!endsWithSpace(part) && !startsWithSpace(part.nextSibling)) part.after(' ');
      }
      if (element.firstChild && !endsWithSpace(element)) element.append(' ');
    }
  }
}
