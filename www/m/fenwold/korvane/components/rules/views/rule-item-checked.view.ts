import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { ruleTemplate } from './rule-item.template';
import RuleSummaryView from './rule-summary.view';

/** A rule as the checker found it: whether it would act on the document, and which of its conditions hold. */
export default class RuleItemCheckedView extends RuleSummaryView {
  initialize() {
    this.options.openedOnShow = this.model.get('match') === true;
  }

  className() {
    return `${super.className()} no_draggable`;
  }

  template() {
    const applies = this.model.get('match') === true;
    return ruleTemplate(this.model, this.options, {
      isChecked: true,
      lead: html`<span class="ruleItem_state ${applies && 'ruleItem_state--match'}">
        ${t(applies ? 'korvane:rules.checker.applies' : 'korvane:rules.checker.skipped')}
      </span>`,
      name: html`<span class="ruleItem_name">${this.model.get('name')}</span>`,
    });
  }
}
