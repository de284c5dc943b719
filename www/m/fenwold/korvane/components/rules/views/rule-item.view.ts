import { html } from '@/lib/html';
import { ruleTemplate } from './rule-item.template';
import RuleSummaryView from './rule-summary.view';

/**
 * A rule in the list. It announces "rule:select", "rule:unselect", "rule:open:edit:mode" and "rule:render", each with
 * itself.
 */
export default class RuleItemView extends RuleSummaryView<{ draggable?: boolean }> {
  /** What it was drawn from. */
  declare private drawn: string;

  events() {
    return { ...super.events(), 'click .ruleItem': 'onClick', 'dblclick .ruleItem': 'onDoubleClick' };
  }

  modelEvents() {
    return { 'change:isSelected': 'showSelection', 'change:orderIndex': 'showNumber', sync: 'refresh' };
  }

  template() {
    return ruleTemplate(this.model, this.options, {
      lead: html`<i class="icon-drag-handle ruleItem_grip" aria-hidden="true"></i
        ><span class="ruleItem_index"></span>`,
      name: html`<button type="button" class="ruleItem_name">${this.model.get('name')}</button>`,
    });
  }

  onRender() {
    super.onRender();
    this.drawn = this.content();
    this.setDraggable(this.options.draggable ?? false);
    this.showNumber();
    this.showSelection();
    this.trigger('rule:render', this);
  }

  onClick(): void {
    const isSelected = !this.model.get('isSelected');
    this.model.set({ isSelected });
    // The keys that move a rule are heard where the focus is. A press beside its name leaves that on the page.
    if (isSelected && !this.el.contains(document.activeElement))
      this.part('.ruleItem_name').focus({ preventScroll: true });
    this.trigger(isSelected ? 'rule:select' : 'rule:unselect', this);
  }

  onDoubleClick({ target }: JQuery.DoubleClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>): void {
    if (!target.closest('.ruleItem_toggle')) this.trigger('rule:open:edit:mode', this);
  }

  /** Draws only what has changed: after one move, hundreds of rules have another number and nothing else. */
  refresh(): void {
    if (this.content() === this.drawn) this.showNumber();
    else this.render();
  }

  focus(): void {
    this.part('.ruleItem_name').focus();
  }

  setDraggable(draggable: boolean): void {
    this.options.draggable = draggable;
    this.el.classList.toggle('no_draggable', !draggable);
  }

  showNumber(): void {
    const { shadowCollection } = this.options;
    const index = shadowCollection.indexOf(this.model) + 1;
    if (index === 0) console.error('Model not found', this.model, shadowCollection);
    this.part('.ruleItem_index').textContent = String(index);
  }

  showSelection(): void {
    const isSelected = Boolean(this.model.get('isSelected'));
    this.part('.ruleItem').classList.toggle('selected', isSelected);
    this.part('.ruleItem_name').ariaPressed = String(isSelected);
  }

  private content(): string {
    return [this.template().text, ...this.sectionNames()].join('\n');
  }
}
