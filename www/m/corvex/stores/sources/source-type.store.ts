import SourceTypes from '@/corvex/collections/source-types.coll';
import SourceType from '@/corvex/models/source-type.model';
import { $ } from '@/lib/mvc';
import { getProxyRestUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';

/** Reads the types that new sources can have. */
async function initCollection(): Promise<SourceTypes> {
  const url = getProxyRestUrl('/sources/types');
  const types = (await $.ajax({ url, dataType: 'json' })) as Record<string, { enabled: boolean }>;
  const offered = Object.entries(types).filter(([, type]) => type.enabled);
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
