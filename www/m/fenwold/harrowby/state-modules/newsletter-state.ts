/*
 * Chooses between the newsletter viewer, its editor and the page for missing access, by the type
 * of the entry and the user's rights.
 */
import { Consts } from '@/consts';
import { mayEditNewsletter } from '@/corvex/helpers/newsletter-rights';
import type Newsletter from '@/corvex/models/newsletter.model';
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import { viewOfComponent } from '@/lib/component-view';
import { lazy } from '@/lib/lazy';
import NoAccessView from '@/fenwold/harrowby/components/main-layout/views/no-access.view';
import NewsletterViewer from '@/fenwold/harrowby/components/newsletter-viewer/NewsletterViewer.vue';

const loadEditor = lazy(() => import('@/fenwold/harrowby/components/newsletter-viewer/newsletter-edit'));

/** A newsletter with what it has sent, or its editor. */
export default class NewsletterState extends BaseStateModule {
  getMainView() {
    // Both newsletter states share this module, so only the type tells reading from editing. The
    // viewer is a Vue component and is wrapped; the editor is handed over as a loader.
    if (this.entry.type !== Consts.TYPE_NEWSLETTER_EDIT) return viewOfComponent(NewsletterViewer);
    return mayEditNewsletter(this.entry.data as Newsletter) ? loadEditor : NoAccessView;
  }
}
