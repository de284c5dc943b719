const formats = new Map<string, Intl.NumberFormat>();

/** A format takes long to make, and a table or a graphic writes hundreds of numbers. */
export function writeNumber(
  value: number,
  language?: string,
  options: Intl.NumberFormatOptions = {},
): string {
  const key = `${language} ${JSON.stringify(options)}`;
  if (!formats.has(key)) formats.set(key, new Intl.NumberFormat(language, options));
  return formats.get(key)!.format(value);
}

const write = (
  value: number,
  style: 'decimal' | 'percent',
  decimals: number,
  language?: string,
  fewest = 0,
): string =>
  writeNumber(value, language, { style, minimumFractionDigits: fewest, maximumFractionDigits: decimals });

/** A number in a language's notation. */
export const formatNumber = (value: number, language?: string, decimals = 2) =>
  write(value, 'decimal', decimals, language);

/** How many decimals say what a figure is: all that were typed, two of an endless one, more of a tiny one. */
function decimalsOf(value: number): number {
  const size = Math.abs(value);
  if (Math.abs(Number(size.toFixed(6)) - size) <= size * 1e-12) return 6;
  return size < 0.1 ? Math.min(10, 1 - Math.floor(Math.log10(size))) : 2;
}

/** A figure of any size, which mustn't read as zero, or as another one. */
export const formatFigure = (value: number, language?: string) =>
  write(value, 'decimal', decimalsOf(value), language);

/** An amount, always with two decimals: those below each other can be compared at a glance. */
export const formatAmount = (value: number, language?: string) => write(value, 'decimal', 2, language, 2);

/** A part of 1 as a percentage, in a language's notation. */
export const formatShare = (part: number, language?: string, decimals = 1) =>
  write(part, 'percent', decimals, language);

/** A typed number as the server reads it: with a point, and with the keyboard's minus in place of the printed one. */
export const plainDecimal = (text: string) => text.trim().replace(',', '.').replace('−', '-');
