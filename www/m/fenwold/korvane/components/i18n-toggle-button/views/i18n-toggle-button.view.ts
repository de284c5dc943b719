/*
 * Offers the languages of a document as buttons and passes the chosen one on as an event, without
 * changing the document itself. On render the buttons come from a model given in the options or,
 * failing that, from the document requested from the store by `docId`. Apart from this, the vent
 * channel can disable and enable the buttons at any time.
 */
import I18nToggleButtonView, {
  type LanguageToggleOptions,
} from '@/corvex/components/i18n-toggle-button/views/i18n-toggle-button.view';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';

interface ButtonsState {
  id: Id;
  state: boolean;
}

/** The languages of a document in a classic page. Triggers `DOCUMENT_VIEWER_TOGGLE_I18N` with the chosen one. */
export default class ClassicLanguageToggle extends I18nToggleButtonView<
  LanguageToggleOptions & { docId?: Id }
> {
  initialize({ docId }: { docId?: Id }) {
    this.listenTo(ventChannel, Events.DOCUMENT_VIEWER_TOGGLE_ACTIVE_I18N, ({ id, state }: ButtonsState) => {
      // Compared as numbers, so that "12" and 12 are the same document. Without a `docId` this is
      // NaN, which equals nothing, and the event is ignored.
      if (Number(id) === Number(docId)) this.enableButtons(state);
    });
  }

  onRender() {
    const { docId: id, model } = this.options;
    if (!id) return;
    if (model) return this.displayButtons();
    void mainChannel.request('store:capitalized-document:getItem', {
      id,
      useCache: false,
      context: this,
      success: (document) => {
        this.model = document;
        this.displayButtons();
      },
    });
  }

  switchLanguage(lang: string): void {
    // The document's own language goes out as 'default', whatever its case: for a document in
    // "EN", "en" becomes 'default' while "fr" stays "fr".
    const selected = lang.toLowerCase() === this.model.get('lang').toLowerCase() ? 'default' : lang;
    this.trigger(Events.DOCUMENT_VIEWER_TOGGLE_I18N, { id: this.options.docId, selected });
  }

  private enableButtons(state: boolean): void {
    for (const button of this.el.querySelectorAll('button'))
      Object.assign(button, { disabled: !state, title: state ? '' : t('korvane:i18n.disabled') });
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** No other language can be chosen while a document is edited. */
    [Events.DOCUMENT_VIEWER_TOGGLE_ACTIVE_I18N](buttons: ButtonsState): void;
  }
}
