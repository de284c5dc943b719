/*
 * Builds the menu in which the user picks what the quick search covers, and keeps the pick in
 * `selectedContext`. A pick reaches the box as an event of the view, while the label of the scope
 * goes out on the vent channel for whoever shows it. After a navigation the scope is matched to
 * the page: the topic's context is read first, because the label and the restriction are both
 * derived from it, and the filters of a search page have the last word.
 */
import { Consts } from '@/consts';
import Dashboard from '@/corvex/models/dashboard.model';
import { getDataSources, isTypeVisible } from '@/corvex/state-modules/meta-search/search-types';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import type { ContextEntry } from '@/lib/navigation/context';
import type { NavigationResult } from '@/lib/navigation/requests';
import { mainChannel, ventChannel } from '@/message-channels';
import List from '@/ui/List/List.view';
import ListItem from '@/ui/List/ListItem.view';
import { getDefaultScope, type SearchScope } from './scopes';

export interface SearchContext {
  context: typeof Consts.SEARCH_CONTEXT_ALL | typeof Consts.SEARCH_CONTEXT_CURRENT;
  dashboard?: unknown;
}

const NAME_LENGTH = 12;

/** A topic's name as the menu shows it: "Market Watch...". */
export function formatLabel(name: string): string {
  // "market WATCH europe" becomes "Market Watch Europe", which has 19 characters and is cut after
  // 12 to "Market Watch...". A name of up to 12 characters gets no dots.
  const label = name.replaceAll(
    /(\w)(\S*)/g,
    (_word, first: string, rest: string) => first.toUpperCase() + rest.toLowerCase(),
  );
  return label.length > NAME_LENGTH ? `${label.slice(0, NAME_LENGTH)}...` : label;
}

/**
 * The menu of the quick search's scopes. Triggers "selectContext" with what is covered, "triggerSearch" with a kind
 * and its options, and "contextButtonClick" when the user has chosen to search everything or the topic.
 */
export default class QuickSearchScopeContainer extends View<{ searchType: Map<string, string> }> {
  /**
   * Holds one of the two context constants, a kind, or the key of an index. The box reads it when
   * Enter is pressed, and takes undefined for everything.
   */
  declare selectedContext: SearchScope | undefined;
  /**
   * Filled while the menu renders. The box looks a label up here when a kind is picked without a
   * text.
   */
  declare readonly scopeLabels: Map<string, string>;
  declare private dashboardContext?: ContextEntry;
  declare private currentView: ListItem;

  preinitialize() {
    this.selectedContext = getDefaultScope();
    // TypeScript lets a readonly field be assigned in a constructor only, hence `Object.assign`.
    Object.assign(this, { scopeLabels: new Map<string, string>() });
  }

  initialize() {
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, this.followNavigation);
  }

  className() {
    return 'quick-search-scopes';
  }

  regions() {
    return { left: '.js-left', middle: '.js-middle', right: '.js-right' };
  }

  template() {
    return html`<div class="js-left"></div>
      <div class="js-middle"></div>
      <div class="js-right"></div>`;
  }

  onRender() {
    const current = t('harrowby:meta-search.current-view');
    const { SEARCH_CONTEXT_ALL, SEARCH_CONTEXT_CURRENT } = Consts;
    // The item is made even when it isn't listed, because `followNavigation` changes it after each
    // navigation.
    this.currentView = new ListItem({
      primaryText: current,
      clickable: false,
      onClick: () => this.selectCurrentView(),
    });
    this.scopeLabels.set(SEARCH_CONTEXT_CURRENT, current);
    const all = this.createItems([['all-platform', t('harrowby:meta-search.all-platform')]], () =>
      this.selectAll(true),
    );
    if (all.length > 0) this.scopeLabels.set(SEARCH_CONTEXT_ALL, t('harrowby:meta-search.all-platform'));
    this.showList('left', [...all, ...(isTypeVisible('current-view') ? [this.currentView] : [])]);
    this.showList(
      'middle',
      this.createItems([...this.options.searchType], (type) =>
        this.triggerMethod('triggerSearch', type, { changeCategory: true }),
      ),
    );
    const indexes = Object.entries(getDataSources()).map(([key, { label }]) => [key, label] as const);
    this.showList(
      'right',
      this.createItems(indexes, (idx) =>
        this.triggerMethod('triggerSearch', Consts.TYPE_INDEXED_DOCUMENT, { idx, changeCategory: true }),
      ),
    );
  }

  /**
   * Sets and announces the scope, but doesn't tell the box about the topic: a caller that changes
   * the restriction has to call `selectContext` afterwards, when the new scope is in place.
   */
  setCurrentScope(label: string, key?: SearchScope): void {
    this.selectedContext = key;
    ventChannel.trigger(Events.SET_CURRENT_SCOPE, label);
  }

  private createItems(
    entries: readonly (readonly [key: string, label: string])[],
    select: (key: string) => void,
  ): ListItem[] {
    return entries
      .filter(([key]) => isTypeVisible(key))
      .map(([key, primaryText]) => {
        this.scopeLabels.set(key, primaryText);
        return new ListItem({ primaryText, onClick: () => select(key) });
      });
  }

  private showList(region: string, children: ListItem[]): void {
    if (children.length > 0) this.showChildView(region, new List({ children, condensed: true }));
  }

  private selectAll(isChosen = false): void {
    this.setCurrentScope(t('harrowby:meta-search.all-platform'), Consts.SEARCH_CONTEXT_ALL);
    this.selectContext();
    if (!isChosen) return;
    // For this scope `triggerSearch` opens no page and only closes the pop-ups; the next event
    // starts the search. The other way round, the new results would be closed at once.
    this.triggerMethod('triggerSearch', Consts.SEARCH_CONTEXT_ALL);
    this.triggerMethod('contextButtonClick', { changeCategory: 'true' });
  }

  /**
   * Passes no `changeCategory`, unlike `selectAll`, so the topic is searched even while the box is
   * empty.
   */
  private selectCurrentView(): void {
    this.setCurrentScope(this.dashboardLabel(), Consts.SEARCH_CONTEXT_CURRENT);
    this.selectContext();
    this.triggerMethod('contextButtonClick');
  }

  private selectContext(): void {
    // A kind or an index counts as the current context too, and then carries the topic that is
    // known, if there is one.
    const isAll = this.selectedContext === Consts.SEARCH_CONTEXT_ALL;
    const context: SearchContext = isAll
      ? { context: Consts.SEARCH_CONTEXT_ALL }
      : { context: Consts.SEARCH_CONTEXT_CURRENT, dashboard: this.dashboardContext?.data };
    this.triggerMethod('selectContext', context);
  }

  private dashboardLabel(): string {
    const dashboard = this.dashboardContext?.data;
    return dashboard instanceof Dashboard
      ? formatLabel(dashboard.get('name'))
      : t('harrowby:meta-search.current-view');
  }

  /** "This topic" can be chosen only while a topic is shown. On the search page, the scope is what that page searches. */
  private followNavigation({ type }: NavigationResult): void {
    const getContext = (wanted: typeof type) => mainChannel.request('states:getContextFromType', wanted);
    this.dashboardContext = getContext(Consts.TYPE_DASHBOARD);
    // Both are needed: a topic's context can be known while the page itself is of another type.
    const isOnDashboard = type === Consts.TYPE_DASHBOARD && this.dashboardContext?.data instanceof Dashboard;
    this.currentView.set('clickable', isOnDashboard);
    this.currentView.setPrimaryHtml(
      html`${isOnDashboard ? this.dashboardLabel() : t('harrowby:meta-search.current-view')}`,
    );
    if (isOnDashboard) {
      // On a topic the chosen scope stays as it is, and only the restriction is sent again.
      this.selectContext();
    } else {
      const scope = getDefaultScope();
      const label = this.options.searchType.get(scope);
      if (label) {
        this.setCurrentScope(label, scope);
        this.selectContext();
      } else {
        this.selectAll();
      }
    }
    const search = getContext(Consts.TYPE_META_SEARCH);
    if (search) this.followSearch((search.cfg.filters ?? {}) as { type?: string; idx?: string });
  }

  private followSearch({ type = getDefaultScope(), idx = '' }: { type?: string; idx?: string }): void {
    // Indexed documents are named by their index: with the index "press", the key is "press" and
    // the label is that of the data source. Other types take their label from the translations.
    const key = type === Consts.TYPE_INDEXED_DOCUMENT ? idx : type;
    this.setCurrentScope(getDataSources()[key]?.label ?? t(`harrowby:search-types.${type}`), key);
  }
}
