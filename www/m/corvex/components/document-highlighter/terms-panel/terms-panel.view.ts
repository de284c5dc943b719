/*
 * Lists the kinds of terms with a text field above them. The kinds come from the controller's
 * collection, and each one that passes the filter gets its own view. A typed word takes one path,
 * whether by Enter or by the button: `addTerm` trims it and hands it to the controller. The panel
 * keeps no terms itself.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { iconButton } from '@/ui/core/icon-button';
import type DocumentHighlighterController from '@/corvex/components/document-highlighter/document-highlighter.controller';
import { ENTITIES, type TermsTypes } from '@/corvex/components/document-highlighter/terms';
import TermTypeView from './term-type.view';

class TermsTypesView extends CollectionView<object, never, TermsTypes, TermTypeView> {
  static childView = TermTypeView;

  className() {
    return 'document-highlighter-panel__types';
  }

  /** Entities are marked from the beginning. */
  viewFilter({ model }: TermTypeView) {
    // This hides only the view: the entities stay in the collection, where the highlighter looks
    // them up.
    return model.id !== ENTITIES;
  }
}

interface TermsPanelOptions {
  documentHighlighterController: DocumentHighlighterController;
}

/** The words that can be marked in a document, and a box for others. */
export default class DocumentTermsPanel extends View<TermsPanelOptions> {
  className() {
    return 'document-highlighter-panel';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { types: '.js-types' };
  }

  events() {
    return { 'keydown .document-highlighter-panel__search-input': 'pressKey' };
  }

  template() {
    const label = t('main:document-highlighter.add-term');
    return html`<div class="document-highlighter-panel__search">
        <input
          class="document-highlighter-panel__search-input"
          type="text"
          placeholder="${label}"
          aria-label="${label}"
          data-autofocus
        />
        ${iconButton('icon-search', t('main:document-highlighter.mark'), { 'mdc-icon-button': true, 'on-click': 'addTerm' })}
      </div>
      <div class="js-types"></div>`;
  }

  onRender() {
    const collection = this.options.documentHighlighterController.getTermsTypesCollection();
    this.showChildView('types', new TermsTypesView({ collection }));
  }

  pressKey(event: JQuery.KeyDownEvent): void {
    // Other keys go through untouched, so typing works as usual.
    if (event.key !== 'Enter') return;
    event.preventDefault();
    this.addTerm();
  }

  addTerm(): void {
    const input = this.el.querySelector<HTMLInputElement>('.document-highlighter-panel__search-input')!;
    const value = input.value.trim();
    // Emptied before the check, so that a field with nothing but blanks is cleared too. In that
    // case the focus returns to the field and the controller isn't called; " tax " reaches it as
    // "tax".
    input.value = '';
    if (!value) return input.focus();
    this.options.documentHighlighterController.addCustomSearchTerm(value);
  }
}
