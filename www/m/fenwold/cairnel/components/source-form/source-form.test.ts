/*
 * Checks when the form is locked, what the advanced fields depend on, and how pictures are
 * requested, all on a small type form made with extend. show sets the configuration and the frame
 * anew at each call, renders a form and returns a finder for elements in it, so a case names only
 * what differs from the defaults.
 */
import { expect, it, vi } from 'vitest';
import App from '@/app';
import SourceType from '@/corvex/models/source-type.model';
import Source from '@/corvex/models/source.model';
import { $ } from '@/lib/mvc';
import GenericFormView from './generic-form.view';

const TypeForm = GenericFormView.extend({
  getSchemaDefinition: () => ({ name: {}, password: { type: 'Password' } }),
  getCatalogueSchemaDefinition: () => ({ depth: {} }),
});

/**
 * The defaults are a framed page, a new source and no rights at all, so show({}) gives a locked
 * form without advanced fields.
 */
function show({ rights = {}, cairn = {}, exists = false, readOnly = false, framed = true }) {
  vi.spyOn(App, 'isEmbeddedApp').mockReturnValue(framed);
  App.qivConfig = { global: { QivCairnelIsReadonly: readOnly }, rights: { userRights: { sources: rights } } };
  const model = new Source({
    sourceType: SourceType.findOrCreate({ id: 'rss' }),
    ...(exists && { x_options: {} }),
  });
  const form = new TypeForm({ model, catalogueRights: { cairn } }).render();
  form.fillCairnExpander();
  return (selector: string) => form.el.querySelector<HTMLInputElement>(selector);
}

// The right must fit the source: edit alone locks a new source but opens an existing one, and add
// alone does the reverse.
it.each([
  [{ rights: { add: true } }, false],
  [{ rights: { edit: true } }, true],
  [{ rights: { edit: true }, exists: true }, false],
  [{ rights: { add: true }, exists: true }, true],
  [{ rights: { add: true, edit: true }, readOnly: true }, true],
  // It can't be saved there.
  [{ rights: { add: true }, framed: false }, true],
])('with %j the form is locked: %s', (given, isLocked) => {
  const find = show(given);
  expect([find('[name="name"]')!.disabled, find('#source-form-submit')!.disabled]).toEqual([
    isLocked,
    isLocked,
  ]);
  expect(find('[name="password"]')!.type).toBe('password');
});

it('the advanced fields have rights of their own', () => {
  expect(show({})('details, [name="depth"]')).toBeNull();
  expect(show({ cairn: { view: true } })('details:not([open]) [name="depth"]')!.disabled).toBe(true);
  // No right to create is given here, so the form itself is locked, and yet depth can be changed.
  expect(show({ cairn: { view: true, edit: true } })('details [name="depth"]')!.disabled).toBe(false);
});

it('the pictures of a type are asked as a list, and not without a name', async () => {
  const ajax = vi
    .spyOn($, 'ajax')
    .mockReturnValue($.Deferred().resolve({ logo: 'a.svg' }) as JQuery.Deferred<object> & JQuery.jqXHR);
  const form = new TypeForm({ model: new Source({ sourceType: SourceType.findOrCreate({ id: 'rss' }) }) });
  expect(form.getAsset('rss')).toBe(false);
  expect(await form.getAsset('rss', 'logo')).toEqual({ logo: 'a.svg' });
  // The list has one call, so the request without a picture's name above sent nothing.
  expect(ajax.mock.calls).toMatchObject([
    [{ url: expect.stringMatching(/\/data\.php\?extension-img$/), data: { type: 'rss', imgs: '["logo"]' } }],
  ]);
  ajax.mockRestore();
});
