/*
 * Attaches the inherited recommend action to a button outside this view, whose own markup is just
 * a place for the menu. Without a matching button, nothing is bound.
 */
import RecommendButtonView from '@/corvex/components/document-viewer-generic/views/recommend-button.view';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';

/** Gives the recommend icon that the server drew its effect. */
export default class ClassicRecommendButtonView extends RecommendButtonView<{ selector: string }> {
  regions() {
    return { menu: '.js-menu' };
  }

  events() {
    return {};
  }

  template() {
    return html`<span class="js-menu"></span>`;
  }

  onRender() {
    const button = document.querySelector(this.options.selector)?.closest<HTMLElement>('.mat-icon-button');
    if (!button) return;
    button.title = t('diff:diff_mail_document');
    this.listenToDom(button, 'click', () => {
      const shown = window.documentViewer?.getCurrentDisplayedLang() ?? 'default';
      // The language is set before the action runs. "default" stands for the document's own
      // language, so a document in "fr" yields "fr".
      this.model.set({ lastDisplayedLanguage: shown === 'default' ? this.model.get('lang') : shown });
      this.onClick();
    });
  }
}
