declare module 'mark.js' {
  export interface MarkOptions {
    element?: string;
    className?: string;
    /** Marks each word of a term by itself; on when not given. */
    separateWordSearch?: boolean;
    accuracy?: 'partially' | 'complementary' | 'exactly';
    acrossElements?: boolean;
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
