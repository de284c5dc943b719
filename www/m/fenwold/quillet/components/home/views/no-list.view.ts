import type Inbox from '@/corvex/models/inbox.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { goToInbox } from '@/fenwold/quillet/addresses';

/** Stands in the place of a list for whoever follows no topic that has one. Documents may wait in his inbox. */
export default class NoListView extends View {
  declare private waiting: number;

  preinitialize() {
    this.waiting = 0;
  }

  className() {
    return 'feed__no-list';
  }

  events() {
    return { 'click button': goToInbox };
  }

  template() {
    const count = this.waiting;
    return html`<p>
        ${t('quillet:global.noWidgetFound')} ${count > 0 && t('quillet:global.inboxWaits', { count })}
      </p>
      ${count > 0 && html`<button type="button" class="btn btn-raised">${t('quillet:global.openInbox')}</button>`}`;
  }

  followInbox(inbox: Inbox): void {
    this.waiting = inbox.get('unprocessedArticlesCount') ?? 0;
    this.render();
  }
}
