import '@/corvex/stores/documents/capitalized-document.store';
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

  send() {
    return mainChannel.request('store:capitalized-document:addToInbox', {
      docId: this.options.docId,
      recipients: this.getValue('recipients') as string[],
      // The form says it.
      error: (_document, _response, event) => event.preventDefault(),
    });
  }
}
