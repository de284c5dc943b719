/*
 * Runs the folder chooser from loading its folders to the request that sends the documents,
 * comparing chips, ticks and the URL that the platform received.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import { Region } from '@/lib/mvc';
import SharepointTreeview from './views/treeviewSharepoint.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => (platform = await startPlatform()));
afterAll(() => platform.close());

it('sends documents to the folders that are ticked', async () => {
  const view = new SharepointTreeview({
    docIds: [3, 4],
    onSubmitAction: 'pushFilesAction',
    selectedValues: ['/sites/watch/Energy/Zoo'],
  });
  const close = vi.fn();
  // Stands in for the dialog, since the view is shown in a bare region; `onSubmit` closes it.
  Object.assign(view, { parentDialog: { close } });
  new Region({ el: document.body.appendChild(document.createElement('main')) }).show(view);
  const names = () => [...view.el.querySelectorAll('.chip_label')].map((chip) => chip.textContent);
  const box = (name: string) => {
    const rows = [...view.el.querySelectorAll<HTMLElement>('.tree__row')];
    return rows.find((row) => row.textContent.trim() === name)!;
  };
  await vi.waitFor(() => expect(box('Health')).toBeDefined());
  box('Health').click();
  box('Archive').click();
  // Sorted by folder name, not by order of clicking: Zoo was chosen from the start, and Health
  // before Archive.
  expect(names()).toEqual(['Archive', 'Health', 'Zoo']);
  // The first icon belongs to Archive. Its removal has to untick that folder in the tree and leave
  // Health ticked.
  view.el.querySelector<HTMLElement>('.chip_deleteIcon')!.click();
  expect([box('Archive'), box('Health')].map((row) => row.querySelector('input')!.checked)).toEqual([
    false,
    true,
  ]);

  view.onSubmit();
  expect(close).toHaveBeenCalled();
  const { url } = platform.sent.at(-1)!;
  expect(decodeURIComponent(url)).toBe(
    '/sharepoint/pushFiles?f_docs=3,4&ids=/sites/watch/Health,/sites/watch/Energy/Zoo&lang=default',
  );
});
