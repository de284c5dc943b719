import { Consts } from '@/consts';
import Rules from '@/corvex/collections/rules.coll';
import type { StoreRequest } from '@/corvex/stores/store';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html, noHtml } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyView, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { dropSecondClick } from '@/ui/core/double-click';
import InputGuard from '@/ui/core/input-guard';
import { showMarkup } from '@/ui/core/markup';
import { beginsAtRoot, ROOT } from '@/fenwold/korvane/components/rules/rule-filters';
import type { RulesSetting } from '@/fenwold/korvane/components/rules/rule-records';
import {
  findSectionTree,
  onceTreeIsDisplayed,
  pressSectionInTree,
} from '@/fenwold/korvane/components/rules/section-tree';
import { failure, waiting } from '@/fenwold/korvane/components/rules/states.template';
import ActionBarView, { type BarAction } from './action-bar.view';
import RulesListView from './rules-list.view';

export interface RulesOptions {
  /** "scenario" for the rules of a scenario; a scenario's id says the same. */
  type?: string;
  /** 0 while the scenario isn't saved. */
  scenarioId?: Id | null;
  /** `rubId` is the section to begin with; 0 stands for the whole classification. */
  filters?: { rubId?: Id };
}

export type RegionName = 'rulesList' | 'logsList' | 'checkerList';

const TYPES = [
  [Consts.RULES_TYPE_ALL, 'korvane:rules.all-rules'],
  [Consts.RULES_TYPE_PLATFORM, 'korvane:rules.rules-platform'],
  [Consts.RULES_TYPE_RUBRIQUE, 'korvane:rules.rules-rubs'],
] as const;

const TYPING_PAUSE = 600;

/** The rules screen apart from what it does to rules: it loads them, filters them, and shows list, logs or checker. */
export default abstract class RulesFrameView extends View<RulesOptions> {
  /** There once all is loaded. */
  declare protected list: RulesListView;
  declare private lastRefresh?: object;

  get scenarioId(): Id | null {
    const { scenarioId } = this.options;
    return scenarioId && scenarioId !== '0' ? scenarioId : null;
  }

  get isScenarioMode(): boolean {
    const { type, scenarioId } = this.options;
    return type === 'scenario' || String(scenarioId ?? '') !== '';
  }

  /** A rule made for a scenario without an id would be saved as one for all documents. */
  get isScenarioUnsaved(): boolean {
    return this.isScenarioMode && !this.scenarioId;
  }

  className() {
    return 'rules';
  }

  regions() {
    return {
      defaultBar: '.js-default-bar',
      selectionBar: '.js-selection-bar',
      rulesList: '.js-list',
      logsList: '.js-logs',
      checkerList: '.js-checker',
    };
  }

  ui() {
    return { type: '.js-type', search: '.js-search', warning: '.rules__warning', state: '.js-state' };
  }

  events() {
    return {
      'input .js-search': 'onSearch',
      'change .js-type': 'onChooseType',
      'click .js-state .js-retry': 'load',
    };
  }

  template() {
    const hasScenario = this.isScenarioMode || this.options.scenarioId !== undefined;
    const search = t('main:input.filter-placeholder-default');
    return html`<h1 class="rules__title">
        ${t(hasScenario ? 'korvane:rules.title-scenario' : 'korvane:rules.title-documents')}
      </h1>
      <div class="rules__bars">
        <div class="js-default-bar"></div>
        <div class="js-selection-bar" inert></div>
        <div class="rules__filters" data-with="rulesList">
          <select class="form-control js-type" aria-label="${t('korvane:rules.filter-type')}" hidden>
            ${TYPES.map(([value, key]) => html`<option value="${value}">${t(key)}</option>`)}
          </select>
          <input
            type="search"
            class="form-control js-search"
            placeholder="${search}"
            aria-label="${search}"
            disabled
          />
        </div>
      </div>
      <div class="js-state"></div>
      <div data-with="rulesList">
        <p class="rules__warning" hidden><i class="icon-information" aria-hidden="true"></i><span></span></p>
        <div class="js-list"></div>
      </div>
      <div class="js-logs" data-with="logsList" hidden></div>
      <div class="js-checker" data-with="checkerList" hidden></div>`;
  }

  onRender() {
    this.load();
  }

  load(): void {
    const place = this.getUI('state')[0]!;
    showMarkup(place, waiting());
    this.buildList().then(
      () => showMarkup(place, noHtml),
      (problem: unknown) => {
        if (problem instanceof Error) console.error(problem);
        showMarkup(place, failure(t('korvane:rules.load-failed')));
      },
    );
  }

  /** The classic tree calls it with a section and all below it. */
  filterRulesListByRubriqueId(ids: readonly Id[]): void {
    this.triggerMethod('filter:rules:list:by:rubrique:id', ids);
  }

  onFilterRulesListByRubriqueId(ids: readonly Id[]): void {
    if (!this.getChildView('rulesList')) {
      this.options.filters = { rubId: Number(ids[0] ?? 0) };
      return;
    }
    const [shown = ROOT] = this.list.filters.rubIds;
    const filter = () => {
      this.getUI('type').val(Consts.RULES_TYPE_ALL);
      this.getUI('search').val('');
      Object.assign(this.list.filters, { name: '', type: Consts.RULES_TYPE_ALL, rubIds: ids });
      this.list.onFilterRulesList();
    };
    const editor = this.list.lastEditedView;
    if (!editor) return filter();
    // The tree has come back to the rules that are listed.
    if (editor.guard?.isAtStake() && String(ids[0]) === String(shown)) return;
    void this.whileAlive(Promise.resolve(InputGuard.leave(editor.el, filter))).then((hasLeft) => {
      if (hasLeft) return;
      // A slow save that ends while the user is asked leaves him nothing to lose.
      if (editor.isDestroyed()) filter();
      else pressSectionInTree(shown);
    });
  }

  onSearch(): void {
    if (!this.list.lastEditedView?.guard?.isAtStake()) return this.search();
    // The question would come in the middle of a word.
    this.runLater(() => this.search(), TYPING_PAUSE, 'search');
  }

  search(): void {
    this.own(undefined, 'search');
    const field = this.getUI('search');
    const name = String(field.val());
    if (name === this.list.filters.name) return;
    // He has gone back to his rule instead of waiting for the search.
    if (this.list.lastEditedView?.el.contains(document.activeElement)) {
      field.val(this.list.filters.name);
      return;
    }
    const filter = () => {
      field.val(name);
      this.onFilterRulesListByName(name);
    };
    this.leaveEditor(filter, () => field.val(this.list.filters.name));
  }

  onFilterRulesListByName(name: string, force = false): void {
    if (name === this.list.filters.name && !force) return;
    this.list.filters.name = name;
    this.list.onFilterRulesList();
  }

  onChooseType(): void {
    const field = this.getUI('type');
    const type = String(field.val());
    const filter = () => {
      field.val(type);
      this.list.filters.type = type;
      this.list.onFilterRulesList();
    };
    this.leaveEditor(filter, () => field.val(this.list.filters.type));
  }

  refreshAllRules(): void {
    const refresh = (this.lastRefresh = {});
    void this.askRules({
      success: ({ models }) => {
        // A move that is under way brings a refresh of its own.
        if (refresh !== this.lastRefresh || this.list.isMoving()) return;
        this.list.clearRules();
        this.list.shadowCollection.reset(models);
        this.getAndToggleRegion('rulesList');
        this.list.onFilterRulesList();
      },
    });
  }

  /** Brings a region's view into sight; the others stay alive. False when it has none. */
  getAndToggleRegion(name: RegionName): AnyView | false {
    const view = this.getChildView(name);
    if (!view) return false;
    for (const part of this.el.querySelectorAll<HTMLElement>('[data-with]'))
      part.hidden = part.dataset.with !== name;
    return view;
  }

  /** Both bars keep their room: the rules must not move between the two clicks that open an editor. */
  toolbarToggleSelected(isSelected: boolean): void {
    const losesFocus = this.$(`${isSelected ? '.js-default-bar' : '.js-selection-bar'} :focus`).length > 0;
    this.$('.js-default-bar').prop('inert', isSelected);
    this.$('.js-selection-bar').prop('inert', !isSelected);
    if (!losesFocus) return;
    // The other bar has come below the pointer.
    dropSecondClick();
    this.focusBar();
  }

  /** Does what takes an open editor away. If that holds input the user is asked first, and `stay` puts his choice back. */
  protected leaveEditor(go: () => void, stay?: () => void): void {
    const editor = this.list.lastEditedView;
    if (!editor) return go();
    if (editor.guard.isAtStake()) stay?.();
    void this.whileAlive(Promise.resolve(InputGuard.leave(editor.el, go))).then((hasLeft) => {
      // The logs or the checker may cover what he keeps.
      if (hasLeft || editor.isDestroyed() || editor.el.checkVisibility?.() !== false) return;
      this.getAndToggleRegion('rulesList');
      this.revealEditor();
    });
  }

  protected revealEditor(): void {
    const editor = this.list.lastEditedView!;
    editor.focus();
    editor.el.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }

  protected focusBar(): void {
    this.el.querySelector<HTMLElement>('.rules__bars > :not([inert]) button')?.focus({ preventScroll: true });
  }

  _updateUI(): void {
    const { filters } = this.list;
    const { length } = this.list.getFullCollection();
    this.getUI('type').prop('hidden', this.isScenarioMode || !beginsAtRoot(filters.rubIds));
    this.getUI('search').prop(
      'disabled',
      length === 0 && !filters.name && !this.getUI('search').is(':focus'),
    );
    this.getUI('warning')
      .prop('hidden', length < 2 || !this.mayEdit())
      .children('span')
      .text(this.warning());
  }

  /** The buttons of the bar for a selected rule, or of the other one. */
  protected abstract barActions(isSelected: boolean): BarAction[];

  /** Follows the new list, before it is shown. */
  protected abstract followList(list: RulesListView): void;

  protected mayEdit(): boolean {
    const module = this.scenarioId ? Consts.MODULE_COLL : Consts.MODULE_DIFF;
    return !this.isScenarioUnsaved && checkUserRight(module, Consts.RIGHT_EDIT);
  }

  private async buildList(): Promise<void> {
    const setting = await this.whileAlive(this.loadSetting());
    const rubIds = await this.whileAlive(this.firstSections());
    const list = (this.list = new RulesListView({
      ...setting,
      collection: new Rules(),
      rubIds,
      mayEdit: this.mayEdit(),
      emptyViewOptions: this.isScenarioUnsaved ? { text: t('korvane:rules.save-scenario-first') } : {},
    }));
    this.listenTo(list, {
      'select:rule': () => this.toolbarToggleSelected(true),
      'unselect:rule': () => this.toolbarToggleSelected(false),
      'clear:rules': () => this.toolbarToggleSelected(false),
      'change:list:rule': this._updateUI,
      'refresh:rules': this.refreshAllRules,
    });
    this.followList(list);
    this.showChildView('rulesList', list);
    this.showChildView('defaultBar', new ActionBarView({ actions: this.barActions(false) }));
    this.showChildView('selectionBar', new ActionBarView({ actions: this.barActions(true) }));
    this._updateUI();
  }

  private async loadSetting(): Promise<RulesSetting> {
    // The screen tells a failure itself, once for all four.
    const quietly: Pick<StoreRequest, 'error'> = {
      error: (_object, _response, event) => event.preventDefault(),
    };
    const vocabulary = (id: string) =>
      mainChannel.request('store:rule-config:getItem', { ...quietly, id, useCache: false });
    const [context, actions, conditions, rules] = await Promise.all([
      mainChannel.request('store:rule:getContext', quietly)!,
      vocabulary('actions'),
      vocabulary('conditions'),
      this.isScenarioUnsaved ? new Rules() : this.askRules(quietly),
    ]);
    return {
      // A list of the screen's own: it also holds rules that aren't saved.
      shadowCollection: new Rules(rules.models),
      configActions: actions.get('items'),
      configConditions: conditions.get('items'),
      context: context.get('@context')['@form'] ?? {},
      scenarioId: this.scenarioId,
    };
  }

  private askRules(request: Pick<StoreRequest<Rules>, 'success' | 'error'>) {
    const which = this.scenarioId ? { scenarioId: this.scenarioId } : { only_documents: true };
    return mainChannel.request('store:rule:getCollection', {
      ...request,
      ...which,
      useCache: false,
      context: this,
    });
  }

  /** What lies below a section is known once the page's tree has its data. It may be late, or fail. */
  private async firstSections(): Promise<readonly Id[]> {
    const first = String(this.options.filters?.rubId ?? ROOT);
    const tree = this.isScenarioMode || first === ROOT ? undefined : await findSectionTree();
    if (!tree) return [ROOT];
    if (tree.hasData()) return tree.getSubRubsIds(first);
    const showBranch = () => {
      this.list.filters.rubIds = tree.getSubRubsIds(first);
      if (!this.list.lastEditedView) this.list.onFilterRulesList();
    };
    this.own(onceTreeIsDisplayed(showBranch));
    return [first];
  }

  private warning(): string {
    if (this.list.showsAllRules()) {
      const advice = t('korvane:rules.warning-order-change-platform');
      // Touch screens have no such keys.
      return matchMedia('(pointer: coarse)').matches
        ? advice
        : `${advice} ${t('korvane:rules.order-by-keys')}`;
    }
    return t(
      this.scenarioId
        ? 'korvane:rules.warning-order-change-filter-scenarios'
        : 'korvane:rules.warning-order-change-filter-rubriques',
    );
  }
}
