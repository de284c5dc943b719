/*
 * Drives the badge and its menu through the page, with the server's reply replaced by the mock
 * `save`. `open` shows a selector in a region and presses its button, and `items` reads what the
 * menu then offers. The last test works on the controller alone.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import FakeLevelSelectorController from '@/corvex/helpers/fake-levels';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Region } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import FakeLevelSelector from './fake-level-selector.view';

let region: Region;
const save = vi.fn();

beforeEach(() => {
  mainChannel.reply('store:capitalized-document:update-fake-level', save);
  document.body.innerHTML = '<main></main>';
  region = new Region({ el: document.querySelector('main')! });
});
afterEach(() => region.empty());

/**
 * Both calls in a test get the same document, as the ID is fixed, so `truth` is set anew before
 * the selector is shown.
 */
const open = (truth: number | undefined, remoteProcess?: boolean) => {
  const model = CapitalizedDocument.findOrCreate({ id: 1 });
  model.set({ truth });
  region.show(new FakeLevelSelector({ documentId: 1, editable: true, remoteProcess }));
  region.el.querySelector('button')!.click();
  return model;
};
/**
 * An entry without a key is the separator, read as "-".
 */
const items = () =>
  [...document.querySelectorAll<HTMLElement>('.fake-level-menu > *')].map(
    (item) => item.dataset.uiName ?? '-',
  );

it.each([
  [4, ['imprecise', 'backdoor', 'untrustable', 'fake', '-', 'proof']],
  [-1, ['reliable', 'imprecise', 'backdoor', 'untrustable', 'fake']],
  [undefined, ['reliable', 'imprecise', 'backdoor', 'untrustable', 'fake', '-', 'proof']],
])('a document at %s can go to %j', (truth, expected) => {
  open(truth);
  expect(items()).toEqual(expected);
});

// Saved here, 4 becomes 0 at once and the menu is gone. With `remoteProcess` the document stays at
// 4, since the mock changes nothing, and the request carries the 0.
it('a choice changes the document here, or waits for the server', () => {
  const local = open(4);
  document.querySelector<HTMLElement>('[data-ui-name="fake"]')!.click();
  expect([local.get('truth'), document.querySelector('.fake-level-menu')]).toEqual([0, null]);
  const remote = open(4, true);
  document.querySelector<HTMLElement>('[data-ui-name="fake"]')!.click();
  expect(remote.get('truth')).toBe(4);
  expect(save).toHaveBeenCalledWith({ data: { fakeLevelValue: 0, model: remote } });
});

it('only those who may edit a document change it, and only to what there is', () => {
  const changed = vi.fn();
  const controller = new FakeLevelSelectorController({ model: new CapitalizedDocument({ truth: 2 }) });
  controller.on('changeFakeLevel', changed);
  controller.changeFakeLevel('nonsense');
  expect([controller.isEditable(), controller.model.get('truth'), changed.mock.calls.length]).toEqual([
    false,
    2,
    0,
  ]);
});
