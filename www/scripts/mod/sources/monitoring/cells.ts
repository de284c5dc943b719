/* How the cells of the monitoring's tables read. */
import { htmlLabel, localization, T } from '@classic/shell/labels';
import { textForm, type Cell, type Row } from '@classic/widget/data-table/columns';
import { formatDate, formatName } from '@classic/widget/data-table/formatters';
import { html, type Html } from '@/lib/html';
import { formatNumber } from '@/lib/numbers';
import { iconButton } from '@/ui/core/icon-button';
import type { IndexationRow, SourceRow, StateMessage } from './protocol';

/**
 * Both formatMode and the cell formatters below compare a row's src_mode with this value, and a
 * row that matches loses its mode text, its state and its menu.
 */
export const DELETED_MODE = 'deleted';
export const ERROR_CODE = 2;
export const WARNING_CODE = 1;

/**
 * Sources of these modes get no domain line, whatever number or name their nbdom holds.
 */
const WITHOUT_DOMAINS = new Set(['twitter', 'youtube', 'facebook', 'gmail']);

/**
 * The keys are the trend values that formatTrend looks up. Each name serves twice, as the end of
 * the cell's class and as the end of the label key, so a renamed entry needs its style and its
 * label renamed too.
 */
const TRENDS = new Map([
  [-2, 'reddownmax'],
  [-1, 'greendown'],
  [0, 'equal'],
  [1, 'greenup'],
  [2, 'redupmax'],
]);

/**
 * A missing, null or non-numeric value reads as 0, so the column never shows NaN.
 */
export const formatNbocs = ({ value }: { value?: unknown }) =>
  formatNumber(Number(value) || 0, localization.lang);

/** For tables in which a name leads nowhere. */
export const formatPlainName = (cell: Cell<Row>): Html =>
  cell.data.deleted ? formatName(cell) : html`${textForm(cell.value)}`;

/**
 * A mode that the row brings along wins, even an empty one, because ?? falls through on null and
 * undefined only.
 */
export const formatMode = ({ data }: { data: SourceRow }) =>
  data.mode ?? (data.src_mode === DELETED_MODE ? '' : data.src_mode);

/** What the user can do with the source of a row. */
export interface Offers {
  edit?: boolean;
  menu?: boolean;
  domains?: boolean;
}

/**
 * The field nbdom holds either a count or a name. With '12' the line reads 12 and the domains
 * label, with 1 or 0 it stays empty, and with 'example.org' Number gives NaN, so the name itself
 * shows.
 */
function domainLine({ nbdom, src_mode: mode }: SourceRow, isLink?: boolean) {
  if (!nbdom || WITHOUT_DOMAINS.has(mode)) return '';
  if (Number.isNaN(Number(nbdom))) return html`<span class="domain_name">${nbdom}</span>`;
  if (Number(nbdom) <= 1) return '';
  const text = html`${nbdom}&nbsp;${htmlLabel('domains')}`;
  return isLink
    ? html`<button type="button" class="nbdom_link">${text}</button>`
    : html`<span class="nbdom_link">${text}</span>`;
}

/**
 * A deleted source keeps its name in the deleted look, but gets neither menu nor domain link,
 * whatever the offers say.
 */
export function formatSourceName(
  { value, data }: { value: unknown; data: SourceRow },
  offers: Offers = {},
): Html {
  const text = textForm(value);
  const isDeleted = data.src_mode === DELETED_MODE;
  const name =
    isDeleted || offers.edit
      ? formatName({ value, data: { deleted: isDeleted } })
      : html`<span>${text}</span>`;
  // The name is part of the button's label, so that the menu buttons of different rows can be told
  // apart.
  const menu = iconButton('icon-dots-vertical', `${T('monitoring_actions')}, ${text}`, {
    class: 'menu_on_monitoring_item',
    'aria-haspopup': 'menu',
  });
  return html`<div class="cell_col_src_name">
    ${name}${domainLine(data, offers.domains && !isDeleted)}${offers.menu && !isDeleted && menu}
  </div>`;
}

/**
 * A status of 2 with 3 occurrences gives the error label, the message and "(3)". A single
 * occurrence, or no count at all, adds no number, and a status other than 2 is worded as a
 * warning.
 */
export function writeMessage({ status, message, nb_occurs: count = 1 }: StateMessage): string {
  const kind = Number(status) === ERROR_CODE ? T('source_on_error') : T('source_on_warning');
  return `${kind} : ${message}${count > 1 ? ` (${count})` : ''}`;
}

/**
 * Number lets '2' count like 2. What is neither 1 nor 2, a missing status included, ends as OK.
 */
export function stateOf(status: unknown): { name: string; tone: string; label: string } {
  if (Number(status) === ERROR_CODE) return { name: 'ERROR', tone: 'bad', label: T('source_on_error') };
  if (Number(status) === WARNING_CODE) return { name: 'WARN', tone: 'warn', label: T('source_on_warning') };
  return { name: 'OK', tone: 'good', label: T('source_on_ok') };
}

export function formatStatus({ value, data }: Cell<IndexationRow>): Html {
  if (data.src_mode === DELETED_MODE) return html``;
  const { name, tone, label } = stateOf(value);
  // The same lines that the CSV export writes become the tooltip here, one message per line.
  const hint = data.messages?.map(writeMessage).join('\n');
  return html`<div class="monit_bulle${name}" ${hint && html`title="${hint}"`}>
    <span class="classic-status classic-status--${tone}">${label}</span>
    ${Boolean(data.since) && html`<small>${htmlLabel('source_status_since', formatDate(data.since!, true))}</small>`}
  </div>`;
}

export function formatTrend(cell: Cell<IndexationRow>): Html {
  // Number(null) would be 0 and show a missing trend as 'equal'. The detour through NaN finds no
  // entry instead, and the cell stays empty.
  const name = TRENDS.get(Number(cell.value ?? Number.NaN));
  cell.className += ` trend_${name ?? ''}`;
  if (!name) return html``;
  const words = T(`trend_${name}`);
  return html`<i class="icon-arrow-forward" role="img" title="${words}" aria-label="${words}"></i>`;
}
