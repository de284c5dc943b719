/*
 * Runs the collection section: a tree on the left, and on the right a form that the server renders
 * as markup. A click, a save or a search goes through `CollExplorer`, which asks `mod.php` or the
 * tree's address and redraws the panes from the answer. `linktree`, `actionNode` and
 * `selec_tree_id` carry the state from one answer to the next request, and `renderLeft` must set
 * them before `renderTree` builds its address. The right pane keeps one `form` element whose
 * contents are swapped, and the input guard is renewed with them. Drawing after a save or a move
 * waits until the form is in view again.
 */
import { whenStarted } from '@classic/bridges/front-end';
import { showConfirmDialog, showFieldProblem } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { Qiv } from '@classic/page/controller';
import { ClassicEvents } from '@classic/shell/events';
import { HelpBoxView } from '@classic/page/help/help-box';
import { hub } from '@classic/shell/hub';
import { change, fetchAnswer, type Answer } from '@classic/shell/io/ask';
import { RequestFailure } from '@classic/shell/io/failure';
import { readQuery, serializeForm, stringifyRequest, type Fields } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { loadInto, showPageWaiting, showWaiting } from '@classic/shell/markup/waiting';
import { notePlace, renamePlace } from '@classic/page/modules/module';
import type { NavigationRequest } from '@classic/page/sections';
import { untilActive } from '@classic/shell/nodes';
import { ownerOf, type Owner } from '@classic/shell/owner';
import type { Context } from '@classic/page/context';
import { getModuleRight } from '@classic/shell/settings';
import { keyOf, sameId, type DataNode } from '@classic/tree/tree-data';
import InputGuard, { findOpenEditors } from '@/ui/core/input-guard';
import confirmed from '@/ui/Dialog/confirmed';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { focusFirstField } from '@/ui/core/first-field';
import { holdFor } from '@/ui/core/hold';
import { iconButton } from '@/ui/core/icon-button';
import { CollectionTree } from './collection-tree';
import { displayQuery, explainQuery } from './explanation';
import {
  acceptSection,
  checkField,
  checkParams,
  checkScenario,
  checkSubject,
  updateScenarioMode,
  type Objection,
} from './forms';
import { nodetype, queryOf, typenode, type ExplorerPage, type TransferMode } from './protocol';
import { showTransferDialog } from './transfer-dialog';
import { TreeDrag } from './tree-drag';

const loadSearchHelp = lazy(() => import('@/corvex/components/metasearch/queries/open-search-help'));

/**
 * Both the id of the container that `renderLeft` draws and the id handed to `CollectionTree`, so
 * the two must stay equal.
 */
const TREE = 'tree_coll_menu';
/**
 * The section's bare place. Fields spread after it add the node, and without them it leads to the
 * start page.
 */
const HERE = { mod: 'coll', section: 'navigate' };

/** The tree of the collection beside the server's form of the chosen node. Those forms call it as `Qiv.getSection()`. */
export class CollExplorer {
  /**
   * Static because a tree link holds no explorer: it asks for the section at the moment of the
   * click and does nothing if another kind of section is current.
   */
  static cellClicked(query: string, treeId?: string): void {
    const section = Qiv.getSection();
    if (!(section instanceof CollExplorer)) return;
    // Place and node change together inside the guard's callback, so a user who stays with his
    // input keeps the old address as well.
    section.guard.leave(() => {
      notePlace({ ...HERE, ...readQuery(query) });
      void section.showNode(query, treeId);
    });
  }

  /**
   * The forms reach these through the section object, so they are exposed as members although the
   * code lives in the neighbouring modules.
   */
  readonly typenode = typenode;
  readonly nodetype = nodetype;
  readonly checkParams = checkParams;
  readonly updateScenarioMode = updateScenarioMode;
  readonly explainQuery = explainQuery;
  readonly displayQuery = displayQuery;

  /**
   * The text of the last search. It fills the box again when the left pane is redrawn and goes
   * with the tree's address as `collfilter`.
   */
  search = '';
  /**
   * The chosen node's key, kind and id joined by an underscore, such as `5_12` for subject 12;
   * `false` when no node is chosen.
   */
  selec_tree_id: string | false = false;
  linktree = '';
  /**
   * The ending of the action ids that clicks ask for; `queryOf` puts the node's kind before it.
   */
  actionNode = '';
  treeView?: CollectionTree;
  requestInput?: HTMLInputElement;

  /**
   * One element for the whole life of the explorer, so guards, focus and scrolling can refer to it
   * while its contents change. The tabindex lets `keepFocus` focus it from code without adding a
   * tab stop.
   */
  private readonly form = createNode(html`<div class="coll-form" tabindex="-1"></div>`);
  private drag?: TreeDrag;
  /**
   * Must stay below `form`: field initialisers run in order, and `guardForm` reads that element.
   */
  private guard = this.guardForm();
  private isSaving = false;

  constructor(readonly cfg: Context['panes']) {
    const owner = ownerOf(cfg.right);
    hub.listen(ClassicEvents.ON_CHANGE_SELECT_RUB, acceptSection, owner.signal);
    // The arrow function looks up `this.guard` only when the pane ends, so it destroys the guard
    // then in use and not the one made at construction.
    owner.onEnd(() => this.guard.destroy());
  }

  /** Rejects when the page can't be had. */
  async IHContent({ ACTION_ID, OBJECT_ID }: NavigationRequest = {}): Promise<void> {
    // Comes before the request, so a click or a form that asks for the current section already
    // finds this one while the page is loading.
    Qiv.setSection(this);
    const { signal } = ownerOf(this.cfg.right);
    const read = (item: Fields) =>
      fetchAnswer<ExplorerPage>('mod.php', { mod: 'coll', pos: 'both', ...item }, { signal });
    // Empty ids are left out of the request altogether. A 404 for a named object leads to one
    // second request without ids, after the place has been renamed; other failures, and a failure
    // of that second request, reach the caller.
    const answer = await read({
      ...(ACTION_ID && { ACTION_ID }),
      ...(OBJECT_ID && { OBJECT_ID }),
    }).catch((error: unknown) => {
      // A place of an earlier visit may have been deleted since.
      if (!(error instanceof RequestFailure) || error.response.status !== 404 || !OBJECT_ID) throw error;
      renamePlace(HERE);
      return read({});
    });
    // The form element goes into the pane first, and the two render methods then fill the left
    // pane and the form.
    showFragment(this.cfg.right, this.form);
    this.renderLeft(answer);
    this.renderRight(answer);
  }

  // The panes

  renderLeft({ YUIParam: page }: Answer<ExplorerPage>): void {
    // An answer may omit either value; the last known one then stays in use, as the tree and its
    // links can't be built without them.
    this.linktree = page.linktree ?? this.linktree;
    this.actionNode = page.actionNode ?? this.actionNode;
    const level = nodetype[page.OBJECT_TABLE ?? ''];
    // `coll_subject` with id 12 gives level 5 and the key `5_12`. An unknown table or a missing id
    // gives `false`, which clears the selection.
    this.selec_tree_id = Boolean(level && page.OBJECT_ID) && `${level}_${page.OBJECT_ID}`;
    const pane = createNode(
      html`<div class="coll-explorer">
        <div id="tree_coll_menu_label" class="qiv-tree__header">
          <span class="qiv-tree__title"
            ><i class="icon-history" aria-hidden="true"></i> ${htmlLabel('menu_map')}</span
          >
          <span id="tree_coll_menu_label_icon"></span>
        </div>
        <div class="h_fieldset"><div id="${TREE}" class="treerub"></div></div>
        <div id="tooltip_coll_menu"></div>
      </div>`,
    );
    pane.prepend(this.createSearchBox(T('search'), (text) => this.filteringOnSearch(text)));
    // The pane has to be in the document before the help box and the tree are made, since both are
    // pointed to their places by id.
    showFragment(this.cfg.left, pane);
    new HelpBoxView('#tooltip_coll_menu', htmlLabel('coll_help'), htmlLabel('coll_help_message')).draw();
    const container = pane.querySelector<HTMLElement>('.treerub')!;
    showWaiting(container);
    // Each drawing makes a new container and so needs a new `TreeDrag`. Without the right to add,
    // `drag` stays undefined: `addDrags` then does nothing and the tree gets no `onTransfer`.
    if (getModuleRight('coll', 'add'))
      this.drag = new TreeDrag(container, {
        onDrop: (source, target, mode) =>
          void this.doDropAction(source.level, source.id, target.level, target.id, mode).catch(tellFailure),
        onLinger: ({ level, id }) => this.treeView?.getNodeByKey(`${level}_${id}`)?.expand(),
      });
    this.renderTree();
  }

  renderRight({ YUIParam: page, html: markup }: Answer<ExplorerPage>): void {
    // An empty `formularRight` counts as none and falls back to the answer's own markup; if that
    // is empty too, the notice below is shown.
    const content = page.formularRight || markup;
    const nothing = html`<p class="classic-card classic-card__empty">
      ${htmlLabel('coll_msg_user_not_subscribed')}
    </p>`;
    // The old guard is destroyed and a fresh one made before the new contents go in, so what was
    // typed into the former form has no bearing on the next one.
    this.guard.destroy();
    this.guard = this.guardForm();
    showFragment(this.form, content ? asHtml(content) : nothing);
  }

  createSearchBox(label: string, onSearch: (text: string) => void): HTMLElement {
    const action = T('search_action');
    const box = createNode(
      html`<div class="classic-search" role="search">
        <input
          type="text"
          id="find_item"
          class="form-control"
          value="${this.search}"
          placeholder="${label}"
          aria-label="${label}"
        />
        ${iconButton('icon-search', action)}
      </div>`,
    );
    const input = (this.requestInput = box.querySelector('input')!);
    input.addEventListener('keydown', (event) => {
      // An Enter that only ends the composition of a character, as in Japanese input, must not
      // start a search.
      if (event.key !== 'Enter' || event.isComposing) return;
      event.preventDefault();
      onSearch(input.value);
    });
    box.querySelector('button')!.addEventListener('click', () => onSearch(input.value));
    return box;
  }

  filteringOnSearch(text: string): void {
    // Stored first, because `renderTree` reads the text from the field when it builds the address.
    this.search = text;
    this.renderTree();
  }

  /**
   * Builds a new tree instead of changing the old one. `onLoaded` is the place for work on its
   * nodes, as they don't exist when this method returns.
   */
  renderTree(onLoaded?: (tree: CollectionTree) => void): void {
    // `false` spreads to nothing, so without a selection the parameter is missing from the address
    // instead of being sent as "false".
    const selection = this.selec_tree_id && { selec_tree_id: this.selec_tree_id };
    const tree = (this.treeView = new CollectionTree({
      id: TREE,
      jsonUrl: `${this.linktree}&${stringifyRequest({ ...selection, collfilter: this.search })}`,
      // The inner function builds the query at the click, with the `actionNode` of that moment. A
      // node without a kind passes no key, and `showNode` then clears the selection.
      onBuildLink: (node) => () =>
        CollExplorer.cellClicked(queryOf(node, this.actionNode), node.i ? keyOf(node) : undefined),
      onDeploy: () => this.addDrags(),
      onTransfer: this.drag && ((item) => this.askForTarget(item)),
      onLoaded: () => {
        // The root has a page too, whatever the answer says.
        tree.allow_root = true;
        // Revealed before it is selected, as the chosen node may lie in a closed branch.
        if (this.selec_tree_id) tree.reveal(this.selec_tree_id);
        tree.select(this.selec_tree_id);
        // During a search, a single remaining node means that only the root is left and nothing
        // matched.
        if (this.search && tree.treeWidget?.getNodes().length === 1)
          tree.element!.querySelector('.qiv-tree__nothing')!.textContent = T('main_tree_nothing_found');
        // The rows have just been drawn, so they still lack the class that makes them draggable;
        // `onDeploy` does the same for branches opened later.
        this.addDrags();
        onLoaded?.(tree);
      },
    }));
  }

  // What the forms call

  GoSave(form_id: string, fieldName: string, fieldLabel: Markup, params = ''): boolean {
    // The result tells only whether the check passed. It is returned before the server has
    // answered, and even before the user has answered a question about open editors.
    return this.save(checkField(fieldName, fieldLabel), form_id, params);
  }

  GoSaveSubject(form_id: string, params = ''): boolean {
    return this.save(checkSubject(), form_id, params);
  }

  GoSaveScenario(form_id: string, param_action: string, param_value: string): boolean {
    return this.save(checkScenario(), form_id, `${param_action}=${param_value}`);
  }

  /** The form stays as it is until the server has accepted. */
  async addItem(query: string): Promise<void> {
    // A second click during a save is dropped, not queued, so one form isn't sent twice at once.
    if (this.isSaving) return;
    this.isSaving = true;
    const endWaiting = showPageWaiting();
    // The failure is told and swallowed here, so the two lines below still run and the form can be
    // sent again.
    await this.submit(query).catch(tellFailure);
    endWaiting();
    this.isSaving = false;
  }

  deleteItem(form_id: string, paramName: string, inValue: Id, inConfirm: Markup): false {
    const query = serializeForm({ id: form_id }, `mod=coll&${paramName}=${inValue}`);
    // A failed deletion isn't caught here: the rejection goes to the dialog that called. `true`
    // reports success to it.
    showConfirmDialog(inConfirm, () => this.submit(query).then(() => true), htmlLabel('main_delete'), {
      validateLabel: htmlLabel('main_delete'),
    });
    return false;
  }

  queryHints(): void {
    // Both are started at once, and the dialog opens when the slower one is done; a failure of
    // either is told to the user.
    Promise.all([loadSearchHelp(), whenStarted()])
      .then(([help]) => help.openSearchHelpDialog())
      .catch(tellFailure);
  }

  // Moving and copying

  addDrags(): void {
    this.drag?.addDrags();
  }

  async doDropAction(
    sourceLevel: number,
    sourceId: Id,
    targetLevel: number,
    targetId: Id,
    mode: TransferMode = 'move',
  ) {
    const key = `${sourceLevel}_${sourceId}`;
    const parent = this.treeView?.getNodeByKey(key)?.data.IDparent;
    // A move to the node that already holds the item would change nothing and is skipped without a
    // request. A copy to the same holder goes through.
    if (mode === 'move' && sameId(parent ?? '', targetId)) return;
    const moving = change('coll.copy_or_move_collitem', {
      mode,
      sourceLevel,
      sourceId,
      targetLevel,
      targetId,
    });
    // Of two moves of one item, the later one must not arrive first.
    await holdFor(moving, this.treeView?.element ? [this.treeView.element] : []);
    // Reached only when the change succeeded. A failure leaves the tree as it was and rejects to
    // the caller, which is the drag's `onDrop` or the transfer dialog.
    this.onceInView(() => this.showMoved(key, `${targetLevel}_${targetId}`, mode));
  }

  private showMoved(key: string, targetKey: string, mode: TransferMode): void {
    // The tree is loaded anew, and the rest runs on its fresh nodes. After a move the focus goes
    // to the item in its new place, after a copy to the target, as the key still names the
    // original.
    this.renderTree((tree) => {
      const target = tree.reveal(targetKey);
      target?.expand();
      // Whoever writes in the form meanwhile keeps his cursor.
      if (!this.form.contains(document.activeElement))
        (mode === 'move' ? tree.getNodeByKey(key) : target)?.getEl()?.focus();
      // The form may tell of what has moved; but what was typed into it counts for more.
      const chosen = tree.treeWidget?.getNodes().find(({ selected }) => selected);
      if (!chosen) return;
      // Taken from the new tree's record, because `FULL_OBJECT_ID` includes the parent's id, which
      // a move may have changed.
      const query = queryOf(tree.recordOf(chosen), this.actionNode);
      // With no open editor the whole form is loaded again. Otherwise only its title is renewed,
      // and a failure of that is ignored, since the change itself has been made.
      if (findOpenEditors().length === 0) void this.showNode(query, this.selec_tree_id);
      else this.renewTitle(query).catch(() => {});
    });
  }

  private async renewTitle(query: string): Promise<void> {
    const { signal } = ownerOf(this.form);
    const answer = await fetchAnswer<ExplorerPage>('mod.php', `${query}&pos=both`, { signal });
    // The page is parsed into a detached element, from which only the title is taken; the fields
    // on show are not touched.
    const page = createNode(html`<div>${asHtml(answer.YUIParam.formularRight || answer.html)}</div>`);
    const title = page.querySelector('.title');
    if (title) this.form.querySelector('.title')?.replaceWith(title);
  }

  /** Each form has its own, as a user who has left one with unsaved input is asked again at the next. */
  private guardForm(): InputGuard {
    return new InputGuard(this.form);
  }

  private askForTarget(item: DataNode): void {
    showTransferDialog(item, `${this.linktree}&collfilter=`, (target, mode) =>
      this.doDropAction(Number(item.i), item.r, target.level, target.id, mode),
    );
  }

  /**
   * Marks the node in the tree at once and then loads its form. Without a key it clears the
   * selection.
   */
  private showNode(query: string, treeId: string | false = false): Promise<void> {
    this.selec_tree_id = treeId;
    if (treeId) this.treeView?.reveal(treeId);
    this.treeView?.select(treeId);
    // Before `loadInto`, which takes away the contents that may hold the focus.
    this.keepFocus();
    return loadInto(this.form, async ({ signal }) => {
      this.renderRight(await fetchAnswer<ExplorerPage>('mod.php', `${query}&pos=both`, { signal }));
      // The form of a new entry, such as `SUJET_NEW`, is ready for typing straight away; for an
      // existing one the focus isn't moved.
      if (readQuery(query).ACTION_ID?.endsWith('_NEW')) focusFirstField(this.form);
    });
  }

  private save(objection: Objection | undefined, formId: string, params: string): boolean {
    if (objection) showFieldProblem(objection.message, objection.field);
    else {
      // The form is serialised when this runs, so after the question below it sends what the
      // fields hold by then.
      const save = () => void this.addItem(checkParams(serializeForm({ id: formId }, `mod=coll&${params}`)));
      // The answer draws the whole pane anew, also the rules beside the form, in which the user may be writing.
      const isBeside = ({ element }: InputGuard) =>
        element !== this.form && this.form.contains(element ?? null);
      if (findOpenEditors().some(isBeside))
        void confirmed({
          title: T('coll_save_without_rule'),
          message: T('coll_save_without_rule_message'),
          confirmLabel: T('main_save'),
        }).then((hasAgreed) => hasAgreed && save());
      else save();
    }
    // `true` means that no field was objected to, even if the user then declines the question and
    // nothing is sent.
    return !objection;
  }

  private async submit(query: string): Promise<void> {
    // Taken before the request: by the time of the answer, `ownerOf(this.form)` could belong to
    // other contents. Its `hasEnded` later tells whether the same form is still there.
    const shown = ownerOf(this.form);
    const saving = fetchAnswer<ExplorerPage>('mod.php', query, { changes: true });
    const answer = await holdFor(saving, [this.form]);
    // Only the form that was sent may count as saved; the guard of a form opened meanwhile must
    // keep its own state.
    if (!shown.hasEnded) this.guard.noteSave();
    this.onceInView(() => this.showSaved(answer, shown));
  }

  private showSaved(answer: Answer<ExplorerPage>, shown: Owner): void {
    // The user has turned to another node meanwhile.
    if (shown.hasEnded) return this.renderTree();
    this.keepFocus();
    // Must precede `renamePlace`, which uses the `actionNode` that this call takes from the
    // answer.
    this.renderLeft(answer);
    this.renderRight(answer);
    this.renamePlace(answer);
    this.form.scrollIntoView({ block: 'start' });
  }

  /** What was new has an id now, and after a deletion the page shows what held it. */
  private renamePlace({ YUIParam: { OBJECT_TABLE = '', OBJECT_ID } }: Answer<ExplorerPage>): void {
    // `coll_scenario` leads to level 6 and on to `SCENARIO`, which is joined with `actionNode`. An
    // unknown table gives 0, which has no name, so the place falls back to `HERE`.
    const type = typenode[nodetype[OBJECT_TABLE] ?? 0];
    const item = type &&
      OBJECT_ID && { ACTION_ID: `${type}_${this.actionNode}`, OBJECT_ID: String(OBJECT_ID) };
    renamePlace({ ...HERE, ...item });
  }

  /** A tree is found by its id, which another view may have too: one that doesn't show follows when it comes forward. */
  private onceInView(draw: () => void): void {
    // Checked when the drawing is due, not when it is requested: during the wait the form may have
    // left the document or another section may have become current.
    const drawHere = () => this.form.isConnected && Qiv.getSection() === this && draw();
    const wait = untilActive(this.form);
    if (wait) void wait.then(drawHere);
    else drawHere();
  }

  /** The form's own buttons are about to go. */
  private keepFocus(): void {
    // Focus moves to the form element itself, as the browser would otherwise drop it to the body
    // when the focused button is removed.
    if (this.form.contains(document.activeElement)) this.form.focus({ preventScroll: true });
  }
}
