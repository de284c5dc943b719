import { Consts } from '@/consts';
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import { mainChannel } from '@/message-channels';

/** A newsletter: what it has sent, or the page on which it is edited. */
export default class NewsletterState extends BaseStateModule {
  getMainView() {
    return mainChannel.request('states:getCurrentContext')?.type === Consts.TYPE_NEWSLETTER_EDIT
      ? 'v!corvex/components/newsletter-wizard/NewsletterAdmin'
      : 'v!harrowby/components/newsletter-viewer/NewsletterViewer';
  }
}
