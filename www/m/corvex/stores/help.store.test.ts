/*
 * Runs the help and notification stores against one platform that all tests share, and checks the
 * addresses requested as well as the answers. `platform.sent` grows with each request, so its last
 * entry must be read right after the call in question.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import { mainChannel } from '@/message-channels';
import './help.store';
import './notification.store';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform('reader');
  // The help store reads the language from the user loaded by then; without this step `lang` would
  // have no value.
  await mainChannel.request('store:user:getCurrent');
});
afterAll(() => platform.close());

it('the help comes in the user’s language, as chapters with their sections', async () => {
  const chapters = await mainChannel.request('store:help:getToC');
  expect(platform.sent.at(-1)!.url).toBe(
    '/help-sections?app=harrowby&lang=EN&include-labels=true&include-name=true&include-has-access=true',
  );
  const [first] = chapters.models;
  expect([first!.get('name'), first!.get('children').first()!.id]).toEqual(['First steps', '1-1']);
  expect(chapters.last()!.get('disabled_help')).toBe(true);
});

it('a search of the help reaches the server as it was typed', async () => {
  const find = (query: string) => mainChannel.request('store:help:getSearchResults', { query });
  expect((await find('quotes around')).map(({ id }) => id)).toEqual(['3-1']);
  // Unencoded, the `&` would end the parameter early and `q` would hold only "R".
  await find('R&D a/b 100%');
  expect(platform.sent.at(-1)!.url).toContain('&q=R%26D%20a%2Fb%20100%25&filter-status=active');
});

it('reading the notifications leaves none unread', async () => {
  const count = () => mainChannel.request('store:notification:getUnreadCount');
  expect(await count()).toBe(5);
  const list = await mainChannel.request('store:notification:getCollection');
  // These items keep the state they were fetched with, though the fetch itself has brought the
  // count to 0.
  expect(list.filter((item) => !item.get('isRead'))).toHaveLength(5);
  expect(await count()).toBe(0);
  expect(await mainChannel.request('store:notification:getCollection')).not.toBe(list);

  await platform.fail({ path: 'get-count', status: 500 });
  await expect(count()).rejects.toBeTruthy();
});
