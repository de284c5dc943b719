/*
 * Lists found help sections as buttons and announces the chosen one on the vent channel. While the
 * list exists, a listener on the window turns every click that reaches it into a toggle event:
 * true inside the search field, false elsewhere. The list hides or shows itself on that event, and
 * other views can follow it as well.
 */
import type Help from '@/corvex/models/help.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type Collection } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

class HelpSearchResultView extends View<object, Help> {
  tagName() {
    return 'button';
  }

  className() {
    return `listItem ${this.model.get('disabled') ? 'disabled_help' : ''}`;
  }

  attributes() {
    return { type: 'button' };
  }

  events() {
    return { click: 'onClick' };
  }

  template() {
    return html`${this.model.get('id')}. ${this.model.get('name')}`;
  }

  onClick() {
    // A section without access stays in the list, but a press on it does nothing.
    if (!this.model.get('hasAccess')) return;
    // Set before the event, so that its listeners can already read it.
    this.model.set('fromSearch', true);
    ventChannel.trigger(Events.DISPLAY_HELP_SECTION, this.model);
  }
}

class NoResultView extends View {
  className() {
    return 'result-help-search__empty';
  }

  template() {
    return html`${t('main:common.grid.no-result')}`;
  }
}

interface ResultsOptions {
  /** The searched text. */
  query: string;
}

/** The sections that a search found, under its field. They hide while the user is busy elsewhere. */
export default class HelpSearchResultsView extends CollectionView<ResultsOptions, Help, Collection<Help>> {
  static childView = HelpSearchResultView;
  static emptyView = NoResultView;

  declare private followClicks: (event: MouseEvent) => void;

  preinitialize() {
    // Kept as one function, since removing a listener takes the same reference that was added.
    this.followClicks = ({ target }) => {
      // A target such as the document has no `closest`; that gives undefined and counts as
      // outside. The results are outside the field, too, so choosing one hides the list.
      const isInField = (target as Element).closest?.('.input-help-search') != null;
      ventChannel.trigger(Events.TOGGLE_HELP_SEARCH_RESULTS, isInField);
    };
  }

  className() {
    return 'result-help-search';
  }

  initialize() {
    this.listenTo(ventChannel, Events.TOGGLE_HELP_SEARCH_RESULTS, (isShown: boolean) => {
      if (this.options.query) this.el.hidden = !isShown;
    });
    // On the window, clicks beyond this view are noticed as well.
    window.addEventListener('click', this.followClicks);
  }

  onDestroy() {
    window.removeEventListener('click', this.followClicks);
  }
}

/**
 * Adds the event's payload to the shared types, so that senders and listeners agree on the
 * boolean.
 */
declare module '@/events' {
  interface EventPayloads {
    /** The user turned to the search field of the help, or away from it. */
    [Events.TOGGLE_HELP_SEARCH_RESULTS](isShown: boolean): void;
  }
}
