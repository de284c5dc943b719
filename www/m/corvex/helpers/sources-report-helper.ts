import type { DialogChainObject } from 'quasar';
import { lazy } from '@/lib/lazy';
import { openLate } from '@/lib/navigation/leaving';
import { change } from '@/lib/server';
import { getDynamicQivUrl } from '@/lib/helpers-urls';

/** A source, and the document in which somebody noticed that something is wrong with it. */
export interface ReportedSource {
  documentPermalink?: string;
  sourceKey?: string;
  sourceName?: string;
  sourceMode?: string;
}

export interface SourceReport extends ReportedSource {
  ticketDate: Date;
  ticketDateModification: Date;
}

interface ClassicAnswer {
  YUIParam?: { data?: { status?: unknown } };
}

/** The reason for which a report is refused before it is sent. */
export const EMPTY_COMMENT = 'empty-comment';

const loadDialog = lazy(() => import('@/corvex/components/sources-report/SourcesReportDialog.vue'));
const loadOpener = lazy(() => import('@/ui/core/component-dialog'));

/** Opens the dialog in which the user says what is wrong, unless he has gone on meanwhile. */
export async function createReportDialog(props: SourceReport): Promise<DialogChainObject | undefined> {
  return openLate(Promise.all([loadDialog(), loadOpener()]), ([component, openComponentDialog]) =>
    openComponentDialog(component, props),
  );
}

/** The note as those who look after the sources read it, whatever language the reporter speaks. */
function writeNote(comment: string, source: ReportedSource): string {
  const { documentPermalink, sourceKey, sourceName, sourceMode } = source;
  const lines = [
    comment,
    '-----------',
    'Informations additionnelles',
    '',
    `Document permalink : ${documentPermalink || 'N/A'}`,
    `Clé de la source : ${sourceKey || 'N/A'}`,
    `Nom de la source : ${sourceName || 'N/A'}`,
    ...(sourceMode ? [`Mode de la source : ${sourceMode}`] : []),
  ];
  return lines.join('\n');
}

/** Records what is wrong with a source. Fails with `EMPTY_COMMENT` when there is nothing to send. */
export async function sendReportDialog({
  comment,
  ...source
}: ReportedSource & { comment: string }): Promise<void> {
  const text = comment.trim();
  // oxlint-disable-next-line typescript/only-throw-error -- callers read the reason itself
  if (!text) throw EMPTY_COMMENT;
  const data = {
    mod: 'sources',
    section: 'monitoring',
    action: 'adddiscussiononincident',
    sourceKey: source.sourceKey ?? '',
    incident_id: 0,
    discussion: writeNote(text, source),
    includeJS: 1,
    returnJSON: 1,
  };
  const accepts = (answer: unknown) => (answer as ClassicAnswer | null)?.YUIParam?.data?.status === true;
  await change(getDynamicQivUrl('ajax.php'), { data, accepts });
}
