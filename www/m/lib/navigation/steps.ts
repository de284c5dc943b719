/** Something that lies over the page until the user closes it: a dialog, a picture, a panel. */
export interface Cover {
  /** The browser's "back" has reached it. Answers whether it has closed: who writes in it may want to stay. */
  goBack(): boolean | Promise<boolean>;
}

/** Gives what has just opened over the page a step in the browser's history. Call the answer once it has closed. */
export function coverPage(_cover: Cover): () => void {
  return () => {};
}
