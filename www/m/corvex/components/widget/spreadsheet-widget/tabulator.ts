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

Tabulator.registerModule([
  EditModule,
  FormatModule,
  FrozenColumnsModule,
  InteractionModule,
  KeybindingsModule,
  ResizeColumnsModule,
  SelectRangeModule,
  SpreadsheetModule,
]);

// In the layer of the component kit, so that our own sheets win.
document.head.append(Object.assign(document.createElement('style'), { textContent: `@layer kit{${sheet}}` }));

export default Tabulator;
