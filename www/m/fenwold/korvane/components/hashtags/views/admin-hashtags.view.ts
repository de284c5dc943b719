/*
 * Runs the screen on which hashtags and their groups are managed, filling in the shared grouped
 * list with store requests, a grid, a group filter and a toolbar. Clicks in those parts arrive as
 * events on the vent and grid channels; they either list the rows again or run an action from a
 * module that is loaded on demand. Two collections work side by side: rows holds the page on show,
 * while fullCollection gathers the pages seen and carries the selection, whose events keep the
 * toolbar up to date.
 */
import '@/corvex/stores/hashtag-group.store';
import '@/corvex/stores/hashtag.store';
import { Consts } from '@/consts';
import { bringTicksBack } from '@/corvex/helpers/classic-place';
import type Hashtags from '@/corvex/collections/hashtags.coll';
import type HashtagGroup from '@/corvex/models/hashtag-group.model';
import type Hashtag from '@/corvex/models/hashtag.model';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { Collection, type AnyView, type Id, type Selection } from '@/lib/mvc';
import { gridListChannel, mainChannel, ventChannel } from '@/message-channels';
import GroupedListView, {
  type Asking,
  type RowsQuery,
} from '@/fenwold/korvane/components/grouped-list/grouped-list.view';
import type HashtagActions from '@/fenwold/korvane/components/hashtags/hashtag-actions';
import { hashtagText } from '@/fenwold/korvane/components/hashtags/messages';
import HashtagsGrid, { SELECT_LABEL, type Permissions } from './admin-hashtags-grid.view';
import HashtagsGroupsFilterView from './admin-hashtags-groups-filter.view';
import HashtagsToolbar from './admin-hashtags-toolbar.view';

const loadActions = lazy(() => import('@/fenwold/korvane/components/hashtags/hashtag-actions'));

/**
 * Asked for when rows are read and when they are searched, so that the count columns have their
 * numbers in both cases.
 */
const COUNTS = { countDocuments: true, countSources: true, countEntities: true, countLists: true };

/** The administration of hashtags and their groups. */
export default class AdminHashtagsView extends GroupedListView<Hashtag, HashtagGroup> {
  declare rows: Hashtags;
  /** Every hashtag that was listed, so that the selection outlasts pages, searches and groups. */
  declare fullCollection: Collection<Hashtag>;
  declare permissions: Permissions;
  declare protected toolbar: HashtagsToolbar;

  get selection(): Selection<Hashtag> {
    return this.fullCollection.selection(SELECT_LABEL);
  }

  className() {
    return `${super.className()} admin-hashtags`;
  }

  initialize() {
    const may = (right: keyof Permissions) => checkUserRight(Consts.MODULE_HASHTAG, right);
    // The rights are looked up once, here; the grid and the toolbar both get this same object.
    this.permissions = { add: may('add'), edit: may('edit'), delete: may('delete'), admin: may('admin') };
    // Has to exist before the selection getter is used; build puts the first page into it.
    this.fullCollection = new Collection<Hashtag>();
    this.listenTo(ventChannel, {
      [Events.HASHTAG_GRID_REFRESH]: this.whenInSight(
        (group?: HashtagGroup | null, _groups?: unknown, page?: number) =>
          this.refreshGridRegion(group, page),
      ),
      [Events.HASHTAG_GROUP_ADD]: this.command((actions) => actions.addHashtagGroupAction()),
      'hashtags:set-group': this.command((actions, group: Id) => actions.setGroupForSelectedHashtags(group)),
    });
    // The context menu events carry the names of the grid's row actions. The last entry passes a
    // change of the ticked rows on as a request to redraw them, with the same rows.
    this.listenTo(gridListChannel, {
      'contextMenu:hashtag-edit': this.command((actions, row: Hashtag) => actions.editHashtagAction(row)),
      'contextMenu:hashtag-delete': this.command((actions, row: Hashtag) => actions.deleteHashtagAction(row)),
      'body:updateSelected': (rows: Hashtags) => gridListChannel.trigger('body:refreshSelected', rows),
    });
    // Kept in a constant because the clean-up must name the very function that was registered as
    // the reply.
    const answer = () => this;
    gridListChannel.reply('getListThis', answer);
    this.own(() => gridListChannel.stopReplying('getListThis', answer));
  }

  onClickAll() {
    // Takes the same way through the channel as a click on a group, so both end in
    // refreshGridRegion; null means no group and thus all hashtags.
    ventChannel.trigger(Events.HASHTAG_GRID_REFRESH, null, this.groups);
  }

  disableSelectMode(): void {
    // The toolbar need not be called here, as build listens for the selection's events.
    this.selection.deselectAll();
  }

  refreshToolbar(): void {
    // Passes the selected hashtags of all pages seen, not just those on show. An active group of
    // null means that all hashtags are listed.
    this.toolbar.showSelection(this.selection.models, this.activeGroup !== null);
  }

  protected texts() {
    return { groups: hashtagText('hashtagsGroups'), all: hashtagText('allHashtags') };
  }

  protected readRows(asking: Asking) {
    const state = { pageSize: 20, sortKey: 'value' };
    // What the caller asks for is spread last, so it wins over the defaults for page size and
    // sorting.
    return mainChannel.request('store:hashtag:getCollection', { ...COUNTS, state, ...asking });
  }

  protected readGroups(asking: Asking) {
    return mainChannel.request('store:hashtag-group:getCollection', asking);
  }

  protected readTotal(asking: Asking) {
    // A page of one row without the counts will do, as the rows themselves do not matter for a
    // total.
    return mainChannel.request('store:hashtag:getCollection', { pageSize: 1, ...asking });
  }

  protected searchRows(query: RowsQuery) {
    return this.rows.search({ ...COUNTS, ...query });
  }

  protected build(): void {
    const { fullCollection, rows } = this;
    // Only adds: when page 2 replaces page 1 in rows, the hashtags of page 1 stay in
    // fullCollection and their ticks with them.
    const keepPage = () => fullCollection.add(rows.models);
    // Runs before bringTicksBack, which would otherwise be given an empty collection.
    keepPage();
    this.own(bringTicksBack(fullCollection, SELECT_LABEL));
    super.build();
    this.listenTo(rows, 'reset update', keepPage);
    // Joined, this gives "select:all:adminHashtags select:some:adminHashtags
    // select:none:adminHashtags", so the toolbar follows whether all, some or none are ticked.
    const changes = ['all', 'some', 'none'].map((state) => `select:${state}:${SELECT_LABEL}`);
    this.listenTo(fullCollection, changes.join(' '), this.refreshToolbar);
    // Needs the toolbar to exist, so it has to stay below super.build().
    this.listenTo(this.toolbar, 'unselect', this.disableSelectMode);
  }

  protected createGroupsFilter() {
    return new HashtagsGroupsFilterView({ groups: this.groups });
  }

  protected createGrid() {
    const { rows: collection, permissions } = this;
    return new HashtagsGrid({ collection, permissions, className: 'dense', label: hashtagText('title') });
  }

  protected createToolbar() {
    const { permissions, groups } = this;
    // The admin right allows each command even without the right named for it. Someone with just
    // "edit" is allowed to edit a group but not to add, merge or delete.
    const button = (type: string, right: keyof Permissions, run: (actions: HashtagActions) => unknown) => ({
      id: `btn-hashtags-list-${type}`,
      isAllowed: permissions[right] || permissions.admin,
      run: this.command(run),
    });
    // The class names steer visibility in the toolbar's showSelection: adding shows without a
    // selection, merging and deleting hashtags with one, and the two group commands only while a
    // group is active and nothing is selected.
    const commands = [
      {
        ...button('add-hashtag', 'add', (actions) => actions.addHashtagAction()),
        label: hashtagText('add'),
        icon: 'plus',
        className: 'hideOnSelection',
      },
      {
        ...button('merge-hashtags', 'admin', (actions) => actions.mergeHashtagsAction()),
        label: hashtagText('merge'),
        icon: 'resize-small',
        className: 'showOnSelection showOnSelection_2',
      },
      {
        ...button('delete-hashtags', 'delete', (actions) => actions.deleteHashtagsAction()),
        label: t('main:common.delete'),
        icon: 'trash',
        className: 'showOnSelection',
      },
      {
        ...button('edit-hashtag-group', 'edit', (actions) => actions.editHashtagGroupAction()),
        label: hashtagText('hashtagsGroupsEdit'),
        icon: 'pencil',
        className: 'hideOnAllHashtags',
      },
      {
        ...button('delete-hashtag-group', 'delete', (actions) => actions.deleteHashtagGroupAction()),
        label: hashtagText('hashtagsGroupsDelete'),
        icon: 'cancel',
        className: 'hideOnAllHashtags',
      },
    ];
    return new HashtagsToolbar({ commands, groups });
  }

  /** The actions come, with their dialogs, when the first of them is asked for. */
  private command<A extends unknown[]>(run: (actions: HashtagActions, ...values: A) => unknown) {
    // Each call makes a new actions object over this view, once the module is there and provided
    // the view is still alive. A failed import and an action that throws or rejects both end up in
    // the console.
    return this.whenInSight((...values: A) =>
      this.whileAlive(loadActions())
        .then((Actions) => run(new Actions(this), ...values))
        .catch(console.error),
    );
  }
}

/**
 * Merges these events into the shared payload types, so that the compiler checks the values
 * wherever they are triggered or listened for.
 */
declare module '@/events' {
  interface EventPayloads {
    /** Lists the hashtags of a group, or all of them. */
    [Events.HASHTAG_GRID_REFRESH](
      group?: HashtagGroup | null,
      groups?: Collection<HashtagGroup> | null,
      page?: number,
    ): void;
    [Events.HASHTAG_GROUP_ADD](): void;
    /** Gives the selected hashtags a group; none by the empty text. */
    'hashtags:set-group'(group: Id): void;
  }
}

/**
 * Does the same for the grid channel: getListThis is a request that returns an answer, the two
 * "body:" entries are plain notifications.
 */
declare module '@/message-channels' {
  interface GridListRequests {
    /** The screen whose grid is on show. */
    getListThis(): AnyView;
  }
  interface GridListNotifications {
    'body:updateSelected'(rows: Hashtags): void;
    'body:refreshSelected'(rows: Hashtags): void;
  }
}
