/*
 * Answers source type requests on the main channel: one asks the server and builds a new list at
 * each call, the other gives a model by its id without waiting for a list.
 */
import SourceTypes from '@/corvex/collections/source-types.coll';
import SourceType from '@/corvex/models/source-type.model';
import { ask } from '@/lib/server';
import { getProxyRestUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';

/** Reads the types that new sources can have. */
async function initCollection(): Promise<SourceTypes> {
  const types = await ask<Record<string, { enabled: boolean }>>(getProxyRestUrl('/sources/types'));
  const offered = Object.entries(types).filter(([, type]) => type.enabled);
  // `id` comes last, so the entry's name wins over an `id` in its value.
  return new SourceTypes(offered.map(([id, type]) => ({ ...type, id })));
}

mainChannel.reply('store:source-type:initCollection', initCollection);
mainChannel.reply('store:source-type:getItem', ({ id }) => SourceType.findOrCreate({ id }));

declare module '@/message-channels' {
  interface MainRequests {
    'store:source-type:initCollection': typeof initCollection;
    /** The type, at once. */
    'store:source-type:getItem'(request: { id: string }): SourceType;
  }
}
