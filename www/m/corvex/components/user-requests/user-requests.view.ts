/*
 * Shows the title, a progress bar and then either the list of saved searches or a note with a
 * retry button. Rendering starts load(), and the retry of the failed view leads back to it, so
 * both ways share one path.
 */
import { useUserRequests } from '@/corvex/state-modules/meta-search/user-requests';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { pinia } from '@/lib/vue';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import UserRequestsListView from './user-requests-list.view';

class FailedView extends View {
  className() {
    return 'user-requests__note';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`<p>${t('harrowby:search-history.failed')}</p>
      <button mdc-button on-click="onClickRetry">${t('harrowby:layout.retry')}</button>`;
  }

  onClickRetry() {
    // The parent view hears this as the event of a child and answers it with load, by its
    // childViewEvents.
    this.triggerMethod('retry');
  }
}

/** The searches that the platform remembers for the user. */
export default class UserRequestsView extends View {
  className() {
    return 'user-requests';
  }

  regions() {
    return { list: '.user-requests__list' };
  }

  childViewEvents() {
    return { retry: 'load' };
  }

  template() {
    return html`<h2 class="user-requests__title">${t('harrowby:search-history.title')}</h2>
      ${waitingBar({ class: 'js-progress', label: t('main:dialog.wait') })}
      <div class="user-requests__list"></div>`;
  }

  onRender() {
    void this.load();
  }

  async load(): Promise<void> {
    const progress = this.el.querySelector<HTMLElement>('.js-progress')!;
    // Needed for a retry, as the first attempt has hidden the bar.
    progress.hidden = false;
    const collection = await useUserRequests(pinia)
      .loadUserRequests()
      .catch(() => undefined);
    // The popup may have been closed during the loading, and then there is no region to show
    // anything in.
    if (this.isDestroyed()) return;
    progress.hidden = true;
    this.showChildView('list', collection ? new UserRequestsListView({ collection }) : new FailedView());
  }
}
