import { Consts } from '@/consts';
import Rules from '@/corvex/collections/rules.coll';
import SortableCollectionView, {
  type SortableMove,
} from '@/corvex/components/sortable/sortable-collection.view';
import type Rule from '@/corvex/models/rule.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel, type ViewClass } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { sendGuarded } from '@/ui/core/input-guard';
import { markGaps } from '@/fenwold/korvane/components/rules/gap-markers';
import { filterRules, ROOT, type RuleFilters } from '@/fenwold/korvane/components/rules/rule-filters';
import { BATCH, type RulesSetting } from '@/fenwold/korvane/components/rules/rule-records';
import RuleItemEditView from './rule-item-edit.view';
import RuleItemView from './rule-item.view';

export type RuleItem = RuleItemView | RuleItemEditView;

class NoRulesView extends View<{ text?: string }> {
  tagName() {
    return 'li';
  }

  className() {
    return 'rules-empty no_draggable';
  }

  template() {
    return html`${this.options.text ?? t('korvane:rules.noItems')}`;
  }
}

/** The rules that the filters leave, in their order; `collection` holds those that have an item. */
export default class RulesListView extends SortableCollectionView<
  RulesSetting & Partial<RuleFilters> & { mayEdit: boolean },
  AnyModel,
  Rules,
  RuleItem
> {
  static childView = RuleItemView;
  static emptyView = NoRulesView;
  // Sorting would take all items out of the page and put them back for each batch.
  static sortWithCollection = false;

  declare filters: RuleFilters;
  declare selectedView?: RuleItemView;
  /** The editor that is open. */
  declare lastEditedView?: RuleItemEditView;
  /** All that passed the filters, while items are still being built. */
  declare private fullCollection?: Rules;
  /** The moves that the server hasn't answered yet; the first one is under way. */
  declare private moves: { model: Rule; orderIndex: number }[];

  initialize() {
    const { rubIds = [ROOT], name = '', type = Consts.RULES_TYPE_ALL, scenarioId = null } = this.options;
    this.filters = { rubIds, name, type, scenarioId };
    this.moves = [];
    this.listenTo(this.collection, 'update', () => this.trigger('change:list:rule'));
    this.onFilterRulesList();
  }

  get shadowCollection(): Rules {
    return this.options.shadowCollection;
  }

  className() {
    return 'rules-list';
  }

  childViewEvents() {
    return {
      'rule:select': 'onSelectRule',
      'rule:unselect': 'onUnselectRule',
      'rule:open:edit:mode': (view: RuleItemView) => this.trigger('open:edit:mode:rule', view),
      'rule:close:edit:mode': (view: RuleItemEditView) => {
        this.trigger('unselect:rule');
        this.trigger('close:edit:mode:rule', view);
      },
      'rule:render': 'checkEmptyListItems',
    };
  }

  buildChildView(model: Rule, _childView?: ViewClass): RuleItem {
    const { shadowCollection, configActions, configConditions, context, scenarioId } = this.options;
    const options = { shadowCollection, configActions, configConditions, context, scenarioId };
    const item = { ...options, model, collection: this.collection, parentView: this, overClass: 'dragOver' };
    if (model.get('editMode') || model.isNew()) return (this.lastEditedView = new RuleItemEditView(item));
    return new RuleItemView({ ...item, draggable: this.mayDrag() });
  }

  getHintElement(element: HTMLElement): HTMLElement {
    const hint = element.querySelector('.ruleItem_dragElement')!.cloneNode(true) as HTMLElement;
    hint.classList.add('paper', 'boxContent');
    return hint;
  }

  onSelectRule(view: RuleItemView): void {
    if (this.selectedView !== view) this.selectedView?.model.set('isSelected', false);
    this.selectedView = view;
    this.trigger('select:rule');
  }

  onUnselectRule(): void {
    this.selectedView = undefined;
    this.trigger('unselect:rule');
  }

  /** By the keyboard, moves come faster than answers: they are sent in their order, also when he leaves meanwhile. */
  onChange({ view, newIndex }: SortableMove): void {
    if (!(view instanceof RuleItemView)) return;
    if (this.moves.push({ model: view.model, orderIndex: newIndex + 1 }) === 1)
      void sendGuarded(this.sendMoves());
  }

  /** An editor that was closed before the server had answered has saved its rule after all. */
  onLateSave(): void {
    if (!this.lastEditedView) this.trigger('refresh:rules');
  }

  onFilterRulesList(): void {
    this.clearRules();
    const rules = filterRules(this.shadowCollection.models, this.filters);
    const hasTheirItems =
      this.isRendered() &&
      rules.length === this.collection.length &&
      rules.every((rule) => this.collection.has(rule));
    if (hasTheirItems) this.rearrange(rules);
    else this.startInfiniteScroll(rules);
    this.checkIsDraggable();
    this.trigger('change:list:rule');
  }

  getFullCollection(): Rules {
    return this.fullCollection ?? this.collection;
  }

  showsAllRules(): boolean {
    return this.getFullCollection().length === this.shadowCollection.length;
  }

  /** Whether the items stand in another order than the server's, as far as it has told. */
  isMoving(): boolean {
    return this.moves.length > 0;
  }

  checkIsDraggable(): boolean {
    const mayDrag = this.mayDrag();
    for (const item of this.displayItems()) item.setDraggable(mayDrag);
    return mayDrag;
  }

  /** Marks where rules that the filters hide lie beside an item. */
  checkEmptyListItems(item: RuleItem): void {
    if (!this.showsAllRules()) markGaps(item, this);
  }

  /** No rule stays selected or in its editor; one that was never saved goes. */
  clearRules(): void {
    if (this.lastEditedView) this.closeEditor(this.lastEditedView);
    for (const rule of this.shadowCollection.models) {
      if (rule.get('isSelected') || rule.get('editMode')) rule.set({ isSelected: false, editMode: false });
    }
    this.selectedView = undefined;
    this.trigger('clear:rules');
  }

  /** Opens the editor of a new rule, after another one or else at the top. */
  insertRule(rule: Rule, after?: Rule): void {
    for (const rules of this.holders()) {
      rules.add(rule, { at: after ? rules.indexOf(after) + 1 : 0, silent: rules === this.collection });
    }
    this.addItem(rule);
  }

  openEditor(item: RuleItemView): void {
    item.model.set('editMode', true);
    this.removeChildView(item);
    this.addItem(item.model);
  }

  /** Answers the item that shows the rule now, unless it was a new one that is given up. */
  closeEditor(editor: RuleItemEditView): RuleItemView | undefined {
    const { model: edited, savedRule: rule = edited } = editor;
    this.lastEditedView = undefined;
    this.removeChildView(editor);
    edited.unset('editMode');
    if (edited.isNew()) {
      for (const rules of this.holders()) {
        const at = rules.indexOf(edited);
        if (at < 0) continue;
        rules.remove(edited, { silent: true });
        if (rule !== edited) rules.add(rule, { at, silent: true });
      }
    }
    // The editor may have learnt the names of baskets that other rules fill too.
    for (const item of this.displayItems()) item.refresh();
    if (!rule.isNew()) return this.addItem(rule) as RuleItemView;
    this.onAlterCollection();
    return undefined;
  }

  /** Numbers, gaps and dragging follow a rule that has come or gone. */
  onAlterCollection(): void {
    for (const item of this.displayItems()) item.showNumber();
    this.showGaps();
    this.checkIsDraggable();
    this.trigger('change:list:rule');
  }

  private startInfiniteScroll(rules: Rule[]): void {
    this.fullCollection = new Rules(rules);
    this.collection.reset(rules.slice(0, BATCH));
    this.scheduleBatch();
  }

  private infiniteScroll(): void {
    // Not by their count: the user may have inserted or deleted a rule since the last turn.
    this.collection.add(this.fullCollection!.reject((rule) => this.collection.has(rule)).slice(0, BATCH));
    this.scheduleBatch();
  }

  private scheduleBatch(): void {
    if (this.collection.length < this.fullCollection!.length)
      this.runLater(() => this.infiniteScroll(), 0, 'batch');
    else this.endInfiniteScroll();
  }

  private endInfiniteScroll(): void {
    this.own(undefined, 'batch');
    this.fullCollection?.reset();
    this.fullCollection = undefined;
  }

  /** Keeps the items after a move or a save, and with them the user's place in a long list. */
  private rearrange(rules: Rule[]): void {
    const focused = this.el.querySelector<HTMLElement>(':focus');
    const places = new Map(rules.map((rule, index) => [rule, index]));
    this.endInfiniteScroll();
    this.collection.reset(rules, { silent: true });
    this.setComparator((item: RuleItem) => places.get(item.model)!).removeComparator({ preventRender: true });
    for (const item of this.displayItems()) item.refresh();
    this.showGaps();
    focused?.focus({ preventScroll: true });
  }

  private async sendMoves(): Promise<void> {
    let hasMoved = false;
    try {
      while (this.isMoving()) {
        await mainChannel.request('store:rule:reorder', this.moves[0]!);
        this.moves.shift();
        hasMoved = true;
      }
    } catch {
      // The store tells why, and the items go back. Moves before this one have counted.
      this.moves = [];
      if (!this.isDestroyed()) this.onFilterRulesList();
    }
    if (hasMoved && !this.isDestroyed()) this.trigger('refresh:rules');
  }

  private addItem(rule: Rule): RuleItem {
    const item = this.addChildView(this.buildChildView(rule), this.collection.indexOf(rule));
    this.onAlterCollection();
    return item;
  }

  /** An item's place is its rule's place only while nothing is hidden, and the reload after a move closes an editor. */
  private mayDrag(): boolean {
    return (
      this.options.mayEdit && !this.lastEditedView && this.showsAllRules() && this.shadowCollection.length > 1
    );
  }

  private showGaps(): void {
    if (this.showsAllRules()) this.$('.emptyListItem').remove();
    else this.children.each((item) => markGaps(item, this));
  }

  private displayItems(): RuleItemView[] {
    return this.children.toArray().filter((item) => item instanceof RuleItemView);
  }

  private holders(): Rules[] {
    return [...new Set([this.shadowCollection, this.getFullCollection(), this.collection])];
  }
}
