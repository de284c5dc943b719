/*
 * Runs the style filter on three scraps of code and checks which selectors stay.
 */
import { expect, it } from 'vitest';
import { kitStyles } from './kit-styles';

it('ships the styles of the parts that are imported, of what these use, and the classes that code names', () => {
  const css = kitStyles([
    "import { QBtnDropdown, QInput } from 'quasar'",
    '<div class="row q-pa-sm">',
    "color: 'accent'",
  ]);
  // The menu and the textarea come from the sources behind the two imports, bg-accent from the
  // word "accent".
  for (const part of [
    '.q-btn-dropdown',
    '.q-btn--flat',
    '.q-menu',
    '.q-textarea',
    '.row',
    '.q-pa-sm',
    '.bg-accent',
  ]) {
    expect(css).toContain(part);
  }
  expect(css).not.toMatch(/\.q-table|\.q-pa-xl|--q-primary:/);
});
