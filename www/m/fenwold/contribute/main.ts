import '@/corvex/stores/contact.store';
import '@/corvex/stores/dashboard.store';
import '@/corvex/stores/documents/capitalized-document.store';
import '@/corvex/stores/documents/document.store';
import '@/corvex/stores/entity.store';
import '@/corvex/stores/hashtag-group.store';
import '@/corvex/stores/hashtag.store';
import '@/corvex/stores/help.store';
import '@/corvex/stores/rubrique.store';
import '@/corvex/stores/tag-value.store';
import '@/corvex/stores/tag.store';
import '@/corvex/stores/user.store';
import { loadQivClassic } from '@/lib/classic';
import './router_contribute';

/** The application starts after the classic shell, or without it. */
export default loadQivClassic().catch(console.warn);
