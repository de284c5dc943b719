import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import MDCChip from '@/ui/mdc-chips/mdc-chip.view';
import { HIGHLIGHTED, type Term } from '@/corvex/components/document-highlighter/terms';

/** A term that can be marked; once it is, its arrow leads to the first place where it stands. */
export default class TermChip extends MDCChip<object, Term> {
  className() {
    return 'term-chip';
  }

  modelEvents() {
    return { [`selected:${HIGHLIGHTED} deselected:${HIGHLIGHTED} change:isMissing`]: 'showSelected' };
  }

  template() {
    const name = this.model.get('name');
    const label = this.goLabel();
    return html`<div zelk-chip-text>${name}</div>
      <span class="term-chip__go" title="${label}" aria-hidden="true"><i class="icon-arrow-curved"></i></span>
      <span class="term-chip__missing" aria-hidden="true">0</span>`;
  }

  onRender() {
    this.goButton().addEventListener('click', (event) => {
      // The chip around it would let the term go.
      event.stopPropagation();
      this.model.trigger('go:to:term', this.model);
    });
    // A button can't hold another one: the keyboard has a key for it.
    this.el.addEventListener('keydown', (event) => {
      if (event.key !== 'ArrowDown' || !this.isSelected()) return;
      event.preventDefault();
      this.goButton().click();
    });
    this.showSelected();
    this.on(this.strings.SELECTION_EVENT, this.selectTerm);
  }

  showSelected(): void {
    const isSelected = this.model.isSelected(HIGHLIGHTED);
    const isMissing = isSelected && Boolean(this.model.get('isMissing'));
    this.setSelected(isSelected);
    this.goButton().hidden = !isSelected || isMissing;
    this.el.classList.toggle('term-chip--missing', isMissing);
    this.el.title = isMissing ? t('main:document-highlighter.missing') : '';
    this.el.ariaDescription = isSelected && !isMissing ? `↓ ${this.goLabel()}` : null;
  }

  private selectTerm(): void {
    if (this.isSelected()) this.model.select(HIGHLIGHTED);
    else this.model.deselect(HIGHLIGHTED);
  }

  private goLabel(): string {
    return t('main:document-highlighter.go-to-term', { name: this.model.get('name') });
  }

  private goButton(): HTMLElement {
    return this.el.querySelector('.term-chip__go')!;
  }
}
