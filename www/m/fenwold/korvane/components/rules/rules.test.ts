/*
 * Runs the rules view in a real document against a started test platform, and checks both what the
 * user sees and what the server is sent. Each test shows the view in a fresh region, acts on it
 * through DOM events or the view's own methods, then reads the list from the page and requests
 * from `platform.sent`. Loading, saving and dialogs take time, so tests wait with `vi.waitFor`; an
 * assertion without it states that the effect is there at once. The platform is shared by all
 * tests, while region and rights are set anew for each.
 */
import { afterAll, afterEach, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import App from '@/app';
import '@/corvex/stores/basket.store';
import '@/corvex/stores/rubrique.store';
import '@/corvex/stores/rule-config.store';
import '@/corvex/stores/rule.store';
import '@/corvex/stores/user.store';
import { Region } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { RulesOptions } from './views/rules-frame.view';
import RulesView from './views/rules.view';

// `t` answers with the key itself, so assertions look for keys such as
// "korvane:rules.saved-but-hidden" instead of wording. The rest of the module stays real.
vi.mock('@/lib/i18n', async (original) => ({ ...(await original<object>()), t: (key: string) => key }));

/** The sample rules for documents. */
const COUNT = 18;

const platform = await startPlatform();
afterAll(() => platform.close());
let region: Region;
let view: RulesView;

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
/**
 * The `!` only quiets the type checker: the result is null when nothing matches, and several tests
 * compare with null to show that something is gone.
 */
const one = <E extends HTMLElement = HTMLInputElement>(selector: string) =>
  document.querySelector<E>(selector)!;
const names = () => all('.ruleItem_name').map(({ textContent }) => textContent);
const numbers = () => all('.ruleItem_index').map(({ textContent }) => Number(textContent));
/**
 * Looked up afresh at each call, since a save, a move or a filter may have changed the elements in
 * the list.
 */
const item = (index: number) => all('.ruleItem')[index]!;
const labels = (name: string) =>
  all(`.js-${name}-bar .btn_labelWrapper`).map(({ textContent }) =>
    textContent.replace('korvane:rules.', ''),
  );
const edit = (index: number) => item(index).dispatchEvent(new MouseEvent('dblclick', { bubbles: true }));
/**
 * Reads the last request that was not a GET, so loads that follow a write don't get in the way. It
 * throws when nothing has been written yet.
 */
const written = () =>
  JSON.parse(platform.sent.findLast(({ method }) => method !== 'GET')!.body) as Record<string, unknown>;

/**
 * Setting `value` from code fires no event, so both events are sent by hand, and they bubble to
 * reach listeners further up.
 */
function enter(field: HTMLElement, value: string) {
  Object.assign(field, { value });
  for (const type of ['input', 'change']) field.dispatchEvent(new Event(type, { bubbles: true }));
}

/**
 * Waits for both bars and the full count together, because the rules come in portions and a test
 * that began earlier would see a part of the list.
 */
async function open(options: RulesOptions = {}, count = COUNT) {
  region.show((view = new RulesView(options)));
  await vi.waitFor(() => expect([all('.rules-bar').length, names().length]).toEqual([2, count]));
}

/**
 * Fits only saves that succeed: a refused form stays open, and the wait would run out.
 */
async function save() {
  one('.rule-edit-accept button').click();
  await vi.waitFor(() => expect(one('.rule-form')).toBeNull());
}

// The editing rights are set again before each test, since one of them takes them away.
beforeEach(() => {
  App.qivConfig = { rights: { userRights: { diff: { edit: true }, coll: { edit: true } } } };
  region = new Region({ el: document.body.appendChild(document.createElement('div')) });
});
afterEach(() => {
  region.destroy();
  document.body.replaceChildren();
});

it('filters by text, kind and section, ten items at a time, and marks what it hides', async () => {
  await open();
  // The text is in capitals and isn't part of the name found, so the search ignores case and looks
  // at more than names.
  enter(one('.js-search'), 'E ARE HIR');
  expect(names()).toEqual(['Job advertisements are left out']);
  expect(all('.emptyListItem')).toHaveLength(2);
  enter(one('.js-search'), '');
  // Read right after the search is cleared, when only the first portion of ten is in the list.
  expect(names()).toHaveLength(10);
  // The display that was running stops.
  enter(one('.js-type'), 'platform');
  // Lets timers that are already due run, so a display that had not stopped would have added its
  // items before the next check.
  await new Promise((resolve) => setTimeout(resolve));
  // The numbers are places in the whole list, not among the hits: the last rule keeps 18 although
  // it stands sixth here.
  expect(numbers()).toEqual([1, 2, 3, 4, 5, COUNT]);
  expect(all('.ruleItemSortable:not(.no_draggable)')).toEqual([]);

  // A rule is selected first, so that the inert selection bar below shows that filtering by
  // section drops the selection.
  item(0).click();
  view.filterRulesListByRubriqueId([2, 4]);
  // One empty entry stands for each run of hidden rules, however long: 1 to 6, then 8, then 10 to
  // 18.
  expect(all('.emptyListItem, .ruleItem_index').map(({ textContent }) => textContent)).toEqual([
    '',
    '7',
    '',
    '9',
    '',
  ]);
  // The kind chosen above is reset as well as hidden, or it would go on filtering without being
  // seen.
  expect([one('.js-type').value, one('.js-type').hidden, one('.js-selection-bar').inert]).toEqual([
    '-1',
    true,
    true,
  ]);
  // No sections at all means no rules, not an unfiltered list.
  view.filterRulesListByRubriqueId([]);
  expect([all('.rules-empty').length, one('.js-search').disabled]).toEqual([1, true]);
});

it('keeps a refused form, and leaves the rule as it was when the user gives up', async () => {
  await open();
  const [name] = names();
  edit(0);
  enter(one('[name="name"]'), 'Changed');
  // This action is left without its parameter, which is what the server refuses.
  enter(all('.field-actions select')[0]!, 'change_status');
  one('.rule-edit-accept button').click();
  await vi.waitFor(() => expect(one('.field-actions').textContent).toContain('Action 1 is incomplete.'));
  // Until then, giving up would mean what is being saved.
  await vi.waitFor(() => expect(one('.form-wrapper').inert).toBe(false));
  expect(written().actions).toEqual([{ action: 'change_status', parameter: null }]);
  // After the refusal the entry is still there and the button can be pressed again.
  expect([one('[name="name"]').value, one('.rule-edit-accept button').disabled]).toEqual(['Changed', false]);
  one('.rule-edit-cancel button').click();
  const leave = () => all('.dialog button').find((button) => button.textContent.includes('.leave'))!;
  await vi.waitFor(() => expect(leave()).toBeDefined());
  leave().click();
  await vi.waitFor(() => expect(names()[0]).toBe(name));
  // The rule's text still comes from the untouched model, not from what was typed into the form.
  expect(item(0).textContent).toContain('#tender');
});

it('keeps what was entered in a condition while other targets and operators are tried', async () => {
  await open();
  edit(0);
  // The fields of the one condition, in order: target, operator, value. The third is missing while
  // the operator takes no value, hence the `?.` below.
  const fields = () => all('.field-conditions :is(select, input)') as HTMLInputElement[];
  const entered = () => fields()[2]?.value;
  enter(fields()[2]!, 'wind');
  enter(fields()[1]!, 'PRESENT');
  expect(entered()).toBeUndefined();
  enter(fields()[1]!, 'EQUALS');
  expect(entered()).toBe('wind');
  // "wind" is not carried over to this target, but it isn't forgotten either: the next target that
  // takes text gets it back.
  enter(fields()[0]!, 'article_status');
  expect(entered()).toBe('');
  enter(fields()[0]!, 'article_summary');
  expect(entered()).toBe('wind');
  await save();
  expect(written().conditions).toEqual([{ target: 'article_summary', operator: 'EQUALS', value: 'wind' }]);
});

it('duplicates a rule with all its settings below it, and deletes the copy', async () => {
  await open();
  const before = names();
  item(3).click();
  view.onDuplicateRule();
  // Giving up a copy that was never saved takes it out of the list again.
  one('.rule-edit-cancel button').click();
  expect(names()).toEqual(before);

  item(3).click();
  view.onDuplicateRule();
  enter(all('.field-actions select')[0]!, 'set_expiry');
  enter(all('.field-actions select')[1]!, 'publi');
  enter(one('.field-actions [type="number"]'), '30');
  await save();
  // The fourth rule was copied, so the copy gets place 5. The trigger and the condition were not
  // touched in the form and come from the original; unit and number are joined to "publi:30d".
  expect(written()).toMatchObject({
    name: `${before[3]} - korvane:rules.duplicate-suffix`,
    orderIndex: 5,
    eventHashtagChanged: true,
    conditions: [{ target: 'article_hashtag' }],
    actions: [{ action: 'set_expiry', parameter: 'publi:30d' }],
  });
  expect(item(3).textContent).toContain('3 / 3');
  // Without the entry at index 4, which is the copy, the list must be what it was.
  expect(names().toSpliced(4, 1)).toEqual(before);
  const places = (length: number) => Array.from({ length }, (_, index) => index + 1);
  // The places in the models are compared along with those on the page, as the two could drift
  // apart after an insertion or a removal.
  const orders = () => view._getSubViewOptions().shadowCollection.pluck('orderIndex');
  expect([numbers(), orders()]).toEqual([places(COUNT + 1), places(COUNT + 1)]);

  item(4).click();
  // Not awaited, because the dialog it opens is answered only by the next line.
  void view.onDeleteRule();
  one('.dialog_confirm button').click();
  await vi.waitFor(() => expect(names()).toEqual(before));
  expect([numbers(), orders()]).toEqual([places(COUNT), places(COUNT)]);
});

it('takes a move back that the server refuses', async () => {
  await open();
  const before = names();
  const told = vi.fn<() => void>();
  mainChannel.once('controller:handleHTTPGlobalErrors', told);
  // Must be set up before the key is pressed, since the move sends its request without further
  // ado.
  await platform.fail({ path: '/rules/', method: 'PATCH', status: 500 });
  item(0).dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown', altKey: true, bubbles: true }));
  // The rule moves on the page before the server has answered, which is why a refusal has
  // something to take back.
  expect(names()[1]).toBe(before[0]);
  await vi.waitFor(() => expect(told).toHaveBeenCalled());
  expect(names()).toEqual(before);
});

it('sends all moves, though the list is left before the first one is answered', async () => {
  await open();
  const move = (index: number, key: string) =>
    item(index).dispatchEvent(new KeyboardEvent('keydown', { key, altKey: true, bubbles: true }));
  const before = platform.sent.length;
  // Both moves concern the same rule: the first takes it from place 1 to 2, the second from index
  // 1 back to place 1. The two requests must arrive in that order.
  move(0, 'ArrowDown');
  move(1, 'ArrowUp');
  region.empty();
  const places = () => platform.sent.slice(before).map(({ body }) => body && (JSON.parse(body) as object));
  await vi.waitFor(() => expect(places()).toEqual([{ orderIndex: 2 }, { orderIndex: 1 }]));
});

it('names the basket of a colleague once an editor has learnt it', async () => {
  await open();
  expect(item(COUNT - 1).textContent).not.toContain('briefing');
  edit(COUNT - 1);
  await vi.waitFor(() =>
    expect(all('.field-actions select')[1]).toHaveProperty(
      'selectedOptions.0.text',
      expect.stringMatching(/^\[.+, \.\.\.\] .+ briefing$/),
    ),
  );
  // The name was learnt by the editor but outlives it, even though the form is cancelled.
  one('.rule-edit-cancel button').click();
  expect(item(COUNT - 1).textContent).toContain('briefing');
});

it('sends documents to the folders that are ticked', async () => {
  await open();
  edit(4);
  one('.field-actions .js-open').click();
  const folder = (name: string) =>
    all('.dialog .tree__row').find(({ textContent }) => textContent.trim() === name)!;
  // The click throws until the row exists, so `waitFor` tries again until the tree has loaded.
  await vi.waitFor(() => folder('Health').click());
  one('.dialog_confirm button').click();
  expect(one('.dialog')).toBeNull();
  await save();
  // "Weekly review" was never clicked: it was ticked already and must survive the new choice. The
  // paths are sent with bare commas and shown with a blank after each.
  expect(written().actions).toContainEqual({
    action: 'sharepoint_export',
    parameter: '/sites/watch/Health,/sites/watch/Weekly review',
  });
  expect(item(4).textContent).toContain('/sites/watch/Health, /sites/watch/Weekly review');
});

it('asks before a changed rule is lost', async () => {
  await open();
  const answer = async (button: 'cancel' | 'confirm') => {
    await vi.waitFor(() => one(`.dialog_${button} button`).click());
    await vi.waitFor(() => expect(one('.dialog')).toBeNull());
  };
  edit(0);
  enter(one('[name="name"]'), 'Half an hour of work');
  one('.js-search').focus();
  enter(one('.js-search'), 'tender');
  // The search text is taken back while the question is open, so the field doesn't claim a filter
  // that isn't applied.
  await vi.waitFor(() => expect(one('.js-search').value).toBe(''));
  await answer('cancel');
  view.filterRulesListByRubriqueId([2]);
  await answer('cancel');
  expect(one('[name="name"]').value).toBe('Half an hour of work');
  // The save ends while the user is asked about it.
  const saving = save();
  view.filterRulesListByRubriqueId([2]);
  await saving;
  // No answer is given this time: the finished save leaves nothing to lose, and the filter goes
  // through.
  await vi.waitFor(() => expect(numbers()).toEqual([7]));
  view.filterRulesListByRubriqueId([0]);
  expect(names()[0]).toBe('Half an hour of work');

  edit(0);
  enter(one('[name="name"]'), 'Given up');
  view.filterRulesListByRubriqueId([2]);
  await answer('confirm');
  await vi.waitFor(() => expect(numbers()).toEqual([7]));
  view.filterRulesListByRubriqueId([0]);
  expect(names()[0]).toBe('Half an hour of work');
});

it('leaves the keyboard to whoever types elsewhere while a rule is being saved', async () => {
  await open();
  edit(0);
  // This button disappears with the form, so the focus has to be handed on; it goes to the name of
  // the saved rule.
  one('.rule-edit-accept button').focus();
  await save();
  expect(document.activeElement).toBe(one('.ruleItem_name'));
  edit(0);
  const saving = save();
  // Focus taken elsewhere during the save must not be pulled back when the form closes.
  one('.js-search').focus();
  await saving;
  expect(document.activeElement).toBe(one('.js-search'));
});

it('says so when the search hides a rule that was just saved', async () => {
  await open();
  enter(one('.js-search'), 'section of its own');
  await vi.waitFor(() => expect(names().length).toBeLessThan(COUNT));
  edit(0);
  // The new name no longer contains the search text, so the saved rule drops out of the hits.
  enter(one('[name="name"]'), 'Renamed');
  await save();
  expect(names()).not.toContain('Renamed');
  await vi.waitFor(() => expect(document.body.textContent).toContain('korvane:rules.saved-but-hidden'));
});

it('saves the rules of a scenario without what belongs to those of documents', async () => {
  await open({ scenarioId: '1' }, 2);
  expect(labels('default')).toEqual(['create', 'showLogs']);
  expect(labels('selection')).toEqual([
    'create-after',
    'showLogs',
    'showRulesChecker',
    'duplicate',
    'edit',
    'reorder',
    'delete',
  ]);
  await view.onCreateRule('top');
  enter(one('[name="operator"]'), '1');
  expect(one('.field-conditions').hidden).toBe(true);
  enter(one('.field-actions select'), 'trash');
  await save();
  // `toEqual` is exact here: sections, owner and triggers must be absent. The conditions are sent
  // although "operator" 1 hides their field.
  expect(written()).toEqual({
    name: 'korvane:rules.nameDefaultValue',
    enabled: true,
    operator: 1,
    comment: '',
    conditions: [{ target: 'article_title', operator: 'EQUALS', value: '' }],
    actions: [{ action: 'trash', parameter: null }],
    scenario: '1',
    orderIndex: 1,
  });
  expect(numbers()).toEqual([1, 2, 3]);
});

it('offers no change to a scenario that is not saved, nor to those without the right', async () => {
  // Empties the log, so that the check for requests to "/rules" covers this test alone.
  platform.sent.length = 0;
  await open({ type: 'scenario', scenarioId: 0 }, 0);
  expect(labels('default')).toEqual(['showLogs']);
  expect(platform.sent.filter(({ url }) => url.startsWith('/rules'))).toEqual([]);

  App.qivConfig = {};
  await open();
  edit(0);
  expect([one('.rule-form'), all('.ruleItemSortable:not(.no_draggable)')]).toEqual([null, []]);
  expect(labels('selection')).toEqual(['exportButton', 'showLogs', 'showRulesChecker']);
});

it('offers another try when it could not load', async () => {
  await platform.fail({ path: '/rule-config/actions', status: 500 });
  // Shown directly rather than through `open`, which would wait for a list that can't come yet.
  region.show(new RulesView());
  await vi.waitFor(() => one('.js-retry').click());
  await vi.waitFor(() => expect(names()).toHaveLength(COUNT));
});
