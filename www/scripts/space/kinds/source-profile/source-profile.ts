/*
 * Shows one source as a header with key figures and a search form, above its documents, volume
 * chart and concept cloud. Rendering asks for the header and the panes side by side; the form
 * follows only with the header's answer. The panes are asked from the widget's own state (view,
 * query, period, order, page), which the form, the view selector and updateConfig write before
 * they refresh anything. Outside a dialog that state is also kept, to be taken up again for the
 * same source. The right to see the index and the script mode decide which view counts and whether
 * the panes show.
 */
import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { Qiv } from '@classic/page/controller';
import { ClassicEvents } from '@classic/shell/events';
import { keepLook, takeLook } from '@classic/shell/history';
import { hub } from '@classic/shell/hub';
import { ask } from '@classic/shell/io/ask';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { loadInto } from '@classic/shell/markup/waiting';
import { renewOwner } from '@classic/shell/owner';
import { getModuleRight } from '@classic/shell/settings';
import { cleanExcerpt } from '@classic/shell/markup/outside';
import { html, type Html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { showLiveWidget } from '@classic/space/live-widget';
import { qivMetaWidgetUtils } from '@classic/space/meta-widget-form';
import type { WidgetConfig, WidgetId, WidgetRecord } from '@classic/space/protocol';
import { chartFields, cloudFields, documentFields, type SourceInfo } from './requests';

const loadSaveDrawing = lazy(() => import('@classic/widget/graphic/save-drawing'));

interface Saved {
  source_id?: Id;
  /** "published" or "indexed". */
  view?: string;
  source?: SourceInfo;
}

/** What the user has searched for, in which of the two views. */
type Look = Pick<qivSourceProfile, 'sourceId' | 'view' | 'query' | 'dateRange' | 'sort' | 'offset'>;

interface InDialog {
  dialog?: Pick<DialogPanel, 'updateSizeAndPosition'>;
}

/** What the server's panes may ask of the widget. */
interface Change {
  /**
   * Only whether it is given counts: it sends the list back to its first page, unless a page is
   * asked for as well.
   */
  rubrique?: unknown;
  query?: string | null;
  date_range?: string | null;
  page?: '_next_' | '_previous_' | null;
  sort?: string | null;
}

/**
 * Copes with a source that hasn't been answered yet and with tags that are null: both give an
 * empty list.
 */
const keyFigures = ({ tags }: SourceInfo = {}) =>
  html`${Object.entries(tags ?? {}).map(
    ([label, value]) =>
      html`<div>
        <dt>${label}</dt>
        <dd>${value}</dd>
      </div>`,
  )}`;

/** One source: its key figures, its documents as kept or as indexed, their volume and their concepts. */
export class qivSourceProfile extends qivMetaWidgetUtils {
  sourceId: Id = 0;
  view = '';
  source?: SourceInfo;
  dialog: InDialog['dialog'];
  /** Empty: the view's own. */
  sort = '';
  offset: Id = 0;
  /**
   * The ids that lead to the neighbouring pages, as the list shown last gave them; false where
   * there is no such page.
   */
  previous_offset: Id[] | false = false;
  next_offset: Id[] | false = false;

  docs: HTMLElement | null = null;
  graph: HTMLElement | null = null;
  cloud: HTMLElement | null = null;
  cloudTitle: HTMLElement | null = null;
  views: HTMLSelectElement | null = null;

  constructor(id: WidgetId, cfg: WidgetRecord & InDialog = {}) {
    super(id, cfg);
    // The fields above get their initial values only once super() has returned, and would
    // overwrite what was set before that. So the configuration is applied here.
    this.applyConfig(cfg);
    hub.listen(ClassicEvents.ON_CAPTURE_CHANGED, () => void this.updateFigures(), this.owner.signal);
  }

  applyConfig(config: WidgetConfig<Saved> & InDialog): void {
    super.applyConfig(config);
    // A configuration that leaves out the source or the view keeps the current one, and so doesn't
    // count as a change of list. The answer about the source has no such default: it is dropped
    // until the header has asked again.
    const { source_id = this.sourceId, view = this.view, source } = config.configuration ?? {};
    // A page and an order belong to one list.
    if (source_id !== this.sourceId || view !== this.view) Object.assign(this, { offset: 0, sort: '' });
    this.sourceId = source_id;
    this.view = view;
    this.source = source;
    this.dialog = config.dialog ?? this.dialog;
    // A kept look comes last and so wins over the configured view, but only for the same source: a
    // look of source 7 is ignored once the widget shows source 9. A dialog starts afresh.
    const look = this.dialog ? undefined : (takeLook(this.lookName) as Look | undefined);
    if (look?.sourceId === source_id) Object.assign(this, look);
  }

  accessIndexView(): boolean {
    return getModuleRight('sources', 'view');
  }

  /**
   * Without the right to see the index the view is always the published one, whatever `view` says.
   * With that right, an empty `view` counts as indexed.
   */
  isPublishedView(): boolean {
    return this.view === 'published' || !this.accessIndexView();
  }

  // The layout

  buildHeader(): void {
    const { description, header } = this;
    if (!description || !header) return;
    header.parentElement!.classList.add('source-profile');
    // The mode of the source isn't known yet. In the indexed view the panes therefore stay hidden
    // until checkConnector has seen the answer.
    this.showContent(this.isPublishedView());
    void loadInto(description, async ({ signal }) => {
      this.source = (await ask('sources.getSourceInfo', { source_id: this.sourceId }, { signal })).YUIParam;
      this.realBuildHeader();
    });
  }

  realBuildHeader(): void {
    if (!this.description) return;
    const { name, description, mode } = this.source ?? {};
    showFragment(
      this.description,
      html`${this.accessIndexView() && this.viewSelector()}
        <div class="MyCustomDataTitle" dir="auto">${name}</div>
        <div class="MyCustomDataDescription" dir="auto">${cleanExcerpt(description)}</div>
        ${mode === 'script' && html`<p class="widget_warning">${htmlLabel('source_script_mode_warn')}</p>`}
        <dl class="source-profile__figures">${keyFigures(this.source)}</dl>`,
    );
    // Only a direct child will do, as the description of the source is markup too and may hold a
    // select of its own. It is null for a user who may not see the index.
    const views = (this.views = this.description.querySelector<HTMLSelectElement>(':scope > select'));
    views?.addEventListener('change', () => {
      Object.assign(this, { view: views.value, sort: '', offset: 0 });
      this.updateAll();
      this.checkConnector();
    });
    // The fields are made only now, but take their first values from `dateRange` and `query`, so a
    // look that was taken up shows in them.
    this.createDateRange();
    this.createSearch();
    this.checkConnector();
  }

  /** A source that is read through a script has nothing to show in the indexed view. */
  checkConnector(): void {
    // A script's source in the indexed view gives false: panes hidden, warning shown. Choosing the
    // published view turns both round.
    const hasContent = this.isPublishedView() || this.source?.mode !== 'script';
    this.showContent(hasContent);
    this.description?.querySelector(':scope > .widget_warning')?.toggleAttribute('hidden', hasContent);
  }

  buildLeft(): void {
    // The pane takes over the id that the base gives its column.
    this.leftContent?.removeAttribute('id');
    this.docs = createNode(
      html`<div id="mydiffsrc_${this.id}" class="section-documents" tabindex="-1"></div>`,
    );
    this.leftContent?.append(this.createTitle(htmlLabel('documents_list')), this.docs);
    void this.updateDocuments();
  }

  buildRight(): void {
    this.graph = createNode(html`<div id="graphdate_${this.id}"></div>`);
    this.cloud = createNode(html`<div id="cloudtag_${this.id}" class="MyCustomCloudTag"></div>`);
    this.cloudTitle = this.createTitle(htmlLabel('main_concepts'));
    const chartTitle = this.createTitle(htmlLabel('volume_evolution'));
    chartTitle.append(this.createExportButton(this.graph));
    this.rightContent?.append(chartTitle, this.graph, this.cloudTitle, this.cloud);
    void this.updateChart();
    void this.updateCloud();
  }

  createReset(): HTMLElement {
    // The callback replaces the base's reset, so view and order stay as they are. The fields must
    // be emptied first, because submitForm reads the query and the period back from them.
    return super.createReset(() => {
      this.setQuery('');
      this.setDateRange(',,');
      this.submitForm();
    });
  }

  // The panes

  updateDocuments(): Promise<void> {
    const { docs } = this;
    // The server warns of an order by relevance without a query.
    this.sort ||= this.isPublishedView() ? 'date_article' : 'date';
    // Comes after the order has been filled in, so that the kept look holds the order that is
    // really asked for.
    this.noteLook();
    // The pane's own buttons are about to go.
    if (docs?.contains(document.activeElement)) docs.focus({ preventScroll: true });
    // The callback runs only for an answer that is actually shown, so the neighbouring pages match
    // the list on screen and not one that was overtaken.
    return showLiveWidget(docs, documentFields(this), ({ YUIParam: list }) => {
      this.dialog?.updateSizeAndPosition();
      this.previous_offset = list.previous_offset ?? false;
      this.next_offset = list.next_offset ?? false;
    });
  }

  async updateCloud(): Promise<void> {
    const { cloud } = this;
    this.cloudTitle?.toggleAttribute('hidden', !this.isPublishedView());
    // Concepts are asked for in the published view only; in the indexed one the pane is emptied
    // instead. A missing pane goes to showLiveWidget as well, which then does nothing.
    if (!cloud || this.isPublishedView()) return showLiveWidget(cloud, cloudFields(this));
    renewOwner(cloud);
    showFragment(cloud, html``);
  }

  updateChart(): Promise<void> {
    return showLiveWidget(this.graph, chartFields(this));
  }

  updateAll(): void {
    // The documents go first: updateDocuments fills in an empty order before it waits for
    // anything, and the fields of the cloud send that order too.
    void this.updateDocuments();
    void this.updateCloud();
    void this.updateChart();
  }

  submitForm(): void {
    // A field that doesn't exist joins as an empty text, so the result has its two commas in any
    // case: an age of 7 gives "7,,".
    this.dateRange = [this.ageInput, this.fromInput, this.toInput].map((field) => field?.value).join(',');
    this.query = this.requestInput?.value ?? '';
    this.offset = 0;
    this.updateAll();
  }

  updateConfig({ rubrique, query, date_range: period, page, sort }: Change): void {
    // What isn't given is set again to its current value, which also puts the last submitted query
    // back into the field in place of text that was typed but not sent.
    this.setQuery(query ?? this.query);
    this.setDateRange(period ?? this.dateRange);
    // With next_offset [20], "_next_" gives the offset "20". If there is no such page, the offset
    // stays as it is. Without a page, a new query, period or order starts again at 0; an empty
    // query counts as new too.
    const offset = page === '_next_' ? this.next_offset : page === '_previous_' && this.previous_offset;
    if (offset) this.offset = offset.join(',');
    else if (page == null && (rubrique ?? query ?? period ?? sort) != null) this.offset = 0;
    this.sort = sort ?? this.sort;
    // A query or a period concerns all the panes, a page or an order just the list of documents.
    if ((query ?? period) != null) this.updateAll();
    else if ((page ?? sort) != null) void this.updateDocuments();
  }

  private get lookName(): string {
    return `source ${this.id}`;
  }

  /** "Back" and a reload come back to it. What a dialog shows ends with that. */
  private noteLook(): void {
    const { sourceId, view, query, dateRange, sort, offset } = this;
    if (!this.dialog)
      keepLook(this.lookName, { sourceId, view, query, dateRange, sort, offset } satisfies Look);
  }

  private createExportButton(chart: HTMLElement): HTMLElement {
    return createIconButton(
      'icon-download',
      T('sources_profile_save_chart'),
      () => {
        // The chart is found by the id of its pane at the time of the click, so the button goes on
        // working after the pane has been filled anew.
        loadSaveDrawing()
          .then((save) => save(chart.id, `${this.source?.name ?? T('volume_evolution')}.png`))
          .catch(tellFailure);
      },
      'source-profile__export',
    );
  }

  /** The former figures stay while it asks, and when it fails: the capture itself has worked. */
  private async updateFigures(): Promise<void> {
    // Before the header has been answered there are no figures to renew, and its own answer will
    // bring them.
    const list = this.description?.querySelector('.source-profile__figures');
    if (!list) return;
    const { signal } = renewOwner(list);
    const fields = { source_id: this.sourceId };
    const answer = await ask('sources.getSourceInfo', fields, { signal }).catch(() => undefined);
    // A failed request has become undefined and an overtaken one is aborted; both leave the list
    // alone. Only the figures are drawn again, so the form keeps what has been typed.
    if (answer && !signal.aborted) showFragment(list, keyFigures((this.source = answer.YUIParam)));
  }

  private viewSelector(): Html {
    // In the edition without a published view the select is still made, but hidden and with the
    // indexed option alone.
    const option = (view: string, label: string, isShown: boolean) =>
      html`<option value="${view}" ${isShown && html`selected`}>${label}</option>`;
    return html`<select
      class="form-control"
      aria-label="${T('sources_profile_view')}"
      ${Qiv.isSP() && html`hidden`}
    >
      ${option('indexed', T('sources_indexed_view'), !this.isPublishedView())}
      ${!Qiv.isSP() && option('published', T('sources_published_view'), this.isPublishedView())}
    </select>`;
  }

  private showContent(isShown: boolean): void {
    // Relies on the layout of the base class, where the block with the panes directly follows the
    // header.
    this.header?.nextElementSibling?.toggleAttribute('hidden', !isShown);
  }
}
