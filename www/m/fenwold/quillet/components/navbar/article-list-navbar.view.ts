/*
 * Renders a heading from the optional dashboard name and the model's center value, beside an inbox
 * button that starts hidden. followInbox ties that button to an inbox and writes straight into the
 * rendered elements, so the view must be rendered before it is called.
 */
import NavbarGeneric from '@/corvex/components/navbar-generic/views/navbar-generic.view';
import type Inbox from '@/corvex/models/inbox.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { goToInbox } from '@/fenwold/quillet/addresses';

/** Names the list, and shows how much waits in the inbox. */
export default class ArticleListNavbar extends NavbarGeneric<{ dashboard?: string }> {
  attributes() {
    return { 'aria-label': t('quillet:articleList.title') };
  }

  events() {
    return { 'click .inbox-notification': goToInbox };
  }

  template() {
    const { dashboard } = this.options;
    return html`<div class="navbar__left"></div>
      <h1 class="navbar__center feed__title">
        ${dashboard && html`<small>${dashboard}</small>`} ${this.model?.get('center')}
      </h1>
      <div class="navbar__right">
        <button type="button" class="btn inbox-notification" hidden>
          <i class="icon icon-mail" aria-hidden="true"></i>
          <span class="inbox-notification__label"></span>
        </button>
      </div>`;
  }

  onRender() {
    this.buildSidebarButton();
  }

  followInbox(inbox: Inbox): void {
    const update = () => this.updateInbox_(inbox.get('unprocessedArticlesCount'));
    // Clears what this view already listens to on the same inbox, so that calling again doesn't
    // run an update twice per change.
    this.stopListening(inbox);
    this.listenTo(inbox, 'change:unprocessedArticlesCount', update);
    update();
  }

  /**
   * An undefined count becomes 0 and hides the button, while 3 shows it labelled "3".
   */
  updateInbox_(count = 0): void {
    const badge = this.el.querySelector<HTMLElement>('.inbox-notification')!;
    badge.hidden = count === 0;
    badge.ariaLabel = t('quillet:global.inboxCount', { number: count });
    badge.querySelector('.inbox-notification__label')!.textContent = String(count);
  }
}
