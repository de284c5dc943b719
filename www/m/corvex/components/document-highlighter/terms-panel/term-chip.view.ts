import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import MDCChip from '@/ui/mdc-chips/mdc-chip.view';
import { HIGHLIGHTED, type Term } from '../terms';

/** A term that can be marked; once it is, its arrow leads to the first place where it stands. */
export default class TermChip extends MDCChip<object, Term> {
  className() {
    return 'term-chip';
  }

  modelEvents() {
    return { [`selected:${HIGHLIGHTED} deselected:${HIGHLIGHTED}`]: 'showSelected' };
  }

  template() {
    const name = this.model.get('name');
    const label = t('main:document-highlighter.go-to-term', { name });
    return html`<div zelk-chip-text>${name}</div>
      <button type="button" class="term-chip__go" title="${label}" aria-label="${label}">
        <i class="icon-arrow-curved"></i>
      </button>`;
  }

  onRender() {
    this.goButton().addEventListener('click', (event) => {
      // The chip around it would let the term go.
      event.stopPropagation();
      this.model.trigger('go:to:term', this.model);
    });
    this.showSelected();
    this.on(this.strings.SELECTION_EVENT, this.selectTerm);
  }

  showSelected(): void {
    const isSelected = this.model.isSelected(HIGHLIGHTED);
    this.setSelected(isSelected);
    this.goButton().hidden = !isSelected;
  }

  private selectTerm(): void {
    if (this.isSelected()) this.model.select(HIGHLIGHTED);
    else this.model.deselect(HIGHLIGHTED);
  }

  private goButton(): HTMLButtonElement {
    return this.el.querySelector('.term-chip__go')!;
  }
}
