/*
 * Sets the columns for the statistics of newsletters and leaves the table itself to the generic
 * grid. Two columns have formatters, which turn raw attributes into text or markup and show a dash
 * where there is no value.
 */
import GenericGrid, { type GridColumn } from '@/corvex/components/grid-generic/generic-grid.view';
import type Newsletter from '@/corvex/models/newsletter.model';
import { dayjs } from '@/lib/dates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';

function openingRate({ attributes }: Newsletter) {
  // Only null and undefined give a dash; a rate of 0 is shown as "0 %".
  if (attributes.openingRate == null) return '–';
  // Cut and not rounded: 49.9 becomes 49, in the text as in the bar.
  const rate = Math.trunc(attributes.openingRate);
  return html`<span class="newsletter-stats__rate"
    >${rate} %<progress max="100" value="${rate}" aria-hidden="true"></progress
  ></span>`;
}

function lastSending({ attributes: { latestHistorySent: date } }: Newsletter) {
  // The date is in seconds, as a number or as text. A missing one or a 0 gives the dash.
  return date ? dayjs.unix(Number(date)).format('L') : '–';
}

export default class StatsGrid extends GenericGrid<Newsletter> {
  columns(): GridColumn<Newsletter>[] {
    return [
      { name: 'name', label: t('korvane:newsletter-stats.name'), expand: true },
      { name: 'subscribersCount', label: t('korvane:newsletter-stats.subscribers'), numeric: true },
      {
        name: 'latestHistorySent',
        label: t('korvane:newsletter-stats.last-sending'),
        formatter: lastSending,
      },
      { name: 'openingRate', label: t('korvane:newsletter-stats.opening-rate'), formatter: openingRate },
    ];
  }
}
