import { currentLanguage, t } from '@/lib/i18n';
import { formatNumber } from '@/lib/numbers';
import {
  formatCategoryName,
  formatCurrency,
  formatPercentage,
  formatStandardNumber,
  type FormatValue,
} from './formats';
import { newDate, type DateInput } from './helpers-dates';

/** What the values of a chart are; a kind that isn't listed is written as a plain number. */
export const VALUE_KINDS = {
  TYPE_NUMBER_STANDARD: 'numberStandard',
  TYPE_PERCENTAGE: 'percentage',
  TYPE_CURRENCY: 'currency',
  TYPE_CATEGORY_NAME: 'categoryName',
  TYPE_DATE: 'Date',
} as const;

export type ValueFormatter = (value: unknown) => string;

/** A formatted number with the decimal mark of the user's language. */
const withDecimalMark = (formatted: FormatValue) =>
  String(formatted).replace('.', formatNumber(1.5, currentLanguage()).charAt(1));

const shortNumber = (value: unknown, nbDecimals?: number) =>
  withDecimalMark(
    formatStandardNumber({ value: Number(value), separator: ' ', shortVersion: true, nbDecimals }),
  );

/** How a chart writes the values along an axis. */
export function formatAxisValue(kind?: string): ValueFormatter {
  switch (kind) {
    case VALUE_KINDS.TYPE_CURRENCY:
      return (value) => withDecimalMark(formatCurrency(Number(value), ' ', true));
    case VALUE_KINDS.TYPE_DATE:
      return (value) => newDate(value as DateInput, t('main:graph.dateFormat')).toString();
    case VALUE_KINDS.TYPE_CATEGORY_NAME:
      return (value) => String(formatCategoryName({ value: String(value), length: 15 }));
    case VALUE_KINDS.TYPE_PERCENTAGE:
      return (value) => withDecimalMark(formatPercentage({ value: Number(value), nbDecimals: 2 }));
    default:
      return (value) => shortNumber(value, 1);
  }
}

/** How a chart writes a value in its tooltip. */
export function formatTooltipValue(kind?: string, nbDecimals?: number): ValueFormatter {
  switch (kind) {
    case VALUE_KINDS.TYPE_CURRENCY:
      return (value) => withDecimalMark(formatCurrency(Number(value), ' ', false));
    case VALUE_KINDS.TYPE_PERCENTAGE:
      return (value) => withDecimalMark(formatPercentage({ value: Number(value), nbDecimals }));
    default:
      return (value) => shortNumber(value, nbDecimals);
  }
}
