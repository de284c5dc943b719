/*
 * Runs the newsletter stores and models against a started test platform, through the main channel
 * or directly on the models, and checks both the requests sent and what the models hold
 * afterwards. The stores are imported for their side effect, as loading one registers its answers.
 * The tests share one platform, so its record of requests is emptied before each of them; those
 * that change a newsletter read different ones, which keeps their changes apart.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import NewsletterHistory from '@/corvex/models/newsletter-history.model';
import NewsletterSkin from '@/corvex/models/newsletter-skin.model';
import NewsletterTemplate from '@/corvex/models/newsletter-template.model';
import { Events } from '@/events';
import { DeepModel } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { startPlatform } from '../../../../platform/testing';
import newsletterStore from './newsletter.store';
import './newsletter-history.store';
import './newsletter-skin.store';
import './newsletter-template.store';
import './user.store';
import '@/corvex/models/basket.model';
// Commands load their code when they are used: it shouldn't cost the test its time.
import '@/corvex/commands/newsletter-commands';
import '@/corvex/models/basket-article.model';
import '@/corvex/models/documents/capitalized-document.model';

let platform: Awaited<ReturnType<typeof startPlatform>>;
const told = vi.fn();
// This call is hoisted above the imports, before `told` exists. That works because `told` is read
// when the snack bar is asked for, not when the factory runs.
vi.mock('@/ui/SnackBar/SnackBar.module', () => ({ default: () => ({ success: told }) }));

beforeAll(async () => {
  platform = await startPlatform('admin');
  // The user is loaded before the first test, so this request doesn't turn up among those a test
  // compares.
  await mainChannel.request('store:user:getCurrent');
});
afterAll(() => platform.close());
// The array is emptied in place, and `void` keeps the hook from returning the assigned number.
beforeEach(() => void (platform.sent.length = 0));

/**
 * The cache is bypassed so that a second read of the same id sends a request again. `flags` comes
 * last and could override that.
 */
const read = (id: number, flags: object = {}) =>
  mainChannel.request('store:newsletter:getItem', { id, useCache: false, ...flags });
const urls = () => platform.sent.map(({ method, url }) => `${method} ${url}`);

it('a newsletter comes with its basket, its owners and its sendings', async () => {
  const newsletter = await read(1, { withBasket: true, withArticles: true, withOwners: true });
  expect(urls()).toEqual([
    'GET /newsletters/1?with_basket=true&with_articles=true&with_owners=true&testMode=false&justRefresh=false',
  ]);
  const basket = newsletter.get('basket')!;
  // Newsletter and basket point at each other, which is why the basket must stay out of the JSON
  // checked below.
  expect(basket.get('newsletter')).toBe(newsletter);
  expect(basket.get('articles')).not.toHaveLength(0);
  expect(newsletter.toJSON()).not.toHaveProperty('basket');

  const sending = (await read(1, { withHistory: true })).get('history').first()!;
  expect(sending.get('newsletter')).toBe(newsletter);
  expect(sending.get('name')).toContain(sending.get('time'));
  // The request names just the sending's id, yet the address must contain newsletter 1, so the
  // model already linked to its newsletter has to be used. The number of articles received must
  // match the count that came with the newsletter.
  const { articles } = (await mainChannel.request('store:newsletter-history:getItem', { id: sending.id! }))
    .attributes;
  expect([urls().at(-1), articles.length]).toEqual([
    `GET /newsletters/1/histories/${sending.id}`,
    sending.get('articlesCount'),
  ]);
});

it('the form of newsletters comes with the values of a new one', async () => {
  const context = (await mainChannel.request('store:newsletter:getContext'))!;
  const form = context.get('@context')['@form']!;
  // The value offered for a new newsletter is read from the form description, under a key that
  // contains a dot and is not a path.
  expect(form['presentation.mode']).toMatchObject({ type: 'Select', value: 'summary' });
});

it('only owners and administrators delete a sending', async () => {
  const owned = new NewsletterHistory({ newsletter: { owners: [{ id: '3' }] } });
  // The owner decides here: 3 gives the right to delete, 2 doesn't. The date 0 also covers a
  // sending without a usable date, whose name is empty instead of showing a time.
  const other = new NewsletterHistory({ newsletter: { owners: [{ id: '2' }] }, date: 0 as never });
  expect([owned.canDelete(), other.canDelete()]).toEqual([true, false]);
  expect([other.get('name'), other.get('timestamp')]).toEqual(['', 0]);
});

it('a preview leaves the newsletter as it is, and the next save saves', async () => {
  const newsletter = await read(2);
  // The preview works on a copy, so that the original can be compared with it afterwards.
  const copy = DeepModel.copyOf(newsletter as never);
  const name = newsletter.get('name');
  const data = { name: '<b>Draft</b>', 'presentation.header_title': '' };
  const flags = { withPreview: true, limit: 50, sendmailOptions: { justRefresh: true } };
  await newsletterStore.update({
    model: copy,
    data,
    temporaryModel: true,
    ...flags,
  });
  // `limit` travels as `perPage`, and `justRefresh` comes from `sendmailOptions`.
  expect(urls().at(-1)).toBe('PATCH /newsletters/2/preview?perPage=50&testMode=false&justRefresh=true');
  expect(copy.get('previewHtml')).toContain('&#60;b&#62;Draft');
  expect([newsletter.get('name'), newsletter.has('previewHtml' as never)]).toEqual([name, false]);

  await mainChannel.request('store:newsletter:update', { model: copy, data: { name: 'Final' } });
  // The same copy is saved without flags: neither `/preview` nor `perPage` may be left over from
  // the call before. The new name must also reach the original newsletter.
  expect(urls().at(-1)).toBe('PATCH /newsletters/2?testMode=false&justRefresh=false');
  expect(newsletter.get('name')).toBe('Final');

  // Without an id the store hands back a new model at once, with nothing to wait for.
  const unsaved = newsletterStore.getItem({});
  expect(unsaved.isNew()).toBe(true);
  const request = { model: unsaved, data, temporaryModel: true, ...flags };
  // The failure applies to one request: the first update is rejected and the same one then
  // succeeds. Its address has no id, as the newsletter was never saved.
  await platform.fail({ path: 'preview', status: 500 });
  await expect(mainChannel.request('store:newsletter:update', request)).rejects.toMatchObject({});
  await mainChannel.request('store:newsletter:update', request);
  expect(urls().at(-1)).toContain('/newsletters/preview?');
});

it('subscribing needs an address, and tells what happened', async () => {
  const newsletter = await read(3);
  const subscribed = newsletter.get('isSubscribed');
  newsletter.toggleSubscribe();
  // `toggleSubscribe` isn't awaited, so the message is what shows that the answer has arrived.
  await vi.waitFor(() => expect(told).toHaveBeenCalledOnce());
  expect(newsletter.get('isSubscribed')).toBe(!subscribed);

  const user = await mainChannel.request('store:user:getCurrent');
  user.set('hasValidEmail', false);
  // The state is put back to false so that the next toggle means subscribing, the case that needs
  // a valid address.
  newsletter.set('isSubscribed', false);
  const asked = vi.fn();
  ventChannel.on(Events.SHOW_MODAL, asked);
  newsletter.toggleSubscribe();
  await vi.waitFor(() => expect(asked).toHaveBeenCalledOnce());
  // The count is still the one from the first toggle: with the modal shown, no success is told.
  expect(told).toHaveBeenCalledOnce();
});

it('a sending for a test asks nothing and changes nothing', async () => {
  const newsletter = await read(4);
  platform.sent.length = 0;
  // Without custom options nothing is sent. The single entry expected in `urls()` below proves it,
  // since the request of `read` was cleared just before.
  expect(await newsletter.sendMail()).toBeUndefined();
  newsletter.set('customOptions', { mustSendmail: true, testMode: true });
  expect(await newsletter.sendMail()).toBeUndefined();
  expect(urls()).toEqual(['POST /newsletters/4/sendmail?testMode=1']);

  await platform.fail({ path: 'sendmail', status: 500 });
  await expect(newsletter.sendMail()).rejects.toMatchObject({ status: 500 });

  // Whoever leaves the page meanwhile would cut it off.
  const isAsked = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  // The delay keeps the request open long enough to catch the page guard at work. `dispatchEvent`
  // returns false when a listener has cancelled the event, so `isAsked` is true while leaving
  // would be questioned.
  await platform.fail({ path: 'sendmail', delay: 100 });
  const sending = newsletter.sendMail();
  await vi.waitFor(() => expect(isAsked()).toBe(true));
  await sending;
  // The guard must go once the sending has ended, or the user would be questioned for no reason.
  expect(isAsked()).toBe(false);
});

it('templates and skins know who may change them', async () => {
  const templates = await mainChannel.request('store:newsletter-template:getCollection');
  expect(templates.map((template) => template.get('isStandard'))).toEqual([
    true,
    true,
    true,
    false,
    false,
    false,
  ]);
  const template = (changes: object) => new NewsletterTemplate({ permissions: { edit: true }, ...changes });
  // In order: an owner may edit a template used 3 times, someone else may not, an unused one may
  // be edited with the permission alone, and without permissions nothing is allowed.
  const rights = [{ isOwner: true, usageCount: 3 }, { usageCount: 3 }, {}, { permissions: undefined }];
  expect(rights.map((changes) => template(changes).canBeEdited())).toEqual([true, false, true, false]);

  const request = { id: 'briefloom.qiv-simple.tpl', withSourceCode: true };
  const asked = await mainChannel.request('store:newsletter-template:getItem', request);
  expect(asked.get('sourceCode')).toContain('skin_configuration.');
  const layoutValues = { header: 'header-2' };
  await mainChannel.request('store:newsletter-template:getInlines', { id: asked.id!, layoutValues });
  expect(urls().at(-1)).toBe(
    'GET /newsletter-templates/briefloom.qiv-simple.tpl/inlines?header=header-2&summary=&body=&footer=',
  );

  const skins = await mainChannel.request('store:newsletter-skin:getCollection');
  // The dotted key is a path: it ends up as `skin_header_background` inside `configuration`, as
  // the last check shows.
  const data = { name: 'Night', 'configuration.skin_header_background': '000000' };
  const skin = await mainChannel.request('store:newsletter-skin:create', {
    model: new NewsletterSkin(),
    collection: skins,
    data,
  });
  expect([skins.includes(skin), skin.get('isStandard'), skin.get('configuration')]).toEqual([
    true,
    false,
    { skin_header_background: '000000' },
  ]);
});
