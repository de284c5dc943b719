import { i18next } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { mainChannel } from '@/message-channels';

const loadPageViews = lazy(() => import('./portal-page-views'));

// For the entities that shared screens show, such as those beside the results of a search.
mainChannel.reply('entity:createPageViews', async () => {
  // Classic pages don't have the portal's texts yet.
  const [PageViews] = await Promise.all([loadPageViews(), i18next.loadNamespaces('harrowby')]);
  return new PageViews();
});
