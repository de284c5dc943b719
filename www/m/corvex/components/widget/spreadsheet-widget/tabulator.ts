import {
  EditModule,
  FormatModule,
  FrozenColumnsModule,
  InteractionModule,
  KeybindingsModule,
  ResizeColumnsModule,
  SelectRangeModule,
  SpreadsheetModule,
  Tabulator,
} from 'tabulator-tables';
import sheet from 'tabulator-tables/dist/css/tabulator_simple.min.css?inline';

/* The table library, cut down to a spreadsheet. */

/** The library would take "'", "(" or "$" for an arrow or Home, whose numbers they share. */
class CommandKeysModule extends KeybindingsModule {
  getKeyCode({ key, keyCode }: KeyboardEvent): number {
    return key.length === 1 ? 0 : keyCode;
  }
}

declare module 'tabulator-tables' {
  interface SelectRangeModule {
    /** Set while an edit ends by a key. */
    blockKeydown?: boolean;
    /** The column in which the user has begun to go on by Tab. */
    tabAnchorCol: number | null;
    /** Chooses the first cell of a new sheet. */
    setDefaultRange(): void;
    _handleKeyDown(event: KeyboardEvent): void;
    /** To the next row, where the user has begun the last one. */
    navigateToTabAnchor(way: 'up' | 'down'): void;
  }
}

/** Enter goes on from any cell, as after typing. The library would open the cell, for what is meant for the next one. */
class GoingOnModule extends SelectRangeModule {
  _handleKeyDown(event: KeyboardEvent): void {
    if (event.key !== 'Enter' || this.blockKeydown || event.target instanceof HTMLInputElement)
      return super._handleKeyDown(event);
    event.preventDefault();
    this.navigateToTabAnchor(event.shiftKey ? 'up' : 'down');
  }

  /** A sheet that grows while somebody types is a new one for the library only. */
  setDefaultRange(): void {
    const { tabAnchorCol } = this;
    super.setDefaultRange();
    this.tabAnchorCol = tabAnchorCol;
  }
}

Tabulator.registerModule([
  EditModule,
  FormatModule,
  FrozenColumnsModule,
  InteractionModule,
  CommandKeysModule,
  ResizeColumnsModule,
  GoingOnModule,
  SpreadsheetModule,
]);

// In the layer of the component kit, so that our own sheets win.
document.head.append(Object.assign(document.createElement('style'), { textContent: `@layer kit{${sheet}}` }));

export default Tabulator;
