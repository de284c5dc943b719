import Mark from 'mark.js';
import { $ } from '@/lib/mvc';

/** What may stand beside a word. */
const LIMITERS = [...`,;.:!?¿¡…()[]{}<>"'«»“”„‘’‚/\\|&#@%+=*~_-–—‒`];

/** What may stand inside one: "A.I." is "AI". */
const PUNCTUATION = [...`:;.,-–—‒_(){}[]!'"+=`];

/** After these, a new word begins, even where the markup has no space. */
const BREAKS = 'br, p, div, li, dt, dd, h1, h2, h3, h4, h5, h6, td, th, tr, blockquote, pre, figcaption';

interface MarkSettings {
  className: string;
  /** Finds the texts with punctuation inside, too. */
  ignorePunctuation?: boolean;
  each(mark: HTMLElement): void;
}

const endsWithSpace = (node: Node | null) => /\s$/.test(node?.textContent ?? '');
const startsWithSpace = (node: Node | null) => /^\s/.test(node?.textContent ?? '');

/** Marks words in parts of the page, which it reads as one text: a match may reach from one element into the next. */
export default class TextMarker {
  private readonly marker: Mark;

  constructor(private readonly elements: readonly HTMLElement[]) {
    this.marker = new Mark(elements);
    this.keepWordsApart();
  }

  /** In a text, "?" stands for any character or none, and "*" for any run of them. */
  mark(texts: readonly string[], { className, ignorePunctuation, each }: MarkSettings): void {
    this.marker.mark(texts, {
      className,
      each(mark) {
        // Between the elements of one match: nothing that could be seen or pressed.
        if (mark.textContent.trim()) each(mark);
        else mark.replaceWith(...mark.childNodes);
      },
      accuracy: { value: 'exactly', limiters: LIMITERS },
      acrossElements: true,
      separateWordSearch: false,
      wildcards: 'withSpaces',
      ignorePunctuation: ignorePunctuation ? PUNCTUATION : [],
    });
  }

  unmark(className: string): void {
    this.marker.unmark({ className });
  }

  /** The marks of a class, in the order in which they are read. */
  find(className: string): HTMLElement[] {
    return $(this.elements as HTMLElement[])
      .find<HTMLElement>(`.${className}`)
      .toArray();
  }

  private keepWordsApart(): void {
    for (const element of this.elements) {
      for (const part of element.querySelectorAll(BREAKS)) {
        if (!endsWithSpace(part) && !startsWithSpace(part.nextSibling)) part.after(' ');
      }
      if (!endsWithSpace(element)) element.append(' ');
    }
  }
}
