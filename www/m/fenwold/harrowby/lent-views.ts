/*
 * Answers requests for views on the main channel, so that shared code can open them by name
 * without importing them. Loading the module registers the answers; each view's own code sits
 * behind a dynamic import.
 */
import { lazy } from '@/lib/lazy';
import { mainChannel } from '@/message-channels';

/** The portal's views that the shared commands open. */
const views = {
  'portal:loadSectionForm': lazy(() => import('./components/explorer/forms/section-edit-form.view')),
  'portal:loadGroupForm': lazy(() => import('./components/explorer/forms/group-edit-form.view')),
  'portal:loadNewsletterList': lazy(() => import('./components/newsletter-list/newsletter-list.view')),
  'portal:loadNewsletterChoice': lazy(
    () => import('./components/topic-wizard/views/items-selectors/list-newsletters.view'),
  ),
  'portal:loadChosenNewsletters': lazy(
    () => import('./components/topic-wizard/views/items-selectors/basket-newsletters.view'),
  ),
};

mainChannel.reply(views);

type Views = typeof views;

/**
 * The request types are taken from the object itself, so a new key is known to callers at once.
 */
declare module '@/message-channels' {
  interface MainRequests extends Views {}
}
