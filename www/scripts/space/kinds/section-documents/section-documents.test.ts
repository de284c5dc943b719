/*
 * Drives the widget against a simulated classic page and judges it by the requests it sends and
 * the nodes it shows. `show` brings up a widget in the work view and waits for its list and tree,
 * so every test starts with one list request already sent. Answers that differ from the page's
 * usual ones are queued with `page.answer` just before the step that uses them, so the order of
 * those lines matters.
 */
import { expect, it, vi } from 'vitest';
import { confirmDialog, shows, useClassicPage } from '@classic/page/classic-page.testing';
import { all, one } from '@classic/shell/nodes';
import type { Saved } from './requests';
import { qivDiffMetaWidget } from './section-documents';

const page = useClassicPage();

const lists = () => page.sent('liveWidget').filter(({ identifier }) => identifier === 'mydiffsrc');

/** In the work view, which asks for no graphics. */
async function show(saved: Saved = {}) {
  const widget = new qivDiffMetaWidget(9, { content_node: '#place' });
  const configuration = {
    rubrique: [3],
    subsections: 1,
    display_limit: 2,
    display_classification: true,
    ...saved,
  };
  // Set before the configuration arrives: without a choice the widget falls back to the graph
  // view, which asks for the cloud and the charts.
  widget.currentView = 'work';
  widget.updateContent({ YUIParam: { configuration } });
  await Promise.all([shows('.section-documents__list > :not(.contentDefault)'), shows('.qiv-tree__cell')]);
  return widget;
}

it('hands on every display option, and takes missing sections for none', async () => {
  // An explicit `undefined` overrides the default `[3]` in the spread, so the widget gets no
  // sections and sends an empty string.
  await show({ rubrique: undefined, display_author: 1 });
  expect(lists()).toMatchObject([
    { _CF_rubrique: '', _CF_display_author: '1', _CF_display_limit: '2', _CF_subsections: 'true' },
  ]);
});

it('pages by the last answer’s offsets, and begins again after a new order', async () => {
  const widget = await show();
  for (const change of [{ page: '_previous_' }, { page: '_next_' }, { sort: 'title asc' }] as const) {
    // Text that was only typed must not slip into the search: paging puts the submitted query back
    // into the field.
    widget.requestInput!.value = 'typed, not submitted';
    widget.updateConfig(change);
    await shows('.doc_as_summary');
  }
  // The first 0 is the request made by `show`; the others belong to the three changes, in their
  // order.
  expect(lists().map((fields) => fields._CF_offset)).toEqual(['0', '0', '2', '0']);
  expect(widget.requestInput!.value).toBe('');
});

it('shows the list that was asked for last', async () => {
  const widget = await show();
  await page.answer({ html: 'Stale', YUIParam: { listDocID: [1] } }, 100);
  const stale = widget.updateDocuments();
  // Section 0 is a real choice, distinct from `false`, so the second request must ask for "0" and
  // not for the widget's own sections.
  widget.tempRub = 0;
  await Promise.all([stale, widget.updateDocuments()]);
  expect([all('.doc_as_summary').length, lists().at(-1)!._CF_rubrique]).toEqual([2, '0']);
});

it('moves after a warning only once that is confirmed, and never to the root', async () => {
  await show();
  const block = one('.document_block')!;
  const [root, , target] = all('.qiv-tree__cell');
  const dropOn = (cell: HTMLElement) => {
    block.querySelector('.document_title')!.dispatchEvent(new MouseEvent('pointerdown'));
    for (const type of ['pointermove', 'pointerup'])
      cell.dispatchEvent(new MouseEvent(type, { bubbles: true, clientX: 50 }));
  };
  // Queued before both drops. The root is no target and sends nothing, so the warning is still
  // waiting for the second drop.
  await page.answer({ respType: 'warning', YUIParam: { warning: 'Sure?' } });
  dropOn(root!);
  dropOn(target!);
  await shows('[role="alertdialog"]');
  await page.answer({ YUIParam: { remove: false } });
  confirmDialog();
  await shows('.qiv_info_overlay');
  expect(page.sent('moveDocument').map(({ force }) => force)).toEqual(['false', 'true']);
  await vi.waitFor(() =>
    expect(block.querySelector('.sections')!.textContent).toBe(target!.textContent.trim()),
  );
});

it('asks for a further chart while that is open, and shows the server’s word in the place of no section', async () => {
  const widget = await show();
  const charts = () => page.sent('liveWidget').filter(({ identifier }) => identifier === 'mygraph_3');
  // The last fold holds the chart by kind of website. Its `toggle` event comes some time after
  // `open` is set, hence the waiting below.
  const fold = all<HTMLDetailsElement>('.section-documents__fold').at(-1)!;
  await page.answer({ html: 'Ring' });
  fold.open = true;
  await vi.waitFor(() =>
    expect(charts()).toMatchObject([{ _CF_n_graph: 'Doughnut2D', _CF_n_normdata: 'false' }]),
  );
  fold.open = false;
  await vi.waitFor(() => expect(widget.kindWebsite).toBeNull());
  widget.updateContent({ YUIParam: { configuration: {}, emptywidget: '<p>No section</p>' } });
  // Still one list request: with a text for the empty widget, no panes are built and nothing more
  // is asked for.
  expect([one('#place')!.textContent.trim(), lists().length]).toEqual(['No section', 1]);
});
