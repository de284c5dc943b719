import { dialogManager } from '@classic/dialogs/dialog-manager';
import { showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import type { JsonAnswer } from '@classic/shell/io/answer';
import { ask, change, fetchAnswer } from '@classic/shell/io/ask';
import { readQuery } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { loadInto, showPageWaiting } from '@classic/shell/markup/waiting';
import { all, byId, one, toNode, whenPresent, type NodeOrSelector } from '@classic/shell/nodes';
import { ownerOf, removeNode } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { html, serverHtml } from '@/lib/html';
import { holdFor } from '@/ui/core/hold';
import { readBoxes } from './checked-values';
import { drawProgress } from './progress';
import type { AnalysisId, AnalysisRecord, CheckedValues, Criterion, ValueListPayload } from './protocol';
import { criterionId, findCriterion, readRecord, splitCriterionId, type ReadRecord } from './record';
import { cancelRecomputation, CURRENT_SECTION, showSection } from './requests';
import { NlyzSubTab } from './tabs/sub-tabs';
import type { NlyzTab } from './tab-bar';
import { checkedRowsIn, NlyzDataTable, showAllChecked } from './value-table';

declare global {
  interface Window {
    /** The side, "crit" or "crit2", whose values the form of an analysis widget is picking. */
    lastcrit?: string;
  }
}

type RecordPayload = { analyseData?: AnalysisRecord };
type RecordAnswer = JsonAnswer<RecordPayload>;

const VALUE_BOXES = '#list_meta .checkBoxMeta';

/** One analysis: its last record, its progress or its result, and what can be asked of the server about it. */
export class Nlyz {
  /** How long a computation is left alone between two looks, in milliseconds. */
  static timerForUpdate = 1000;

  /** While it is recomputed, the id that it had and will have again. */
  pid?: AnalysisId;
  params?: ReadRecord;
  html = '';
  subTabs?: NlyzSubTab;
  tabview?: NlyzTab;
  private inProgress = false;
  /** The server has been asked to compute it anew, and hasn't answered yet. */
  private isStarting = false;

  constructor(public id: AnalysisId) {}

  getId = () => this.id;
  setId = (id: AnalysisId) => void (this.id = id);
  getPId = () => this.pid;
  setPId = (pid?: AnalysisId) => void (this.pid = pid);
  isInProgress = () => this.inProgress;
  setInProgress = (inProgress: boolean) => void (this.inProgress = inProgress);
  getHtml = () => this.html;
  getMessageWait = () => this.params?.messageWait;
  getInnerTabsData = () => this.params?.innerTabs;
  getInnerTabsView = () => this.subTabs;
  isCurrentAnalysis = () => settings.nlyzTab?.getCurrentAnalyse() === this;

  getCriteriasConfig = () => this.params?.criteriasConfig ?? {};
  getCriteriasForSelect = () => this.params?.criteriaForSelect ?? [];
  getCriteriasForProjection = () => this.params?.criteriaForProjection ?? {};
  getCurrentCriteria = () => this.params?.criteriaCurrent;
  getCriteriaFromId = (id: string) => findCriterion(this.params ?? {}, id);
  getCriteriaLabel = (name: string) => this.params?.criteriaLabels?.[name] ?? name;
  getTimeUnitForCriteriaId = (id: string) => splitCriterionId(id).unit;
  isCriteriaDate = (id: string) => splitCriterionId(id).unit !== undefined;

  /** Requests name a criterion by its id: a date that is given by its name gets its current unit. */
  getCriteriaForProjection(name: string): string {
    const criterion = this.isCriteriaDate(name) ? undefined : this.getCriteriaFromId(name);
    return criterion ? criterionId(criterion) : name;
  }

  getCriteriaForRequestMenu(name: string): string {
    return this.getCriteriaForProjection(name);
  }

  // The record

  /** Reads record and result page. It rejects, and tells nobody. */
  async load(signal?: AbortSignal): Promise<RecordAnswer> {
    const answer = await fetchAnswer<RecordPayload>(
      'mod.php',
      { mod: 'nlyz', ajax: 1, nid: this.id },
      { signal, needs: ({ YUIParam }) => YUIParam.analyseData },
    );
    this.buidFromData(answer);
    return answer;
  }

  /** The same for the server's scripts. */
  getDataForAnalyse({ onSuccess }: { onSuccess?: (answer: RecordAnswer) => void } = {}): void {
    this.load().then(onSuccess, tellFailure);
  }

  buidFromData({ YUIParam, html: page = '' }: RecordAnswer): void {
    this.html = page;
    this.initAnalyse(YUIParam?.analyseData);
    if (!this.inProgress && this.pid) hub.fire(ClassicEvents.NLYZ_ON_ANALYSE_IS_DONE, this.id, this.pid);
  }

  initAnalyse(record?: AnalysisRecord): void {
    if (!record) return;
    this.params = readRecord(record);
    this.inProgress = Boolean(record.inProgress);
    // A page that was loaded during a recomputation hasn't heard of its start.
    this.pid ??= record.pid;
  }

  // Showing

  showAnalyse(node: HTMLElement): void {
    if (this.inProgress) {
      this.showProgress(node);
      ownerOf(node).later(
        Nlyz.timerForUpdate,
        () => this.isCurrentAnalysis() && this.tabview?.updateTabCache(),
      );
      return;
    }
    showFragment(
      node,
      html`${serverHtml(this.html)}
        <div id="innerTabsNlyz${this.id}"></div>`,
    );
    this.subTabs = new NlyzSubTab(this);
  }

  showProgress(node: HTMLElement): void {
    drawProgress(node, this.id, this.params ?? {}, () => this.cancelRefreshAnalyse());
  }

  /** The markup of a choice among the criteria, which works once somebody has put it into the page. */
  createCritSelector(): string {
    const [holderId, selectId] = [`nlyz_sel_crit_${this.id}_home`, `selectCrit_${this.id}`];
    removeNode(byId(holderId));
    if (this.inProgress) return '';
    const currentId = () => this.getCriteriaForProjection(this.getCurrentCriteria()?.m_name ?? '');
    const option = ({ id, itemdata }: { id: string; itemdata: string }) =>
      html`<option value="${id}" ${id === currentId() && html`selected`}>${itemdata}</option>`;
    const groups = this.getCriteriasForSelect().map(
      ({ text, submenu }) => html`<optgroup label="${text}">${submenu.map(option)}</optgroup>`,
    );
    const wire = (select: HTMLElement) => {
      if (!(select instanceof HTMLSelectElement)) return;
      const choose = async () => {
        if (!(await this.setCurrentCriteria(select.value))) select.value = currentId();
      };
      select.addEventListener('change', () => void choose());
      // "Back" leads to the former one.
      const follow = (id: AnalysisId) => id === this.id && (select.value = currentId());
      hub.listen(ClassicEvents.NLYZ_ON_CHANGE_CURRENT_CRITERIA, follow, signal);
    };
    const panel = this.tabview?.panelOf(this);
    const signal = panel && ownerOf(panel).signal;
    whenPresent(`#${selectId}`, wire, signal);
    return html`<label for="${selectId}">${T('criteria')}</label>
      <span id="${holderId}" class="nlyz_selcrit">
        <select class="form-control" name="nlyZselecCrit" id="${selectId}">
          ${groups}
        </select>
      </span>`.text;
  }

  setMetaListOpened(visible?: boolean): void {
    this.subTabs?.setMetaListOpened(visible);
  }

  // Changes

  /** The script of the answer announces the recomputation. */
  refreshAnalyse({ success }: { success?: () => void } = {}): void {
    if (this.inProgress) return showInformDialog(htmlLabel('already_In_Refresh'));
    if (this.isStarting) return;
    this.isStarting = true;
    const fields = { mod: 'nlyz', action: 'search', nid: this.id, ajax: 1 };
    fetchAnswer('mod.php', fields, { changes: true })
      .then(success, tellFailure)
      .finally(() => (this.isStarting = false))
      .finally(showPageWaiting());
  }

  cancelRefreshAnalyse(onCancel = () => showSection(CURRENT_SECTION)): void {
    cancelRecomputation(this.id, this.pid).then(onCancel, tellFailure);
  }

  /** Answers whether the server agreed; a failure has been told. */
  async setCurrentCriteria(id: string): Promise<boolean> {
    const endWaiting = showPageWaiting();
    const fields = { listAnalysisId: this.id, metaCriteria: id };
    try {
      await holdFor(change('nlyz.setCurrentCriteriaForAnalysis', fields), all(`#selectCrit_${this.id}`));
    } catch (error) {
      tellFailure(error);
      return false;
    } finally {
      endWaiting();
    }
    const criterion: Criterion | undefined = this.getCriteriaFromId(id);
    if (criterion) criterion.m_Unit = this.getTimeUnitForCriteriaId(id) ?? criterion.m_Unit;
    if (this.params) this.params.criteriaCurrent = criterion;
    hub.fire(ClassicEvents.NLYZ_ON_CHANGE_CURRENT_CRITERIA, this.id);
    return true;
  }

  savePreferences(values: Record<string, string | number | boolean>): void {
    const fields = Object.entries(values).map(([name, value]) => [
      name,
      typeof value === 'boolean' ? Number(value) : value,
    ]);
    if (fields.length > 0)
      ask('nlyz.savePreferences', Object.fromEntries(fields), { method: 'GET' }).catch(tellFailure);
  }

  // The value list

  /** Reads the values again, narrowed by a query: those of the open analysis, or those of the projection dialog. */
  updateMetaList(extraUrl = '', inDialog = false): void {
    const dialog = inDialog ? dialogManager.getDialogWithId('projectionDialog') || undefined : undefined;
    const scope = inDialog ? dialog?.getBody() : this.tabview?.panelOf(this);
    const list = scope?.querySelector<HTMLElement>('#list_meta');
    if (!list) return;
    const extra = readQuery(extraUrl);
    const crit = dialog
      ? (scope?.querySelector<HTMLSelectElement>('#projectionSelector')?.value ?? extra.crit)
      : this.getCriteriaForProjection(this.getCurrentCriteria()?.m_name ?? '');
    const getData = crit === 'concept' ? 'conceptlist' : 'metalist';
    const fields = {
      mod: 'nlyz',
      crit,
      ...extra,
      listAnalysisId: this.id,
      ...(dialog && { min: 1 }),
      getData,
    };
    const checked = dialog ? [] : checkedRowsIn(list);
    const [, ...picked] = dialog
      ? (byId<HTMLInputElement>(`_CF_n_${window.lastcrit}`)?.value.split(',') ?? [])
      : ['', ...checked.map(({ id }) => id)];
    void loadInto(list, async ({ signal }) => {
      const { YUIParam } = await fetchAnswer<ValueListPayload>('ajax.php', fields, { method: 'GET', signal });
      const found = YUIParam.list_meta_Content ?? [];
      // What was checked among values of another type still counts, and stays in sight.
      const others = extra.cats ? checked.filter((row) => !found.some(({ id }) => id === row.id)) : [];
      const table = new NlyzDataTable({ data: [...others, ...found], anchor: list });
      table.onRendering = () => (dialog ? dialog.updateSizeAndPosition() : this.subTabs?.onValuesDrawn());
      table.setCheckedItems(Object.fromEntries(picked.map((id) => [id, true])));
      table.showNow();
    });
  }

  checkAllElements(element: NodeOrSelector, { checked }: { checked?: boolean } = {}): void {
    const all = toNode(element);
    const scope = all?.closest('.dialogQIV') ?? this.tabview?.panelOf(this);
    if (!(all instanceof HTMLInputElement) || !scope) return;
    const state = checked ?? all.checked;
    for (const box of scope.querySelectorAll<HTMLInputElement>(VALUE_BOXES)) box.checked = state;
    showAllChecked(scope);
  }

  /** `idCss` selects another element to look in than its own tab. */
  getArrayFromChk({ idCss, ...which }: { idCss?: string; all?: boolean; onlyami?: boolean } = {}):
    CheckedValues | undefined {
    const scope = idCss ? one(idCss) : this.tabview?.panelOf(this);
    return readBoxes(scope?.querySelectorAll<HTMLInputElement>(VALUE_BOXES) ?? [], which);
  }
}
