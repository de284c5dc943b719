const formats = new Map<string, Intl.NumberFormat>();

/** In a language's notation. A format takes long to make, and a table or a graphic writes hundreds of numbers. */
export function formatNumber(value: number, language?: string, decimals = 2): string {
  const key = `${language} ${decimals}`;
  if (!formats.has(key))
    formats.set(key, new Intl.NumberFormat(language, { maximumFractionDigits: decimals }));
  return formats.get(key)!.format(value);
}
