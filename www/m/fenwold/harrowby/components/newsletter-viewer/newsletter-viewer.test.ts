/*
 * Tests the sendings of a newsletter: first their order, choice and deletion in the list
 * component, then the sorting of one sending's documents. Both tests go through useNewsletters,
 * which is fed from a model's history in the first and by a reply on the main channel in the
 * second. The configuration is emptied and the spies are restored after each test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { nextTick } from 'vue';
import App from '@/app';
import '@/corvex/models/documents/capitalized-document.model';
import Newsletter from '@/corvex/models/newsletter.model';
import { useNewsletters } from '@/corvex/state-modules/newsletters';
import { i18next } from '@/lib/i18n';
import { createComponent } from '@/lib/vue';
import { mainChannel } from '@/message-channels';
import NewsletterHistoryList from './NewsletterHistoryList.vue';

beforeEach(() => i18next.init({ lng: 'en', ns: ['harrowby', 'main'] }));
afterEach(() => {
  App.qivConfig = {};
  vi.restoreAllMocks();
});

it('the newest sending is chosen at first; who may delete one does so without choosing it', async () => {
  App.qivConfig = { rights: { userRights: { diff: { admin: true } } } };
  // The ids come unsorted and the dates grow with them (259200, 86400, 172800), so newest first
  // means 3, 2, 1.
  const history = [3, 1, 2].map((id) => ({ id, date: String(id * 86_400), articlesCount: id }));
  const sendings = new Newsletter({ id: 7, history } as never).get('history');
  const newsletters = useNewsletters();
  newsletters.setHistoryListFromBBColl(sendings);
  expect(newsletters.historyList.map(({ id }) => id)).toEqual([3, 2, 1]);

  // The deletion is mocked, so sending 2 keeps its row and the third row is still sending 1.
  const remove = vi.spyOn(newsletters, 'deleteHistory').mockResolvedValue();
  const chosen = vi.fn();
  const list = createComponent(NewsletterHistoryList, {
    collection: newsletters.historyList,
    'onNewsletter:history:select': chosen,
  });
  const place = document.createElement('div');
  list.mount(place);
  const rows = place.querySelectorAll<HTMLElement>('li');
  expect(rows[1]!.textContent).toContain('(2)');
  // The delete button is looked up only once the pointer has entered the row and Vue has updated
  // it.
  rows[1]!.dispatchEvent(new MouseEvent('mouseenter'));
  await nextTick();
  rows[1]!.querySelector<HTMLElement>('.q-btn')!.click();
  expect(remove).toHaveBeenCalledExactlyOnceWith(2, rows[1]);
  rows[2]!.querySelector('button')!.click();
  await nextTick();
  // The 3 comes from mounting and the 1 from the click on the third row. The click on delete adds
  // no 2.
  expect(chosen.mock.calls).toEqual([[3], [1]]);

  // Sending 1 is the chosen one. When it goes, the choice must move to the newest one left; the
  // last call was 1 until now, so a 3 can only be a new one.
  sendings.remove(sendings.get(1)!);
  list.update({ collection: newsletters.historyList });
  await nextTick();
  expect(chosen).toHaveBeenLastCalledWith(3);
  list.destroy();
});

it.each([
  ['date_publish', 'desc', [2, 1]],
  ['date_publish', 'asc', [1, 2]],
  ['custom', 'desc', [2, 1]],
])('documents sorted by %s, %s, come in that order', async (orderby, direction, expected) => {
  // The two fields run in opposite directions: document 2 has the later date but the lower custom
  // value. In the custom case the lower value is expected first, although the direction says desc.
  const articles = [
    { id: 1, datetimePublish: 10, custom: 2 },
    { id: 2, datetimePublish: 20, custom: 1 },
  ];
  const presentation = { orderby, order_direction: direction };
  const letter = Newsletter.findOrCreate({ id: 8, presentation, history: [{ id: 5, articles }] } as never);
  // Must be in place before the fetch below, which gets its sending from this reply.
  mainChannel.reply(
    'store:newsletter-history:getItem',
    () => Promise.resolve(letter.get('history').at(0)) as never,
  );
  const newsletters = useNewsletters();
  await newsletters.fetchArticlesByHistory({ historyId: 5 });
  expect(newsletters.getArticlesByHistoryId(5)!.map(({ id }) => id)).toEqual(expected);
  // A sending that wasn't fetched gives undefined, not an empty list.
  expect(newsletters.getArticlesByHistoryId(6)).toBeUndefined();
});
