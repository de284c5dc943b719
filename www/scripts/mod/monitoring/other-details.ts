/*
 * Fetches what the other consumption of a month consists of and shows it in a dialog, grouped by
 * day with one line per entry. The grouping needs only the rows, so it also works without the
 * dialog.
 */
import { createQIVDialog } from '@classic/dialogs/form-dialog';
import { htmlLabel } from '@classic/shell/labels';
import { formatDPU } from '@classic/widget/data-table/formatters';
import { html, type Html } from '@/lib/html';
import type { Day } from './consumption';

/** What somebody's searches for collection ("SRCH_COLL") or analyses ("NLYZ") consumed on a day. */
export interface OtherDetail {
  date: Day;
  user_name: string;
  type: string;
  dpu: number;
}

function lineOf({ type, user_name: name, dpu }: OtherDetail): Html | false {
  const cost = formatDPU({ value: dpu });
  if (type === 'SRCH_COLL') return html`<div>${htmlLabel('details_DPU_SRCH_COLL', name, cost)}</div>`;
  // Any other type gives `false`, which leaves no line.
  return type === 'NLYZ' && html`<div>${htmlLabel('details_DPU_NLYZ', name, cost)}</div>`;
}

export function detailsByDay(details: readonly OtherDetail[]): Html {
  // A Map keeps the order of insertion, so the days appear as the server sent them, unsorted.
  const days = new Map<string, OtherDetail[]>();
  for (const detail of details) {
    // [2025, 4, 2] becomes "2025-04-02", which is both key and heading.
    const day = detail.date.map((part) => String(part).padStart(2, '0')).join('-');
    days.set(day, [...(days.get(day) ?? []), detail]);
  }
  const blocks = [...days].map(
    ([day, own]) => html`<div class="detail_date"><b>${day}</b>${own.map(lineOf)}</div>`,
  );
  return html`<div class="consumption-details" tabindex="0">
    ${days.size > 0 ? blocks : htmlLabel('nodatadisplay')}
  </div>`;
}

export function showOtherDetails(monthShift: number): void {
  const address = `ajax.php?mod=monitoring&action=details_others${monthShift ? `&month_shift=${monthShift}` : ''}`;
  const dialog = createQIVDialog<{ details?: OtherDetail[] }>(
    address,
    false,
    'detailsOthers',
    htmlLabel('details_on_others'),
    { editable: false, modal: true },
  );
  // Set before `initAndShow`, so that it is in place when the dialog renders. An answer without
  // details shows the text for no data.
  dialog.onRendering = () => {
    dialog.setBody(detailsByDay(dialog.paramsRecive?.details ?? []));
    dialog.updatePosition();
  };
  dialog.initAndShow();
}
