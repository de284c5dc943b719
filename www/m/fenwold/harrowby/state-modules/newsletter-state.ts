import BaseStateModule from '@/corvex/state-modules/base-state-module';
import { viewOfComponent } from '@/lib/component-view';
import NewsletterViewer from '../components/newsletter-viewer/NewsletterViewer.vue';

/** A newsletter with what it has sent. */
export default class NewsletterState extends BaseStateModule {
  getMainView() {
    return viewOfComponent(NewsletterViewer);
  }
}
