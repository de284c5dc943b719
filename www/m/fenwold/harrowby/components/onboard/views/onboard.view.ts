/*
 * Draws the home page's title and, if the configuration asks for it, a quick search with a button
 * beside it. The button and the rest of the page lie outside the search view, so this view passes
 * on to it the button's clicks and keys, and the clicks elsewhere that close its popups. Without
 * the setting no search view is made, and the optional calls do nothing.
 */
import QuickSearchView from '@/corvex/components/metasearch/quick-search/quick-search.view';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

/** The top of the home page: what the portal is for and, where the platform is set up so, a search. */
export default class OnboardView extends View {
  declare private quickSearch?: QuickSearchView;

  className() {
    return 'explorer-config-content';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { search: '.onboard_metaSearch' };
  }

  initialize() {
    // It listens on the window because a click elsewhere on the page doesn't pass through this
    // element. The group, button included, counts as inside.
    this.listenToDom(window, 'click', ({ target }) => {
      const group = this.el.querySelector('.onboard_metaSearchGroup');
      if (target instanceof Node && !group?.contains(target)) this.quickSearch?.closePopups();
    });
  }

  events() {
    // Its button stands beside the search, whose results Escape closes.
    return {
      'keydown .onboard_metaSearchButton': (event: JQuery.KeyDownEvent) => this.quickSearch?.onKeydown(event),
    };
  }

  template() {
    return html`<h1 class="onboard__title">${t('harrowby:explorer-onboard.title')}</h1>
      <div class="onboard_metaSearchGroup ${!hasSearch() && 'hidden'}">
        <div class="onboard_metaSearch"></div>
        <div class="onboard_metaSearchButton input-group-btn phone-hide">
          ${
            hasSearch() &&
            html`<button mdc-button class="mdc-button--raised" on-click="onClickSearch">
              ${t('main:button.search')}
            </button>`
          }
        </div>
      </div>`;
  }

  onRender() {
    if (!hasSearch()) return;
    this.quickSearch = this.showChildView(
      'search',
      new QuickSearchView({ plainInputStyle: true, onboard: true }),
    );
  }

  onClickSearch() {
    this.quickSearch?.instantRequest();
  }
}

/**
 * Asked at each call, so the template and onRender follow the configuration as it stands at that
 * moment.
 */
const hasSearch = () => Boolean(getConfig('metasearch.global.homepage'));
