/*
 * Tests the pickers of users, recipients and hashtags as a user would work them: text goes into
 * the field, and an option that the test platform finds is clicked or taken with Enter. The
 * expected names, addresses and document ids are sample data of that platform, so changing the
 * data can break these tests. The last test mounts no view and works on the shared hashtag state
 * directly.
 */
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import Hashtags from '@/corvex/collections/hashtags.coll';
import HashtagAutocomplete from '@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view';
import { useHashtags } from '@/corvex/state-modules/hashtags';
import { i18next } from '@/lib/i18n';
import { Region, type AnyView } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import RecipientsPickerView from './views/email/email-list.view';
import DocumentHashtagListAdd from './views/document-tag/document-hashtag-list-add.view';
import HashtagListMobileView from './views/tag/hashtag-list-mobile.view';
import UserPickerView from './views/user/user-list.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let region: Region | undefined;
beforeAll(async () => {
  await i18next.init({ lng: 'en', ns: ['main'] });
  platform = await startPlatform();
});
afterAll(() => platform.close());
// A test that shows no view leaves this unset when it runs alone, hence the optional call.
afterEach(() => void region?.destroy());

function show<V extends AnyView>(view: V): V {
  region = new Region({ el: document.body.appendChild(document.createElement('main')) });
  region.show(view);
  return view;
}

/** Types a text and takes the first thing that is offered for it. */
async function choose({ el }: AnyView, text: string): Promise<void> {
  const input = el.querySelector('input')!;
  input.focus();
  input.value = text;
  // Setting the value from a script fires no event, so the search has to be started by hand.
  input.dispatchEvent(new Event('input'));
  // While no option is there, the query gives null and the click throws, which makes waitFor try
  // again, for up to five seconds.
  await vi.waitFor(() => document.querySelector<HTMLElement>('[role="option"]')!.click(), 5000);
}

it('the picker of users starts with the given ones, and reports who is added', async () => {
  const success = vi.fn();
  const view = show(new UserPickerView({ ids: [1], success }));
  await vi.waitFor(() => expect(view.getItems()).toHaveLength(1));
  view.el.querySelector<HTMLElement>('.chip-picker__add button')?.click();
  await choose(view, 'Whitlock');
  expect(view.el.querySelector('.chip-picker__chips')!.textContent).toContain('Clara Whitlock');
  // The callback's second argument holds the whole selection, so the given user and the added one
  // make two.
  expect(success.mock.lastCall![1]).toHaveLength(2);
});

it('in the picker of recipients, Enter takes the first one found for a half-typed name or address, and a whole address as it is written; a failed search is told in the list', async () => {
  const autocompleteOptions = { showAddFormDirectly: true, askForUnknownContactRegistering: false };
  const view = show(new RecipientsPickerView({ autocompleteOptions }));
  const type = async (text: string) => {
    const input = view.el.querySelector('input')!;
    input.focus();
    input.value = text;
    input.dispatchEvent(new Event('input'));
    // The list counts as open once the field says it is expanded, which also happens when the
    // search fails.
    await vi.waitUntil(() => input.ariaExpanded === 'true');
    return input;
  };
  // Only the search for "Clar" meets this failure; the ones in the loop below are answered
  // normally.
  await platform.fail({ path: '/addressbook-contacts', status: 500 });
  await type('Clar');
  expect(view.el.querySelector('.suggestions__nothing')!.textContent).toContain('failed');
  // An address with "omar" in it comes first by the alphabet.
  for (const text of ['Clara', 'omar', 'takeda@', 'whitlock@korvane.example']) {
    const input = await type(text);
    await vi.waitUntil(() => view.el.querySelector('[role="option"]'));
    // An option is on offer in every round, even for the whole address, so the last round shows
    // that Enter prefers a complete address to the first option.
    input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));
  }
  const chosen = view.getItems().map((item) => item.get('label'));
  expect(chosen).toEqual([
    'clara.garnier@murandis.example',
    'omar.karlsson@korvane.example',
    'adele.takeda@crestavane-capital.example',
    'whitlock@korvane.example',
  ]);
});

it('the phone’s page of hashtags adds to its picker, and is ready for the next one', async () => {
  const items = new Hashtags();
  // The page needs nothing of its component here but the collection, and it adds to that same
  // object.
  const view = show(new HashtagListMobileView({ component: { getItems: () => items } }));
  await choose(view, 'sol');
  await vi.waitFor(() => expect(items).toHaveLength(1));
  expect(view.el.querySelector('.hashtag-page__chips')!.textContent).toContain(items.models[0]!.get('value'));
  expect(view.el.querySelector('input')!.value).toBe('');
});

it('a hashtag that is chosen for a document is saved beside those that it has', async () => {
  const model = await mainChannel.request('store:capitalized-document:getItem', {
    id: 1468,
    with_tags: true,
  });
  const items = model.get('hashtags');
  // A copy is needed, because the model's own array may change when the hashtag is saved.
  const before = items.models.slice();
  await choose(show(new DocumentHashtagListAdd({ model, items, displayError() {} })), 'sol');
  await vi.waitFor(() => expect(model.get('hashtags')).toHaveLength(before.length + 1));
  // The order is left open: the earlier hashtags must all still be there, wherever the new one
  // stands.
  expect(model.get('hashtags').models).toEqual(expect.arrayContaining(before));
});

it('what some of several documents carry can be given to all of them', async () => {
  // The documents are passed as ids joined by a comma. A chip marked "(1/2)" is a hashtag that one
  // of these two carries.
  const picker = show(new HashtagAutocomplete({ canAdd: true, f_doc: '1463,1468' }));
  picker.controller.showPopup();
  const chip = await vi.waitFor(() => {
    const found = document.querySelector<HTMLElement>('.js-partial .hashtag-chip');
    expect(found?.textContent).toContain('(1/2)');
    return found!;
  });
  // A non-breaking space parts the name from the count, so the first piece is the name alone.
  const [name] = chip.textContent.split('\u00A0');
  chip.click();
  expect(document.querySelector('.js-selection')!.textContent).toContain(name);
  // The chip has to move, not be copied: once chosen for all, it no longer stands among the
  // partial ones.
  expect(document.querySelector('.js-partial')!.textContent).not.toContain(name);
});

it('the hashtags that only some documents carry are found among all, by their ids', async () => {
  const hashtags = useHashtags();
  hashtags.fetchHashtags({ selected: ['2', '150'] });
  // The fetch isn't awaited, so the test polls until both ids have been matched to hashtags.
  await vi.waitFor(() => expect(hashtags.getForSomeDocs).toHaveLength(2));
  hashtags.setForSomeDocs(hashtags.getHashtags.slice(0, 1));
  // The setter replaces the earlier two instead of adding to them.
  expect(hashtags.getForSomeDocs).toEqual([hashtags.getHashtags[0]]);
});
