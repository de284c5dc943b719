import '@/corvex/stores/activity.store';
import '@/corvex/stores/attachment.store';
import '@/corvex/stores/basket-article.store';
import '@/corvex/stores/basket.store';
import '@/corvex/stores/comment.store';
import '@/corvex/stores/contact.store';
import '@/corvex/stores/dashboard.store';
import '@/corvex/stores/documents/capitalized-document-duplicate.store';
import '@/corvex/stores/documents/document.store';
import '@/corvex/stores/entity.store';
import '@/corvex/stores/hashtag.store';
import '@/corvex/stores/help.store';
import '@/corvex/stores/inbox.store';
import '@/corvex/stores/rubrique.store';
import '@/corvex/stores/user.store';
import '@/corvex/stores/widget.store';
import { askDashboards } from './dashboards';
import './router_quillet';

// The first list takes this answer under way, and tells of a failure: there is no page for an alert yet.
void askDashboards({ error: (_dashboards, _response, event) => event.preventDefault() });

export default true;
