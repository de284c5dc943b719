/*
 * Shows one kind of terms as a head with a checkbox, a count and an expander, above the chips of
 * its terms. What is selected lives in the terms collection under `HIGHLIGHTED`, not in this view.
 * The checkbox writes to that selection, and the selection's events come back to redraw the
 * checkbox. The highlighter listens to the same events, so the view never touches the marks in the
 * text itself.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import type MDCCheckbox from '@/ui/mdc-checkbox/mdc-checkbox.view';
import MDCChipSet from '@/ui/mdc-chips/mdc-chip-set.view';
import { HIGHLIGHTED, type Terms, type TermsType } from '@/corvex/components/document-highlighter/terms';
import TermChip from './term-chip.view';

class TermsSetView extends MDCChipSet<{ type: TermsType }, never, Terms> {
  static childView = TermChip;

  className() {
    return `term-chip-set term-chip-set--${this.options.type.getColor()} mdc-chip-set--filter`;
  }
}

/** More terms than these are only shown on request. */
const FEW = 15;

/** One kind of terms with all its terms, which can be marked together. */
export default class TermTypeView extends View<object, TermsType> {
  declare uiComponents?: { checkbox: MDCCheckbox };

  className() {
    return 'term-type';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { terms: '.term-type__terms' };
  }

  events() {
    return { 'click .term-type__expander': 'toggleTerms' };
  }

  uiEvents() {
    return { 'change checkbox': 'selectTerms' };
  }

  initialize() {
    const terms = this.model.getTermsCollection();
    this.listenTo(terms, 'add remove reset', this.showCount);
    this.listenTo(terms, `select:all:${HIGHLIGHTED} select:some:${HIGHLIGHTED}`, this.showState);
    this.listenTo(terms, `select:none:${HIGHLIGHTED}`, this.showState);
  }

  template() {
    const id = `terms-${this.cid}`;
    const title = this.model.getTitle();
    // Decided once per rendering: 15 terms start open, 16 start folded. Terms added later change
    // the count, but don't fold or unfold the list.
    const isOpen = this.model.getTermsCollection().length <= FEW;
    return html`<div class="term-type__head">
        <label mdc-checkbox data-ui-name="checkbox">${title}</label>
        <span class="term-type__count js-term-type-count"></span>
        <button
          type="button"
          class="term-type__expander icon-angle-down"
          aria-label="${t('main:document-highlighter.terms-of', { title })}"
          aria-expanded="${String(isOpen)}"
          aria-controls="${id}"
        ></button>
      </div>
      <div class="term-type__terms ${!isOpen && 'hidden'}" id="${id}"></div>`;
  }

  onRender() {
    const type = this.model;
    this.showChildView('terms', new TermsSetView({ collection: type.getTermsCollection(), type }));
    this.showCount();
  }

  /**
   * The first state is drawn here and not in `onRender`, because `showState` reaches into
   * `uiComponents`.
   */
  onUiReady() {
    this.showState();
  }

  toggleTerms(): void {
    // `toggle` returns true when it has just added the class, so `aria-expanded` is its opposite.
    const isHidden = this.getRegion('terms').el.classList.toggle('hidden');
    this.el.querySelector('.term-type__expander')!.ariaExpanded = String(!isHidden);
  }

  selectTerms(_checkbox: unknown, isChecked: boolean): void {
    const selection = this.model.getTermsCollection().selection(HIGHLIGHTED);
    if (isChecked) selection.selectAll();
    else selection.deselectAll();
  }

  private showCount(): void {
    this.el.querySelector('.js-term-type-count')!.textContent = `(${this.model.getTermsCollection().length})`;
  }

  /** Ticked when all terms are selected, with a line when only some are. */
  private showState(): void {
    const terms = this.model.getTermsCollection();
    // With 3 of 8 terms selected the box is unticked with a line, with 8 of 8 it is ticked without
    // one. The test for more than zero keeps an empty kind, 0 of 0, from being ticked.
    const { length } = terms.selection(HIGHLIGHTED);
    const { matCheckbox, el } = this.uiComponents!.checkbox;
    // Silently: nobody has pressed it.
    matCheckbox.mdModel.set({ state: length > 0 && length === terms.length }, { silent: true });
    // The silent change announces nothing, so the checkbox has to be redrawn by hand.
    matCheckbox.updateViewFromModel();
    el.querySelector('input')!.indeterminate = length > 0 && length < terms.length;
  }
}
