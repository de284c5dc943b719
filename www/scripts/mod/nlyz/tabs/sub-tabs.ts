/*
 * Adds to the strip of inner tabs the work on an analysis's values: their list, the graphics,
 * clusters, concept changes and further views. Toolbar buttons, menu entries and the projection
 * dialog lead to `action`, which settles the values and builds a request; `open` turns that into a
 * window or a new tab. Once a tab's content has arrived, the base class calls `completeTab`, which
 * sets up the table before the graphic. When the home tab is to be read again, `updateTabCache`
 * keeps the user's choices in `former`, and `completeTab` restores them if the criterion is still
 * the same.
 */
import { showInformDialog } from '@classic/dialogs/messages';
import { downloadBy } from '@classic/dialogs/tell-failure';
import { showOntoWin } from '@classic/mod/onto/onto-window';
import { platformUrl } from '@classic/shell/io/addresses';
import { fetchAnswer } from '@classic/shell/io/ask';
import { readQuery, serializeForm, stringifyRequest } from '@classic/shell/io/query';
import { T, TF } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { menuManager } from '@classic/shell/menus/menu-manager';
import { byId, toNode, type NodeOrSelector } from '@classic/shell/nodes';
import { openWindow } from '@classic/shell/windows';
import { settings } from '@classic/shell/settings';
import type { Tab } from '@classic/shell/tabs/tab';
import { html } from '@/lib/html';
import { ventChannel } from '@/message-channels';
import type { Nlyz } from '@classic/mod/nlyz/analysis';
import { askToCheck, inAnalysis } from '@classic/mod/nlyz/checked-values';
import { addCluster, removeCluster, updateCluster, withoutUnknown } from '@classic/mod/nlyz/clusters';
import type {
  ActionRecord,
  CheckedValues,
  InnerTabPayload,
  ToolbarIcon,
  ValueMenuEntry,
} from '@classic/mod/nlyz/protocol';
import { NlyzDataTable } from '@classic/mod/nlyz/value-table';
import * as graph from './graph-options';
import { InnerTabs } from './inner-tabs';
import { addConcept, blockConcepts, editConcepts } from './knowledge-actions';
import { createTitleTab, showProjectionDialog } from './projection';
import { ValueMenu } from './value-menu';
import {
  actionRequest,
  cloudRequest,
  diagramRequest,
  isKnownAction,
  needsValues,
  type ViewRequest,
} from './view-requests';

/** What the analyst has chosen among the values of a criterion. */
interface Choices {
  criterion?: string;
  checked: string[];
  clusters: string;
  graphType: string;
}

const tellUnknown = (action: string) => showInformDialog(html`unknow option ${action}`);

/** The inner tabs of an analysis with all that can be done in them, under the names that the server's markup calls. */
export class NlyzSubTab extends InnerTabs {
  readonly menuMetaNlyZ: ValueMenu;
  readonly createTitleTab = createTitleTab;
  /** What was chosen before the values are read again. */
  private former?: Choices;

  constructor(analyse: Nlyz) {
    super(analyse);
    this.menuMetaNlyZ = new ValueMenu(analyse, (entry) => this.runEntry(entry));
    // `this` is passed as the context, and the same context is what `off` uses below to take this
    // object's handlers away when the owner ends.
    ventChannel.on('documentsChange', () => this.countAgain(), this);
    this.owner.onEnd(() => {
      ventChannel.off(null, null, this);
      this.menuMetaNlyZ.destroy();
    });
  }

  setKnown(isKnown: boolean): void {
    menuManager.setKnown(this.menuMetaNlyZ, isKnown);
  }

  // The value list

  createMenuForMeta(): void {
    for (const opener of this.panels.querySelectorAll<HTMLElement>('#list_meta .modifMeta'))
      this.menuMetaNlyZ.addOpener(opener);
  }

  /**
   * An arrow function in a field keeps its `this` even when it is handed on or called detached
   * from the object.
   */
  addMenuForMeta = (opener: HTMLElement) => this.menuMetaNlyZ.openAt(opener);
  createMenuFromData = (entries: ValueMenuEntry[]) => this.menuMetaNlyZ.fill(entries);

  onValuesDrawn(): void {
    this.createMenuForMeta();
    // `updateCluster` is not told which analysis it concerns, so it is called only while this one
    // is the current one.
    if (this.analyse.isCurrentAnalysis()) updateCluster();
  }

  setMetaListOpened(visible = false): void {
    const panel = this.getTabActive()?.panel;
    // A front tab without a value table has nothing to unfold, so `checked` can call this whatever
    // tab is in front.
    if (!panel?.querySelector('#list_meta .table_meta')) return;
    graph.setShown(panel, '#list_meta, #tree_filter_cpts', visible);
    // The toggle is either an image, whose source is swapped and kept if the settings have no such
    // icon, or another element, which gets `aria-expanded`.
    const toggle = panel.querySelector('#list_triangle');
    if (toggle instanceof HTMLImageElement)
      toggle.src = settings.imgs[visible ? 'vert' : 'horiz'] ?? toggle.src;
    else toggle?.setAttribute('aria-expanded', String(visible));
  }

  /** A change of the concepts has the values read again. Whoever made it goes on with those that he had chosen. */
  updateTabCache(index: number): void {
    const home = this.tabs[0];
    // The choices must be read before `super.updateTabCache`, which may start the loading that
    // replaces this markup. If the panel has no check boxes, nothing is recorded and an earlier
    // record stays.
    if (home && index === 0 && home.panel.querySelector('.checkBoxMeta')) {
      const [criteria, ids] = this.analyse.getArrayFromChk() ?? [];
      // With nothing checked, the criterion is taken from the whole list; the `!` relies on the
      // check boxes found above. Criteria "concept,concept" with ids "12,15" give the criterion
      // "concept" and the checked ids "12" and "15".
      const [criterion] = (criteria ?? this.analyse.getArrayFromChk({ all: true })![0]).split(',');
      const clusters = home.panel.querySelector('#clusters')?.textContent.trim() ?? '';
      this.former = {
        criterion,
        checked: ids?.split(',') ?? [],
        clusters,
        graphType: graph.graphTypeOf(home),
      };
    }
    super.updateTabCache(index);
  }

  /** Some of its documents may be gone. All that was chosen for the values and their graphic stays. */
  private countAgain(): void {
    // Not awaited: a failed summary goes to the console and holds up neither the value list nor
    // the graphic.
    this.renewSummary().catch(console.warn);
    const home = this.tabs[0];
    if (!home?.chart) return;
    const cats = graph.valueIn(home, '#cat');
    this.analyse.updateMetaList(cats && `cats=${cats}`);
    home.chart.loadGraph();
  }

  /** The line below the name tells how many they are. To read it brings the analysis forward on the server, too. */
  private async renewSummary(): Promise<void> {
    const summary = this.analyse.tabview?.panelOf(this.analyse)?.querySelector('.nlyz-summary');
    // Reading the page would bring this analysis forward on the server, so it is left alone unless
    // it is the current one here too.
    if (!summary || !this.analyse.isCurrentAnalysis()) return;
    const fields = { mod: 'nlyz', ajax: 1, nid: this.analyse.id };
    const { html: page = '' } = await fetchAnswer('mod.php', fields, { signal: this.owner.signal });
    const present = new DOMParser().parseFromString(page, 'text/html').querySelector('.nlyz-summary');
    if (present) summary.textContent = present.textContent;
  }

  // The graphic of the tab in front

  getGraphParameter = (selector: string) => this.inFront((tab) => graph.valueIn(tab, selector));
  updateAdvGraphOptions = () => this.inFront(graph.updateAdvGraphOptions);
  toggleAdvGraphOptions = () => this.inFront(graph.toggleAdvGraphOptions);
  changeGraphType = () => this.inFront(graph.changeGraphType);
  /**
   * The suffix has the form used for the ids in the tab's label: the home tab of analysis 7 gives
   * "_7_home".
   */
  applyGraphOptions = () =>
    this.inFront((tab) => graph.applyGraphOptions(tab, `_${this.analyse.id}_${tab.get('idTab')}`));

  // Further views

  /** Opens an inner tab or a window for the checked values, or for those of the record. */
  action(action: string, record: ActionRecord = {}): void {
    // An action that needs no values gets an empty list, which passes the next test. `checked`
    // returns undefined after its message, and that ends the call.
    const tab = needsValues(action) ? (record.tab ?? this.checked()) : [];
    if (!tab) return;
    if (!isKnownAction(action)) tellUnknown(action);
    const projection = record.projection && this.analyse.getCriteriaForProjection(record.projection);
    // `record` is spread first, so that the settled values and the converted projection replace
    // its own.
    this.open(actionRequest(action, { ...record, tab, projection }));
  }

  projectionOnCriteria(): void {
    const values = this.checked();
    // The dialog's record brings these values along as `tab`, so `action` doesn't ask for checked
    // ones again.
    if (values) showProjectionDialog(this.analyse, values, (record) => this.action('graphpanel', record));
  }

  /** Of the checked values, or of all. With `flare` the compact concept network. */
  carto({ flare, ...record }: ActionRecord = {}): void {
    const tab = this.analyse.getArrayFromChk() ?? this.analyse.getArrayFromChk({ all: true });
    const form = byId('nlyzdialog') && readQuery(serializeForm({ id: 'nlyzdialog' }));
    // Later entries win: fields of the dialog's form can replace the record's and the title, but
    // not `tab`. Without that dialog `form` is null, and spreading it adds nothing.
    const fields = { ...record, tab_title: flare ? T('dcompact') : T('carto'), ...form, tab };
    if (!flare) this.action('graphpanel', { ...fields, graphType: 'gcarto' });
    else if (tab) this.action('conceptNetwork', { ...fields, flare: 1, crit: 'gcarto' });
  }

  actionCloudMode(element: NodeOrSelector | null, query: string): void {
    const option = toNode(element)?.querySelector<HTMLOptionElement>('option:checked');
    if (option?.value) this.open(cloudRequest(query, option));
  }

  /** `isOfPlatform` says that it shows the platform's own concepts, which the selector "cat" narrows. */
  diagram(mode: string, query: string, _cleanDisplay?: unknown, isOfPlatform?: boolean): void {
    const chosen = [...(inAnalysis('cat')?.querySelectorAll<HTMLOptionElement>('option:checked') ?? [])];
    // Choosing the first option means no narrowing, just like choosing none: both give an empty
    // string. Options 1 and 3 with the values "a" and "c" give "a,c".
    const cats = chosen[0]?.index === 0 ? '' : chosen.map(({ value }) => value).join();
    const [, id] = this.analyse.getArrayFromChk() ?? [];
    // Spreading an empty string or undefined adds no field, so `cats` and `id` are left out when
    // empty. A checked id comes last and replaces one from the request.
    this.open({
      ...diagramRequest(mode, query),
      ...(isOfPlatform ? cats && { cats } : { xtrn: 1 }),
      ...(id && { id }),
    });
  }

  actionExportViewOnMeta(): void {
    const [crit, ID] = this.analyse.getArrayFromChk() ?? [];
    const query = stringifyRequest({
      mod: 'nlyz',
      graphType: this.inFront(graph.graphTypeOf),
      crit: this.analyse.getCurrentCriteria()?.m_name,
      action: 'export',
      nid: this.analyse.id,
    });
    // With nothing checked, `crit` and `ID` are missing from the posted fields; the criterion's
    // name still goes along in the address.
    const fields = Object.entries({ export: 1, level: -1, ...(ID && { crit, ID }) }).map(
      ([name, value]) => html`<input type="hidden" name="${name}" value="${value}" />`,
    );
    const form = createNode<HTMLFormElement>(
      html`<form method="POST" action="${platformUrl(`mod.php?${query}`)}" hidden>${fields}</form>`,
    );
    // Browsers don't submit a form that is outside the document, so it is attached for the
    // duration of the call.
    this.node.append(form);
    downloadBy(form);
    form.remove();
  }

  // Changes

  /** Makes a cluster of the checked values, or removes that of `cluster_id`. */
  actionCluster(_name?: string, { cluster_id: index }: { cluster_id?: number | string } = {}): void {
    // The comparison with `undefined` lets cluster 0 be removed; a test for truth would take it
    // for a request to make a new one.
    if (index !== undefined) return removeCluster(Number(index));
    const values = this.checked(2);
    if (values) addCluster(values[1].split(','));
  }

  actionKDB(action: string, { tab, url = '' }: ActionRecord = {}): void {
    // Adding comes before the values are looked up, since a new concept needs none checked.
    if (action === 'add') return addConcept(this.analyse, url);
    const [, ids] = tab ?? this.checked() ?? [];
    if (!ids) return;
    if (action === 'block') blockConcepts(this.analyse, ids);
    // The concept graph's merging makes aliases too.
    else if (['type', 'alias', 'onmerge'].includes(action))
      editConcepts(this.analyse, url, ids, action !== 'type');
    else tellUnknown(action);
  }

  actionONTO(action: string, { uri, currentType, tmpclassname }: ActionRecord = {}): void {
    // An action without an entry here gives no mode, and then no window opens.
    const mode = { ontview: 'view', cpt_edit: 'newnlyz' }[action];
    const [address, name, type] = [uri, currentType, tmpclassname].map((text) => String(text ?? ''));
    if (mode) showOntoWin(address!, name!, mode, 'qivdialogOntogestion', type!);
  }

  protected completeTab(tab: Tab, { graphic, list_meta_Content: data }: InnerTabPayload): void {
    for (const icon of this.analyse.params?.toolbarIconsHome ?? []) {
      // A button that needs values goes to the value toolbar if the panel has one, otherwise to
      // the general one. With neither, it is left out.
      const ofValues = needsValues(icon.action) && tab.panel.querySelector('.nlyz_value_toolbar');
      (ofValues || tab.panel.querySelector('.nlyz_toolbar'))?.append(this.toolbarButton(icon));
    }
    // Ids mean something only within their criterion, so after a change of criterion the former
    // choices are not restored. Other tabs never take them.
    const former =
      tab === this.tabs[0] && data?.[0]?.crit === this.former?.criterion ? this.former : undefined;
    const anchor = tab.panel.querySelector<HTMLElement>('#list_meta');
    if (anchor && data) {
      const table = new NlyzDataTable({ data, anchor });
      if (former) {
        // Ids are compared as text, as the former ones were read from the page. Clusters are
        // rebuilt without values that have left the list.
        const known = new Set(data.map(({ id }) => String(id)));
        tab.panel.querySelector('#clusters')?.replaceChildren(withoutUnknown(former.clusters, known));
        // The ids "12" and "15" become `{ 12: true, 15: true }`. They are set before `showNow`, so
        // that the first drawing can show them checked.
        table.setCheckedItems(Object.fromEntries(former.checked.map((id) => [id, true])));
      }
      table.onRendering = () => this.onValuesDrawn();
      table.showNow();
    }
    graph.updateAdvGraphOptions(tab);
    if (graphic) graph.drawGraphic(tab, graphic.type, graphic.cfg);
    // The former graph type is chosen after the graphic has been set up, and only if the former
    // choices apply.
    if (former) graph.chooseGraphType(tab, former.graphType);
    // Cleared even when unused, so that old choices can't turn up at a later reading.
    if (tab === this.tabs[0]) this.former = undefined;
  }

  private toolbarButton({ action, title }: ToolbarIcon): HTMLElement {
    const ticks = needsValues(action) && html`data-ticks="1" title="${TF('ErrorCheckConcept', 1)}"`;
    const button = createNode(html`<button type="button" class="mdc-button" ${ticks}>${title}</button>`);
    // No record is passed, so the values are those checked at the moment of the click.
    button.addEventListener('click', () => this.action(action));
    return button;
  }

  private inFront<Result>(run: (tab: Tab) => Result): Result | undefined {
    const tab = this.getTabActive();
    return tab && run(tab);
  }

  /** Nothing, after a message, when they are too few. */
  private checked(least: 1 | 2 = 1): CheckedValues | undefined {
    const values = this.analyse.getArrayFromChk();
    // For a minimum of 2, the ids "12,15" pass, while "12" alone leads to the message and an
    // opened list where more can be checked.
    if (values && values[1].split(',').length >= least) return values;
    askToCheck(least);
    this.setMetaListOpened(true);
    return undefined;
  }

  private runEntry(entry: ValueMenuEntry): void {
    // The entry serves as the record too, so values it carries in `tab` take precedence over the
    // checked ones.
    if (entry.actionType === 'actionKDB') this.actionKDB(entry.id, entry);
    else if (entry.actionType === 'actionONTO') this.actionONTO(entry.id, entry);
    else this.action(entry.id, entry);
  }

  private open(request: ViewRequest): void {
    const { popup, tab_title: name } = request;
    if (popup) {
      const url = platformUrl(`mod.php?${stringifyRequest({ nid: this.analyse.id, ...request })}`);
      return void openWindow({ url, name });
    }
    // `add_tab` has the server create the tab, which is why no id is given below. Once the server
    // has named it, `addClick` takes the field out again, so that later readings don't create
    // another.
    const urlContent = stringifyRequest({ ...request, add_tab: 1, ajax: 1 });
    this.addInnerTabForAnalyse({ name: name ?? T('nlyz_tab_default'), urlContent, isDefault: true });
  }
}
