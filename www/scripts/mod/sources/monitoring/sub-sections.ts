/* Which pages of the monitoring a server has. */
import { Qiv } from '@classic/page/controller';
import { isOn, settings } from '@classic/shell/settings';
import type { SourceServer } from '@classic/mod/sources/servers';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** Administrators see the runs of the indexation. */
    QIV_FEATURE_SHOW_INDEX_MONITORING?: Flag;
    /** Sources can be read into a test index first. */
    QIV_USE_INDEX_TEST?: Flag;
  }
}

type Server = SourceServer | undefined;

export const SUMMARY = 'sub_summarymonitoring';
export const INDEXATION = 'sub_indexmonitoring';
export const RUNS = 'sub_indexation_time';
export const DIAGNOSTIC = 'index_ref_diagnostic';
export const INCIDENTS = 'sub_getincidents';
export const SCRIPTS = 'sub_script_details';

export const indexes = (server: Server) => !server?.script;
export const hasOwnIndex = (server: Server) => !server?.script && !server?.saas;
export const runsScripts = (server: Server) =>
  Boolean(server?.script || server?.saas || Number(server?.id) === -1);
export const hasIncidents = (server: Server) => Boolean(server?.saas) || Qiv.isCairnel();
export const showsRuns = () => isOn(settings.QIV_FEATURE_SHOW_INDEX_MONITORING);

/** The page that shows in the place of one that the server or the platform doesn't have. */
export function availableOn(server: Server, key: string): string {
  if (key === RUNS && !showsRuns()) return SUMMARY;
  const wanted = key === INCIDENTS && !hasIncidents(server) ? INDEXATION : key;
  return wanted === INDEXATION && !indexes(server) ? SCRIPTS : wanted;
}

/** The page that shows once the user has picked a server. */
export function afterPicking(server: Server, key: string): string {
  const stays =
    key === SUMMARY || (key === SCRIPTS ? !server?.saas && runsScripts(server) : hasOwnIndex(server));
  return availableOn(server, stays ? key : INDEXATION);
}
