/*
 * Checks the icon scan against the real sources and the name table, then its patterns on a small
 * sample.
 */
import { expect, it } from 'vitest';
import { glyphs } from '../www/styles/icons';
import { findIcons, iconSheet } from './icons';
import { readSources } from './sources';

it('has a drawing for every icon that the code names', () => {
  const { missing } = findIcons(readSources());
  expect(Object.fromEntries(missing), 'Add the name to www/styles/icons.ts').toEqual({});
});

it('has a drawing for every name of the table', () => {
  // The prefix lets the scan's first pattern see each bare name.
  const text = Object.keys(glyphs)
    .map((glyph) => `icon-${glyph}`)
    .join(' ');
  expect(Object.fromEntries(findIcons(new Map([['table', text]])).missing)).toEqual({});
});

it('finds icons however the code names them', () => {
  // No pattern matches "account": it is found because the table has that word. The two names put
  // together at run time yield nothing.
  const code = `
    html\`<span md-icon color="accent">pencil</span> <zelk-btn icon="trash">\`
    new FontIcon({ iconName: 'database' }); const classes = 'icon icon-angle-down'; 'ft:bell-alt';
    const byType = { Person: 'account' }; 'icon-' + byType[type]; \`icon-\${name}\`; 'icon-no-such-thing'`;
  const { found, missing } = findIcons(new Map([['view.ts', code]]));
  // Icons that the kit shows by itself are found too, so the set may hold more.
  expect([...found]).toEqual(
    expect.arrayContaining(['account', 'angle-down', 'bell-alt', 'database', 'pencil', 'trash']),
  );
  expect([...missing]).toEqual([['no-such-thing', 'view.ts']]);
  expect(iconSheet(found)).toContain('.icon-database,.mdi-database{--i:url("data:image/svg+xml,<svg');
});
