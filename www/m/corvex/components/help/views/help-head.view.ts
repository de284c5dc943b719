/*
 * Renders the head of the help twice over, for wide screens and for phones, each with its own
 * place for a search. The wide search is there from the start. The phone's is made on a press of
 * its button, and goes again when the shared toggle event reports that the user turned away.
 */
import App from '@/app';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import HelpSearch from './help-search.view';

interface HelpHeadOptions {
  /** On a phone it takes the title's place. */
  section_title?: string;
}

/** The title of the help and its search; on a phone, the way back and the name of the section. */
export default class HelpHead extends View<HelpHeadOptions> {
  /**
   * HTML allows no heading element inside a paragraph, so the title is a span with the heading
   * role.
   */
  tagName() {
    return 'p';
  }

  className() {
    return 'help-top';
  }

  regions() {
    return { search: '.help-top__search', phoneSearch: '.help-top__phone-search' };
  }

  events() {
    return { 'click #help-search-button': 'showSearch' };
  }

  initialize() {
    this.listenTo(ventChannel, Events.TOGGLE_HELP_SEARCH_RESULTS, (isShown: boolean) => {
      // Only turning away matters here, and only on a phone; the wide search stays in place.
      if (!isShown && App.isMobileSize()) this.togglePhoneSearch(false);
    });
  }

  template() {
    const name = t(`${APP_NAME}:global.app-name`);
    return html`<span class="help-top__wide">
        <span class="help-top__title" role="heading" aria-level="1"
          >${t('main:help.title', { APP_NAME: name })}</span
        >
        <span class="help-top__subtitle">${t('main:help.subtitle')}</span>
        <span class="help-top__search"></span>
      </span>
      <span class="help-top__phone visible-xs">
        <button id="backHelpButton" class="mat-icon-button" type="button" aria-label="${t('main:help.back')}">
          <i class="icon icon-left-arrow"></i>
        </button>
        <span class="help-top__section"
          >${this.options.section_title ?? t('main:help.title', { APP_NAME: name })}</span
        >
        <button
          id="help-search-button"
          class="mat-icon-button"
          type="button"
          aria-label="${t('main:help.search')}"
        >
          <i class="icon icon-search"></i>
        </button>
        <span class="help-top__phone-search"></span>
      </span>`;
  }

  onRender() {
    this.showChildView('search', new HelpSearch());
  }

  showSearch() {
    const isPhone = App.isMobileSize();
    // The name of the section and the button make room before the search appears.
    if (isPhone) this.togglePhoneSearch(true);
    const search = new HelpSearch();
    // On a wide screen this replaces the search made at rendering, along with any text in it.
    this.showChildView(isPhone ? 'phoneSearch' : 'search', search);
    // The field exists once the view has been shown, so the focus comes last.
    search.focus();
  }

  private togglePhoneSearch(isShown: boolean): void {
    for (const element of this.el.querySelectorAll<HTMLElement>('.help-top__section, #help-search-button')) {
      element.hidden = isShown;
    }
    // Emptying the region destroys the search, which also cancels a query that still waits for its
    // pause.
    if (!isShown) this.getRegion('phoneSearch').empty();
  }
}
