/*
 * Puts a rule's form into the list and sees it through to a save or a cancel. Both the accept
 * button and the form's own submit lead to `onSubmit`, which validates, sends the changes to the
 * store and locks the form until the answer is there. A refusal with violations goes back to the
 * fields; a success is kept in `savedRule` before the closing event, so that listeners can tell a
 * save from a cancel by `wasUpdated`.
 */
import type Rules from '@/corvex/collections/rules.coll';
import SortableItemView from '@/corvex/components/sortable/sortable-item.view';
import type Rule from '@/corvex/models/rule.model';
import { holdFor } from '@/ui/core/hold';
import InputGuard from '@/ui/core/input-guard';
import type { ItemRequest } from '@/corvex/stores/store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Opening } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import FlatButton from '@/ui/Button/FlatButton.view';
import RaisedButton from '@/ui/Button/RaisedButton.view';
import { renumber, type RulesSetting } from '@/fenwold/korvane/components/rules/rule-records';
import { reloadSectionTree } from '@/fenwold/korvane/components/rules/section-tree';
import FormView from './rule-form.view';

/** A rule's form, at the rule's place in the list. It announces "rule:close:edit:mode" when it is done. */
export default class RuleItemEditView extends SortableItemView<RulesSetting, Rule, Rules> {
  /** What the server has answered, when the editor ends with a save. A new rule comes as another object. */
  declare savedRule?: Rule;
  declare guard: InputGuard;
  declare private form: FormView;
  declare private opening: Opening;
  declare private accept: RaisedButton;

  get wasUpdated(): boolean {
    return this.savedRule !== undefined;
  }

  className() {
    return 'ruleItemSortable ruleItemSortable--editing no_draggable';
  }

  regions() {
    return {
      'form-wrapper': '.form-wrapper',
      'rule-edit-accept': '.rule-edit-accept',
      'rule-edit-cancel': '.rule-edit-cancel',
    };
  }

  template() {
    return html`<div class="ruleItem ruleItem--editing">
      <div class="form-wrapper"></div>
      <div class="ruleItem_buttons">
        <span class="rule-edit-cancel"></span>
        <span class="rule-edit-accept"></span>
      </div>
    </div>`;
  }

  onRender() {
    const { configActions, configConditions, context, scenarioId } = this.options;
    this.form = new FormView({ rule: this.model, configActions, configConditions, context, scenarioId });
    this.listenTo(this.form, 'submit', this.onSubmit);
    this.showChildView('form-wrapper', this.form);
    // Taken from the form, not from the model, so that defaults filled in by the form don't count
    // as changes. The form must be shown before this.
    this.opening = new Opening(this.form.getRecord());
    this.guard = this.own(new InputGuard(this.el));
    const cancel = new FlatButton({
      label: t('korvane:addressBook.btn-modal-cancel'),
      styleType: 'primary',
      type: 'reset',
      // The guard stands between the button and the closing event, so entries aren't dropped
      // without its say.
      onClick: () => this.guard.leave(() => this.trigger('rule:close:edit:mode', this)),
    });
    this.showChildView('rule-edit-cancel', cancel);
    this.accept = new RaisedButton({
      label: t('main:common.validate'),
      styleType: 'primary',
      type: 'submit',
      onClick: () => this.onSubmit(),
    });
    this.showChildView('rule-edit-accept', this.accept);
  }

  focus(): void {
    const name = this.el.querySelector('input');
    name?.focus({ preventScroll: true });
    // The name of a new rule is only a suggestion; selected, it is replaced by the first key
    // typed.
    if (this.model.isNew()) name?.select();
  }

  onSubmit(): void {
    // A disabled button means that a save is under way. The check is needed here because Enter in
    // the form gets to this method without the button.
    if (this.accept.options.disabled || this.form.validate()) return;
    const { model } = this;
    const record = this.form.getRecord();
    // A new rule is sent whole, an existing one only with the fields that differ from the opening
    // record.
    const data = model.isNew() ? record : this.opening.changesIn(record);
    const request: ItemRequest<Rule> = {
      collection: this.options.shadowCollection,
      model,
      data,
      opening: this.opening,
      // A new rule has defaults that those of scenarios don't know.
      properties: Object.fromEntries(Object.keys(data).map((name) => [name, true] as const)),
      success: (saved) => this.onSaved(saved),
      error: (_rule, { responseJSON }, event) => {
        // The user may have left the editor meanwhile; its button and form can't be used any more.
        if (this.isDestroyed()) return;
        this.accept.setDisabled(false);
        // Only violations belong to the fields. Any other error returns before `preventDefault`
        // and so keeps its usual handling.
        if (!responseJSON?.violations?.length) return;
        event.preventDefault();
        this.form.setApiErrors(responseJSON.violations);
      },
    };
    const saving = model.isNew()
      ? mainChannel.request('store:rule:create', { ...request, index: model.get('orderIndex') })
      : mainChannel.request('store:rule:update', request);
    // Failures are dealt with in `error` above; the empty catch only keeps the same failure from
    // surfacing as an unhandled rejection.
    void holdFor(saving, this.el.querySelectorAll<HTMLElement>('.form-wrapper, .rule-edit-accept')).catch(
      () => {},
    );
    this.accept.setDisabled(true);
  }

  private onSaved(saved: Rule): void {
    const { shadowCollection, scenarioId, parentView } = this.options;
    // The section tree counts the rules of documents, so a scenario's rule changes nothing in it.
    if (!scenarioId) reloadSectionTree();
    // The user has turned to something else while the server was at work.
    if (this.isDestroyed()) return void parentView?.triggerMethod('late:save');
    // A new rule comes back as another object, so the draft has to go or the rule would stand
    // there twice. Renumbering comes after the removal, to close the gap that the draft leaves.
    if (saved !== this.model) {
      shadowCollection.remove(this.model);
      renumber(shadowCollection);
    }
    this.savedRule = saved;
    this.trigger('rule:close:edit:mode', this);
  }
}
