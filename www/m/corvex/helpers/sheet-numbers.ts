import { writeNumber } from '@/lib/numbers';

/* How sheets write numbers. Their formats look like "#,##0.00", "0.0%", "#,##0 €" or "$#,##0". */

const FORMAT =
  /^(?<before>"?\p{Sc}"?\s?)?(?<groups>#,##)?0(?:\.(?<decimals>0{1,20}))?(?<after>%|\s?"?\p{Sc}"?)?$/u;

export const isKnownFormat = (format = ''): boolean => FORMAT.test(format);

/** What the numbers of a format are measured in: "%", a currency, or nothing. */
export const unitOf = (format = ''): string => format.replaceAll(/[#,0."\s]/g, '');

export const isPercentFormat = (format = ''): boolean => isKnownFormat(format) && format.endsWith('%');

/** A number with all its digits, as it would be typed: a percentage is one here, too. */
export const writeDigits = (value: number, format: string | undefined, language: string): string =>
  writeNumber(value, language, {
    style: isPercentFormat(format) ? 'percent' : 'decimal',
    useGrouping: false,
    maximumSignificantDigits: 17,
  });

/** `most` lets computed figures have more decimals than the format shows. */
export function writeFormatted(
  value: number,
  format: string | undefined,
  language: string,
  most = 0,
): string {
  const parts = FORMAT.exec(format ?? '')?.groups;
  if (!parts) return writeDigits(value, format, language);
  const { before = '', groups, decimals = '', after = '' } = parts;
  const isPercent = after === '%';
  const number = writeNumber(Math.abs(value), language, {
    style: isPercent ? 'percent' : 'decimal',
    useGrouping: Boolean(groups),
    minimumFractionDigits: decimals.length,
    maximumFractionDigits: Math.max(decimals.length, most),
  });
  const sign = (text: string) => text.replaceAll('"', '').replace(/\s/, '\u{A0}');
  return `${value < 0 ? '-' : ''}${sign(before)}${number}${isPercent ? '' : sign(after)}`;
}
