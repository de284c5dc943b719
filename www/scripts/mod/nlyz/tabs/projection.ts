/*
 * Lets the user pick a second criterion and some of its values, and turns that into the record of
 * a view that spreads the given values over them. Rendering the dialog loads the value list of the
 * selected criterion, and a change of the selector loads it anew. Validating reads the check boxes
 * of that list and hands the record to the `open` callback, so nothing is opened from here
 * directly. The titles for charts are worked out apart from the dialog and share only its
 * `dist_by` label.
 */
import { createQIVDialog } from '@classic/dialogs/form-dialog';
import { fetchAnswer } from '@classic/shell/io/ask';
import { htmlLabel, T, TF } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { html, serverHtml, type Html } from '@/lib/html';
import type { Nlyz } from '@classic/mod/nlyz/analysis';
import type { ActionRecord, CheckedValues, ValueListPayload } from '@classic/mod/nlyz/protocol';
import { splitCriterionId } from '@classic/mod/nlyz/record';
import { NlyzDataTable } from '@classic/mod/nlyz/value-table';

const ID = 'projectionDialog';

/** Only concepts can be projected on their own criterion. */
function choices(analyse: Nlyz): Html[] {
  const current = analyse.getCurrentCriteria()?.m_name;
  return Object.entries(analyse.getCriteriasForProjection()).flatMap(([category, criteria]) => {
    // With "mood" as the current criterion, an option whose id splits to the name "mood" is
    // dropped; with "concept" the first test lets everything through.
    const options = criteria
      .filter(({ id }) => current === 'concept' || splitCriterionId(id).name !== current)
      .map(({ id, name }) => html`<option value="${id}">${name}</option>`);
    // `flatMap` dissolves the empty array, so a category left without options shows no empty
    // group.
    return options.length > 0 ? html`<optgroup label="${category}">${options}</optgroup>` : [];
  });
}

/** Asks over which values of another criterion some values are to be spread; all of them when none is checked. */
export function showProjectionDialog(
  analyse: Nlyz,
  tab: CheckedValues,
  open: (record: ActionRecord) => void,
) {
  const body = html`<div class="edit_form nlyz-projection">
    <div id="pro_select" class="classic-field nlyz_selcrit">
      <label for="projectionSelector">${T('projection_criteria')}</label>
      <select id="projectionSelector" name="nlyZselecCrit" class="form-control">
        ${choices(analyse)}
      </select>
    </div>
    <div class="listProj"></div>
  </div>`;
  const dialog = createQIVDialog('', validate, ID, htmlLabel('dist_by_etc'), {
    content: { html: body },
    modal: true,
    validateLabel: htmlLabel('main_open'),
  });
  // Finds the criterion's selector because it precedes the value list in the body. Being a
  // function, it reads `dialog` only when called, after the constant has been set.
  const selector = () => dialog.getBody().querySelector('select')!;

  function validate(): boolean {
    const read = (all: boolean) => analyse.getArrayFromChk({ idCss: `#${ID}`, all });
    // The checked values come first, and the whole list stands in when none is checked. If neither
    // reading gives ids, for instance before the list is there, validation returns false and
    // `open` isn't called.
    const [, IDS] = read(false) ?? read(true) ?? [];
    if (!IDS) return false;
    const { value: projection, selectedOptions } = selector();
    const tab_title = TF('dist_by', selectedOptions[0]?.text ?? '');
    // `tab` holds the values the dialog was opened for, `IDS` those of the criterion chosen in it.
    // Choosing "mood" gives the graph type "mood", any other choice gives "radar".
    open({ graphType: projection === 'mood' ? 'mood' : 'radar', tab_title, tab, IDS, projection });
    return true;
  }

  function loadValues(): void {
    const place = dialog.getBody().querySelector<HTMLElement>('.listProj')!;
    const [crit, ids] = tab;
    const fields = {
      mod: 'nlyz',
      action: 'dist',
      min: 1,
      graphType: 'radar',
      nid: analyse.id,
      crit,
      ID: ids,
    };
    void loadInto(place, async ({ signal }) => {
      const asked = { ...fields, projection: selector().value };
      const answer = await fetchAnswer<ValueListPayload>('mod.php', asked, { signal });
      showFragment(place, serverHtml(answer.html ?? ''));
      // The search stays inside `place`, since the inner tabs use the id `list_meta` for their own
      // value lists. Without such a node the table is anchored to `place` itself.
      const anchor = place.querySelector<HTMLElement>('#list_meta') ?? place;
      const table = new NlyzDataTable({ data: answer.YUIParam.list_meta_Content, anchor });
      // Set before `showNow`, so that the first drawing can already fit the dialog to the table.
      table.onRendering = () => dialog.updateSizeAndPosition();
      table.showNow();
    });
  }

  dialog.onRendering = () => {
    selector().addEventListener('change', loadValues);
    loadValues();
  };
  dialog.initAndShow();
}

/** The title of a chart's tab, for the server's scripts. */
export function createTitleTab(
  given?: string,
  graphType?: string,
  projection?: string,
  isProjection?: boolean,
) {
  // The one label serves as a prefix here, and with a value in the dialog.
  if (given) return T('dist_by').includes('%s') ? TF('dist_by', given) : T('dist_by') + given;
  // The order matters: these projections get their titles before `isProjection` is looked at.
  // "Gis" therefore gives the comparison title in either case, whereas a graph type of "Gis" gives
  // an evolution title, and only for a projection.
  if (projection === 'rubrique') return TF('radar_by', T('nlyz_rubriques'));
  if (projection === 'Gis') return TF('Comparison', 'gis');
  if (projection === 'subject' || projection === 'scenario') return TF('radar_by', projection);
  if (!isProjection) return graphType === 'carto' ? T('carto') : TF('Comparison Chart', ' volume');
  const measures: Record<string, string> = { Bar: ' volume', Scatter: ' centrage', Gis: ' gis' };
  const measure = measures[graphType ?? ''];
  return measure ? TF('evolution_chart', measure) : T('nlyz_tab_default');
}
