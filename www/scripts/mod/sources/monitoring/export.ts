/*
 * Turns the rows and columns of a monitoring table into a CSV file and hands it to the user. The
 * default function is the way in: it stops with a message at an empty table, and otherwise has
 * csvOf build the whole text in memory. Heads and cells both come from the table's own column
 * tree, so a column added there also appears in the file.
 */
import { showInformDialog } from '@classic/dialogs/messages';
import { htmlLabel, T } from '@classic/shell/labels';
import { leavesOf, textForm } from '@classic/widget/data-table/columns';
import { formatDate } from '@classic/widget/data-table/formatters';
import { csvLine } from '@/lib/helpers/csv';
import { handOverFile } from '@/lib/helpers/helpers-files';
import { textOf } from '@/lib/html';
import { formatMode, stateOf, writeMessage } from './cells';
import type { MonitoringIndexation } from './indexation';
import type { IndexationRow } from './protocol';

/**
 * Mode and state are written in the words of the table. The other columns give the raw value of
 * the row, without the table's number format.
 */
function valueOf(data: IndexationRow, key: string): unknown {
  if (key === 'src_mode') return formatMode({ data });
  return key === 'status' ? stateOf(data.status).label : data[key as keyof IndexationRow];
}

/** A spreadsheet would run a name that begins like a formula. */
const asText = (value: unknown) =>
  typeof value === 'number' ? String(value) : textForm(value).replace(/^[=+\-@\t\r]/, "'$&");

/** All rows with the columns that show, and since when and why a source fails. */
export function csvOf({ table, raws }: MonitoringIndexation): string {
  // A column is named before its group, so 'Errors' under 'History' becomes 'Errors - History'.
  // This keeps apart columns that have the same label in two groups.
  const heads = table.columns.flatMap(({ label: group, children = [] }) =>
    children.map(({ label }) => textOf(`${String(label)} - ${String(group)}`)),
  );
  const lines = raws.map((row) => [
    ...leavesOf(table.columns).map(({ key = '' }) => valueOf(row, key)),
    row.since ? formatDate(row.since, true) : '',
    row.messages?.map(writeMessage).join('\n'),
  ]);
  // These two heads belong to the two cells that each line adds after its columns, so both lists
  // must change together.
  const all = [[...heads, T('monitoring_since'), T('monitoring_messages')], ...lines];
  // The byte order mark lets spreadsheet programs recognise UTF-8.
  return `\uFEFF${all.map((values) => `${csvLine(values.map(asText))}\r\n`).join('')}`;
}

export default async function exportTable(table: MonitoringIndexation, name: string): Promise<void> {
  if (table.raws.length === 0) showInformDialog(htmlLabel('nodatadisplay'));
  else await handOverFile(`${name}.csv`, new Blob([csvOf(table)], { type: 'text/csv' }));
}
