import { lazy } from '@/lib/lazy';
import { mainChannel } from '@/message-channels';

/** The portal's views that the shared commands open. */
const views = {
  'portal:loadSectionForm': lazy(() => import('./components/explorer/forms/section-edit-form.view')),
  'portal:loadGroupForm': lazy(() => import('./components/explorer/forms/group-edit-form.view')),
  'portal:loadNewsletterList': lazy(() => import('./components/newsletter-list/newsletter-list.view')),
};

mainChannel.reply(views);

type Views = typeof views;

declare module '@/message-channels' {
  interface MainRequests extends Views {}
}
