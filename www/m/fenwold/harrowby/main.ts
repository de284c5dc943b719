/*
 * Puts the portal together by loading modules for their side effects, and then asks for the
 * sections. The stores come first, followed by the entity requests, the lent views and the router,
 * which creates its controller and adds its routes as it loads. Imports run before a module's own
 * statements, so the section store has been loaded by the time the request at the end goes out.
 * The imports bind no names, so nothing here shows a compile error if one is dropped; the requests
 * it would have answered are what goes missing.
 */
import '@/corvex/stores/activity.store';
import '@/corvex/stores/address-book-contact.store';
import '@/corvex/stores/address-book-group.store';
import '@/corvex/stores/attachment.store';
import '@/corvex/stores/basket-article.store';
import '@/corvex/stores/basket.store';
import '@/corvex/stores/comment.store';
import '@/corvex/stores/company.store';
import '@/corvex/stores/contact.store';
import '@/corvex/stores/dashboard.store';
import '@/corvex/stores/documents/capitalized-document-duplicate.store';
import '@/corvex/stores/documents/capitalized-document.store';
import '@/corvex/stores/documents/document.store';
import '@/corvex/stores/documents/indexed-document.store';
import '@/corvex/stores/entity.store';
import '@/corvex/stores/explorer.store';
import '@/corvex/stores/group.store';
import '@/corvex/stores/hashtag-group.store';
import '@/corvex/stores/hashtag.store';
import '@/corvex/stores/help.store';
import '@/corvex/stores/image-search.store';
import '@/corvex/stores/inbox.store';
import '@/corvex/stores/kdb.store';
import '@/corvex/stores/meta-search.store';
import '@/corvex/stores/newsletter-history.store';
import '@/corvex/stores/newsletter-skin.store';
import '@/corvex/stores/newsletter-template.store';
import '@/corvex/stores/newsletter.store';
import '@/corvex/stores/notification.store';
import '@/corvex/stores/published-topic.store';
import '@/corvex/stores/roi-source.store';
import '@/corvex/stores/rubrique.store';
import '@/corvex/stores/scenario.store';
import '@/corvex/stores/search-analytics-widget.store';
import '@/corvex/stores/search-analytics.store';
import '@/corvex/stores/section.store';
import '@/corvex/stores/source.store';
import '@/corvex/stores/tag-value.store';
import '@/corvex/stores/tag.store';
import '@/corvex/stores/user-auth.store';
import '@/corvex/stores/user-request.store';
import '@/corvex/stores/user.store';
import '@/corvex/stores/widget.store';
import { mainChannel } from '@/message-channels';
import './components/entity/entity-viewer/entity-requests';
import './lent-views';
import './router_harrowby';
// What the first page shows, which comes with the start; everything else loads when it is opened.
import './state-modules/sections-state';

// Every page of the portal needs the sections. The layout takes the answer under way, and reports a failure.
mainChannel.request('store:section:getCollection', {
  // Only the event matters here. Its default is called off because this request merely gets the
  // loading under way.
  error: (_sections, _response, event) => event.preventDefault(),
});
