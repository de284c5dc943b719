import BaseStateModule from '@/corvex/state-modules/base-state-module';

/** What a newsletter has sent. */
export default class NewsletterState extends BaseStateModule {
  getMainView() {
    return 'v!harrowby/components/newsletter-viewer/NewsletterViewer';
  }
}
