/* What an analyst changes about the concepts that an analysis has found. */
import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { showFieldProblem } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { change } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { html } from '@/lib/html';
import { addQuery } from '@/lib/helpers-urls';
import type { Nlyz } from '@classic/mod/nlyz/analysis';

/** Choosing the criterion again makes the server count again. */
function recount(analyse: Nlyz): void {
  // With no current criterion there is nothing to choose again, so the call does nothing.
  const name = analyse.getCurrentCriteria()?.m_name;
  // The promise is dropped on purpose with `void`: neither `submit` nor `blockConcepts` waits for
  // the new count or hears of its failure.
  if (name) void analyse.setCurrentCriteria(analyse.getCriteriaForProjection(name));
}

/**
 * Runs as the outcome of a dialog's validate callback. The recount comes after the awaited
 * submission, because counting earlier would still show the concepts as they were; a rejected
 * submission skips it and passes to the caller.
 */
async function submit(dialog: DialogPanel, analyse: Nlyz): Promise<true> {
  await dialog.submit();
  recount(analyse);
  return true;
}

export function addConcept(analyse: Nlyz, target: string): void {
  const form = html`<form
    id="AddConcept"
    name="AddConcept"
    class="tabViewInDialog"
    method="POST"
    action="${target}"
  >
    <div class="classic-field">
      <label for="conceptName">${htmlLabel('Add concept')}</label>
      <input id="conceptName" name="CUSTOM_CONCEPT" class="form-control sformtext field300" />
    </div>
  </form>`;
  // A plain function, not an arrow, since the dialog arrives as `this` and `submit` needs it. A
  // name made only of blanks counts as empty and yields a message at the field instead of a
  // submission.
  function validate(this: DialogPanel) {
    const name = byId<HTMLInputElement>('conceptName');
    if (name?.value.trim()) return submit(this, analyse);
    return showFieldProblem(htmlLabel('Error concept_name_empty'), name);
  }
  showQIVDialog('', validate, 'addConcept', htmlLabel('Add concept'), {
    content: { html: form },
    modal: true,
    validateLabel: htmlLabel('main_add'),
  });
}

/** The server's form that gives concepts a type, or makes them aliases of another. */
export function editConcepts(analyse: Nlyz, url: string, ids: string, isAlias: boolean): void {
  // For ids "12,15" in analysis 7 the query carries both ids and `listAnalysisId=7`; for aliases a
  // bare `&update` without a value follows.
  const query = stringifyRequest({ id: ids, listAnalysisId: analyse.id });
  showQIVDialog(
    addQuery(url, isAlias ? `${query}&update` : query),
    function () {
      return submit(this, analyse);
    },
    'conceptDialog',
    null,
    { modal: true, validateLabel: htmlLabel('main_save') },
  );
}

export function blockConcepts(analyse: Nlyz, ids: string): void {
  const fields = { id: ids, kaction: 'block', update: 1, ajax: 1, listAnalysisId: analyse.id } as const;
  // `tellFailure` is the second argument of `then`, so a refused change is told and not followed
  // by a recount. `showPageWaiting()` is called while the chain is being built, and what it
  // returns runs in `finally`, after success and failure alike.
  change('nlyz.kdb', fields)
    .then(() => recount(analyse), tellFailure)
    .finally(showPageWaiting());
}
