import { html } from '@/lib/html';
import { View, type AnyModel, type Collection } from '@/lib/mvc';
import type { CellOptions, ColumnBase } from '@/corvex/components/grid-generic/column';

type CellKind = keyof CellOptions;

type ColumnOf<M extends AnyModel, Kind> = ColumnBase<M> &
  (Kind extends CellKind ? CellOptions[Kind] : unknown);

/**
 * The base of cells that do something. They tell the screen on `gridListChannel` what the user did, and save nothing
 * themselves. `collection` holds the rows, `model` is the row; in the head there is none.
 */
export abstract class CellBase<M extends AnyModel, Kind> extends View<
  { column: ColumnOf<M, Kind> },
  M,
  Collection<M>
> {
  get column(): ColumnOf<M, Kind> {
    return this.options.column;
  }

  template(): unknown {
    return html`${null}`;
  }
}

/** The base of a screen's own cells. */
export default class GridCell<M extends AnyModel = AnyModel> extends CellBase<M, 'own'> {
  static readonly kind = 'own';
}
