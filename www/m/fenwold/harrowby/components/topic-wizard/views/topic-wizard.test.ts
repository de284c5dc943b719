/*
 * Tests the forms, lists and baskets of the topic wizard in a real DOM, through typing, clicks and
 * keys. `show` puts a view into a fresh region in the body and returns helpers that look up
 * elements, texts and the search field anew at each call. The cleanup after each test matters,
 * since timers, the reply on the main channel and the body are shared by all of them.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import Companies from '@/corvex/collections/companies.coll';
import Newsletters from '@/corvex/collections/newsletters.coll';
import Dashboard from '@/corvex/models/dashboard.model';
import { i18next } from '@/lib/i18n';
import { Collection, DeepModel, Model, Region, type AnyView } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import TopicAppearanceForm from './forms/appearance.view';
import CompanyBasketView from './items-selectors/basket-companies.view';
import NewsletterSelectedView from './items-selectors/basket-newsletters.view';
import ItemsSelectorStepView from './items-selectors/items-selector.view';
import CompanyListView from './items-selectors/list-companies.view';
import NewsletterListView from './items-selectors/list-newsletters.view';
import SwitchButtonView from '@/corvex/components/switch-button/switch-button.view';

beforeEach(() => i18next.init({ lng: 'en', ns: ['main', 'korvane', 'harrowby'] }) as Promise<unknown>);
// Fake timers left on would stall the newsletter test, which waits in real time for its search.
afterEach(() => {
  vi.useRealTimers();
  mainChannel.stopReplying('store:company:getCollection');
  document.body.replaceChildren();
});

function show<V extends AnyView>(view: V) {
  new Region({ el: document.body.appendChild(document.createElement('main')) }).show(view);
  const all = (selector: string) => [...view.el.querySelectorAll<HTMLElement>(selector)];
  const type = (value: string) => {
    const input = view.el.querySelector('input')!;
    input.value = value;
    // The event has to bubble, because the list listens for it on its own element and not on the
    // input.
    input.dispatchEvent(new Event('input', { bubbles: true }));
  };
  const texts = (selector: string) => all(selector).map(({ textContent }) => textContent.trim());
  return { view, all, type, texts };
}

const wizard = { parentView: new Model() as never, stepId: 0, wizard: true, context: {} } as const;

it('the layouts on offer follow the number of columns', () => {
  const { view, all } = show(
    new TopicAppearanceForm({ ...wizard, model: DeepModel.copyOf(new Dashboard()) }),
  );
  // In this order: whether the field is hidden, how many layouts it offers, and which one is
  // chosen.
  const layouts = () => [
    view.fields.areasDisposition!.el.hidden,
    all('.field-areasDisposition img').length,
    view.getValue('areasDisposition'),
  ];
  const choose = (field: string, value: number) => all(`.field-${field} input[value="${value}"]`)[0]!.click();
  expect([view.getValue('areasNumber'), ...layouts()]).toEqual([2, false, 3, 1]);
  choose('areasNumber', 3);
  choose('areasDisposition', 7);
  // Three columns offer seven layouts, so the seventh can be chosen.
  expect(layouts()).toEqual([false, 7, 7]);
  choose('areasNumber', 2);
  // Two columns offer three layouts; the seventh is no longer among them, and the choice falls
  // back to 1.
  expect(layouts()).toEqual([false, 3, 1]);
  choose('areasNumber', 1);
  // With one column there is nothing to choose: the field is hidden and without images, but its
  // value is still 1.
  expect(layouts()).toEqual([true, 0, 1]);
});

it('companies are searched after a pause or at once by Enter, and late answers to older searches are dropped', async () => {
  vi.useFakeTimers();
  // The query, whether a fresh fetch was forced, and a function that answers the request. The test
  // can thus answer in whatever order it likes.
  const asked: [string, boolean, (names: string[]) => void][] = [];
  mainChannel.reply(
    'store:company:getCollection',
    ((request: { query: string; forceFetch?: boolean }) =>
      new Promise((resolve) => {
        const answer = (names: string[]) =>
          resolve(new Companies(names.map((name) => ({ id: `c-${name}`, name }))));
        asked.push([request.query, request.forceFetch === true, answer]);
      })) as never,
  );
  const { type, texts, view } = show(new CompanyListView({ type: 'company' }));
  const answer = async (index: number, ...names: string[]) => {
    asked[index]![2](names);
    // Advancing by nothing still lets the promise callbacks run, so the view has taken the answer
    // in before the test goes on.
    await vi.advanceTimersByTimeAsync(0);
  };
  for (const text of ['s', 'so', 'sol']) type(text);
  // One millisecond short of the 300 of the pause nothing has been asked; the next one sends "sol"
  // alone, not "s" or "so".
  vi.advanceTimersByTime(299);
  expect(asked).toEqual([]);
  vi.advanceTimersByTime(1);
  type('wind');
  view.el.querySelector('input')!.dispatchEvent(new KeyboardEvent('keyup', { key: 'Enter', bubbles: true }));
  // A full pause after Enter shows that the typed "wind" isn't asked for a second time.
  vi.advanceTimersByTime(300);
  expect(asked.map(([query]) => query)).toEqual(['sol', 'wind']);

  // The newer search is answered first, so the answer to "sol" comes too late and mustn't replace
  // Windward.
  await answer(1, 'Windward');
  await answer(0, 'Solvenne');
  // The third request repeats "wind" with a forced fetch.
  expect([asked.length, asked[2]!.slice(0, 2)]).toEqual([3, ['wind', true]]);
  // The empty answer to the forced fetch leaves the company that was already found in the list.
  await answer(2);
  expect(texts('.wizard-form-selector-item')).toEqual(['Windward']);
});

it('newsletters are found in any case, marked when picked, and put back from list or basket', async () => {
  const label = 'test';
  const all = new Newsletters([
    { id: 1, name: 'Water' },
    { id: 2, name: 'Energy' },
  ]);
  const basket = new Collection();
  // The basket's events set and clear the selection under the label that the list's rows watch, as
  // the topic wizard does it.
  basket
    .on('add', (model: Model) => model.select(label))
    .on('remove', (model: Model) => model.deselect(label));
  const step = show(
    new ItemsSelectorStepView({
      ...wizard,
      type: 'newsletter',
      itemListView: NewsletterListView,
      itemListViewOptions: { collection: all, collectionSelectId: label },
      itemBasketView: NewsletterSelectedView,
      itemBasketViewOptions: { collection: basket },
    }),
  );
  const names = () => step.texts('.newsletter-item [md-line]:first-child');
  // Sorted by name, though Water was given first.
  expect(names()).toEqual(['Energy', 'Water']);
  step.type('WAT');
  // Even a wait of 0 runs the search later than the typing, hence the waiting for the result.
  await vi.waitFor(() => expect(names()).toEqual(['Water']));
  step.all('.newsletter-item')[0]!.click();
  step.type('');
  await vi.waitFor(() => expect(names()).toEqual(['Energy', 'Water']));
  const marks = () => step.all('.newsletter-item').map((item) => item.matches('.zelk-item--active'));
  // Energy is unmarked and Water marked: the pick has outlived the change from the filtered list
  // back to the full one.
  expect([marks(), step.texts('.chip_label')]).toEqual([[false, true], ['Water']]);
  step.all('.chip_deleteIcon')[0]!.click();
  // Removing the chip empties the basket, which deselects the newsletter and so takes the mark off
  // its row.
  expect([marks(), basket.length]).toEqual([[false, false], 0]);
});

it('a basket shows the new name of a company', () => {
  const collection = new Companies([{ id: 'renamed', name: 'Old' }]);
  const { texts } = show(new CompanyBasketView({ type: 'company', collection }));
  collection.first()!.set({ name: 'New' });
  expect(texts('.chip_label')).toEqual(['New']);
});

it('a switch tells of changes by the user alone', () => {
  const clickAction = vi.fn();
  const model = new Model({ open: true });
  const { view, all } = show(new SwitchButtonView({ model, key: 'open', schema: { clickAction } }));
  const input = all('input')[0] as HTMLInputElement;
  expect([view.getValue(), input.checked]).toEqual([true, true]);
  view.setValue(false);
  // A value set by code moves the switch but doesn't call `clickAction`.
  expect([input.checked, clickAction.mock.calls]).toEqual([false, []]);
  input.click();
  // The click turns false into true, and the action is called once, with the new value.
  expect([view.getValue(), clickAction.mock.calls]).toEqual([true, [[true]]]);
});
