/*
 * Exercises the newsletter editor's store against a platform started for the admin side: opening,
 * changing, trying out, and handling templates. One store instance serves all the tests, and each
 * begins with `init`, which resets the state before it loads anything. Changes through
 * `updateModel` count only after `setLoaded(true)`, so tests that choose a look call that first.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import App from '@/app';
import { Consts } from '@/consts';
import { valuesToSave } from '@/corvex/helpers/newsletter-modes';
import { Opening } from '@/lib/mvc';
import { change } from '@/lib/server';
import { pinia } from '@/lib/vue';
import { previewPayload } from '@/corvex/components/newsletter-wizard/preview/payload';
import { useNewslettersAdmin } from './newsletters-admin';

let platform: Awaited<ReturnType<typeof startPlatform>>;
const admin = useNewslettersAdmin(pinia);

beforeAll(async () => {
  platform = await startPlatform('admin');
  // No skin has the id `gone`, so a new newsletter falls back to the first skin, `1`. Only the
  // body is configured; the header comes from the layout underneath.
  const presentation = {
    skin_source: 'gone',
    template_source: 'briefloom.modern.tpl',
    layout_body: 'body-2',
  };
  App.qivConfig = { diff: { newsletter_presentation_default: presentation } };
});
afterAll(() => platform.close());

it('begins a newsletter with the configured look and a skin that exists, and takes changes once it is loaded', async () => {
  await admin.init({ docList: '1,2' });
  expect(admin.$state).toMatchObject({
    newsletterMode: Consts.NEWSLETTER_MODE_INSTANT,
    selectedModel: 'briefloom.modern.tpl',
    selectedSkin: { id: '1' },
    layoutValues: { header: 'header-1', body: 'body-2' },
  });
  // Only the first two parts of a dotted key are used, so this sets `presentation.skin_font` to 2.
  const data = { 'presentation.skin_font.unused': 2 };
  admin.updateModel({ data });
  expect(admin.selectedFont).toBeUndefined();
  admin.setLoaded(true);
  admin.updateModel({ data });
  expect(admin.selectedFont).toBe(2);
});

it('opens the newsletter of a basket with its articles, and a test changes nothing', async () => {
  await admin.init({ id: '1' });
  const basket = admin.savedNewsletter!.get('basket')!;
  // It may have been given a schedule, which it keeps: its preview would hold other documents.
  await change('/rest/newsletters/1', { method: 'PATCH', json: { frequency: 8 } });
  // Only the basket is named this time; the newsletter that it feeds, 1, is looked up through it.
  await admin.init({ basketId: basket.id });
  expect(admin.newsletter!.get('frequency')).toBe(8);
  expect(previewPayload(admin.newsletter!).frequency).toBe(100);
  expect(admin.newsletterMode).toBe(Consts.NEWSLETTER_MODE_BASKET);
  expect(admin.newsletter!.get('articles')).toBe(basket.get('articles'));

  // A test sends a copy of the working copy, so the answer can't write the name `Tried` into what
  // is being edited.
  await admin.updateNewsletter({ data: { name: 'Tried' }, testMode: true });
  expect(platform.sent.at(-1)?.url).toMatch(
    /^\/newsletters\/1\/preview\?.*perPage=50&testMode=true&justRefresh=false/,
  );
  expect(admin.savedNewsletter!.get('name')).not.toBe('Tried');
});

it('takes what a form makes of a setting that was never made for no change, but not what hides a link', async () => {
  await admin.init({ id: '2' });
  const shown = {
    'presentation.display_author': false,
    'presentation.display_images': false,
    'presentation.summary_hashtags': { items: [] },
    'presentation.layout_display_contact': false,
  };
  const before = valuesToSave(admin.newsletter!, Object.keys(shown));
  admin.newsletter!.set(shown);
  // The author flag and the empty hashtags drop out as equal to never having been set, whereas the
  // two other `false` values remain as changes.
  expect(new Opening(before).changesIn(valuesToSave(admin.newsletter!, Object.keys(shown)))).toEqual({
    'presentation.display_images': false,
    'presentation.layout_display_contact': false,
  });
});

it('has a look that was chosen while its template was being saved still to be saved there', async () => {
  await admin.init({ id: '1' });
  admin.setLoaded(true);
  const choose = (layout: string) => {
    admin.updateModel({ data: { 'presentation.layout_body': layout } });
    // `updateModel` doesn't raise this flag itself, so it is set by hand after each choice.
    admin.SET_HAS_CHANGES_TO_SAVE_IN_MODEL(true);
  };
  const save = () =>
    admin.editTemplate({ data: { layout: admin.layoutValues }, model: admin.templates!.get('2')! });
  choose('body-2');
  // Not awaited on purpose: `editTemplate` notes the look with `body-2` at once, and the next
  // choice falls into the pending save. The look then differs from the one sent, so the flag stays
  // up.
  const saving = save();
  choose('body-3');
  await saving;
  expect(admin.hasChangesToSaveInModel).toBe(true);
  await save();
  expect(admin.hasChangesToSaveInModel).toBe(false);
});

it('gives a newsletter the default template when its own is deleted, and only then', async () => {
  await admin.init({ id: '1' });
  admin.setLoaded(true);
  admin.selectTemplate('1');
  // Template 1 is selected, so deleting 2 returns before the selection is touched; deleting 1
  // afterwards sets the default in both the selection and the newsletter.
  await admin.deleteTemplate({ id: '2' });
  expect(admin.selectedModel).toBe('1');
  await admin.deleteTemplate({ id: '1' });
  expect(admin.newsletter!.get('presentation.template_source')).toBe('briefloom.modern.tpl');
});

it('rejects when the newsletter can’t be read', async () => {
  await expect(admin.init({ id: '9999' })).rejects.toBeDefined();
  // The test before left a loaded newsletter behind; the reset at the start of `init` clears it,
  // and `showLoading` is lowered even though the reading failed.
  expect(admin.$state).toMatchObject({ isLoaded: false, showLoading: false, newsletter: undefined });
});
