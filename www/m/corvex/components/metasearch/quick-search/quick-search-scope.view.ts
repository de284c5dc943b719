/*
 * Shows the name of the scope that the quick search covers, starting with the default scope, or
 * with the whole platform where the map has no label for it, and draws itself anew whenever the
 * vent channel announces another label.
 */
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { getDefaultScope } from './scopes';

/** Names the scope of the quick search. */
export default class QuickSearchScope extends View<{ searchType: Map<string, string> }> {
  declare private label: string;

  initialize() {
    const { searchType } = this.options;
    this.label = searchType.get(getDefaultScope()) ?? t('harrowby:meta-search.all-platform');
    this.listenTo(ventChannel, Events.SET_CURRENT_SCOPE, (label: string) => {
      this.label = label;
      this.render();
    });
  }

  tagName() {
    return 'span';
  }

  template() {
    return html`${this.label}`;
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The quick search has another scope, of this name. */
    [Events.SET_CURRENT_SCOPE](label: string): void;
  }
}
