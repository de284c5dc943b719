import type { StylesheetJson } from 'cytoscape';

/** A way to arrange a relation graph. */
export interface GraphLayout {
  /** The name of an engine, and whatever that one takes. */
  layoutOptions: { name: string; animationDuration?: number; [option: string]: unknown };
  /** Adds rules of its own to those of every graph. */
  layoutStyles?(styleSheet: StylesheetJson): void;
}
