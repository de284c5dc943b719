/* The dialogs in which the values of a criterion are picked for a viewer. */
import { whenStarted } from '@classic/bridges/front-end';
import { createQIVDialog } from '@classic/dialogs/form-dialog';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { fetchAnswer } from '@classic/shell/io/ask';
import { givenFields, stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { Owner } from '@classic/shell/owner';
import { inVelquorContext } from '@classic/shell/page-state';
import { settings } from '@classic/shell/settings';
import type { ConceptChoice, ConceptRecord } from '@/corvex/components/mod-nlyz/concept-choice';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { Nlyz } from '@classic/mod/nlyz/analysis';
import type { ValueListPayload } from '@classic/mod/nlyz/protocol';
import { NlyzTab } from '@classic/mod/nlyz/tab-bar';
import { NlyzDataTable } from '@classic/mod/nlyz/value-table';
import type { Selection } from './selection';

/**
 * Keeps the module of the dialog out of the first load; it is imported when concepts are picked.
 */
const loadConceptDialog = lazy(() => import('./concept-dialog'));

/**
 * A stored selection together with what is needed to ask the server for the values to choose from.
 */
interface Picking extends Selection {
  analysisId: string;
  /** Of a date criterion. */
  unit?: string;
  /** That of the form. */
  owner: Owner;
}

/**
 * Shared by both pickers. An empty list of categories becomes undefined and not an empty string.
 */
const queryOf = ({ analysisId, criterion, unit, categories }: Picking) =>
  givenFields({
    mod: 'nlyz',
    action: 'dist',
    min: 1,
    core: 1,
    nid: analysisId,
    projection: criterion,
    dt_unit: unit,
    cats: categories.join() || undefined,
  });

/**
 * Shows the server's list of values in a dialog, with the earlier ones checked, and passes on what
 * is checked when the user confirms. An earlier value that is not in the list can't be checked, so
 * it drops out of the result.
 */
export function pickValues(
  picking: Picking,
  onPicked: (values: string[], categories: string[]) => void,
): void {
  // Set when the dialog renders; a confirmation before that reports nothing.
  let table: NlyzDataTable | undefined;
  const validate = () => {
    // With nothing checked the ids are an empty string, which split turns into one empty item; the
    // filter makes that an empty list.
    if (table) onPicked(table.getCheckedItems().split(',').filter(Boolean), table.getCheckedICats());
    return true;
  };
  const address = `mod.php?${stringifyRequest(queryOf(picking))}`;
  const title = html`${T('nlyz_pick_values')}`;
  const dialog = createQIVDialog<ValueListPayload>(address, validate, 'projectionDialog', title, {
    modal: true,
    validateLabel: htmlLabel('main_choose'),
  });
  // Leaves before the shared tab bar is swapped, so a dialog that is already there keeps its own.
  if (dialog.alreadyFound) return;
  // The scripts of the dialog find the analysis there, for as long as it is open.
  const [before, bar] = [settings.nlyzTab, new NlyzTab({ fromSpace: true })];
  bar.analyseFromSpace = new Nlyz(picking.analysisId);
  settings.nlyzTab = bar;
  // Puts the former bar back only if this one is still in place, so as not to undo a later change.
  dialog.owner.onEnd(() => {
    bar.remove();
    if (settings.nlyzTab === bar) settings.nlyzTab = before;
  });
  dialog.onRendering = () => {
    const anchor = dialog.getBody().querySelector<HTMLElement>('#list_meta');
    if (!anchor) return;
    table = new NlyzDataTable({ data: dialog.jsonContent.YUIParam?.list_meta_Content, anchor });
    // Before the table shows, so that its first drawing already has the boxes checked.
    table.setCheckedItems(Object.fromEntries(picking.values.map((id) => [id, true])));
    table.showNow();
    dialog.updateSizeAndPosition();
  };
  // Last, once the handlers above are in place.
  dialog.initAndShow();
}

/**
 * Shared by all calls, so that a second request replaces the first and two dialogs don't open.
 */
let opening: Owner | undefined;

/**
 * Fetches the concepts and the code of the dialog side by side, then opens it with the earlier
 * selection sorted into known concepts and the rest.
 */
export async function pickConcepts(
  picking: Picking,
  progression: boolean,
  onSuccess: (choice: ConceptChoice) => void,
): Promise<void> {
  const { values, categories } = picking;
  opening?.end();
  const owner = (opening = new Owner(picking.owner.signal));
  // What showPageWaiting returns is run when the owner ends, so success, failure and replacement
  // all clear the waiting sign.
  owner.onEnd(showPageWaiting());
  const fields = {
    ...queryOf(picking),
    onlyJson: true,
    allCat: true,
    ...(progression && { computeProg: true }),
  };
  try {
    const [{ YUIParam }, mountConceptSelection] = await Promise.all([
      fetchAnswer<{ jsonData?: Record<string, ConceptRecord> }>('mod.php', fields, { signal: owner.signal }),
      loadConceptDialog(),
      inVelquorContext() || whenStarted(),
    ]);
    // The signal stops the request but not the import, so the call may have been replaced by the
    // time both are there.
    if (owner.hasEnded) return;
    // Splits the earlier values: with a record for 4 alone, '4' goes to initSelected and
    // 'top_|_Place_|_10' to tops.
    const records = new Map(Object.entries(YUIParam.jsonData ?? {}));
    mountConceptSelection({
      data: [...records.values()],
      initSelected: values.flatMap((id) => records.get(id) ?? []),
      tops: values.filter((id) => !records.has(id)),
      initCat: categories.length > 0 && categories,
      progression,
      onSuccess,
    });
  } catch (error) {
    // A failure after the owner ended belongs to a call that was given up, so it is not shown.
    if (!owner.hasEnded) tellFailure(error);
  } finally {
    owner.end();
  }
}
