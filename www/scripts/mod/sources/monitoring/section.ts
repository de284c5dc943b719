import { tellFailure } from '@classic/dialogs/tell-failure';
import { HeaderMenu } from '@classic/shell/builders/header-menu';
import { MenuAction } from '@classic/shell/builders/menu-action';
import { ask } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { loadInto, waitingMessage } from '@classic/shell/markup/waiting';
import { notePlace } from '@classic/page/modules/module';
import type { NavigationRequest } from '@classic/page/sections';
import { byId } from '@classic/shell/nodes';
import { renewOwner } from '@classic/shell/owner';
import { pageView } from '@classic/page/page-view';
import { getModuleRight } from '@classic/shell/settings';
import type { DataTable } from '@classic/widget/data-table/data-table';
import { isInCurrentContext, NO_SERVER, type CatalogueOptions } from '@/corvex/helpers/source-catalogue';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import type { AnyView, Id } from '@/lib/mvc';
import { korvaneChannel, ventChannel } from '@/message-channels';
import { announceSaved, buildCairnelMenu, regionOf } from '@classic/mod/sources/catalogues';
import { editSource } from '@classic/mod/sources/form/edit-source';
import type { ServersData, SourceServer } from '@classic/mod/sources/servers';
import { CatalogueForms } from './catalogue-forms';
import { MonitoringIncidents } from './incidents';
import { MonitoringIndexation } from './indexation';
import { LeftPane } from './left-pane';
import { MONITORING, pathOf } from './protocol';
import { ScriptsMonitoring } from './scripts';
import {
  afterPicking,
  availableOn,
  hasIncidents,
  hasOwnIndex,
  INCIDENTS,
  INDEXATION,
  RUNS,
  SCRIPTS,
  SUMMARY,
} from './sub-sections';
import { MonitoringSummary } from './summary';

const loadRuns = lazy(() => import('./last-indexation'));
const loadExport = lazy(() => import('./export'));

/** How the sources of one server are read. It holds what the user has chosen, and its tables read that back. */
export default class SectionSourceMonitoring {
  servers: SourceServer[] = [];
  selserver: Id;
  sub_section: string;
  filter_activity_sources: 'active' | 'test';
  /** The source whose domains show. */
  currentSource: string | false;
  currentSourceName: string | false;
  advanced = false;
  /** Has the server work its figures out anew; it holds for one display. */
  reset: string | false = false;
  readonly _edit = getModuleRight('sources', 'edit');
  readonly _delete = getModuleRight('sources', 'delete');
  readonly _admin = getModuleRight('sources', 'admin');
  readonly content = createNode(html`<div class="monitoringview"></div>`);
  readonly advancedNode = createNode(
    html`<label class="menu-select"
      ><input type="checkbox" id="advanced" />${htmlLabel('source_advanced_mode')}</label
    >`,
  );
  /** What a form covers has to be drawn anew once that has closed. */
  private isOutdated = false;
  private readonly forms = new CatalogueForms(this.content, () => this.drawOutdated());
  readonly SourcesStores = this.forms.node;
  private readonly actions = new MenuAction('add_monitoring');
  private readonly header = this.BuildHeader();
  private leftPane?: LeftPane;
  private indexation?: MonitoringIndexation;
  private table?: Pick<DataTable, 'refresh'>;
  /** By their ids: a table that shows again keeps its search, order and page. */
  private tables: Record<string, MonitoringIndexation> = {};

  /** It keeps to its context, whichever is in front when an answer comes. */
  constructor(
    cfg: NavigationRequest = {},
    private readonly context = pageView.getCurrentContext()!,
  ) {
    this.selserver = cfg.selserver ?? '';
    this.sub_section = cfg.sub_section || INDEXATION;
    this.filter_activity_sources = cfg.filter === 'test' ? 'test' : 'active';
    this.currentSource = cfg.currentSource || false;
    this.currentSourceName = cfg.currentSourceName || false;
    this.advanced = this.advancedNode.querySelector('input')!.checked = Boolean(cfg.advanced);
  }

  /** Whoever comes for the incidents without naming a server gets one that has them. */
  setServers({ servers, default_server: usual }: ServersData): void {
    this.servers = servers;
    if (this.getCurrentServer()) return;
    this.selserver = usual;
    if (this.sub_section === INCIDENTS && !hasIncidents(this.getCurrentServer()))
      this.selserver = servers.find(hasIncidents)?.id ?? usual;
  }

  getCurrentServer(): SourceServer | undefined {
    return this.servers.find(({ id }) => String(id) === String(this.selserver));
  }

  /** The server and its index, as most requests name them. */
  getScope(): { db: Id; test: 0 | 1 } {
    return { db: this.selserver, test: this.filter_activity_sources === 'test' ? 1 : 0 };
  }

  setHeaderTitle(title: Markup): void {
    showFragment(this.header.querySelector('.big-title')!, asHtml(title));
  }

  selectServer(id: Id): void {
    if (String(id) === String(this.selserver)) return;
    this.selserver = id;
    this.displaySubSection(afterPicking(this.getCurrentServer(), this.sub_section));
  }

  displaySubSection(key: string): void {
    this.sub_section = key;
    this.tables = {};
    this.showDomainsOf(false);
  }

  /** Without a source, all sources show again. */
  showDomainsOf(source: string | false, name: string | false = false): void {
    this.currentSource = source;
    this.currentSourceName = name;
    this.IHContent();
  }

  /** The form of a source of the catalogue's service is the catalogue's; that of any other the platform's own. */
  editSource(id: Id, serverId?: Id): void {
    if (serverId === undefined || !this.getCurrentServer()?.saas)
      return editSource(id, { serverId, callback: () => this.showSaved() });
    void this.buildCairnelMenu({ serverId });
    this.forms.open(serverId, id);
  }

  /** Starts the catalogue of a server out of sight, unless it is there. */
  buildCairnelMenu(options: CatalogueOptions = {}, noCallback = false): Promise<AnyView> | undefined {
    const serverId = Number(options.serverId) === 0 ? NO_SERVER : (options.serverId ?? NO_SERVER);
    const isShown = () => this.SourcesStores.isConnected && isInCurrentContext(this.SourcesStores);
    if (!isShown() || byId(regionOf(serverId))) return undefined;
    // The catalogues of all servers and contexts speak on the same channels.
    const isMeant = () => isShown() && String(this.forms.serverId) === String(serverId);
    const onRender = (view: AnyView) => {
      view.listenTo(korvaneChannel, Events.IFRAME_RESIZE_HEIGHT, (frame: string, height: string | false) => {
        if (isMeant()) this.onCairnelMenuResizeFunction(frame, height);
      });
      if (noCallback) return;
      view.listenTo(ventChannel, {
        [Events.SOURCE_EDIT_CANCEL]: () => isMeant() && this.onSourceEditFormCancel(),
        [Events.SOURCE_EDIT_SUCCESS]: (isLeft) => isMeant() && this.onSourceEditFormSuccess(isLeft),
      });
    };
    const placement = { target: this.SourcesStores, where: 'append', onRender } as const;
    return buildCairnelMenu({ serverId, hidden: true }, placement) || undefined;
  }

  onCairnelMenuResizeFunction(iframeId: string, height: string | false = false): void {
    this.forms.follow(iframeId, height);
  }

  onSourceEditFormCancel(): void {
    this.forms.close();
  }

  onSourceEditFormSuccess(isLeft = false): void {
    announceSaved();
    this.showSaved(isLeft);
  }

  /** One that was left meanwhile takes no other form away. */
  private showSaved(isLeft = false): void {
    if (!isLeft) this.forms.close();
    this.refreshRows();
  }

  /** Whoever mends one source after the other keeps his place in the list. */
  refreshRows(): void {
    if (this.table?.refresh()) return;
    this.isOutdated = true;
    this.drawOutdated();
  }

  private drawOutdated(): void {
    if (this.isOutdated && this.SourcesStores.hidden) this.IHContent();
  }

  IHMenu(): void {
    this.leftPane = new LeftPane(this);
    this.updateMenu();
    showFragment(this.context.panes.left, this.leftPane.node);
  }

  updateMenu(): void {
    this.leftPane?.update();
    // It is ready by the time a name is pressed.
    if (this._edit && this.getCurrentServer()?.saas) void this.buildCairnelMenu({ serverId: this.selserver });
  }

  IHContent(cfg: NavigationRequest = {}): void {
    const { currentSource } = this;
    const server = this.getCurrentServer();
    const key = (this.sub_section = availableOn(server, this.sub_section));
    const pages = new Map<string, () => void>([
      [SUMMARY, () => this.IHSummarymonitoring()],
      [INDEXATION, () => this.IHIndexmonitoring()],
      [RUNS, () => this.IHLastIndexation()],
      [SCRIPTS, () => this.IHScriptsDetails()],
      [INCIDENTS, () => this.IHIncidentsList()],
    ]);
    this.reset = cfg.reset || false;
    this.isOutdated = false;
    // Only a server with an index of its own has one for tests, and shows the choice.
    if (!hasOwnIndex(server)) this.filter_activity_sources = 'active';
    this.forms.abandon();
    const place = {
      sub_section: key,
      selserver: String(this.selserver),
      filter: this.filter_activity_sources,
      ...(this.advanced && { advanced: '1' }),
      ...(currentSource && { currentSource, currentSourceName: this.currentSourceName || '' }),
    };
    notePlace({ ...MONITORING, ...place }, this.context);
    const draw = pages.get(key);
    if (draw) {
      this.preparePane();
      draw();
    } else this.getDatas();
    this.updateMenu();
  }

  /** Its tables end when the module is left, and when another context shows the same ones. */
  resume(): void {
    const { right } = this.context.panes;
    const places = [right, ...right.querySelectorAll('.qivDataTable')];
    if (places.every((place) => place.querySelector('table'))) return;
    this.isOutdated = true;
    this.drawOutdated();
  }

  BuildHeader(): HTMLElement {
    const head = new HeaderMenu(htmlLabel('sources_section_monitoring'));
    this.advancedNode.addEventListener('change', ({ target }) => {
      this.advanced = (target as HTMLInputElement).checked;
      this.IHContent();
    });
    this.actions.add(this.advancedNode);
    this.actions.add({
      key: 'export_csv',
      label: T('mon_exportcsv'),
      icon_class: 'csv32',
      fn: () => this.sendCSVexport(),
    });
    head.left_menu = this.actions;
    return head.Build();
  }

  sendCSVexport(): void {
    const { indexation } = this;
    const name = `${T('sources_section_monitoring')} ${this.currentSourceName || (this.getCurrentServer()?.name ?? '')}`;
    if (indexation)
      loadExport()
        .then((save) => save(indexation, name))
        .catch(tellFailure);
  }

  IHSummarymonitoring(): void {
    void new MonitoringSummary({ section: this }).getData();
  }

  IHIndexmonitoring(): void {
    const isSaas = Boolean(this.getCurrentServer()?.saas);
    const id = `${this.selserver}${this.currentSource || ''}_${this.filter_activity_sources}`;
    this.advancedNode.hidden = isSaas;
    const { look } = this.tables[id] ?? {};
    this.indexation = new MonitoringIndexation(id, this, isSaas, this.advanced && !isSaas, look);
    this.tables[id] = this.indexation;
    void this.show(this.indexation).getData();
  }

  IHLastIndexation(): void {
    const id = `${RUNS}_${this.selserver}_${this.filter_activity_sources}`;
    const fields = { section: 'monitoring', ...this.getScope(), current_path: pathOf(RUNS) } as const;
    this.setHeaderTitle(htmlLabel('last_indexation_stats', this.getCurrentServer()?.name ?? ''));
    void loadInto(this.content, async (owner) => {
      const [Runs, { YUIParam }] = await Promise.all([
        loadRuns(),
        ask('sources.sub_indexation_time', fields, { signal: owner.signal }),
      ]);
      if (owner.hasEnded) return;
      const runs = this.show(new Runs(id, this), 'monitoringLastIndex');
      runs.addData(YUIParam.data);
      runs.updateGraph();
      runs.updateDataTable();
    });
  }

  IHScriptsDetails(): void {
    const isService = this.getCurrentServer()?.saas;
    this.setHeaderTitle(htmlLabel(isService ? 'global_stats_script_saas' : 'monitoring_all_scripts'));
    void this.show(new ScriptsMonitoring('scripts_details', this, isService)).getData();
  }

  IHIncidentsList(): void {
    this.setHeaderTitle(htmlLabel('report_list_incidents_title'));
    // The notes of an incident are a table under its number, which may be a server's too.
    void this.show(new MonitoringIncidents(`incidents_${this.selserver}`, this)).getData();
  }

  /** A page of the server takes the whole pane. */
  getDatas(): void {
    const { sub_section, reset } = this;
    const query = {
      ...MONITORING,
      ...this.getScope(),
      sub_section,
      action: sub_section,
      ...(reset && { reset }),
    };
    showFragment(this.context.panes.right, html``);
    pageView.doRequest(stringifyRequest(query), 'right', this.context.id);
  }

  /** Ends what was shown or on its way. */
  private preparePane(): void {
    const { right } = this.context.panes;
    if (!right.contains(this.header)) {
      renewOwner(right);
      showFragment(right, this.header);
      right.append(this.content, this.SourcesStores);
    }
    renewOwner(this.content);
    this.table = undefined;
    this.setHeaderTitle(htmlLabel('sources_section_monitoring'));
    this.actions.getNode().hidden = this.sub_section !== INDEXATION;
  }

  private show<Table extends Pick<DataTable, 'id' | 'render' | 'refresh'>>(
    table: Table,
    look = 'classic-card',
  ): Table {
    const block = createNode(html`<div id="datatable_${table.id}" class="${look}"></div>`);
    showFragment(this.content, block);
    this.table = table;
    table.render(block).showMessage(waitingMessage());
    return table;
  }
}
