import { html } from '@/lib/html';
import { View, type AnyModel, type Collection } from '@/lib/mvc';
import type { GridColumn } from '../column';

export interface GridCellOptions<M extends AnyModel> {
  column: GridColumn<M>;
}

/**
 * The base of cells that do something. They tell the screen on `gridListChannel` what the user did, and save nothing
 * themselves. `collection` holds the rows, `model` is the row; in the head there is none.
 */
export default class GridCell<M extends AnyModel = AnyModel> extends View<
  GridCellOptions<M>,
  M,
  Collection<M>
> {
  get column(): GridColumn<M> {
    return this.options.column;
  }

  template(): unknown {
    return html`${null}`;
  }
}
