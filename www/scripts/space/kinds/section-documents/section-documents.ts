/*
 * Shows the documents of a set of sections in one list, with a search form above it and either
 * charts and a concept cloud or a section tree beside it. The fields of the widget are the single
 * state: the form, the server's paging and sorting and the tree change them, and the request
 * builders read them when a pane is asked for. So a method must set the fields first and call the
 * `update…` methods afterwards. In the work view a `DocumentMover` joins list and tree: each new
 * list registers its titles, each displayed tree its cells, and a drop ends in `moveDocument`.
 */
import { downloadFrom, takeUpChoices } from '@classic/dialogs/export-form';
import { createQIVDialog, type DialogForm } from '@classic/dialogs/form-dialog';
import { showConfirmDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { ClassicEvents } from '@classic/shell/events';
import { keepLook, takeLook } from '@classic/shell/history';
import { hub } from '@classic/shell/hub';
import { change, type Answer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { asHtml, createNode, showFragment } from '@classic/shell/markup/fragments';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { outsideHtml } from '@classic/shell/markup/outside';
import { ownerOf, removeNode } from '@classic/shell/owner';
import { pageView } from '@classic/page/page-view';
import { isOn, settings } from '@classic/shell/settings';
import { jsonTreeView } from '@classic/tree/json-tree-view';
import { myspaceClicked, rubClicked } from '@classic/tree/page-handlers';
import { closeNameEditors } from '@classic/tree/name-editor';
import { keyOf } from '@classic/tree/tree-data';
import { html, type Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { holdFor } from '@/ui/core/hold';
import { showLiveWidget, type DocumentsPayload } from '@classic/space/live-widget';
import { qivMetaWidgetUtils } from '@classic/space/meta-widget-form';
import type { UpdateOptions, WidgetConfig } from '@classic/space/protocol';
import { CELL, documentIdOf, DocumentMover, sectionOf, type DropHit } from './document-mover';
import { chartFields, cloudFields, documentFields, treeFields, type CHARTS, type Saved } from './requests';

declare module '@classic/shell/io/ask' {
  interface Actions {
    /** With the type "warning" nothing has moved yet; `remove` says that the document has left the list. */
    'diff.moveDocument': {
      fields: { document_id: Id; section_id: Id; selected_sections: string; force: boolean };
      payload: { warning?: string; remove?: boolean };
    };
  }
}

/** What the server's panes may ask of the widget. */
interface Change {
  /**
   * Null and a missing value both mean "leave as it is". An empty string or list is a value, so an
   * empty `query` clears the search and counts as a new one.
   */
  rubrique?: Id[] | string | null;
  query?: string | null;
  date_range?: string | null;
  page?: '_next_' | '_previous_' | null;
  sort?: string | null;
}

type ViewName = 'graph' | 'work';

/** Two seconds, and the fading. */
const OVERLAY_TIME = 2500;

/** The documents of some sections: beside their volume and concepts, or beside the tree in which they are filed. */
export class qivDiffMetaWidget extends qivMetaWidgetUtils {
  static readonly GRAPH_VIEW = 'graph';
  static readonly WORK_VIEW = 'work';

  subsections = false;
  status?: string = 'all';
  emptywidget?: string;
  sort = 'date_article desc';
  /**
   * The number 0 at the start, later the comma-joined text of an offset that the server gave.
   */
  offset: Id = 0;
  /**
   * False while the last answer names no such page.
   */
  previous_offset: Id[] | false = false;
  next_offset: Id[] | false = false;
  listDocID: Id[] = [];
  /** The section chosen in the tree, which the list shows in the place of the widget's own. */
  tempRub: Id | false = false;
  readonly currentViewConf: ViewName = 'graph';
  /**
   * False until the user picks a view; `getCurrentView` then falls back to `currentViewConf`.
   */
  currentView: ViewName | false = false;
  treeRubMenu?: jsonTreeView;

  docs: HTMLElement | null = null;
  graph: HTMLElement | null = null;
  cloud: HTMLElement | null = null;
  workContent: HTMLElement | null = null;
  /** While the user has them open. */
  sourceGraph: HTMLElement | null = null;
  kindWebsite: HTMLElement | null = null;

  /**
   * The settings as configured. The request builders take from here what the user cannot change in
   * the search form, such as the display options.
   */
  private saved: Saved = {};
  /** The user may be coming back to it. */
  private isNew = true;
  private readonly mover = new DocumentMover((hit) => this.onDropHit(hit));

  /**
   * The saved settings come first and the kept look is laid over them, so that on a first showing
   * the user's last search, page and view win. In the other order the settings would overwrite
   * them.
   */
  applyConfig(config: WidgetConfig<Saved>): void {
    super.applyConfig(config);
    const saved = (this.saved = config.configuration ?? {});
    this.setRubrique(saved.rubrique ?? []);
    this.rub_names = saved.rub_names ?? [];
    this.subsections = isOn(saved.subsections);
    this.status = saved.status;
    this.query = saved.query ?? '';
    this.dateRange = saved.meta_age ?? ',,';
    this.emptywidget = config.emptywidget;
    this.tempRub = false;
    this.offset = 0;
    // Once it is reset, or has new settings, it begins anew.
    const look = this.isNew ? takeLook(this.lookName) : undefined;
    this.isNew = false;
    // Without a look this changes nothing, since `Object.assign` passes over `undefined`.
    Object.assign(this, look);
    keepLook(this.lookName, look);
  }

  updateWidget(save = false, options?: UpdateOptions): Promise<void> {
    // Forgets the chosen view, so after saving the widget opens in its default one.
    if (save) this.currentView = false;
    return super.updateWidget(save, options);
  }

  // The layout

  renderContent(): void {
    // The server's text takes the place of the whole content. Returning here skips the building of
    // the panes, and with it their requests.
    if (this.emptywidget && this.contentNode) return showFragment(this.contentNode, asHtml(this.emptywidget));
    super.renderContent();
    this.showView();
  }

  buildHeader(): void {
    this.header?.parentElement?.classList.add('section-documents');
    this.createButtonsHeader();
    this.createSection();
    this.createDateRange();
    this.createSearch();
    const views = [
      ['graph', T('diff_graph_view')],
      ['work', T('diff_work_view')],
    ] as const;
    const buttons = views.map(([view, label]) => {
      const button = createNode(
        html`<button type="button" class="mdc-button" data-view="${view}">${label}</button>`,
      );
      // Name editors are closed while the old tree is still there, because changing to the work
      // view builds a new one.
      const show = () => {
        if (this.workContent) closeNameEditors(this.workContent);
        this.currentView = view;
        this.updateView();
      };
      button.addEventListener('click', () => this.leaveContent(show));
      return button;
    });
    // The bar exists only because `createButtonsHeader` ran above. Prepending puts the view
    // buttons in front of the export button.
    this.header?.querySelector('.widget_toolbar')?.prepend(...buttons);
  }

  createButtonsHeader(): void {
    const bar = createNode(html`<div class="widget_toolbar print-hide"></div>`);
    if (isOn(settings.QIV_FEATURE_OFFICE_EXPORT))
      bar.append(createIconButton('icon-file-word', T('diff_export_document'), () => this.showExport()));
    this.form?.before(bar);
  }

  buildLeft(): void {
    // With `tabindex="-1"` the pane can take the focus from a script, which `updateDocuments`
    // needs, without becoming a stop for the Tab key.
    this.docs = createNode(html`<div class="section-documents__list" tabindex="-1"></div>`);
    this.leftContent?.append(this.docs);
    // Must follow the appending of the list, since the tree's pane is inserted in front of it.
    this.buildWorkRub();
    void this.updateDocuments();
  }

  buildWorkRub(): void {
    const tree = createNode(html`<div id="${this.treeId}" class="qiv-tree"></div>`);
    const pane = (this.workContent = createNode(html`<div class="work_view" hidden></div>`));
    const hint = createNode(html`<p class="work_view__hint">${T('diff_section_map_hint')}</p>`);
    pane.append(this.createTitle(htmlLabel('diff_section_map')), hint, tree);
    this.docs?.before(pane);
    const layDrops = (anchor: string) => {
      // The event names the tree that was displayed, and other trees on the page may raise it too.
      if (anchor !== this.treeId) return;
      // `addDrop` leaves out the root, so a tree that shows nothing else yields no targets.
      for (const cell of tree.querySelectorAll<HTMLElement>(CELL)) this.addDrop(cell);
      // The tree holds only the sections that the user may write in.
      const mayFile = this.mover.hasDrops;
      hint.textContent = mayFile ? T('diff_section_map_hint') : T('diff_section_map_read_only');
      // Settles the lock once the tree is known: `showView` has unlocked the titles by the view
      // alone, before there was anywhere to drop them.
      this.mover.setLocked(!mayFile || this.getCurrentView() !== 'work');
    };
    // The listener lives as long as the pane, so a pane that was replaced does not go on laying
    // out targets.
    hub.listen(ClassicEvents.ON_DISPLAYED_TREE, layDrops, ownerOf(pane).signal);
  }

  buildRight(): void {
    // New folds start closed, and the panes of the former ones must not be filled any more.
    this.sourceGraph = this.kindWebsite = null;
    this.graph = createNode(html`<div id="graphdate_${this.id}"></div>`);
    this.cloud = createNode(html`<div id="cloudtag_${this.id}" class="MyCustomCloudTag"></div>`);
    const titles = [htmlLabel('volume_evolution'), htmlLabel('main_concepts')];
    const [volume, concepts] = titles.map((title) => this.createTitle(title));
    this.rightContent?.append(volume!, this.graph, concepts!, this.cloud);
    this.rightContent?.append(
      this.createFold(htmlLabel('diff_volume_by_server'), (pane) => {
        this.sourceGraph = pane;
        void this.updateSourceGraph();
      }),
      this.createFold(htmlLabel('diff_volume_by_website'), (pane) => {
        this.kindWebsite = pane;
        void this.updateKindWebsite();
      }),
    );
    this.updateGraphics();
  }

  // The two views

  getCurrentView(): ViewName {
    return this.currentView || this.currentViewConf;
  }

  /**
   * Leaving the work view also drops the section chosen in the tree. The list then returns to the
   * widget's own sections at the first page, because an offset counted in one list means nothing
   * in the other. Going to the work view needs no more than `showView`, which loads the tree.
   */
  updateView(): void {
    this.showView();
    this.noteLook();
    if (this.getCurrentView() === 'work') return;
    // Compared with `false`, because section 0 is a possible choice and is falsy.
    if (this.tempRub !== false) {
      this.tempRub = false;
      this.offset = 0;
      void this.updateDocuments();
    }
    this.updateGraphics();
  }

  updateWorkView(): void {
    const id = this.treeId;
    // The cells of the former tree are about to go. The new ones are added when the tree reports
    // that it is displayed.
    this.cleanDrops();
    this.treeRubMenu = new jsonTreeView({
      id,
      jsonUrl: `ajax.php?${stringifyRequest(treeFields(this))}`,
      toolsbar: true,
      onBuildLink: (node) => (link) => {
        // One click has two meanings: with a document picked up it files it in this section,
        // otherwise it is an ordinary choice of the section.
        if (!this.mover.putDown(link)) rubClicked(link, false, keyOf(node), id);
      },
    });
  }

  private get lookName(): string {
    // The id keeps the looks of several widgets on one page apart.
    return `documents ${this.id}`;
  }

  /** "Back" and a reload come back to what the user has searched for. */
  private noteLook(): void {
    const { rubrique, rub_names, dateRange, query, sort, offset, currentView } = this;
    keepLook(this.lookName, { rubrique, rub_names, dateRange, query, sort, offset, currentView });
  }

  // The panes

  updateDocuments(): Promise<void> {
    const { docs } = this;
    // The pane's own buttons are about to go.
    if (docs?.contains(document.activeElement)) docs.focus({ preventScroll: true });
    const fields = {
      ...documentFields(this, this.saved),
      parent_id: this.id,
      _CF_rubrique: this.shownSections(),
      _CF_default_sort: this.sort,
      _CF_offset: this.offset,
    };
    // The callback works on the titles inside the pane, so it has to run once the answer's markup
    // is in place.
    return showLiveWidget(docs, fields, (answer) => this.documentsUpdated(answer));
  }

  documentsUpdated({ YUIParam: list }: Answer<DocumentsPayload>): void {
    this.listDocID = list.listDocID ?? [];
    this.previous_offset = list.previous_offset ?? false;
    this.next_offset = list.next_offset ?? false;
    // Empties the mover before the new titles are added; otherwise it would hold on to nodes of
    // the former list. A document that is still being carried is put down as well.
    this.cleanDrags();
    for (const title of this.docs?.querySelectorAll<HTMLElement>('.document_title') ?? [])
      this.addDrag(title);
  }

  updateCloud = () => showLiveWidget(this.cloud, { ...cloudFields(this, this.saved), parent_id: this.id });
  updateChart = () => this.showChart(this.graph, 'volume');
  updateSourceGraph = () => this.showChart(this.sourceGraph, 'source');
  updateKindWebsite = () => this.showChart(this.kindWebsite, 'kind');

  submitForm(): void {
    // The tree is out of date if a section was chosen in it, or if the form names other sections
    // than those shown. For example, `[3, 5]` is compared as "3,5" with the text of the field.
    const isTreeStale = this.tempRub !== false || this.rubrique.join(',') !== this.sectionInput?.value;
    // In the graph view a search is enough, because the tree is built anew whenever the work view
    // returns.
    if (!isTreeStale || this.getCurrentView() !== 'work') return this.search();
    this.leaveContent(() => {
      // The search comes first: `updateWorkView` builds its address from the sections that
      // `search` sets.
      this.search();
      this.updateWorkView();
    });
  }

  private search(): void {
    this.setRubrique(this.sectionInput?.value ?? '');
    // A field that is missing joins as an empty part, so there are always two commas. An age of
    // "7" with no dates gives "7,,".
    this.dateRange = [this.ageInput, this.fromInput, this.toInput].map((field) => field?.value).join(',');
    this.query = this.requestInput?.value ?? '';
    this.offset = 0;
    this.tempRub = false;
    this.noteLook();
    void this.updateDocuments();
    this.updateGraphics();
  }

  /**
   * Carries out what a pane asks for, and reloads no more than that touches: paging and sorting
   * concern the list alone, a new search the graphics as well.
   */
  updateConfig({ rubrique, query, date_range: period, page, sort }: Change): void {
    // Values that were not passed are set again from the current state, which also replaces text
    // that was typed but never submitted.
    this.setRubrique(rubrique ?? this.rubrique);
    this.setQuery(query ?? this.query);
    this.setDateRange(period ?? this.dateRange);
    const isNewSearch = (rubrique ?? query ?? period) != null;
    // With `next_offset` at `[2]`, "_next_" makes the offset "2". If the server gave no such page
    // this is false, the offset stays, and the same page is asked for again.
    const offset = page === '_next_' ? this.next_offset : page === '_previous_' && this.previous_offset;
    if (offset) this.offset = offset.join(',');
    else if (page == null && (isNewSearch || sort != null)) this.offset = 0;
    this.sort = sort ?? this.sort;
    this.noteLook();
    if (isNewSearch || (page ?? sort) != null) void this.updateDocuments();
    if (isNewSearch) this.updateGraphics();
  }

  // Filing

  addDrag = (title: HTMLElement) => this.mover.addDrag(title);
  addDrop = (cell: HTMLElement) => this.mover.addDrop(cell);
  cleanDrags = () => this.mover.cleanDrags();
  cleanDrops = () => this.mover.cleanDrops();

  onDropHit({ drag, drop }: DropHit): void {
    const [summary, section] = [drag.closest('.doc_as_summary'), sectionOf(drop)];
    // A title outside a summary, or a cell without a section of its own, ends the drop without a
    // request.
    if (!summary || !section) return;
    const block = summary.closest<HTMLElement>('.document_block');
    // The first attempt is never forced, so the server can answer with a warning.
    this.moveDocument(documentIdOf(summary), section.id, section.name, block, false).catch(tellFailure);
  }

  /**
   * Sends the move and acts on one of three answers: a warning opens a dialog whose confirmation
   * calls this method again with `force`, `remove` takes the document out of the list, and
   * otherwise only its section label changes. The shown sections go along with the request, and
   * the answer says whether the document has left that list.
   */
  async moveDocument(docId: Id, sectionId: Id, name: string, block: HTMLElement | null, force: boolean) {
    // `showPageWaiting()` is called right away, and what it returns runs when the request settles,
    // whether it succeeds or fails.
    const moving = change('diff.moveDocument', {
      document_id: docId,
      section_id: sectionId,
      selected_sections: this.shownSections(),
      subsections: this.subsections,
      force,
    }).finally(showPageWaiting());
    // Of two moves of one document, the later one must not arrive first.
    const { respType, YUIParam } = await holdFor(moving, block ? [block] : []);
    if (respType === 'warning') {
      const insist = async (): Promise<boolean> => {
        await this.moveDocument(docId, sectionId, name, block, true);
        return true;
      };
      return showConfirmDialog(outsideHtml(YUIParam.warning), insist, htmlLabel('diff_section_map'), {
        validateLabel: htmlLabel('main_move'),
      });
    }
    this.showOverlay(htmlLabel('diff_action_move_to_subsection_successed'));
    if (YUIParam.remove) this.documentMoved(block);
    else this.updateDocumentSection(block, sectionId, name);
  }

  /** The list is asked for again: its count has changed, and the next page would pass over a document. */
  documentMoved(block: HTMLElement | null): void {
    // The request goes before the removal: if the focus is inside the block, `updateDocuments`
    // moves it to the list. Were the block removed first, the focus would fall back to the page.
    void this.updateDocuments();
    removeNode(block);
  }

  updateDocumentSection(block: HTMLElement | null, sectionId: Id, name: string): void {
    const title = T('my_see_documents_from_same_section');
    const link = createNode(html`<a class="section_link" href="#" title="${title}">${name}</a>`);
    link.addEventListener('click', (event) => {
      event.preventDefault();
      myspaceClicked(stringifyRequest({ mod: 'diff', id_rubrique: sectionId }));
    });
    // Replaces everything that stood there, so the document shows just the section it was moved
    // to.
    block?.querySelector('.sections')?.replaceChildren(link);
  }

  showOverlay(message: Html): void {
    // Two quick moves would otherwise stack their messages.
    removeNode(document.querySelector('.qiv_info_overlay'));
    const overlay = createNode(html`<div class="qiv_info_overlay on-dark" role="status">${message}</div>`);
    (pageView.getContextNode('right') ?? document.body).append(overlay);
    ownerOf(overlay).later(OVERLAY_TIME, () => removeNode(overlay));
  }

  private get treeId(): string {
    // One id for three uses: the tree's node, the `jsonTreeView` and the event in `buildWorkRub`
    // that is matched against it.
    return `diff_meta_rub_${this.id}`;
  }

  private shownSections(): string {
    // Sections `[3, 5]` give "3,5" and none give an empty string, while a chosen section 0 gives
    // "0".
    return this.tempRub === false ? this.rubrique.join(',') : String(this.tempRub);
  }

  private showView(): void {
    // There is nothing to switch until all the panes are built.
    if (!this.docs || !this.rightContent || !this.workContent) return;
    const view = this.getCurrentView();
    const isWork = view === 'work';
    this.rightContent.hidden = isWork;
    this.workContent.hidden = !isWork;
    // Changing the lock also puts down a document that is being carried, so none stays picked up
    // across a change of view.
    this.mover.setLocked(!isWork);
    for (const button of this.header?.querySelectorAll<HTMLElement>('[data-view]') ?? [])
      button.setAttribute('aria-pressed', String(button.dataset.view === view));
    if (isWork) this.updateWorkView();
  }

  /** Out of sight they wait: the graph view asks for them whenever it comes back. */
  private updateGraphics(): void {
    if (this.getCurrentView() === 'work') return;
    void this.updateCloud();
    void this.updateChart();
    void this.updateSourceGraph();
    void this.updateKindWebsite();
  }

  /** A further chart, which the server draws only for those who open it. */
  private createFold(title: Html, onToggle: (pane: HTMLElement | null) => void): HTMLElement {
    const fold = createNode<HTMLDetailsElement>(
      html`<details class="section-documents__fold">
        <summary class="widget_pane_title">${title}</summary>
        <div></div>
      </details>`,
    );
    // `toggle` fires after the state has changed, so `open` is already the new one. Closing passes
    // null, which makes the widget forget the pane.
    fold.addEventListener('toggle', () => onToggle(fold.open ? fold.querySelector('div') : null));
    return fold;
  }

  private showChart(pane: HTMLElement | null, chart: keyof typeof CHARTS): Promise<void> {
    return showLiveWidget(pane, { ...chartFields(this, this.saved, chart), parent_id: this.id });
  }

  /**
   * Sends two lists: the ids read from the summaries on display, and those the server named in its
   * last answer.
   */
  private showExport(): void {
    const query = stringifyRequest({
      mod: 'diff',
      action: 'ag_export_myspace',
      sort: this.sort,
      f_doc: Array.from(this.docs?.querySelectorAll('.doc_as_summary') ?? [], documentIdOf).join(','),
      listDocId: this.listDocID.join(','),
    });
    const title = htmlLabel('diff_export_document');
    const dialog = createQIVDialog(`ajax.php?${query}`, submitExport, 'export_myspace', title, {
      modal: true,
      validateLabel: htmlLabel('main_export'),
    });
    // Set before the dialog is started, so that it is in place for the first rendering.
    dialog.onRendering = () => takeUpChoices(dialog);
    dialog.initAndShow();
  }
}

/**
 * The dialog calls this with itself as `this`, so it must stay a plain function; an arrow function
 * would not receive it.
 */
function submitExport(this: DialogForm): true {
  const form = this.getBody().querySelector<HTMLFormElement>('form[name="global"]');
  if (form) downloadFrom(this, form);
  return true;
}
