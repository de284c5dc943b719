import type { StoreRequest } from '@/corvex/stores/store';
import { mainChannel } from '@/message-channels';

/** All dashboards of the user, with their lists. */
export const askDashboards = (request: Pick<StoreRequest, 'error'> = {}) =>
  mainChannel.request('store:dashboard:getCollection', { withWidgets: true, all: true, ...request });
