/*
 * Drives a real BouquetsInput in the document against a platform started for the tests, so that
 * lists and forms come from answers to requests. Each test builds its picker through build, which
 * resolves once the part to be tested is drawn, then presses items as the server's markup would
 * and reads the hidden field, the chips or the dialog. The platform is shared by the tests; the
 * page's body is replaced and the last dialog destroyed between them.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { Qiv } from '@classic/page/controller';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { addToFilesLoaded } from '@classic/shell/io/answer';
import { fetchAnswer } from '@classic/shell/io/ask';
import { settings } from '@classic/shell/settings';
import { takeTyped } from '@/ui/core/typed-parts';
import { startPlatform } from '../../../platform/testing';
import { BouquetsInput } from './bouquets-input';

let platform: Awaited<ReturnType<typeof startPlatform>>;

beforeAll(async () => {
  platform = await startPlatform();
  settings.QIV_WEB_HTTP_PATH = '/';
  addToFilesLoaded('server-scripts/bouquet-list.js');
});
afterAll(() => platform.close());
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // A dialog left by the test before would be the one that told() reads.
  dialogManager.getLastDialog()?.destroy();
});

const find = (selector: string) => document.querySelector<HTMLElement>(selector);
const told = () => find('.labelDialogInform')?.textContent;

async function build(fields: Partial<BouquetsInput> = {}) {
  document.body.innerHTML = '<div id="place"></div>';
  // Both rights default to what the module rights say, so they are set here. The test's own fields
  // come last to override them, and all are set before build, which reads them while drawing.
  const picker = Object.assign(
    new BouquetsInput('p', 'feeds'),
    { add_sources: true, add_bouquets: true },
    fields,
  );
  picker.build('#place');
  // An editable picker is ready when its list has arrived; one that can't be edited never asks for
  // a list and shows just the selection.
  await vi.waitFor(() =>
    expect(find(picker.editable ? '.bouquet_list' : '.bouquet_selection')).not.toBeNull(),
  );
  const press = (id: number) => picker.onClickBouquetList(id, find(`#p_bouquet_listchoice_${id}`)!);
  return { picker, press };
}

it('keeps the order of the choice, each bouquet once, up to its limit', async () => {
  const { picker, press } = await build({ max_query_favorites: 2 });
  // With a limit of 2, the third press is refused and returns false, which leaves 12 and 7 chosen.
  expect([press(12), press(7), press(1)]).toEqual([true, true, false]);
  expect(told()).toBe('[max_query_favorites_reached]');
  // A bouquet that is already chosen is neither added again nor renamed. The result reads 12,7 and
  // not 7,12, though an object would list such keys by number.
  picker.addBouquet(12, 'Again');
  expect([picker.getHidden()!.name, picker.getBouquetInputHidden()]).toEqual(['_CF_feeds', '12,7']);
  // The item is marked as chosen by now, so the same press takes it away. The other one goes
  // through the button of its chip.
  press(12);
  find('#bouquet_ext_7 button')!.click();
  expect([picker.getBouquetInputHidden(), find('.bouquet_listchoice_disabled')]).toEqual(['', null]);
  expect([...find('.bouquet_selection')!.children].map(({ id }) => id)).toEqual(['bouquet_ext_empty']);
});

it('drops what the server no longer allows, and keeps names as texts', async () => {
  const { picker } = await build({ selection: { 999: 'Gone' } });
  picker.addBouquet(3, '<b>R&amp;D</b>&nbsp;');
  // Asks about 999 and 3. The answer allows just 3, so the selection, the chips and the hidden
  // field all lose 999.
  await picker.checkSelection();
  expect([picker.selection, picker.getBouquetInputHidden()]).toEqual([{ 3: 'R&D' }, '3']);
  expect(find('.bouquet_selection')!.textContent.trim()).toBe('R&D');
});

it('makes a favourite source a bouquet only when the server answers an id', async () => {
  const { picker } = await build();
  const item = find('#p_bookmark_listchoice_1')!;
  // The request itself succeeds, but its html is no number, which counts as a failure.
  await platform.fail({ path: '^/ajax', status: 200, body: { html: 'Sorry' } });
  picker.onClickBouquetList(1, item);
  await vi.waitFor(() => expect(told()).toBe('[error_creating_bouquet_from_bookmark]'));
  expect(picker.getBouquetInputHidden()).toBe('');

  // The item stops being busy before the dialog shows, so this second click isn't ignored.
  picker.onClickBouquetList(1, item);
  // The item's id changes before the bouquet is added, so the comparison is repeated until both
  // agree.
  await vi.waitFor(() => expect(item.id).toBe(`p_bouquet_listchoice_${picker.getBouquetInputHidden()}`));
  const id = picker.getBouquetInputHidden();
  const afterClick = () => {
    item.click();
    return picker.getBouquetInputHidden();
  };
  // The item now stands for its bouquet: one click takes it away, the next chooses the same id
  // without creating another.
  expect([afterClick(), afterClick()]).toEqual(['', id]);
});

it.each<[Partial<BouquetsInput>, number]>([
  [{}, 2],
  [{ restrict_mode_source: ['talk'] }, 1],
  [{ widget_type: 'OtherWidget' }, 1],
  [{ canCollapse: true }, 0],
  [{ editable: false }, 0],
])('with %j it has %i tabs', async (fields, count) => {
  // One chosen bouquet gives a chip to look at, whose remove button must be there exactly when the
  // picker is editable.
  await build({ selection: { 1: 'Press' }, ...fields });
  expect(document.querySelectorAll('.bouquets-input__tabs button')).toHaveLength(count);
  expect(Boolean(find('.button_minus_9'))).toBe(fields.editable ?? true);
});

it('creates the source that was typed when its form is saved, and stays when something is missing', async () => {
  const { picker } = await build();
  find('.bouquets-input__tabs [value="create"]')!.click();
  await vi.waitFor(() => expect(find('[data-field="url"]')).not.toBeNull());
  const [name, url] = document.querySelectorAll<HTMLInputElement>('[data-field]');
  // The server's script, which leaves its fields filled in.
  const bouquetsCreate = (button: HTMLElement) =>
    url!.value && picker.onNewSmartBouquet(99, button, 'Created', name!.value);
  vi.stubGlobal('bouquetsCreate', bouquetsCreate);
  // Nothing is typed yet, so there is nothing to take and the answer is undefined, not a promise.
  expect(takeTyped(document.body)).toBeUndefined();
  name!.value = 'Port news';
  // The form's button is pressed, but without a URL the script makes nothing. The count of created
  // ones stays the same, which gives false.
  expect(await takeTyped(document.body)).toBe(false);
  url!.value = 'https://port.example.org/feed';
  expect(await takeTyped(document.body)).toBe(true);
  expect(picker.selection).toEqual({ 99: 'Port news' });
  // The fields are still filled in, but onNewSmartBouquet has made their values the default ones,
  // so they no longer count as typed.
  expect(takeTyped(document.body)).toBeUndefined();
  vi.unstubAllGlobals();
});

it('rests while a source is being created, which happens once', async () => {
  await build();
  find('.bouquets-input__tabs [value="create"]')!.click();
  await vi.waitFor(() => expect(find('[data-creation] button')).not.toBeNull());
  // Sends a request from within the press, so that the form counts as asking when the click
  // reaches the area around the button.
  const create = vi.fn(() => void fetchAnswer('ajax.php', { mod: 'bouquets', action: 'getInputSearch' }));
  vi.stubGlobal('bouquetsCreate', create);
  const press = () => find('[data-creation] button')!.click();
  press();
  expect(find('[data-held]')!.inert).toBe(true);
  await vi.waitFor(() => expect(find('[data-held]')).toBeNull());
  press();
  // One call for each press: the hold ended with the answer and let the second one through.
  expect(create).toHaveBeenCalledTimes(2);
  vi.unstubAllGlobals();
});

it('is the one that the server’s markup means while its view shows', async () => {
  document.body.innerHTML = ['first', 'second']
    .map((id) => `<div class="context"><p id="${id}"></p></div>`)
    .join('');
  const pickers = ['first', 'second'].map((place) => {
    const picker = new BouquetsInput('p', 'feeds');
    picker.build(`#${place}`);
    return picker;
  });
  // The class is added after the listener for context changes, so finding it twice means that both
  // pickers are listening.
  await vi.waitFor(() => expect(document.querySelectorAll('.bouquets-input')).toHaveLength(2));
  const turnTo = (place: string) => {
    for (const view of document.querySelectorAll('.context'))
      view.classList.toggle('active_context', view.contains(find(`#${place}`)));
    hub.fire(ClassicEvents.ON_CONTEXT_CHANGED, '', '');
    return pickers.indexOf(Qiv.bouquets_inputs!.p!);
  };
  // Both share the id p, and the one made last holds it at first. Getting 0 for the first place
  // shows that the change of context hands the id over.
  expect([turnTo('first'), turnTo('second')]).toEqual([0, 1]);
});
