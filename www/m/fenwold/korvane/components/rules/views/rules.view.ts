/*
 * Carries out what a user can do to the rules of a list. barActions offers the actions that fit
 * the rights, the mode and the selection, and those for one existing rule ask selectedRule for it.
 * Creating, duplicating, editing and reordering go through leaveEditor, so that an editor already
 * open is dealt with first. After that, _insertRuleInList and _toggleEditView swap items and
 * editors in the list, whose own editor events arrive through followList. Logs and the checker are
 * panels that cover the list until uncoverList brings it back.
 */
import { Consts } from '@/consts';
import Rubrique from '@/corvex/models/rubrique.model';
import Rule from '@/corvex/models/rule.model';
import Scenario from '@/corvex/models/scenario.model';
import { downloadFileBasic } from '@/lib/helpers/helpers-files';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { AnyView, Id } from '@/lib/mvc';
import { coverPage } from '@/lib/navigation/steps';
import { mainChannel } from '@/message-channels';
import confirmed from '@/ui/Dialog/confirmed';
import { holdFor } from '@/ui/core/hold';
import DialogManager from '@/ui/mdc-dialog/mdc-dialog.manager';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { beginsAtRoot } from '@/fenwold/korvane/components/rules/rule-filters';
import { copyOf, renumber, type RulesSetting } from '@/fenwold/korvane/components/rules/rule-records';
import { reloadSectionTree, sectionNameInTree } from '@/fenwold/korvane/components/rules/section-tree';
import type { BarAction } from './action-bar.view';
import ReorderDialog from './reorder-dialog.view';
import type RuleItemEditView from './rule-item-edit.view';
import type RuleItemView from './rule-item.view';
import RulesFrameView from './rules-frame.view';
import type RulesListView from './rules-list.view';

/**
 * Each of these modules is imported when its action needs it, so showing the rules doesn't wait
 * for them.
 */
const loadLogs = lazy(() => import('./rule-logs.view'));
const loadChecker = lazy(() => import('./rules-checker.view'));
const loadExecution = lazy(() => import('@/fenwold/korvane/components/rules/rule-execution'));

/**
 * 'top' makes the rule the first one, 'next' puts it after the selected rule. Without a selection
 * 'next' ends up at the top too.
 */
type Position = 'top' | 'next';

/** The rules of documents, or those of a scenario, with all that can be done to them. */
export default class RulesView extends RulesFrameView {
  /**
   * The filters are read after the user has arrived, so they are those of that moment. Only the
   * first section of the filter goes into the new rule, and none does when the filter begins at
   * the root or the tree has no name for it.
   */
  async onCreateRule(position: Position): Promise<void> {
    const user = await this.whileAlive(mainChannel.request('store:user:getCurrent'));
    const { scenarioId } = this;
    const { rubIds } = this.list.filters;
    const [id] = rubIds;
    const name = id !== undefined && !beginsAtRoot(rubIds) && sectionNameInTree(id);
    const rule = new Rule({
      enabled: true,
      userId: user.id,
      scenario: scenarioId && Scenario.findOrCreate({ id: scenarioId }),
      rubriques: name ? [Rubrique.findOrCreate({ id, name })] : [],
    });
    this.leaveEditor(() => this._insertRuleInList(rule, position));
  }

  onDuplicateRule(): void {
    const rule = this.selectedRule();
    // The copy is made when the callback runs, and 'next' looks up the selected item at that
    // moment too.
    if (rule) this.leaveEditor(() => this._insertRuleInList(copyOf(rule), 'next'));
  }

  onEditRule(): void {
    if (this.selectedRule()) this.onOpenEditRule(this.list.selectedView!);
  }

  /**
   * The action bar and the list's own event both end here, so the right to edit is checked for
   * either way in. A rule with a scenario needs it for another module than a rule of documents.
   */
  onOpenEditRule(item: RuleItemView): void {
    const module = item.model.get('scenario') ? Consts.MODULE_COLL : Consts.MODULE_DIFF;
    if (checkUserRight(module, Consts.RIGHT_EDIT)) this.leaveEditor(() => this._toggleEditView(true, item));
  }

  onClearRules(): void {
    this.list.clearRules();
  }

  /** Puts a rule's editor in the place of its item, or the other way round. */
  _toggleEditView(
    ...[open, view]: [open: true, item: RuleItemView] | [open: false, editor: RuleItemEditView]
  ): void {
    const { list } = this;
    if (open) {
      // Clearing comes before opening: it closes any other editor and sets editMode to false on
      // the rules that have it, which would undo what openEditor sets.
      this.onClearRules();
      list.openEditor(view);
      this.revealEditor();
      return;
    }
    // Whoever has turned to something else while the rule was being saved goes on there.
    const { activeElement } = document;
    // This has to be asked before closeEditor takes the editor out of the page, because the focus
    // inside it is lost with it. An editor closed without saving counts as having the focus.
    const hasFocus = !view.wasUpdated || activeElement === document.body || view.el.contains(activeElement);
    list.selectedView?.model.set('isSelected', false);
    // The item is undefined when a new rule was given up without saving; then nothing stays
    // selected.
    const item = (list.selectedView = list.closeEditor(view));
    if (view.wasUpdated) {
      // The saved values may no longer fit the filters, so they are applied again. That can
      // destroy the item just put back, hence the check before it gets the focus.
      this.onFilterRulesListByName(list.filters.name, true);
      this.tellIfHidden(view.savedRule!);
    }
    if (hasFocus) {
      if (item && !item.isDestroyed()) item.focus();
      else this.focusBar();
    }
  }

  async executeRuleDialog(): Promise<void> {
    const rule = this.selectedRule();
    if (rule) (await this.whileAlive(loadExecution()))(rule);
  }

  onReorderRule(): void {
    const model = this.selectedRule();
    if (!model) return;
    // A rule that was never saved has no position to move to or from: with 12 rules, one of them
    // new, the dialog gets 11.
    const totalNumbers = this.list.shadowCollection.reject((rule) => rule.isNew()).length;
    const move = (position: number) => this.moveRule(model, position);
    // The list is drawn anew once the rule has moved.
    this.leaveEditor(() => {
      const dialog = this.own(new ReorderDialog({ model, totalNumbers, move }), 'dialog');
      DialogManager().addDialog(dialog);
      dialog.open();
    });
  }

  async onDeleteRule(): Promise<void> {
    const rule = this.selectedRule();
    // The question is put together even when nothing is selected, hence the optional name; it is
    // asked only if there is a rule.
    const question = {
      title: t('korvane:rules.deleteTitle'),
      message: t('korvane:rules.deleteMessage', { name: rule?.get('name') }),
      confirmLabel: t('korvane:rules.delete'),
    };
    if (rule && (await confirmed(question))) this.deleteRule(rule);
  }

  /**
   * A blank rule serves to build the address. No filter is passed along, so the list's filters
   * don't narrow the file.
   */
  exportRules(): Promise<void> {
    return downloadFileBasic('rules.csv', new Rule().url({ export: true }));
  }

  async showRulesLogs(): Promise<void> {
    // A new view is made each time, with the ids that the list holds once the module is there.
    const Logs = await this.whileAlive(loadLogs());
    this.showPanel('logsList', new Logs(this._getSubViewOptions('log')));
  }

  /** It keeps its document while the user mends a rule, and tries that one again. */
  async showRulesChecker(): Promise<void> {
    const Checker = await this.whileAlive(loadChecker());
    const checker = this.getAndToggleRegion('checkerList');
    // A checker that is already there has its 'back' listener from showPanel, so it only needs the
    // cover again and a new run.
    if (checker instanceof Checker) {
      this.coverList('checkerList');
      checker.check();
    } else this.showPanel('checkerList', new Checker(this._getSubViewOptions()));
  }

  onFilterRulesListByRubriqueId(ids: readonly Id[]): void {
    // The base class goes first, as the logs take their ids from the list after it has been
    // filtered.
    super.onFilterRulesListByRubriqueId(ids);
    // Logs that are in sight are those of the rules that the list shows.
    if (!this.$('.js-logs').prop('hidden')) this.showRulesLogs().catch(console.error);
  }

  _insertRuleInList(rule: Rule, where: Position): void {
    const { list } = this;
    // The selected rule must be read before onClearRules, which empties selectedView.
    const after = where === 'next' ? list.selectedView?.model : undefined;
    this.getAndToggleRegion('rulesList');
    this.onClearRules();
    // Positions count from 1 and indexes from 0. After the rule at index 3, which has position 4,
    // the new one gets 3 + 2 = 5. The editMode is set after clearing and before insertRule, which
    // builds the item from it.
    rule.set({ orderIndex: after ? list.shadowCollection.indexOf(after) + 2 : 1, editMode: true });
    list.insertRule(rule, after);
    this.revealEditor();
  }

  /**
   * Only the logs get a filter by ids; for the checker it stays undefined.
   */
  _getSubViewOptions(name?: 'log'): RulesSetting & { rulesIdsFilter?: Id[] } {
    const { shadowCollection, configActions, configConditions, context, scenarioId } = this.list.options;
    const rulesIdsFilter = name && this.loggedRules();
    return { shadowCollection, configActions, configConditions, context, scenarioId, rulesIdsFilter };
  }

  protected followList(list: RulesListView): void {
    this.listenTo(list, {
      'open:edit:mode:rule': this.onOpenEditRule,
      'close:edit:mode:rule': (editor: RuleItemEditView) => this._toggleEditView(false, editor),
    });
  }

  protected barActions(isSelected: boolean): BarAction[] {
    const mayEdit = this.mayEdit();
    const forDocuments = !this.isScenarioMode;
    const changes = isSelected && mayEdit;
    const entry = (
      iconName: string,
      key: string,
      run: () => Promise<void> | void,
      isMinor = false,
    ): BarAction => ({
      iconName,
      key,
      isMinor,
      // Stores and the loader tell their failures themselves.
      action: () => void run()?.catch(console.warn),
    });
    // Entries whose condition fails are false and drop out at the end. With the right to edit,
    // documents' rules and no selection, four remain: create, export, logs and checker. Reordering
    // also needs every rule to be in the list, since a position among filtered ones would mislead.
    return [
      mayEdit && !isSelected && entry('plus', 'korvane:rules.create', () => this.onCreateRule('top')),
      changes && entry('plus', 'korvane:rules.create-after', () => this.onCreateRule('next')),
      forDocuments && entry('export', 'korvane:rules.exportButton', () => this.exportRules(), isSelected),
      entry('history', 'korvane:rules.showLogs', () => this.showRulesLogs(), isSelected),
      (forDocuments || isSelected) &&
        entry('rule-checker', 'korvane:rules.showRulesChecker', () => this.showRulesChecker(), isSelected),
      changes && forDocuments && entry('flash', 'korvane:rules.execute', () => this.executeRuleDialog()),
      changes && entry('docs', 'korvane:rules.duplicate', () => this.onDuplicateRule()),
      changes && entry('pencil-neg', 'korvane:rules.edit', () => this.onEditRule()),
      changes &&
        this.list.showsAllRules() &&
        entry('reorder', 'korvane:rules.reorder', () => this.onReorderRule()),
      changes && entry('trash', 'korvane:rules.delete', () => this.onDeleteRule()),
    ].filter((action) => action !== false);
  }

  /** What an action is about, unless it is being deleted; the list comes back into sight for it. */
  private selectedRule(): Rule | undefined {
    this.getAndToggleRegion('rulesList');
    const { selectedView } = this.list;
    // An item whose element is inert is held by a request, so no second action can start on its
    // rule.
    return selectedView?.el.inert ? undefined : selectedView?.model;
  }

  /** None stands for all: an empty list of documents' rules narrows nothing, but a scenario has only its own. */
  private loggedRules(): Id[] | undefined {
    // A rule that was never saved has no id and adds nothing here. The full collection also counts
    // rules whose items are still to be built.
    const ids = this.list.getFullCollection().models.flatMap(({ id }) => id ?? []);
    return ids.length > 0 || this.isScenarioMode ? ids : undefined;
  }

  private showPanel(region: 'logsList' | 'checkerList', view: AnyView): void {
    this.listenTo(view, 'back', this.uncoverList);
    this.showChildView(region, view);
    this.getAndToggleRegion(region);
    this.coverList(region);
    // The focus comes last, because an input in a hidden region can't take it.
    view.el.querySelector('input')?.focus();
  }

  /** The browser's "back" leads to the rules, too. */
  private coverList(region: 'logsList' | 'checkerList'): void {
    const cover = { goBack: () => this.uncoverList(), element: this.getRegion(region).el, isInView: true };
    // The name 'cover' is what uncoverList uses to let go of it.
    this.own(coverPage(cover), 'cover');
  }

  /**
   * Reached from the panel's own 'back' event as well as from the browser's.
   */
  private uncoverList(): true {
    this.own(undefined, 'cover');
    this.getAndToggleRegion('rulesList');
    this.focusBar();
    return true;
  }

  /** A rule that doesn't fit the search goes out of sight as soon as it is saved. */
  private tellIfHidden(rule: Rule): void {
    // The full collection is asked, since after filtering the rule may still be waiting for its
    // batch of items.
    if (this.list.getFullCollection().includes(rule)) return;
    SnackBarModule().open(t('korvane:rules.saved-but-hidden', { name: rule.get('name') }));
  }

  /**
   * The orderIndex counts from 1, as it does when an item is dragged. The message names the
   * position that the store reports, not the one asked for.
   */
  private moveRule(model: Rule, orderIndex: number): PromiseLike<unknown> {
    return mainChannel.request('store:rule:reorder', {
      model,
      orderIndex,
      context: this,
      success: (moved) => {
        const values = { name: moved.get('name'), position: moved.get('orderIndex') };
        SnackBarModule().open(t('korvane:rules.reorder-success-feedback', values));
        this.toolbarToggleSelected(false);
        this.refreshAllRules();
      },
    });
  }

  private deleteRule({ id }: Rule): void {
    const { list } = this;
    const deleting = mainChannel.request('store:rule:delete', {
      id,
      collection: list.collection,
      context: this,
      success: () => {
        // If another rule was selected while the deletion was under way, its item still exists and
        // the selection stays.
        if (list.selectedView?.isDestroyed()) list.onUnselectRule();
        if (!this.scenarioId) reloadSectionTree();
        // Renumbering comes before onAlterCollection, which has the items show their numbers.
        renumber(list.shadowCollection);
        list.onAlterCollection();
      },
    });
    // The store reports a refusal itself; the empty catch only keeps the rejection from going
    // unhandled.
    holdFor(deleting, [list.selectedView!.el]).catch(() => {});
  }
}
