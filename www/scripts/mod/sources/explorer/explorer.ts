/*
 * Runs the page on which sources are browsed: the tree on the left, the list with a server's
 * catalogue on the right. The current filters are the shared state: a click in the tree, a move in
 * the catalogue or a change of tab ends in updateFilter, which stores them, refreshes the list,
 * marks the node and steers the catalogue. Edit forms open in the catalogue's frame, and the page
 * switches between browsing and editing as events and frame heights come in. The tree loads
 * separately and may arrive after the filters are in use, so what depends on servers copes without
 * them.
 */
import { whenStarted } from '@classic/bridges/front-end';
import { createView } from '@classic/bridges/views';
import { HeaderMenu } from '@classic/shell/builders/header-menu';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { htmlLabel, T, TF } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { showFailure, showWaiting } from '@classic/shell/markup/waiting';
import { byId, one } from '@classic/shell/nodes';
import { ownerOf, type Owner } from '@classic/shell/owner';
import type { Context } from '@classic/page/context';
import { notePlace } from '@classic/page/modules/module';
import type { NavigationRequest } from '@classic/page/sections';
import { pageView } from '@classic/page/page-view';
import { getModuleRight, isOn, settings } from '@classic/shell/settings';
import {
  getCairnelIframeId,
  getCairnelMenuId,
  isInCurrentContext,
  isMediaServer,
  NO_SERVER,
  type FilterInput,
  type SourceExport,
  type SourceFilter,
  type TreeKind,
} from '@/corvex/helpers/source-catalogue';
import type Hashtag from '@/corvex/models/hashtag.model';
import type Source from '@/corvex/models/source.model';
import type { SourceServer, SourceTree as Modes } from '@/corvex/stores/source.store';
import { step } from '@/corvex/stores/store';
import { Events } from '@/events';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { leavePage } from '@/lib/navigation/leaving';
import { coverPage } from '@/lib/navigation/steps';
import { korvaneChannel, mainChannel, ventChannel } from '@/message-channels';
import { announceSaved, buildCairnelMenu, focusCairnelMenu, LIST_ID } from '@classic/mod/sources/catalogues';
import { addSource } from '@classic/mod/sources/form/add-source';
import { hashtagBranches, modeBranches, type Branch } from './branches';
import { exportSources } from './export';
import { pageOf, serverIdOf, toFilter } from './filter';
import { SourceTree } from './source-tree';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    QIV_FEATURE_TAGS?: Flag;
    QIV_HAS_HASHTAGS?: Flag;
  }
}

/**
 * Tags need the feature to be on and the user's right to view them; which right is asked for
 * depends on whether hashtags are in use.
 */
const usesTags = () =>
  isOn(settings.QIV_FEATURE_TAGS) &&
  getModuleRight(isOn(settings.QIV_HAS_HASHTAGS) ? 'hashtag' : 'tags', 'view');

/** Tells the platform's style sheets whether an explorer is in view. */
const markLayout = () =>
  void byId('layout-doc')?.classList.toggle('module-source-navigate', one('.source-explorer') !== null);

/** The sources in a tree; beside it the catalogue of the chosen node's server, and the list of that node's sources. */
export default class SourceExplorer {
  static readonly NAME = 'SourceExplorer';
  static readonly getCairnelMenuId = getCairnelMenuId;
  static readonly getCairnelIframeId = getCairnelIframeId;
  static readonly buildCairnelMenu = buildCairnelMenu;
  static readonly focusCairnelMenu = focusCairnelMenu;

  filters = toFilter({ type: 'mode' });
  view: TreeKind = 'mode';
  /**
   * Undefined until the first tree has loaded. Till then servers() is empty and no server is found
   * by its id.
   */
  modes?: Modes;
  private readonly page = createNode(html`<div class="source-explorer source-explorer--starting"></div>`);
  private readonly area = createNode(
    html`<div id="filter_content" class="filter_content qiv-tree source-tree"></div>`,
  );
  /**
   * A click first passes through leavePage. Its second callback puts the mark back on the node of
   * the current filters, for a click that isn't followed.
   */
  private readonly tree = new SourceTree(this.area, (filter) =>
    leavePage(
      () => this.updateFilter(filter),
      () => this.tree.mark(this.filters),
    ),
  );
  private readonly owner: Owner = ownerOf(this.page);
  /**
   * Set while the form covers the list; calling it ends the cover.
   */
  private uncover?: () => void;
  /**
   * Number of the latest load, by which buildTree recognizes an answer that has been overtaken.
   */
  private treeLoads = 0;
  /**
   * Becomes true with the first catalogue shown, so that redrawing the tree doesn't steer the
   * catalogue again.
   */
  private hasCatalogue = false;
  /** The open form is that of a row, whose server needn't be the one that the tree shows. */
  private edited?: Source;
  /** A frame that is still starting reports its first page before the form. */
  private awaitsForm = false;

  /** The request may name the node that shows first, as `noteNode` writes it. */
  constructor(
    private readonly panes: Context['panes'] = pageView.getCurrentContext()!.panes,
    { tree, node }: NavigationRequest = {},
  ) {
    // The view must be settled before the next line, as rootFilter depends on it. Any tree other
    // than "hashtag" leaves it at "mode".
    if (tree === 'hashtag') this.view = tree;
    this.filters = node ? (JSON.parse(node) as SourceFilter) : toFilter(this.rootFilter());
  }

  display(): void {
    // markLayout looks for an explorer in the document, so it waits for a microtask to let the
    // removal finish first.
    this.owner.onEnd(() => queueMicrotask(markLayout));
    this.owner.onEnd(() => this.endCover());
    this.listen();
    this.BuildRight();
    this.buildLeft();
    markLayout();
  }

  BuildRight(): void {
    const header = new HeaderMenu(htmlLabel('sources_module_name')).Build();
    if (getModuleRight('sources', 'add')) header.firstElementChild!.append(this.buildAddButton());
    // The list's element must be in the page before createSourceListView looks it up there.
    this.page.replaceChildren(header, createNode(html`<div id="${LIST_ID}"></div>`));
    showFragment(this.panes.right, this.page);
    this.createSourceListView();
  }

  buildLeft(): void {
    const side = createNode(
      html`<div class="left_content_menu source-explorer__side">
        <div id="filter_content_label" ${usesTags() && html`hidden`}>
          ${T('bq_sources')}<span id="filter_content_label_icon"></span>
        </div>
        <div id="local-form"></div>
      </div>`,
    );
    // The last child is the local form's element, so the tree lands between the label and that
    // form.
    side.lastElementChild!.before(this.area);
    showFragment(this.panes.left, side);
    if (usesTags()) this.buildTreeTabs(side);
    showWaiting(this.area);
    void this.buildTree();
  }

  createSourceListView(): void {
    void createView({
      target: this.page.querySelector<HTMLElement>(`#${LIST_ID}`),
      where: 'over',
      regionId: 'source-list',
      viewPath: 'source/source-list/source-list.view',
      // The tree may have been clicked while the list was on its way.
      viewOptions: { getFilters: () => this.filters },
    });
  }

  /**
   * Loads may overlap, and the latest wins. If load 1 answers after load 2 has begun, 1 no longer
   * equals the counter and its result is dropped; the same goes for its failure, and for anything
   * that comes after the page has ended.
   */
  async buildTree(useCache = false): Promise<void> {
    const load = ++this.treeLoads;
    const isWanted = () => load === this.treeLoads && !this.owner.hasEnded;
    try {
      const [modes, hashtags] = await this.readTree(useCache);
      if (!isWanted()) return;
      // Stored for both views: the hashtag tree takes its total from here, and filters look up
      // their servers here.
      this.modes = modes;
      if (hashtags) this.createHashtagTree(hashtags.models);
      else this.createModeTree(modes);
    } catch {
      // An outdated failure must not cover the tree of a newer load.
      if (!isWanted()) return;
      this.page.classList.remove('source-explorer--starting');
      showFailure(this.area, htmlLabel('sources_tree_failed'), () => {
        showWaiting(this.area);
        void this.buildTree();
      });
    }
  }

  createModeTree(modes: Modes): void {
    this.showTree(modeBranches(modes));
  }

  createHashtagTree(hashtags: readonly Hashtag[]): void {
    const sign = isOn(settings.QIV_HAS_HASHTAGS) ? '#' : '';
    this.showTree(hashtagBranches(hashtags, this.modes?.count ?? 0, sign));
  }

  reloadTree(): void {
    void this.buildTree();
  }

  /**
   * The view changes first, because rootFilter and the loading both read it. The source tree may
   * then come from the cache, while hashtags are still asked for afresh.
   */
  onTabChange(view: TreeKind): void {
    if (view === this.view) return;
    this.view = view;
    showWaiting(this.area);
    this.updateFilter(this.rootFilter());
    void this.buildTree(true);
  }

  /** Shows the sources of a node, and its page of the catalogue. */
  updateFilter({ navigateInCairnelMenu = true, ...input }: FilterInput): void {
    // A server found in the tree lends its id and type to the filter. If it isn't found, say
    // because the tree hasn't loaded, the input's own server goes through as it is.
    const server = this.serverOf(serverIdOf(input));
    const filters = toFilter(server ? { ...input, server: { id: server.id, type: server.type } } : input);
    const isNew = JSON.stringify(filters) !== JSON.stringify(this.filters);
    const wasEditing = this.page.classList.contains('source-explorer--editing');
    // Choosing the current node again has an effect just while a form is open: it closes the form
    // and returns to the node's page, without a new place or a refresh of the list.
    if (!isNew && !wasEditing) return;
    this.filters = filters;
    if (isNew) this.noteNode();
    this.showEditing(false);
    if (isNew) ventChannel.trigger(Events.SOURCE_LIST_REFRESH, { filters });
    this.tree.mark(filters);
    this.navigateInCairnelMenu(navigateInCairnelMenu);
  }

  updateFilterFromQuickAccess({ r: { type, value, subtype } }: { r: FilterInput }): void {
    this.updateFilter({ type, value, subtype });
  }

  /** Shows the catalogue of the filter's server, or of the first one; at the filter's page, unless it is there. */
  navigateInCairnelMenu(steers = true): void {
    // A filter without a known server falls back to the first one, and with no servers at all to
    // NO_SERVER.
    const server = this.serverOf(serverIdOf(this.filters)) ?? this.servers()[0];
    const { navigate, url } = pageOf(this.filters);
    const isOrbelle = isMediaServer(server?.type);
    this.hasCatalogue = true;
    this.showServerName(server?.id);
    // `url` serves a catalogue that has yet to be made, `navigate` one that exists. The latter is
    // left out when the catalogue itself reported the move.
    void focusCairnelMenu({ serverId: server?.id ?? NO_SERVER, url, isOrbelle, ...(steers && { navigate }) });
  }

  onSourceExport(request: SourceExport): void {
    exportSources(this.filters, request);
  }

  /**
   * Without a source the form is for a new one, and the server's name stays as it was.
   */
  displaySourceEditForm(source?: Source): void {
    this.edited = source;
    this.awaitsForm = true;
    if (source) this.showServerName(source.get('serverId'));
    this.showEditing(true);
  }

  onSourceEditFormCancel(): void {
    // Taken before showEditing(false) clears it. After a row's form the catalogue goes back to the
    // page of the current filters, perhaps on another server.
    const { edited } = this;
    this.showEditing(false);
    if (edited) this.navigateInCairnelMenu();
  }

  onSourceEditFormSuccess(isLeft = false): void {
    announceSaved();
    this.showSaved(isLeft);
  }

  /** One that was left meanwhile takes no other form away. */
  private showSaved(isLeft: boolean): void {
    // Worked out before the form is closed, since closing forgets the edited source and would make
    // every save look new.
    const isNew = !isLeft && !this.edited;
    if (!isLeft) this.onSourceEditFormCancel();
    ventChannel.trigger(Events.SOURCE_LIST_REFRESH, { filters: this.filters, isNew });
  }

  onSourceDelete(): void {
    this.refresh();
  }

  /** The bridge gives the frame its height. One that wants all the room takes that of the list. */
  onCairnelMenuResizeFunction(frame: string, height: string | false): void {
    // The frame is named by a selector, of which byId needs the part after the first character.
    const catalogue = byId(frame.slice(1))?.parentElement;
    if (!catalogue || catalogue.classList.contains('hidden')) return;
    if (height === false) {
      this.awaitsForm = false;
      this.showEditing(true);
    }
    // A form may go without a word: by the breadcrumb, or as it couldn't be had.
    else if (!this.awaitsForm) this.onSourceEditFormCancel();
  }

  /**
   * Records the tree and the node in the shape that the constructor reads back, so the two must
   * change together.
   */
  private noteNode(): void {
    const { view, filters } = this;
    notePlace({ mod: 'sources', section: 'navigate', tree: view, node: JSON.stringify(filters) });
  }

  private listen(): void {
    // Events reach every explorer that still exists, but the wrapped method runs just in the one
    // whose context is current. The methods are handed over unbound, hence the apply.
    const here =
      <Values extends unknown[]>(run: (...values: Values) => void) =>
      (...values: Values) => {
        if (isInCurrentContext(this.page)) run.apply(this, values);
      };
    korvaneChannel.on(Events.IFRAME_RESIZE_HEIGHT, here(this.onCairnelMenuResizeFunction), this);
    mainChannel.on(Events.SOURCE_DELETE, here(this.onSourceDelete), this);
    ventChannel
      .on('sourceFilter:onChange', here(this.onTabChange), this)
      .on(Events.SOURCE_EDIT, here(this.displaySourceEditForm), this)
      .on(Events.SOURCE_EDIT_CANCEL, here(this.onSourceEditFormCancel), this)
      .on(Events.SOURCE_EDIT_SUCCESS, here(this.onSourceEditFormSuccess), this)
      .on(Events.SOURCE_EXPORT, here(this.onSourceExport), this)
      .on(Events.SOURCE_TREE_NAVIGATE, here(this.followCatalogue), this)
      .on(Events.SOURCE_TREE_REFRESH, here(this.reloadTree), this);
    // Not wrapped in `here`, because the layout class has to follow the change even when this page
    // isn't the current one.
    hub.listen(ClassicEvents.ON_CONTEXT_CHANGED, () => this.onContextChanged(), this.owner.signal);
    // Passing `this` as context to each `on` is what lets these calls remove the whole set at
    // once.
    this.owner.onEnd(() => {
      korvaneChannel.off(null, null, this);
      mainChannel.off(null, null, this);
      ventChannel.off(null, null, this);
    });
  }

  /** Sources may have been changed in the context that the user comes from. */
  private onContextChanged(): void {
    markLayout();
    if (isInCurrentContext(this.page)) this.refresh();
  }

  private refresh(): void {
    this.reloadTree();
    ventChannel.trigger(Events.SOURCE_LIST_REFRESH, { filters: this.filters });
  }

  /** The home of a catalogue names no server: the list stays with the one that it has. */
  private followCatalogue(input: FilterInput): void {
    // The input is spread last, so a server of its own wins. With server 7 chosen, an input of
    // just a type and value keeps 7.
    this.updateFilter({ server: this.filters.server, ...input });
  }

  private buildTreeTabs(side: HTMLElement): void {
    // They have their room from the start: the tree would move under the pointer.
    const place = createNode(html`<div class="source-explorer__kinds"></div>`);
    // Goes in before the tabs are requested, so they have a target as soon as their view arrives.
    side.prepend(place);
    void createView({
      target: place,
      where: 'append',
      regionId: 'source-tree-filters',
      viewPath: 'source/source-tree-filters/source-tree-filters.view',
      viewOptions: { userDefaultFilter: this.view },
    });
  }

  private buildAddButton(): HTMLElement {
    const button = createNode(
      html`<button type="button" class="mdc-button mdc-button--unelevated source-explorer__add">
        <i class="icon-plus" aria-hidden="true"></i>${T('source_add_new')}
      </button>`,
    );
    // With a form open, the save counts as one that was left: the form stays and the list isn't
    // told of a new source. Otherwise the list is refreshed with isNew set.
    const callback = () => {
      // Another source's form may be open beside the dialog.
      this.showSaved(this.page.classList.contains('source-explorer--editing'));
      this.reloadTree();
    };
    // The server is read at the click, so the dialog gets that of the node chosen by then.
    button.addEventListener('click', () =>
      addSource({ context: { server_restriction: serverIdOf(this.filters) }, callback }),
    );
    return button;
  }

  /**
   * In the mode view the second entry is `false`, by which buildTree picks the kind of tree. If
   * either request fails the whole load fails.
   */
  private async readTree(useCache: boolean) {
    await whenStarted();
    const wanted = { useCache: false, countSources: true, all: true };
    return Promise.all([
      step((asked) => mainChannel.request('store:source:getTree', { ...asked, useCache })),
      this.view === 'hashtag' &&
        step((asked) => mainChannel.request('store:hashtag:getCollection', { ...asked, ...wanted })),
    ]);
  }

  private showTree(root: Branch): void {
    showFragment(this.area, html``);
    this.area.classList.toggle('mode-tree', this.view === 'mode');
    this.area.classList.toggle('tag-tree', this.view === 'hashtag');
    // Drawing comes before the check and the mark, as both refer to the nodes of the new tree.
    this.tree.draw(root);
    // The last source of a hashtag takes its node with it.
    const isLost = this.filters.type === 'tag' && !this.tree.has(this.filters);
    // Falls back to the root. This shows a catalogue as well, so the last line of the method
    // doesn't do it a second time.
    if (isLost) this.updateFilter(this.rootFilter());
    this.tree.mark(this.filters);
    if (!this.hasCatalogue && isInCurrentContext(this.page)) this.navigateInCairnelMenu();
  }

  /**
   * Matches the filter of the drawn root: "mode" in the source tree, "all" among the hashtags.
   */
  private rootFilter(): FilterInput {
    return { type: this.view === 'mode' ? 'mode' : 'all' };
  }

  /**
   * JavaScript lists whole-number keys in ascending order: of servers 12 and 3, the first is 3.
   */
  private servers(): SourceServer[] {
    return Object.values(this.modes?.servers ?? {});
  }

  private serverOf(id?: Id): SourceServer | undefined {
    // Ids are compared as text, so 7 and "7" are the same server.
    return this.servers().find((server) => String(server.id) === String(id));
  }

  private showServerName(id?: Id): void {
    const name = this.serverOf(id)?.name;
    // A non-breaking space instead of an empty text keeps the line's height when there is no name.
    this.page.querySelector('.sub-title')!.textContent = name ? TF('sources_catalogue_of', name) : '\u00a0';
  }

  private showEditing(isEditing: boolean): void {
    // Kept for the last line, since the field is cleared before the focus is moved.
    const { edited } = this;
    this.page.classList.toggle('source-explorer--editing', isEditing);
    if (isEditing) {
      // Opening is reported twice, by the edit event and by the frame's height; `??=` keeps it to
      // one cover.
      this.uncover ??= coverPage({ goBack: () => this.leaveForm(), element: this.page, isInView: true });
      return;
    }
    this.edited = undefined;
    this.awaitsForm = false;
    this.endCover();
    // Focus that is outside this page is left where it is.
    if (edited && this.page.contains(document.activeElement)) this.focusRow(edited);
  }

  /** Whoever mends one source after the other goes on from its row. */
  private focusRow(source: Source): void {
    // Stringified so that the key stands quoted and escaped in the attribute selector. A row that
    // is no longer listed simply gets no focus.
    const key = JSON.stringify(String(source.get('sourceKey')));
    this.page.querySelector(`[data-sourcekey=${key}]`)?.closest('button')?.focus({ preventScroll: true });
  }

  /** The form takes the place of the list, to which the browser's "back" leads. */
  private async leaveForm(): Promise<boolean> {
    // No answer counts as consent. A refusal returns false and leaves the form as it is.
    const isLeaving = (await mainChannel.request('states:confirmLeaving')) ?? true;
    if (!isLeaving) return false;
    this.showEditing(false);
    this.navigateInCairnelMenu();
    return true;
  }

  /**
   * May be called repeatedly. Clearing the field lets the next form set a cover of its own.
   */
  private endCover(): void {
    this.uncover?.();
    this.uncover = undefined;
  }
}
