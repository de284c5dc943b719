declare module 'mark.js' {
  type Accuracy = 'partially' | 'complementary' | 'exactly';

  export interface MarkOptions {
    element?: string;
    className?: string;
    /** Marks each word of a term by itself; on when not given. */
    separateWordSearch?: boolean;
    /** What counts as the same as another text. */
    synonyms?: Record<string, string>;
    accuracy?: Accuracy | { value: Accuracy; limiters: readonly string[] };
    acrossElements?: boolean;
    /** Characters that a match may hold between those of the term. */
    ignorePunctuation?: readonly string[];
    /** Gives "?" and "*" their meaning in terms. */
    wildcards?: 'disabled' | 'enabled' | 'withSpaces';
    exclude?: string[];
    filter?(node: Text, term: string, marksSoFar: number, marksOfTerm: number): boolean;
    each?(element: HTMLElement): void;
    done?(marks: number): void;
  }

  /** Wraps each occurrence of texts in an element of their own. */
  export default class Mark {
    constructor(context: Element | readonly Element[] | NodeListOf<Element> | string);
    mark(terms: string | readonly string[], options?: MarkOptions): void;
    unmark(options?: MarkOptions): void;
  }
}
