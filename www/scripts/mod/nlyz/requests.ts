/* What the list, the tab bar and the server's own list all do with whole analyses. */
import { showQIVDialogTabbed } from '@classic/dialogs/tabbed-dialog';
import { showConfirmDialog } from '@classic/dialogs/messages';
import { change, fetchAnswer } from '@classic/shell/io/ask';
import { joinQueries, serializeForm, stringifyRequest, type Fields } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { setCurrentModule } from '@classic/page/registry';
import { byId } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import { isReversed, isValidDate } from '@classic/shell/tools';
import type { AnalysisId } from './protocol';

export const LIST_SECTION = 'navigate';
export const CURRENT_SECTION = 'nlyz_cur';

/** Asks for the rows of the list. */
export const LIST = { mod: 'nlyz', section: LIST_SECTION, action: 'nlyzlist', dbmode: 1, pos: 'right' };

/** Unless the user has left the module while the server answered. */
export function showSection(section: typeof LIST_SECTION | typeof CURRENT_SECTION): void {
  if (settings.CURRENT_MODULE === 'nlyz') setCurrentModule({ mod: 'nlyz', section });
}

const onList = (fields: Fields) =>
  fetchAnswer('mod.php', { mod: 'nlyz', dbmode: 1, ...fields }, { method: 'GET', changes: true });

export const openAnalyses = (ids: AnalysisId[]) =>
  onList({ saction: 'load', action: 'nlyzlist', 'nid[]': ids });

export const deleteAnalyses = (ids: AnalysisId[]) =>
  onList({ action: 'nlyzlist', saction: 'delete', 'nid[]': ids });

export const recomputeAnalysis = (nid: AnalysisId) => onList({ action: 'search', nid });

/** The question stays until the deletion has succeeded. */
export function confirmDeletion(remove: () => Promise<unknown>): void {
  const confirm = () => remove().then(() => true);
  showConfirmDialog(htmlLabel('confirm_delete_nlyz'), confirm, htmlLabel('nlyz_delete_title'), {
    validateLabel: htmlLabel('main_delete'),
  });
}

/** The server's form of the search that defines an analysis. It stays open until `send` has succeeded. */
export function showSearchDialog(id: string, fields: Fields, send: (query: string) => Promise<void>): void {
  const address = `ajax.php?${stringifyRequest({ mod: 'nlyz', getData: 'advsearch', ...fields })}`;
  const isNew = fields.nid === undefined;
  showQIVDialogTabbed(
    address,
    function () {
      const dates = [...this.getBody().querySelectorAll<HTMLInputElement>('.calendarField')];
      const wrong = dates.find(({ value }) => !isValidDate(value));
      if (wrong) return this.showProblem(htmlLabel('space_error_invalid_date'), wrong);
      const [from, to] = dates;
      if (from && to && isReversed(from.value, to.value))
        return this.showProblem(htmlLabel('space_error_reversed_period'), to);
      const [, own] = /\.php\?(.*)/s.exec(byId('diffdialog')?.getAttribute('action') ?? '') ?? [];
      return send(joinQueries(serializeForm({ id: 'diffdialog' }), own)).then(() => true);
    },
    id,
    null,
    { modal: true, validateLabel: htmlLabel(isNew ? 'main_create' : 'main_save') },
  );
}

/** Opens the dialog of a new analysis, which then shows in its tab. `given` fills its fields beforehand. */
export function createAnalysis(given?: Fields): void {
  showSearchDialog('dialogCreateNLYZ', { title: T('nlyz_new'), reset: '', ...given }, async (query) => {
    const asking = settings.CURRENT_MODULE;
    await fetchAnswer('mod.php?', query, { changes: true });
    if (settings.CURRENT_MODULE === asking) setCurrentModule({ mod: 'nlyz', section: CURRENT_SECTION });
  });
}

/** The server brings the former result back. */
export const cancelRecomputation = (id: AnalysisId, previousId?: AnalysisId | null) =>
  change('nlyz.cancelRefresh', { listAnalysisId: id, ...(previousId && { previousId }) });
