/*
 * Shows a group of buttons, one for each language in which a document can be read, and reports a
 * change of language to the `callBack` option. Rendering builds the buttons at once from the
 * model's translations. A change in the group runs through `switchLanguage`, which subclasses can
 * override.
 */
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { html } from '@/lib/html';
import { languageName } from '@/lib/language-name';
import { View } from '@/lib/mvc';
import ToggleButtonGroup from '@/ui/ToggleButton/ToggleButtonGroup.view';

export interface LanguageToggleOptions {
  defaultLang?: string;
  callBack?(lang: string): void;
}

/** Changes between a document's own language and its translations. */
export default class I18nToggleButtonView<
  O extends LanguageToggleOptions = LanguageToggleOptions,
> extends View<O, Document> {
  className() {
    return 'document-viewer-i18n-toggle-btn';
  }

  regions() {
    return { buttons: '.js-languages' };
  }

  template() {
    return html`<div class="js-languages"></div>`;
  }

  onRender() {
    this.displayButtons();
  }

  displayButtons(): void {
    const { model } = this;
    const { defaultLang = '' } = this.options;
    const translations =
      model instanceof CapitalizedDocument ? Object.keys(model.get('translations') ?? {}) : [];
    // Other kinds of document count as having no translations, and then the region stays empty.
    if (translations.length === 0) return;
    const own = model.get('lang');
    // The set keeps the document's own language first and drops it from the translations: own "de"
    // with "en" and "de" gives "de", "en".
    const languages = [...new Set([own, ...translations])];
    const buttons = new ToggleButtonGroup({
      items: Object.fromEntries(languages.map((code) => [code, { label: languageName(code) }])),
      selectedItems: [translations.includes(defaultLang) ? defaultLang : own],
      size: 'xsmall',
      onStateChange: ({ oldState, newState }) => {
        const [language] = Object.keys(newState);
        // Only a language that was not selected before counts, so a state that is empty or keeps
        // the old language neither stops the videos nor calls back.
        if (!language || language in oldState) return;
        window.stopVideos?.();
        this.switchLanguage(language);
      },
    });
    this.showChildView('buttons', buttons);
  }

  switchLanguage(lang: string): void {
    this.options.callBack?.(lang);
  }
}

declare global {
  interface Window {
    /** Classic pages stop the videos that are played on them. */
    stopVideos?(): void;
  }
}
