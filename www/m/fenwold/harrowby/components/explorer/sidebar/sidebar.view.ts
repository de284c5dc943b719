/*
 * Shows a searchable sidebar of topics grouped by owner. Choosing a filter or finishing a drop
 * goes through toggleFilters, which loads topics and hands them to displayList; typing only
 * redraws what is loaded already. displayList groups the topics with createSubLists and decides
 * which sections are open. The chosen filter, the query and the open sections are kept in an
 * object shared by all sidebars, so that a new one can take over from the last. Dragging is
 * followed from onAttach until onBeforeDestroy.
 */
import { whenReleased } from '@/corvex/components/sortable/create-sortable';
import LoaderView from '@/corvex/components/loader/views/loader.view';
import { Consts } from '@/consts';
import type Dashboards from '@/corvex/collections/dashboards.coll';
import type Dashboard from '@/corvex/models/dashboard.model';
import type { Owner } from '@/corvex/models/dashboard.model';
import { Events } from '@/events';
import { cancelableDebounce, type Debounced } from '@/lib/helpers/helpers';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, View, type Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import type { SelectChange } from '@/ui/mdc-select/mdc-select.view';
import type { HeaderOptions } from '@/ui/SideToolbar/views/SideToolbarChildrenHeader.view';
import SideToolbarSection from '@/ui/SideToolbar/views/SideToolbarSection.view';
import { LISTED_TOPICS } from '@/fenwold/harrowby/components/explorer/listed-topics';
import DashboardListView, { getHintTexts } from './dashboard-list.view';
import { performDrop } from './drop-actions';
import { followDragging } from './drop-targets';
import SectionListFilterSelectView from './section-list-filter-select.view';

type FilterKey = 'myspace' | 'publication' | 'published' | 'entities' | 'all';

/**
 * The options are spread last into the request in load, so they win over the common ones.
 * "myspace" and "all" need none, as they differ only in the owners asked for.
 */
const FILTERS: Record<FilterKey, { label: string; options?: object }> = {
  myspace: { label: 'harrowby:navbar.my-topics' },
  publication: {
    label: 'harrowby:admin.filter-publishable',
    options: { published: 'unpublished', withEntities: false },
  },
  published: { label: 'harrowby:admin.filter-published', options: { published: 'published' } },
  entities: { label: 'harrowby:admin.filter-entity-published', options: { published: 'entities' } },
  all: { label: 'main:common.filter-all' },
};

/** The topics of one owner, or the pages of entities. */
interface SubList {
  title: string;
  icon: string;
  topics: Dashboard[];
  /**
   * Without it a section isn't marked as a user to drop things on, and its title gets no click
   * handler.
   */
  userId?: Id;
}

/** Each page that is opened brings a sidebar of its own, which goes on where the last one was. */
const remembered = {
  filter: 'myspace' as FilterKey,
  query: '',
  /** The filter and the query of the last list. */
  listed: '',
  /** The owners whose topics showed in it; the pages of entities have none. */
  open: new Set<Id | undefined>(),
};

/**
 * An empty name counts as none, which is why this isn't a "??".
 */
const nameOf = ({ name, login }: Owner) => name || login;

/** The topics that match a query, owner by owner; those of several owners appear with each. */
export function createSubLists(dashboards: Iterable<Dashboard>, query: string): SubList[] {
  const entities: Dashboard[] = [];
  const owners = new Map<string, SubList>();
  // An empty query matches everything. Otherwise one text that contains it is enough, whatever the
  // case, and missing texts are skipped.
  const matches = (...texts: (string | null | undefined)[]) =>
    !query || texts.some((text) => text?.toLowerCase().includes(query.toLowerCase()));
  for (const dashboard of dashboards) {
    const { name, summary } = dashboard.attributes;
    const people = dashboard.get('owners');
    if (dashboard.get('entity')) {
      // The page of an entity never appears below its owners, and without a publication it isn't
      // listed at all.
      if (dashboard.get('publishedTopics').length > 0 && matches(name)) entities.push(dashboard);
    } else if (matches(name, summary, ...people.flatMap((owner) => [owner.name, owner.login]))) {
      // A match by one owner lists the topic with all of them. A topic without owners ends up in
      // no list.
      for (const owner of people) {
        // Two people may have the same name.
        const key = `${nameOf(owner).toUpperCase()}\n${owner.id}`;
        const list = owners.get(key) ?? { title: nameOf(owner), icon: 'user', topics: [], userId: owner.id };
        list.topics.push(dashboard);
        owners.set(key, list);
      }
    }
  }
  // The keys begin with the name in upper case, so "Ana" comes before "bob" and "zoe", and
  // namesakes are ordered by the id behind it as text. No two keys in the map are equal, so the
  // comparison needs no 0.
  const sorted = [...owners].toSorted(([one], [other]) => (one < other ? -1 : 1)).map(([, list]) => list);
  const title = t('harrowby:admin.filter-entity-published');
  return entities.length > 0 ? [{ title, icon: 'account-box', topics: entities }, ...sorted] : sorted;
}

function drawHeader({ title, data }: HeaderOptions) {
  // The cast relies on createSection, which passes the whole SubList as data.
  const { icon, topics } = data as SubList;
  return html`<i class="icon icon-${icon}" aria-hidden="true"></i>
    <h3 class="o-item__section o-item__section--main">${title}</h3>
    <span class="explorer-sidebar__count">${topics.length}</span>
    <i class="sideToolbarSection_header_icon"></i>`;
}

/** Beside the page while the portal is being configured: all topics, to be opened, and to be dragged to others. */
export default class SidebarView extends View {
  /**
   * These are only declared, because preinitialize runs within the parent's constructor: a plain
   * field could be initialized after it and lose the value.
   */
  declare protected filter: FilterKey;
  declare private dashboards?: Dashboards;
  declare private request: number;
  declare private searchSoon: Debounced<void, [], void>;
  declare private stopDragging?: () => void;

  preinitialize() {
    this.filter = remembered.filter;
    this.request = 0;
    // Each key stroke starts the 200 ms again, so the list is redrawn once the user pauses.
    this.searchSoon = cancelableDebounce(() => this.search(), 200);
  }

  className() {
    return 'explorer-sidebar';
  }

  regions() {
    return {
      filter: '.explorer-sidebar__filter',
      list: '.explorer-sidebar__list',
      loader: '.explorer-sidebar__loader',
    };
  }

  events() {
    return { 'input .explorer-sidebar__input': () => this.searchSoon() };
  }

  template() {
    return html`<div class="explorer-sidebar__head">
        <div class="explorer-sidebar__search">
          <i class="icon icon-search meta-search-input-icon-button" aria-hidden="true"></i>
          <input
            class="form-control explorer-sidebar__input"
            type="search"
            value="${remembered.query}"
            placeholder="${t('harrowby:sidebar.search')}"
            aria-label="${t('harrowby:sidebar.search')}"
          />
        </div>
        <div class="explorer-sidebar__filter"></div>
        <p class="explorer-sidebar__hint">${t('harrowby:sidebar.hint')}</p>
      </div>
      <div class="explorer-sidebar__list"></div>
      <div class="explorer-sidebar__loader"></div>`;
  }

  onRender() {
    this.showChildView('loader', new LoaderView());
    if (this.canFilter()) this.renderFilter();
    // Only this first load may be answered from the cache. Later calls leave useCache false, since
    // a drop may have changed the topics.
    this.toggleFilters(undefined, true);
  }

  onAttach() {
    this.stopDragging = followDragging({
      onRest: (target) => this.openSection(target),
      // A drop that was refused with a warning resolves too, so the list is loaded anew then as
      // well.
      onDrop: (drop) => {
        performDrop(drop)
          .then(() => this.toggleFilters())
          .catch(() => {
            // The store has told the user why.
          });
      },
    });
    // Ctrl can be pressed or let go in the middle of a drag, so both events count. The handler is
    // a function of the module because removing it takes the same reference.
    for (const type of ['keydown', 'keyup'] as const) document.addEventListener(type, displayHintTexts);
  }

  onBeforeDestroy() {
    // The sections have to exist still, as their state is read from them for the next sidebar.
    this.rememberOpenLists();
    // A search still waiting would otherwise run on a view that is gone.
    this.searchSoon.cancel();
    this.stopDragging?.();
    for (const type of ['keydown', 'keyup'] as const) document.removeEventListener(type, displayHintTexts);
  }

  canFilter(): boolean {
    return checkUserRight(Consts.MODULE_SPACE, Consts.RIGHT_ADMIN);
  }

  renderFilter(): void {
    const selectOptions = Object.entries(FILTERS).map(([key, { label }]) => ({ key, label }));
    const select = new SectionListFilterSelectView({ selectOptions });
    this.showChildView('filter', select);
    // The value is set before anyone listens, so showing the current filter can't start another
    // load.
    select.setValue(this.filter);
    select.on('change', ({ detail }: SelectChange) => {
      // Only a choice made here is remembered. A subclass that fixes its filter and shows no
      // select leaves the remembered one alone.
      remembered.filter = detail.value as FilterKey;
      this.toggleFilters(remembered.filter);
    });
  }

  /** Lists the topics of a filter, or those of the last one anew. */
  toggleFilters(filter: FilterKey = this.filter, useCache = false): void {
    this.filter = filter;
    this.getRegion('loader').el.hidden = false;
    // Loads are numbered so that only the latest counts: if a second one starts while the first is
    // under way, the first finds 2 instead of 1, is dropped, and leaves the loader to the second.
    const request = ++this.request;
    this.load(filter, useCache)
      .then(async (dashboards) => {
        // The user may be dragging the next topic out of it.
        await whenReleased();
        // This comes after the wait, during which the view may have been destroyed or a newer load
        // started.
        if (this.isDestroyed() || request !== this.request) return;
        this.dashboards = dashboards;
        this.displayList();
      })
      .catch(() => {
        // The store has told the user why. What was listed before stays.
      })
      .finally(() => {
        if (!this.isDestroyed() && request === this.request) this.getRegion('loader').el.hidden = true;
      });
  }

  displayList(): void {
    const { query } = remembered;
    // Filter and query together identify a list, as in "myspace wind".
    const listed = `${this.filter} ${query}`;
    // After a drop the user goes on where he was.
    const isRedrawn = listed === remembered.listed && this.getRegion('list').hasView();
    // For the same list the open sections are read before showChildView replaces them below. A new
    // sidebar has no list yet, and keeps what the last one stored. Another filter or query starts
    // with none remembered as open.
    if (listed === remembered.listed) this.rememberOpenLists();
    else Object.assign(remembered, { listed, open: new Set() });
    const list = new CollectionView<object, never, never, SideToolbarSection>();
    this.showChildView('list', list);
    const subLists = createSubLists(this.dashboards ?? [], query);
    const shown = this.getShownDashboardId();
    for (const subList of subLists) {
      // A section is open if it was before, if there is a query, if it stands alone, or if it
      // holds the topic shown. The pages of entities are remembered under undefined, which a Set
      // can hold like an id.
      const isOpen =
        remembered.open.has(subList.userId) ||
        query !== '' ||
        subLists.length === 1 ||
        subList.topics.some(({ id }) => String(id) === shown);
      list.addChildView(this.createSection(subList, isOpen));
    }
    if (subLists.length === 0) list.el.textContent = t('main:common.grid.no-result');
    const selected = list.el.querySelector<HTMLElement>('.selected');
    // Only a list that is new to this sidebar scrolls to the selected topic; a redraw would pull
    // the user away from his place.
    if (selected && !isRedrawn) this.scrollTo(selected);
  }

  private rememberOpenLists(): void {
    const list = this.getChildView('list') as
      CollectionView<object, never, never, SideToolbarSection> | undefined;
    if (!list) return;
    // This counts on each section keeping options.show up to date when it is opened or closed.
    const open = list.children.filter(({ options }) => Boolean(options.show));
    remembered.open = new Set(open.map(({ options }) => (options.data as SubList).userId));
  }

  /** Brings an entry into sight and, where there is room for both, the name of its owner. */
  private scrollTo(entry: HTMLElement): void {
    const pane = this.el.parentElement;
    if (!pane) return;
    const origin = this.el.getBoundingClientRect().top;
    const head = this.el.querySelector<HTMLElement>('.explorer-sidebar__head')!.offsetHeight;
    // Both values are scroll positions measured from the top of the sidebar, so the present
    // scrolling cancels out. With a head of 100 and a pane of 600, a section at 700 gives 600, and
    // an entry ending at 900 needs 300: scrolling to 600 puts the owner right below the head. An
    // entry ending at 2000 needs 1400, which wins, and the owner is out of sight.
    const owner = (entry.closest('.sideToolbarSection') ?? entry).getBoundingClientRect().top - origin - head;
    const needed = entry.getBoundingClientRect().bottom - origin - pane.clientHeight;
    // At 0 or less the entry fits into the pane without scrolling.
    if (needed > 0) pane.scrollTo({ top: Math.max(owner, needed) });
  }

  private async load(filter: FilterKey, useCache: boolean): Promise<Dashboards> {
    // If this fails, the rejection reaches toggleFilters just like one from the collection.
    const user = await mainChannel.request('store:user:getCurrent');
    return mainChannel.request('store:dashboard:getCollection', {
      ...LISTED_TOPICS,
      owners: filter === 'myspace' ? [user.id!] : 'all',
      useCache,
      ...FILTERS[filter].options,
    });
  }

  private search(): void {
    // The query goes into the shared object, where displayList and the template of the next
    // sidebar read it. Blanks alone count as no query.
    remembered.query = this.el.querySelector<HTMLInputElement>('.explorer-sidebar__input')!.value.trim();
    this.displayList();
  }

  private createSection(subList: SubList, show: boolean): SideToolbarSection {
    const { title, topics, userId } = subList;
    const section = new SideToolbarSection({
      headerTemplate: drawHeader,
      expandable: true,
      show,
      title,
      data: subList,
      childView: new DashboardListView({ collection: new Collection<Dashboard>(topics) }),
      ...(userId && { onTitleClick: () => this.openSpace(userId) }),
    });
    // These attributes make the whole section a target of the type "user": findTarget looks for
    // the type, and performDrop reads the id and the name.
    if (userId) Object.assign(section.el.dataset, { type: 'user', id: userId, name: title });
    return section;
  }

  private openSpace(userId: Id): void {
    const route = [Consts.TYPE_USER_TOPICS];
    ventChannel.trigger(Events.STATES_NAVIGATE, { route, ids: { [Consts.TYPE_USER_TOPICS]: userId } });
  }

  /** Something dragged rests above a closed section: its topics may be what it is for. */
  private openSection(target: HTMLElement): void {
    const isOpen = target.querySelector('.sideToolbarSection_header--expandable--opened');
    // The icon is clicked and not the title, which leads to the user's own page. A target without
    // such an icon, like a topic in a list, is left as it is.
    if (!isOpen) target.querySelector<HTMLElement>('.sideToolbarSection_header_icon')?.click();
  }

  /** The topic on the page, or the own one that the user saw last. */
  private getShownDashboardId(): string {
    const shown = mainChannel.request('states:getContextFromType', Consts.TYPE_DASHBOARD);
    // The result is text, for the comparison in displayList. With neither id it is "undefined",
    // which no numeric id equals.
    return String(shown?.cfg.id ?? getQivConfigValue('global', 'myLastDashboard'));
  }
}

/** Tells while something is dragged what letting it go would do. */
function displayHintTexts({ ctrlKey }: KeyboardEvent): void {
  // Without a hint on the page both loops find nothing, so keys pressed outside a drag have no
  // effect here.
  const { action, help } = getHintTexts(ctrlKey);
  for (const element of document.querySelectorAll('.js-hint-action')) element.textContent = action;
  for (const element of document.querySelectorAll('.js-hint-copy')) element.textContent = help;
}
