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

Tabulator.registerModule([
  EditModule,
  FormatModule,
  FrozenColumnsModule,
  InteractionModule,
  CommandKeysModule,
  ResizeColumnsModule,
  SelectRangeModule,
  SpreadsheetModule,
]);

// In the layer of the component kit, so that our own sheets win.
document.head.append(Object.assign(document.createElement('style'), { textContent: `@layer kit{${sheet}}` }));

export default Tabulator;
