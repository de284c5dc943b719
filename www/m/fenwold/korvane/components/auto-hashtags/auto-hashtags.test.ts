/*
 * Runs the list view in a real document against a test platform that can be told to refuse or
 * delay requests and that records what was sent. Each test starts with a new view whose lists have
 * arrived, and works on the second row through clicks, change events and the grid channel. They
 * check what the row shows before and after the answer, and what the requests contain.
 */
import { afterAll, afterEach, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import App from '@/app';
import '@/corvex/stores/kdb.store';
import { Region } from '@/lib/mvc';
import { gridListChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import AutoHashtagsListView from './auto-hashtags-list.view';

// Texts come out as their keys, so the tests don't depend on a translation; the module's other
// exports stay real.
vi.mock('@/lib/i18n', async (original) => ({ ...(await original<object>()), t: (key: string) => key }));

const platform = await startPlatform('admin');
afterAll(() => platform.close());

let region: Region;
let view: AutoHashtagsListView;
beforeEach(async () => {
  // Clears the rights that the hashtag test sets, since the last test relies on having none.
  App.qivConfig = {};
  region = new Region({ el: document.body.appendChild(document.createElement('div')) });
  region.show((view = new AutoHashtagsListView()));
  // The view sets its collection in the same run in which it shows the grid, so the rows are there
  // once this passes.
  await vi.waitFor(() => expect(view.collection).toBeDefined());
});
afterEach(() => region.destroy());

/**
 * Looked up anew at each call, because rendering can replace the elements. It is the row of
 * collection.at(1), which changeAll edits.
 */
const row = () => view.el.querySelectorAll('tbody tr')[1]!;
const look = () => ({
  hashtags: row().querySelectorAll('.chip').length,
  level: row().querySelector('select')!.value,
  isOn: row().querySelector('input')!.checked,
  isDimmed: row().classList.contains('disabled'),
});

function changeAll() {
  const list = view.collection!.at(1)!;
  // The collection is changed in place before the event, so taking the change back depends on the
  // copy the view made earlier.
  list.get('hashtags').pop();
  gridListChannel.trigger('tags:change', Object.assign(list.get('hashtags')), list);
  const select = row().querySelector('select')!;
  select.value = select.value === '1' ? '2' : '1';
  select.dispatchEvent(new Event('change', { bubbles: true }));
  row().querySelector('input')!.click();
}

it('takes back each change that fails, and says which list it was', async () => {
  const told = vi.spyOn(SnackBarModule(), 'error');
  const before = look();
  await platform.fail({ path: '/kdb/lists/update', status: 500, times: 3 });
  changeAll();
  // Checked without waiting, so this is the state before any answer. A list that was on is now off
  // and therefore dimmed.
  expect(look()).toMatchObject({ hashtags: before.hashtags - 1, isOn: !before.isOn, isDimmed: before.isOn });
  await vi.waitFor(() => expect(told).toHaveBeenCalledTimes(3));
  expect(look()).toEqual(before);
});

it('hashtags that are refused stay chosen in the open picker; a chip goes once that is saved', async () => {
  App.qivConfig = {
    rights: { userRights: { hashtag: { view: true, edit: true, add: true, delete: true } } },
  };
  // The columns read the edit right when they are built, so the view from beforeEach, made without
  // rights, has to be replaced.
  region.show((view = new AutoHashtagsListView()));
  await vi.waitFor(() => expect(view.collection).toBeDefined());
  const chips = () => row().querySelectorAll('.hashtag-chip').length;
  row().querySelector<HTMLElement>('.tableCell-tags__edit')!.click();
  await vi.waitFor(() => expect(chips()).toBe(1));
  row().querySelector<HTMLElement>('.js-open')!.click();
  const popup = document.querySelector<HTMLElement>('.hashtag-popup')!;
  const offered = () => popup.querySelectorAll<HTMLElement>('.zelk-manual-focusable');
  await vi.waitFor(() => expect(offered().length).toBeGreaterThan(9));
  offered()[2]!.click();
  await platform.fail({ path: '/update-hashtags', status: 422, times: 1 });
  const save = popup.querySelector<HTMLElement>('.js-validate')!;
  save.click();
  await vi.waitFor(() => expect(popup.querySelector('[role=alert]')).not.toBeNull());
  // After the refusal the row still has its 1 saved chip, while the picker keeps both chosen ones
  // for another try.
  expect([chips(), popup.querySelectorAll('.hashtag-chip').length]).toEqual([1, 2]);
  // The button has to be free again before the second press, which is the one that succeeds.
  await vi.waitFor(() => expect(save.ariaBusy).toBeNull());
  save.click();
  await vi.waitFor(() => expect(popup.isConnected).toBe(false));
  expect(chips()).toBe(2);
  // The next one doesn't take a refused one along.
  await platform.fail({ path: '/update-hashtags', status: 422, delay: 100 });
  // Both chips are removed one right after the other while the first answer is delayed. The row
  // goes from 2 chips to 1, and the last request still names one hashtag, so the refused removal
  // was not carried into it.
  for (const icon of row().querySelectorAll<HTMLElement>('.chip_deleteIcon')) icon.click();
  expect(chips()).toBe(2);
  await vi.waitFor(() => expect(chips()).toBe(1));
  const { hashtagsIds } = JSON.parse(platform.sent.at(-1)!.body) as { hashtagsIds: string[] };
  expect(hashtagsIds).toHaveLength(1);
});

it('what was changed waits for its own answer, and the rest of the row stays usable', async () => {
  const { isOn } = look();
  await platform.fail({ path: '/update-active', delay: 100, times: 1 });
  const toggle = row().querySelector<HTMLElement>('.mdc-switch')!;
  const select = row().querySelector('select')!;
  // The second press falls into the time when the switch is held. If it counted, the switch would
  // be back at its first state.
  for (let press = 0; press < 2; press++) toggle.querySelector('input')!.click();
  expect(look().isOn).toBe(!isOn);
  expect([toggle.ariaBusy, Boolean(select.inert)]).toEqual(['true', false]);
  await vi.waitFor(() => expect(toggle.ariaBusy).toBeNull());
});

it('sends each change at once; without rights there is no button for hashtags or new lists', async () => {
  expect(view.el.querySelector('.tableCell-tags__edit, .js-add, .separator')).toBeNull();
  changeAll();
  const { level, isOn } = look();
  const naming = { listName: 'Energy: offshore wind', ida: '2', mod: 'coll' };
  const hashtagsIds = view.collection!.at(1)!.get('hashtags').pluck('id');
  // Reads without a body are left out, and the last three that remain are the changes just made.
  const changes = () =>
    platform.sent.flatMap(({ body }) => (body ? [JSON.parse(body) as object] : [])).slice(-3);
  // The list's present hashtags are read first: others may have added some.
  await vi.waitFor(() =>
    expect(changes()).toEqual([
      { detectionLevel: Number(level), ...naming },
      { active: isOn, ...naming },
      { hashtagsIds, listsNames: [naming.listName], idas: ['2'], mod: 'coll' },
    ]),
  );
});
