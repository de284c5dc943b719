/*
 * Builds the form for one rule and turns its values into the record that the server is sent.
 * Without a scenario it adds triggers, sections and an owner to the common fields; with one it
 * leaves them out and sends the scenario's id instead. The rule fills the fields at the start and
 * is not written to afterwards. Operator and sections are followed while the user edits, to show
 * or hide the conditions and a warning.
 */
import { RulesManagers } from '@/corvex/collections/managers.coll';
import '@/corvex/components/treeview/treeview-select.editor';
import type Rule from '@/corvex/models/rule.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import type { Chosen } from '@/ui/form/chosen-chips';
import { getFieldsFromContext } from '@/ui/form/context';
import '@/ui/form/editors/list.editor';
import Form, { type Schema, type Values } from '@/ui/form/form.view';
import '@/fenwold/korvane/components/rules/editors/rule-actions-select.editor';
import type { EditedAction } from '@/fenwold/korvane/components/rules/editors/rule-actions-select.editor';
import '@/fenwold/korvane/components/rules/editors/rule-conditions-select.editor';
import { sectionPicker } from '@/fenwold/korvane/components/rules/editors/section-picker';
import { TRIGGERS, type RulesSetting } from '@/fenwold/korvane/components/rules/rule-records';
import { ALWAYS } from '@/fenwold/korvane/components/rules/rule-texts';

interface RuleFormOptions extends Omit<RulesSetting, 'shadowCollection'> {
  /** The form only reads it: the list shows the same object, and the user may give up. */
  rule: Rule;
}

/** The fields of a rule. */
export default class FormView extends Form<RuleFormOptions> {
  initialize() {
    this.on('operator:change rubriques:change', () => this.followChoices());
  }

  /**
   * A `scenarioId` of 0 counts as none here, just like undefined.
   */
  get documentRuleMode(): boolean {
    return !this.options.scenarioId;
  }

  className() {
    return 'form--large rule-form';
  }

  schema(): Schema {
    const { rule, configActions, configConditions } = this.options;
    const forDocuments: Schema = {
      rubriques: { type: 'TreeviewSelect', title: 'korvane:rules.associated-rubrics', ...sectionPicker() },
      userId: {
        type: 'Select',
        title: 'korvane:rules.filter-owner',
        validators: ['required'],
        // The choices come later: the editor passes a callback, which is called once the owners
        // have loaded.
        options: (offer) => this.loadOwners(offer),
      },
    };
    return {
      ...this.described().schema,
      ...(this.documentRuleMode && forDocuments),
      conditions: {
        type: 'List',
        title: 'korvane:rules.label-conditions',
        itemType: 'RuleConditionsSelect',
        emptyAddLabel: true,
        configConditions,
      },
      actions: {
        type: 'List',
        title: 'korvane:rules.label-actions',
        itemType: 'RuleActionsSelect',
        emptyAddLabel: true,
        validators: ['required'],
        configActions,
        rule,
      },
      comment: { type: 'TextArea', title: 'korvane:rules.label-comment', editorAttrs: { rows: 2 } },
    };
  }

  data(): Values {
    const { rule } = this.options;
    // Later entries win: the rule's own attributes override the defaults of the fields, and the
    // last three lines override raw attributes. A rule without a name gets the default one, and
    // the collection of sections becomes plain pairs of id and name.
    return {
      ...this.described().data,
      ...rule.attributes,
      name: rule.get('name') || t('korvane:rules.nameDefaultValue'),
      comment: rule.get('comment'),
      rubriques: rule.get('rubriques').map((section) => ({ id: section.id, name: section.get('name') })),
    };
  }

  template() {
    // The `data-fields` places name the fields of the schema. Those for documents stand in a block
    // that is left out together with its fields for a scenario.
    return html`<p class="help-block" global-data-error role="alert"></p>
      <div class="rule-form__head" data-fields="name, enabled"></div>
      ${
        this.documentRuleMode &&
        html`<div class="rule-form__scope">
          <fieldset class="rule-form__triggers" data-fields="${TRIGGERS.join(', ')}">
            <legend>${t('korvane:rules.label-triggers')}</legend>
          </fieldset>
          <div class="rule-form__column">
            <div data-fields="rubriques"></div>
            <p class="rule-form__warning js-no-section" role="status"></p>
            <div data-fields="userId"></div>
            <p class="rule-form__warning js-no-owners" role="alert" hidden>
              ${t('korvane:rules.owners-failed')}
              <button type="button" class="btn btn-flat btn-primary js-retry">${t('main:tree.retry')}</button>
            </p>
          </div>
        </div>`
      }
      <div class="rule-form__column" data-fields="operator, conditions, actions, comment"></div>
      <!-- Lets Enter save: the buttons in sight stand outside the form. -->
      <button type="submit" hidden></button>`;
  }

  onRender() {
    this.followChoices();
  }

  /** What the server is sent. */
  getRecord(): Values {
    const { rule, scenarioId } = this.options;
    // These three are taken out because they are sent in another shape than the form holds them;
    // everything else passes unchanged.
    const { rubriques, actions, operator, ...values } = this.getValue();
    // The operator falls back to the rule's own when the form has none, and is sent as a number. A
    // parameter with several values becomes one string: ['/a', '/b'] turns into "/a,/b". Sections
    // shrink to their ids. The place is sent only for a new rule, so saving an existing one
    // doesn't move it.
    return {
      ...values,
      operator: Number(operator ?? rule.get('operator')),
      actions: (actions as EditedAction[]).map(({ action, parameter }) => ({
        action,
        parameter: Array.isArray(parameter) ? parameter.join(',') : parameter,
      })),
      ...(this.documentRuleMode
        ? { rubriques: (rubriques as Chosen[]).map(({ id }) => id) }
        : { scenario: scenarioId }),
      ...(rule.isNew() && { orderIndex: rule.get('orderIndex') }),
    };
  }

  private described() {
    // The triggers are asked for only in document mode, so `schema` and `data`, which both build
    // on this, agree on the fields.
    const names = ['name', 'enabled', 'operator', ...(this.documentRuleMode ? TRIGGERS : [])];
    return getFieldsFromContext(names, this.options.context);
  }

  private followChoices(): void {
    // The field is hidden, not emptied: its conditions stay in the value and come back when
    // another operator is chosen.
    this.toggleField('conditions', Number(this.getValue('operator')) !== ALWAYS);
    // A scenario's form has neither this field nor the warning's element, so the value is
    // undefined and the next line finds nothing to write to.
    const sections = this.getValue('rubriques') as Chosen[] | undefined;
    this.$('.js-no-section').text(sections?.length ? '' : t('korvane:rules.warning-no-section'));
  }

  private loadOwners(offer: (choices: { val: Id; label: string }[]) => void): void {
    const managers = new RulesManagers();
    // Hides the warning of an earlier attempt, since the retry button runs this method again.
    this.$('.js-no-owners').prop('hidden', true);
    this.own(managers.fetch(), 'owners')
      .done(() => offer(managers.map((user) => ({ val: user.id!, label: user.get('name') }))))
      .fail(() => {
        this.$('.js-no-owners').prop('hidden', false);
        // Bound for one click only. Each failure binds anew, so handlers don't pile up and one
        // click starts one load.
        this.$('.js-retry').one('click', () => this.loadOwners(offer));
      });
  }
}
