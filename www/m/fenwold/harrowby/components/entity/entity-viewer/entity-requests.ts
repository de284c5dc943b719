import { lazy } from '@/lib/lazy';
import { mainChannel } from '@/message-channels';

const loadPageViews = lazy(() => import('./portal-page-views'));

// For the entities that shared screens show, such as those beside the results of a search.
mainChannel.reply('entity:createPageViews', async () => new (await loadPageViews())());
