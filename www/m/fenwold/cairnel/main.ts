import '@/corvex/stores/source.store';
import '@/corvex/stores/sources/source-category.store';
import '@/corvex/stores/sources/source-type.store';
import '@/corvex/stores/user.store';
import { mainChannel } from '@/message-channels';
import { getDistantQivConf } from './distant-config';
import './router_cairnel';

/** The application starts once its server has said what it offers, and to whom. */
export default Promise.all([
  mainChannel.request('store:source-type:initCollection'),
  mainChannel.request('store:source-category:initCollection'),
  getDistantQivConf(),
]);
