/*
 * Builds the markup of a table's pager and the label that tells which rows are shown. Pages count
 * from 0 in the code and in the data-page attributes, and from 1 only in the visible text. Nothing
 * here listens: whoever places the markup has to read data-page from the pressed button.
 */
import { htmlLabel, localization, T } from '@classic/shell/labels';
import { html, type Html } from '@/lib/html';
import { formatNumber } from '@/lib/numbers';
import { iconButton } from '@/ui/core/icon-button';

const WINDOW = 5;

/** The pages whose numbers show: those around the current one, all counted from 0. */
export function pageWindow(page: number, count: number): number[] {
  // Page 4 of 10 starts at 2, which puts it in the middle of 2 to 6. Near the end the window stops
  // at the last page: page 9 of 10 starts at 5, not 7. With fewer than five pages the inner bound
  // is negative, and 0 wins.
  const first = Math.max(0, Math.min(page - (WINDOW >> 1), count - WINDOW));
  return Array.from({ length: Math.min(WINDOW, count) }, (_, index) => first + index);
}

/** Which rows a page shows, such as "1-25 of 1,530". */
export const rangeLabel = (first: number, last: number, total: number, key = 'table_rows_shown'): Html =>
  htmlLabel(key, ...[first, last, total].map((count) => formatNumber(count, localization.lang)));

export function pagerMarkup(page: number, count: number): Html {
  // An end button whose page is already shown is disabled, but keeps its place.
  const end = (icon: string, label: string, target: number) =>
    iconButton(icon, T(label), {
      class: target === page ? 'disable' : 'clickable',
      disabled: target === page,
      'data-page': target,
    });
  const numbers = pageWindow(page, count).map((target) =>
    target === page
      ? html`<span class="current" aria-current="page" tabindex="-1">${target + 1}</span>`
      : html`<button type="button" class="mdc-button clickable" data-page="${target}">${target + 1}</button>`,
  );
  return html`${end('icon-first-page', 'monitoring_first', 0)}${numbers}${end('icon-last-page', 'monitoring_last', count - 1)}`;
}
