/*
 * Checks three things about widgets: which period fields the classic form refuses, that a failed
 * refresh still ends the busy state, and how a meta widget writes its filters into its address.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { TOOLS } from '@classic/shell/tools';
import { Events } from '@/events';
import { $ } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { findWrongDate } from './widget-classic-form';
import { MetaWidget } from './widget-kinds';
import Widget from './widget.model';

// Without this, the failing reply would stay registered for later tests.
afterEach(() => mainChannel.stopReplying('store:widget:refresh'));

// The second entry is the field to blame; where it is missing, the form must be accepted. Dates
// are read day first: 02/01/2026 to 01/02/2026 runs from January to February and is no reversed
// period.
it.each<[Record<string, string>, string?]>([
  [{ name: 'x' }],
  [{ from_dt_rg: '29/02/2024', to_dt_rg: '', age_dt_rg: '' }],
  [{ from_dt_rg: '31/02/2024', to_dt_rg: '', age_dt_rg: '' }, 'from_dt_rg'],
  [{ from_dt_rg: '02/01/2026', to_dt_rg: '01/02/2026', age_dt_rg: '' }],
  [{ from_dt_rg: '31/12/2026', to_dt_rg: '01/01/2026', age_dt_rg: '' }, 'to_dt_rg'],
  [{ from_age: '', to_age: '', age_age: '12' }],
  [{ from_age: '', to_age: '', age_age: 'a year' }, 'age_age'],
])('the form of a classic widget is sent only with right dates: %o', (form, wrong) => {
  expect(findWrongDate(form, TOOLS)?.name).toBe(wrong);
});

it('a widget that can’t be refreshed is usable again', () => {
  const states: string[] = [];
  ventChannel.on(Events.WIDGET_REFRESH_START, (id) => void states.push(`start ${id}`));
  ventChannel.on(Events.WIDGET_REFRESH_DONE, (id) => void states.push(`done ${id}`));
  // The promise is already rejected when it is returned, so `always` handlers run and `done`
  // handlers don't.
  mainChannel.reply('store:widget:refresh', () => $.Deferred().reject().promise() as never);
  const widget = Widget.findOrCreate({ id: 8 });
  const refreshed = vi.fn();
  widget.on('refreshed', refreshed);
  widget.onClickRefresh();
  // The refresh command is loaded lazily, so the events come after the click has returned.
  // `refreshContent` attaches its `done` handler before `always`, so a wrong `refreshed` would
  // already have been recorded when "done 8" appears.
  return vi.waitFor(() => {
    expect(states).toEqual(['start 8', 'done 8']);
    expect(refreshed).not.toHaveBeenCalled();
  }, 5000);
});

it('a meta widget asks with what the reader chose, as he typed it', () => {
  // The empty `query` and the absent `to` must both come out as bare names.
  const widget = new MetaWidget({ id: 3, filters: { concepts: ['R&D', 'b'], query: '', from: '1' } });
  expect(widget.url()).toBe(
    '/rest/widgets/3?with_content=true&ignore_saving_cache=true&compute_content=true' +
      '&concepts[]=R%26D&concepts[]=b&query&from=1&to',
  );
});
