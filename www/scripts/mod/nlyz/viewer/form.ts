/*
 * Wires the form that sets up a viewer: an analysis, a principal criterion, an optional
 * projection, the values picked for both, and a graph type. A change of analysis fetches its
 * criteria and refills both selectors; a change of criterion empties its selection; both then
 * refresh the counts and the graph types on offer. The selections live as text in the form's own
 * fields, written and read through the functions of the selection module, so the form can be
 * submitted as it is. The settings found at the start are kept aside and put back whenever the
 * first analysis is chosen again.
 */
import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { fetchAnswer } from '@classic/shell/io/ask';
import { htmlLabel, T, TF } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { Owner } from '@classic/shell/owner';
import type { ConceptChoice } from '@/corvex/components/mod-nlyz/concept-choice';
import { html, type Html } from '@/lib/html';
import type { AnalysisRecord, CriterionChoices } from '@classic/mod/nlyz/protocol';
import { pickConcepts, pickValues } from './pickers';
import {
  countValues,
  graphRules,
  readSelection,
  splitOption,
  valuesOfChoice,
  writeSelection,
} from './selection';

/** The principal criterion, and the one that it is projected on. */
type SideKey = 'crit' | 'crit2';

interface Side {
  selector: HTMLSelectElement;
  /** Holds its selection. */
  field: HTMLInputElement;
  /**
   * This and the status may be absent from the form, unlike the selector and the field.
   */
  picker: HTMLElement | null;
  status: HTMLElement | null;
}

const SIDES: SideKey[] = ['crit', 'crit2'];
/** A document has many of them, so they can be projected on themselves. */
const MANY_VALUED = ['concept', 'tt:hashtag'];
const WITHOUT_SHARES = 'Doughnut2D';

/**
 * Leaves out 'carto' and strips a leading 'D,' from a key: 'D,x,y' becomes 'x,y', the pair of
 * criterion and unit that splitOption can take apart.
 */
export function recreateSelectorFromData(groups: CriterionChoices): Html {
  const option = ([key, label]: [string, string]) =>
    key !== 'carto' && html`<option value="${key.replace(/^D,/, '')}">${label}</option>`;
  return html`${Object.entries(groups).map(
    ([name, criteria]) => html`<optgroup label="${name}">${Object.entries(criteria).map(option)}</optgroup>`,
  )}`;
}

/** A ring shows shares anyway. */
export function hideNormalizLine(
  body: HTMLElement,
  dialog: Pick<DialogPanel, 'updateSizeAndPosition'>,
): void {
  const type = body.querySelector<HTMLSelectElement>('[name="_CF_n_graph"]');
  const row = body.querySelector<HTMLElement>('#d_n_normdata');
  if (!type || !row) return;
  // At the start the row is only hidden or shown. The boxes in it are cleared on a later change,
  // so that a hidden one does not stay ticked.
  row.hidden = type.value === WITHOUT_SHARES;
  type.addEventListener('change', () => {
    row.hidden = type.value === WITHOUT_SHARES;
    if (row.hidden) for (const box of row.querySelectorAll('input')) box.checked = false;
    dialog.updateSizeAndPosition();
  });
}

/**
 * The row's listener is added before the ViewerForm exists, so it is in place when the form first
 * sends a change event. Without an analysis to choose, the user gets a message and nothing more is
 * wired.
 */
export function wireViewerForm(dialog: DialogPanel): ViewerForm | undefined {
  const body = dialog.getBody();
  hideNormalizLine(body, dialog);
  if (body.querySelector<HTMLSelectElement>('#n_nid')?.value) return new ViewerForm(dialog);
  showInformDialog(htmlLabel('create_analysis_first'));
  return undefined;
}

/** Keeps the analysis, the criteria, their values and the graph type of the server's form in accord. */
class ViewerForm {
  private readonly analyseSelector: HTMLSelectElement;
  private readonly selectDtUnit: HTMLSelectElement;
  private readonly graphTypeSelector: HTMLSelectElement;
  private readonly sides: Record<SideKey, Side>;
  /**
   * The settings as the server wrote them, for applyEditconfig.
   */
  private readonly initialConfig;
  /** The analysis whose criteria the selectors offer. */
  private offered: string;
  /**
   * The load under way or the last one; a new load ends it.
   */
  private loading?: Owner;

  constructor(private readonly dialog: DialogPanel) {
    const side = (key: SideKey): Side => ({
      selector: this.find<HTMLSelectElement>(`#crit_n_${key}`)!,
      field: this.find<HTMLInputElement>(`#_CF_n_${key}`)!,
      picker: this.find(`#n_${key}_selected`),
      status: this.find(`#n_${key}_ids`),
    });
    this.analyseSelector = this.find<HTMLSelectElement>('#n_nid')!;
    this.selectDtUnit = this.find<HTMLSelectElement>('#d_dt_unit select')!;
    this.graphTypeSelector = this.find<HTMLSelectElement>('#n_graph')!;
    this.sides = { crit: side('crit'), crit2: side('crit2') };
    // The unit is not chosen here by hand: takeCriterion sets it from the option of a date
    // criterion.
    this.find('#d_dt_unit')!.hidden = true;
    this.offered = this.analyseSelector.value;
    // Has to be read before the first load, which replaces the options and empties the fields.
    this.initialConfig = {
      idAnalyse: this.offered,
      dt_unit: this.selectDtUnit.value,
      graphType: this.graphTypeSelector.value,
      sides: SIDES.map((key) => ({
        key,
        criterion: this.sides[key].selector.value,
        text: this.sides[key].field.value,
      })),
    };
    void this.udpateAnalysisSelected();
    this.analyseSelector.addEventListener('change', () => void this.udpateAnalysisSelected());
    for (const key of SIDES) {
      this.sides[key].selector.addEventListener('change', () => this.critChange(key));
      this.sides[key].picker?.addEventListener('click', () => this.critShowSelector(key));
    }
  }

  /**
   * Fetches the criteria of the chosen analysis and rebuilds both selectors. The steps after the
   * load depend on their order: the selections are emptied, then the stored ones are put back, and
   * last the counts and graph types are worked out from the result.
   */
  async udpateAnalysisSelected(): Promise<void> {
    this.loading?.end();
    const owner = (this.loading = new Owner(this.dialog.owner.signal));
    const listAnalysisId = this.analyseSelector.value;
    try {
      const { YUIParam } = await fetchAnswer<{ getAnalyseData?: AnalysisRecord }>(
        'ajax.php',
        { mod: 'nlyz', getData: 'getAnalyseData', listAnalysisId },
        { method: 'GET', signal: owner.signal },
      );
      const options = recreateSelectorFromData(YUIParam.getAnalyseData?.criteriaForSelect ?? {});
      showFragment(this.sides.crit.selector, options);
      showFragment(
        this.sides.crit2.selector,
        html`<option value="">---</option>
          ${options}`,
      );
      // Set only once the new options are in place, so after a failure the selector can return to
      // the analysis that they belong to.
      this.offered = listAnalysisId;
    } catch (error) {
      // A load that was replaced or whose dialog closed ends quietly. Going on would reset the
      // selector under the newer load.
      if (owner.hasEnded) return;
      this.analyseSelector.value = this.offered;
      return tellFailure(error);
    }
    // The values that were picked are those of another analysis.
    for (const key of SIDES) this.takeCriterion(key);
    // Comes after takeCriterion, which would otherwise wipe the values restored here.
    this.applyEditconfig();
    this.updatePickerStatus();
    this.critGraphChange();
  }

  /** The analysis that the form opened with gets its settings back. */
  applyEditconfig(): void {
    const { idAnalyse, dt_unit, graphType, sides } = this.initialConfig;
    if (idAnalyse !== this.analyseSelector.value) return;
    this.selectDtUnit.value = dt_unit;
    this.chooseGraph(graphType);
    for (const { key, criterion, text } of sides) {
      const { selector, field } = this.sides[key];
      // A stored criterion 'x' with the unit 'y' matches an option 'x' or 'x,y', whichever comes
      // first.
      const option = [...selector.options].find(({ value }) =>
        [criterion, `${criterion},${dt_unit}`].includes(value),
      );
      // A criterion that the analysis no longer offers leaves the side as takeCriterion set it.
      if (!option) continue;
      selector.value = option.value;
      field.value = text || splitOption(option.value).criterion;
    }
  }

  /**
   * Keeps the two sides from holding the same criterion, save for those in MANY_VALUED. The other
   * side gives way and moves to its first different option, which for the projection is the empty
   * one.
   */
  critChange(key: SideKey): void {
    const otherKey = key === 'crit' ? 'crit2' : 'crit';
    const [{ value }, other] = [this.sides[key].selector, this.sides[otherKey].selector];
    if (other.value === value && !MANY_VALUED.includes(value)) {
      other.selectedIndex = [...other.options].findIndex((option) => option.value !== value);
      this.takeCriterion(otherKey);
    }
    // Taken after the other side, since both write to the one unit selector and the criterion just
    // chosen should have the last word.
    this.takeCriterion(key);
    this.updatePickerStatus();
    this.critGraphChange();
  }

  /**
   * Disables the types that don't suit the criteria and changes the choice only if it is one of
   * them. For 'concept' without a projection, 'Bar' is replaced by 'list', while 'cloud' stays.
   */
  critGraphChange(): void {
    const selector = this.graphTypeSelector;
    const { allows, usual } = graphRules(this.sides.crit.selector.value, this.sides.crit2.selector.value);
    for (const option of selector.options) option.disabled = !allows(option.value);
    if (!allows(selector.value)) this.chooseGraph(usual);
  }

  /**
   * Opens the picker that suits the criterion, with the present selection filled in. The result
   * comes back through critValidateSelector in both cases.
   */
  critShowSelector(key: SideKey): void {
    const { selector, field } = this.sides[key];
    window.lastcrit = key;
    if (!selector.value) return showInformDialog(htmlLabel('choose_criteria_first'));
    // The option is spread after the field, so its criterion wins and its unit, if it has one, is
    // added.
    const picking = {
      ...readSelection(field.value),
      ...splitOption(selector.value),
      analysisId: this.analyseSelector.value,
      owner: this.dialog.owner,
    };
    if (picking.criterion !== 'concept')
      return pickValues(picking, (values, categories) => this.critValidateSelector(key, values, categories));
    // A form without this box counts as one where it is not ticked.
    const progression = Boolean(this.find<HTMLInputElement>('[name="_CF_pr_ind"]')?.checked);
    void pickConcepts(picking, progression, (choice) => this.onConceptSelected(key, choice));
  }

  onConceptSelected(key: SideKey, choice: ConceptChoice): void {
    this.critValidateSelector(key, valuesOfChoice(choice), choice.category);
  }

  /**
   * Replaces the whole selection of the side. Values 4 and 7 in category 'Place' of 'concept' are
   * stored as 'concept;Place,4,7'; with nothing picked, the bare criterion is left.
   */
  critValidateSelector(key: SideKey, values: string[], categories: string[]): void {
    const { selector, field } = this.sides[key];
    field.value = writeSelection({ criterion: splitOption(selector.value).criterion, categories, values });
    this.updatePickerStatus();
  }

  updatePickerStatus(): void {
    for (const key of SIDES) {
      const { field, status } = this.sides[key];
      // A batch counts for its size, so 'concept,4,top_|_Place_|_10' shows 11.
      const count = countValues(readSelection(field.value).values);
      // The principal criterion needs values only when it is projected on another. Without a
      // projection an empty selection is fine and the status stays blank.
      const isLacking = count === 0 && key === 'crit' && this.sides.crit2.selector.value !== '';
      const counted = count > 0 ? TF('nlyz_el_sel', count) : '';
      status?.replaceChildren(isLacking ? T('nlyz_err_empty_critsel') : counted);
      status?.classList.toggle('nlyz-picker__problem', isLacking);
    }
    this.dialog.updateSizeAndPosition();
  }

  /** The rows that depend on the type follow. */
  private chooseGraph(type: string): void {
    this.graphTypeSelector.value = type;
    // Setting a value from a script fires no event, so the listeners have to be told.
    this.graphTypeSelector.dispatchEvent(new Event('change'));
  }

  /** Without any of its values. */
  private takeCriterion(key: SideKey): void {
    const { selector, field } = this.sides[key];
    const { criterion, unit } = splitOption(selector.value);
    field.value = criterion;
    // A criterion without a unit leaves the selector as it is, since the other side may have set
    // it.
    if (unit) this.selectDtUnit.value = unit;
  }

  private find<E extends HTMLElement = HTMLElement>(selector: string): E | null {
    return this.dialog.getBody().querySelector<E>(selector);
  }
}
