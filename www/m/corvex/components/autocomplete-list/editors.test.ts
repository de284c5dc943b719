/*
 * Mounts form editors and hashtag views in the page and drives them mostly by clicks. The tests of
 * recipients, contacts and the tag field pass their data in, while the last two load documents
 * from a test platform that is started once for all tests and can be told to fail a request. Each
 * test shows its view in a region of its own, which is destroyed afterwards.
 */
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import App from '@/app';
import Hashtags from '@/corvex/collections/hashtags.coll';
import Tags from '@/corvex/collections/tags.coll';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { startPlatform } from '../../../../../platform/testing';
import './hashtags.editor';
import '@/corvex/stores/documents/capitalized-document.store';
import { i18next } from '@/lib/i18n';
import { Region, type AnyView } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Form from '@/ui/form/form.view';
import DocumentHashtagListView from './views/document-tag/document-hashtag-list.view';
import './views/email/autocomplete-email.editor';
import CheckView from './views/email/import-contact-validation-modal.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let region: Region;
beforeAll(async () => {
  await i18next.init({ lng: 'en', ns: ['main'] });
  platform = await startPlatform();
});
afterAll(() => platform.close());
afterEach(() => {
  region.destroy();
  // One test replaces this configuration, and its choice of hashtags or tags would otherwise carry
  // over to the next test.
  App.qivConfig = {};
});

function show<V extends AnyView>(view: V): V {
  // Call this once per test: the variable keeps only the latest region, so an earlier one would
  // stay in the page.
  region = new Region({ el: document.body.appendChild(document.createElement('main')) });
  region.show(view);
  return view;
}
/**
 * Queried anew at each call, because removing a chip changes which crosses there are.
 */
const crosses = ({ el }: AnyView) => [...el.querySelectorAll<HTMLElement>('.chip_deleteIcon')];

it('recipients beyond the limit are told and refused, a group counting by its members', () => {
  const onChangeCallback = vi.fn();
  // The last part of the group's entry is its number of members, so this list counts 8 + 3 = 11.
  // Removing one address leaves 10, still over the limit of 9; removing the second leaves 9, which
  // passes.
  const to = ['AddressbookGroup:5:Sales:8', 'a@example.org', 'b@example.org', 'c@example.org'];
  const isEmailsCountValid = (count: number) => count <= 9;
  const form = show(
    new Form({
      schema: { to: { type: 'AutocompleteEmail', onChangeCallback, isEmailsCountValid } },
      data: { to },
    }),
  );
  const message = () => form.el.querySelector('.chip-picker .help-inline')!.textContent;
  crosses(form).at(-1)!.click();
  expect([Boolean(message()), Boolean(form.validate())]).toEqual([true, true]);
  crosses(form).at(-1)!.click();
  expect([Boolean(message()), Boolean(form.validate())]).toEqual([false, false]);
  // The callback's second argument is the whole remaining list, in which the plain address has
  // become a full entry with 0 as its id.
  expect(onChangeCallback.mock.lastCall![1]).toEqual([to[0], 'AddressbookContact:0:a@example.org']);
  // One that has just been added is too many again, and no text that is left in the field.
  onChangeCallback.mockImplementation((editor: { validate(): unknown }) => editor.validate());
  // Adding this address makes 8 + 2 = 10 again. The callback validates during the change itself,
  // so its result shows the editor's state at that very moment.
  form.el.querySelector('input')!.value = 'b@example.org';
  form.el.querySelector<HTMLElement>('.js-submit')!.click();
  expect(onChangeCallback.mock.results.at(-1)!.value).toMatchObject({ type: 'count' });
});

it('a contact that the address book refuses can still be a recipient, but not without an address', () => {
  const contacts = ['ada@example.org', '', 'ada@'].map((mail) => ({ name: 'Ada', mail }));
  const refused = { violations: [{ message: 'Refused.' }] };
  const success = vi.fn();
  // The validations are keyed by position in the list of contacts, so the first and the third are
  // refused.
  const check = show(new CheckView({ data: { contacts, validations: { 0: refused, 2: refused } }, success }));
  expect(check.el.querySelectorAll('.contacts-check__wrong')).toHaveLength(2);
  check.onSubmit();
  // One call with one contact: the first passes although it was refused, while the empty address
  // and the incomplete "ada@" are dropped.
  expect(success.mock.calls).toEqual([[[contacts[0]]]]);
});

it.each([
  [true, Hashtags, '#nickel'],
  [false, Tags, 'Metal:nickel'],
])('with hashtags %s, the field for tags holds what the platform tags with', (hasHashtags, List, text) => {
  // This must be set before the form is made, since the editor reads it when it builds its list
  // from the given value.
  App.qivConfig = { tags: { hasHashtags } };
  const data = { tags: [{ id: 9001, value: 'nickel', tag: { name: 'Metal' } }], query: '#a OR #b' };
  const form = show(
    new Form({
      schema: { tags: { type: 'AutocompleteTag' }, query: { type: 'AdvancedAutocompleteTag' } },
      data,
    }),
  );
  expect(form.getValue('tags')).toBeInstanceOf(List);
  expect(form.el.textContent).toContain(text.replace('#', ''));
  expect(form.getValue('query')).toBe('#a OR #b');
});

it('a removal that was refused isn’t saved with the next change', async () => {
  const model = await mainChannel.request('store:capitalized-document:getItem', {
    id: 1468,
    with_tags: true,
  });
  const view = show(new DocumentHashtagListView({ documentId: 1468 }));
  await vi.waitFor(() => expect(crosses(view).length).toBeGreaterThan(1));
  // The order is noted before anything is removed, because the final check compares against it.
  const [first, _second, ...others] = model.get('hashtags').models;
  // The failure is used up by a single request, which is why the second removal succeeds without
  // any reset.
  await platform.fail({ path: '^/rest/capitalized-documents', method: 'PATCH', status: 500 });
  crosses(view)[0]!.click();
  await vi.waitFor(() => expect(document.querySelector('.snack-bar--error')?.textContent).toContain('saved'));
  crosses(view)[1]!.click();
  // Only the second hashtag is gone. Had the refused removal been remembered, the first would be
  // missing as well.
  await vi.waitFor(() => expect(model.get('hashtags').models).toEqual([first, ...others]));
});

it('hashtags that are refused stay chosen in the open picker, and are saved by a second try', async () => {
  const view = show(new DocumentHashtagListView({ documentId: 1466 }));
  await vi.waitFor(() => expect(crosses(view).length).toBeGreaterThan(0));
  const model = CapitalizedDocument.find(1466)!;
  // Ids are copied out, so that the later comparison doesn't depend on the collection, which
  // changes with a save.
  const had = model.get('hashtags').map(({ id }) => id);
  view.el.querySelector<HTMLElement>('.js-open')!.click();
  const popup = document.querySelector<HTMLElement>('.hashtag-popup')!;
  await vi.waitFor(() => expect(popup.querySelectorAll('.zelk-manual-focusable').length).toBeGreaterThan(9));
  // Picks a hashtag that the document doesn't carry yet, so that a successful save makes the list
  // exactly one longer.
  const isNew = ({ textContent }: Element) =>
    !model.get('hashtags').some((hashtag) => textContent!.trim() === `#${hashtag.get('value')}`);
  [...popup.querySelectorAll<HTMLElement>('.zelk-manual-focusable')].find(isNew)!.click();
  const body = { 'hydra:description': 'Too many hashtags.' };
  await platform.fail({ path: '/hashtags', method: 'PATCH', status: 422, body });
  const save = popup.querySelector<HTMLElement>('.js-validate')!;
  save.click();
  // The server's own description is shown inside the popup, which stays open for another try.
  await vi.waitFor(() => expect(popup.querySelector('[role=alert]')?.textContent).toBe('Too many hashtags.'));
  expect(model.get('hashtags').map(({ id }) => id)).toEqual(had);
  // The button is marked busy while a save runs, so the second click waits until that mark is
  // gone.
  await vi.waitFor(() => expect(save.ariaBusy).toBeNull());
  save.click();
  await vi.waitFor(() => expect(popup.isConnected).toBe(false));
  expect(model.get('hashtags')).toHaveLength(had.length + 1);
});
