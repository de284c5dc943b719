import type { LayoutOptions, StylesheetJson } from 'cytoscape';

/** A way to arrange a relation graph. */
export interface GraphLayout {
  layoutOptions: LayoutOptions;
  /** Adds rules of its own to those of every graph. */
  layoutStyles?(styleSheet: StylesheetJson): void;
}
