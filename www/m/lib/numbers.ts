const formats = new Map<string, Intl.NumberFormat>();

/** A format takes long to make, and a table or a graphic writes hundreds of numbers. */
function write(value: number, style: 'decimal' | 'percent', decimals: number, language?: string): string {
  const key = `${language} ${style} ${decimals}`;
  if (!formats.has(key))
    formats.set(key, new Intl.NumberFormat(language, { style, maximumFractionDigits: decimals }));
  return formats.get(key)!.format(value);
}

/** A number in a language's notation. */
export const formatNumber = (value: number, language?: string, decimals = 2) =>
  write(value, 'decimal', decimals, language);

/** A part of 1 as a percentage, in a language's notation. */
export const formatShare = (part: number, language?: string, decimals = 1) =>
  write(part, 'percent', decimals, language);
