import SourceCategories from '@/corvex/collections/source-categories.coll';
import SourceCategory from '@/corvex/models/source-category.model';
import { ask } from '@/lib/server';
import { getProxyRestUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';

let known: SourceCategories | undefined;

/** The general category comes first, the one for all others last. */
const rank = (id: string) => (id === 'general' ? 0 : id === 'other' ? 2 : 1);

/** Reads the categories of the catalogue, which are then at hand. */
async function initCollection(): Promise<SourceCategories> {
  const { categories } = await ask<{ categories: object }>(getProxyRestUrl('/sources/categories'));
  const ids = Object.keys(categories).toSorted((one, other) => rank(one) - rank(other));
  known = new SourceCategories(ids.map((id) => ({ id })));
  return known;
}

mainChannel.reply('store:source-category:initCollection', initCollection);
mainChannel.reply('store:source-category:getCollection', () => known);
mainChannel.reply('store:source-category:getItem', ({ id }) => SourceCategory.findOrCreate({ id }));

declare module '@/message-channels' {
  interface MainRequests {
    'store:source-category:initCollection': typeof initCollection;
    /** The categories, at once; none before they were read. */
    'store:source-category:getCollection'(request?: object): SourceCategories | undefined;
    'store:source-category:getItem'(request: { id: string }): SourceCategory;
  }
}
