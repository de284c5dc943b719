import '@/corvex/stores/documents/capitalized-document.store';
import { step } from '@/corvex/stores/store';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { Schema } from '@/ui/form/form.view';
import RecommendationForm, { recipientsField } from './recommendation-form.view';

const FEATURE = 'inbox-recommendation';

/** Puts a document into the inboxes of colleagues. */
export default class InboxDialog extends RecommendationForm<{ docId: Id }> {
  feature() {
    return FEATURE;
  }

  schema(): Schema {
    return recipientsField(FEATURE, false);
  }

  onRender() {
    super.onRender();
    // The dialog would give the focus to "Send", and there is nobody yet to send to.
    this.el.querySelector('.js-add')?.setAttribute('data-autofocus', '');
  }

  async send() {
    const { docId } = this.options;
    const recipients = this.getValue('recipients') as string[];
    const document = await step((quiet) =>
      mainChannel.request('store:capitalized-document:addToInbox', { ...quiet, docId, recipients }),
    );
    const unreached = document.get('unreached');
    // It tells of this sending alone, and the next answer may leave it out.
    document.unset('unreached');
    return unreached;
  }
}
