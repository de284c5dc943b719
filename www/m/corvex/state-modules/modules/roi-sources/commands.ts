/* What the monitoring asks of the classic pages: dialogs about one source, and the upkeep of its services. */
import { onceAtATime, whileLoading } from '@/corvex/helpers/while-loading';
import '@/corvex/stores/source.store';
import { loadClassicUnit } from '@/lib/classic';
import { t } from '@/lib/i18n';
import { type Id } from '@/lib/mvc';
import { getDynamicQivUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { notePlace } from '@/ui/core/refusals';
import { change } from '@/lib/server';

export interface RowAction {
  id: Id;
  action: string;
  /** Runs once the source was saved or deleted. */
  onChange?(this: void): void;
}

/**
 * Reads the source afresh before acting, as the edit needs its server and the deletion its mode
 * and its read-only mark.
 */
export async function runRowAction({ id, action, onChange }: RowAction): Promise<void> {
  const [globals, { MonitoringIncidents }, source] = await Promise.all([
    loadClassicUnit('qivSourceGlobals'),
    loadClassicUnit('qivMonitoringIncidents'),
    // The store tells why a source can't be read.
    Promise.resolve(mainChannel.request('store:source:getItem', { id })).catch(() => undefined),
  ]);
  // Ends quietly when the source couldn't be read; `onChange` doesn't run then.
  if (!source) return;
  // A map holds only the names listed here, so an unknown action finds nothing and does nothing.
  const actions = new Map(
    Object.entries({
      editSource: () => globals.editSource(id, { serverId: source.get('serverId'), callback: onChange }),
      deleteSource: () =>
        source.get('readOnly')
          ? void SnackBarModule().error(t('main:monitoring.read-only'))
          : globals.deleteSource(id, source.get('mode').key, onChange),
      exploreSource: () => globals.showSourceProfile(id),
      reportSource: () => MonitoringIncidents.showSourceIncident(id, 0),
      usageSource: () => globals.showSourceUseMap(id),
    }),
  );
  // The result isn't awaited: the caller's promise settles once the action has started, and
  // `onChange` is the sign that something changed.
  actions.get(action)?.();
}

export const maintain = onceAtATime(async (action: string, success: string, failure: string) => {
  const url = getDynamicQivUrl('ajax.php', `mod=coll&action=${action}&includeJS=1&returnJSON=1`);
  // Called before the request goes out, though its result is used only on failure.
  const tell = notePlace();
  try {
    await whileLoading(change(url));
    SnackBarModule().success(t(success));
  } catch (problem) {
    // The error ends here: the wrapped function resolves after a failure too, so callers can't
    // tell the outcome from it.
    tell(problem, t(failure));
  }
});
