/**
 * Types just enough of jsdom to parse markup into a document.
 */
declare module 'jsdom' {
  export class JSDOM {
    constructor(markup: string, options?: { url?: string; contentType?: string });
    readonly window: { document: Document };
  }
}
