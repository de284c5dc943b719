/*
 * Checks how a meta widget's settings become filter records: the period first, then the query,
 * with empty bounds left out and no record for empty settings.
 */
import { expect, it } from 'vitest';
import { MetaWidget } from '@/corvex/models/widget/widget-kinds';
import { getConfiguredFilters } from './views/meta-widget.view';

it.each<[object, object[]]>([
  [{ from: '01/02/2026' }, [{ date: { from: '01/02/2026' }, fromCfg: true }]],
  [
    { from: '', to: '03/02/2026', query: 'wind' },
    [
      { date: { to: '03/02/2026' }, fromCfg: true },
      { name: 'wind', fromCfg: true },
    ],
  ],
  [{}, []],
])('the settings %o are shown as filters', (settings, filters) => {
  // Both col and vord are there in each case, and must yield no filter.
  const configurationAttributes = { col: 0, vord: 0, ...settings };
  expect(getConfiguredFilters(new MetaWidget({ configurationAttributes }))).toEqual(filters);
});
