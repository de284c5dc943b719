/*
 * Turns the section names of a rule into chips on each render and lets a toggle swap the rule's
 * sentence for its details. Whether the details are open is kept in the DOM alone, so a new render
 * goes back to openedOnShow. A subclass's template has to supply the elements looked up here, and
 * its own events and onRender have to call super.
 */
import type Rules from '@/corvex/collections/rules.coll';
import SortableItemView from '@/corvex/components/sortable/sortable-item.view';
import type Rule from '@/corvex/models/rule.model';
import type { Bindings } from '@/lib/mvc';
import Chip from '@/ui/Chip/Chip.view';
import type { RulesSetting } from '@/fenwold/korvane/components/rules/rule-records';

export interface RuleSummaryOptions extends RulesSetting {
  openedOnShow?: boolean;
}

/** What the items of the list and of the checker share: the chips of a rule's sections, and details that open. */
export default abstract class RuleSummaryView<O extends object = object> extends SortableItemView<
  RuleSummaryOptions & O,
  Rule,
  Rules
> {
  className() {
    return 'ruleItemSortable';
  }

  events(): Bindings {
    return { 'click .ruleItem_toggle': 'onToggleDetails' };
  }

  onRender() {
    const chips = this.sectionNames().map((label) => new Chip({ label, dense: true }).render());
    this.part('.ruleItem_rubriques__chips').append(...chips.map(({ el }) => el));
    // The chips are appended by hand, not through a region, so their destruction has to be
    // arranged here.
    this.own(() => chips.forEach((chip) => chip.destroy()), 'chips');
    this.showDetails(this.options.openedOnShow ?? false);
  }

  onToggleDetails(event: JQuery.ClickEvent): void {
    // A selected rule stays so.
    if (this.model.get('isSelected')) event.stopPropagation();
    // The details' hidden state before the click is the state to go to: hidden means open them
    // now.
    this.showDetails(Boolean(this.part('.ruleItem_detail').hidden));
  }

  protected sectionNames(): string[] {
    return this.model.get('rubriques').pluck('name') as string[];
  }

  /**
   * The element has to exist in the rendered template; a selector without a match gives null, and
   * the caller fails on it.
   */
  protected part(selector: string): HTMLElement {
    return this.el.querySelector(selector)!;
  }

  private showDetails(isOpen: boolean): void {
    this.part('.ruleItem_detail').hidden = !isOpen;
    this.part('.ruleItem_sentence').hidden = isOpen;
    this.part('.ruleItem_toggle').ariaExpanded = String(isOpen);
    this.part('.icon-angle-down').classList.toggle('icon-rotate-180-counterclock', isOpen);
  }
}
