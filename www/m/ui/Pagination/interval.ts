import { currentLanguage, t } from '@/lib/i18n';
import { formatNumber } from '@/lib/numbers';

interface Place {
  currentPage: number;
  pageSize: number;
  /** Null where the server doesn't tell it. */
  totalRecords: number | null;
}

/** Which items of a list its page shows, such as "1-20 of 1,530". */
export function writeInterval(
  { currentPage, pageSize, totalRecords }: Place,
  label = t('main:pagination.intervalLabel'),
): string {
  const write = (count: number) => formatNumber(count, currentLanguage());
  const last = Math.min(currentPage * pageSize, totalRecords ?? Infinity);
  // Nothing begins at nothing.
  const first = Math.min((currentPage - 1) * pageSize + 1, last);
  const interval = last > 0 ? `${write(first)}-${write(last)}` : '0';
  return totalRecords === null
    ? interval
    : label.replace('%interval%', interval).replace('%totalItems%', write(totalRecords));
}
