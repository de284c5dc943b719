/*
 * Drives the rendered view by its button and watches both the answer on the channel and the calls
 * that reach the search store.
 */
import { expect, it } from 'vitest';
import { Consts } from '@/consts';
import { useMetaSearch } from '@/corvex/state-modules/meta-search/meta-search';
import { i18next } from '@/lib/i18n';
import { metasearchChannel } from '@/message-channels';
import QuerySimpleView from './query-simple.view';

it('adds its words to the search and empties itself; an empty line adds nothing', async () => {
  await i18next.init({ lng: 'en' });
  const view = new QuerySimpleView({ filters: { query: 'solar' } }).render();
  const search = () => view.el.querySelector('button')!.click();
  const query = () => metasearchChannel.request(Consts.MS_GET_CURRENT_QUERY_SIMPLE).query;
  const changes: unknown[] = [];
  // Records only the arguments of updateSearchParams, so the final check proves that two clicks
  // led to a single call: the second found an empty line.
  useMetaSearch().$onAction(({ name, args }) => name === 'updateSearchParams' && changes.push(args[0]));
  expect(query()).toBe('solar');
  search();
  expect(query()).toBe('');
  search();
  expect(changes).toEqual([{ addFilter: [{ type: 'query', value: 'solar' }] }]);
});
