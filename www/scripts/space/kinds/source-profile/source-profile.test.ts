/*
 * Runs the source profile on a sample page and checks both what it shows and which fields it sends
 * for its panes. Each test starts a widget through the same helper, changes it as a user or a
 * server pane would, and then looks at the recorded requests. Those leave asynchronously, so they
 * are polled for rather than read at once.
 */
import { expect, it, vi } from 'vitest';
import { shows, useClassicPage } from '@classic/page/classic-page.testing';
import { Qiv } from '@classic/page/controller';
import { byId, one } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import { qivSourceProfile } from './source-profile';

const { sent } = useClassicPage();

/** Of the sample data. */
const SCRIPT_SOURCE = 70;

async function start(source_id: number, maySeeIndex: boolean) {
  // The right has to be set before the widget is built, since the header and the panes already
  // depend on it.
  settings.perms = { modules: { sources: { _view: maySeeIndex } } };
  const place = byId('place')!;
  const widget = new qivSourceProfile('p', {
    content_node: place,
    configuration: { source_id, view: 'indexed' },
  });
  widget.render();
  await shows('.MyCustomDataTitle');
  return widget;
}

const asked = (identifier: string) => sent('liveWidget').filter((fields) => fields.identifier === identifier);

it('shows a script’s source with a warning only, until the published view is chosen', async () => {
  const widget = await start(SCRIPT_SOURCE, true);
  const areHidden = () => ['.content', '.widget_warning'].map((selector) => one(selector)!.hidden);
  expect(areHidden()).toEqual([true, false]);
  expect(asked('myconcepts')).toEqual([]);
  // Planted so that the change of view has something to clear: the request below must carry the
  // view's own order and offset 0, not "title" and 20.
  Object.assign(widget, { sort: 'title', offset: 20 });
  Object.assign(widget.views!, { value: 'published' }).dispatchEvent(new Event('change'));
  expect(areHidden()).toEqual([false, true]);
  await vi.waitFor(() =>
    expect(asked('mydiffsrc')).toMatchObject([{ _CF_sort_by: 'date_article', _CF_offset: '0' }]),
  );
});

it('offers no choice of views in the edition that publishes nothing', async () => {
  const isSP = vi.spyOn(Qiv, 'isSP').mockReturnValue(true);
  const { views } = await start(1, true);
  // The edition is read while the header is drawn, so the mock can go once start() has returned.
  isSP.mockRestore();
  expect([views!.hidden, ...[...views!.options].map(({ value }) => value)]).toEqual([true, 'indexed']);
});

it('gives the published view to who may not see sources; it pages, narrows and resets', async () => {
  const widget = await start(1, false);
  await shows('.document_block');
  expect(widget.views).toBeNull();
  // The steps build on each other: the first answer supplies the next page, 20, and the new query
  // must then bring the offset back to 0.
  for (const [step, fields] of [
    [() => widget.updateConfig({ page: '_next_' }), { _CF_offset: '20' }],
    [
      () => widget.updateConfig({ query: 'a', date_range: '30,,' }),
      { _CF_offset: '0', _CF_query: 'a', _CF_age: '30,,' },
    ],
    [() => one('.adv-search-reset-btn')!.click(), { _CF_query: '', _CF_age: ',,' }],
  ] as const) {
    step();
    await vi.waitFor(() => expect(asked('mydiffsrc').at(-1)).toMatchObject(fields));
  }
});
