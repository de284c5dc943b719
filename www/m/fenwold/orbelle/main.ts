/*
 * Imported for their effects alone: the stores come before the router, whose module creates its
 * instance on loading.
 */
import '@/corvex/stores/attachment.store';
import '@/corvex/stores/documents/capitalized-document.store';
import '@/corvex/stores/documents/document.store';
import '@/corvex/stores/documents/indexed-document.store';
import '@/corvex/stores/orbelle.store';
import '@/corvex/stores/user-request.store';
import '@/corvex/stores/user.store';
import './router_orbelle';

export default true;
