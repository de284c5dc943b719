import { FURTHER_COLORS } from '@/corvex/components/charts/series-colors';

/** Twenty colours that white reads on; the first eight are those of the product's charts. */
export const CATEGORY_COLORS = [
  ...'#0b6e82 #b24a1e #5a5fb0 #3f7a3a #a33a72 #8a6200 #3f6f9f #6d5a4c'.split(' '),
  ...FURTHER_COLORS,
];

/** Gives each key the next colour when it is first asked for; some keys may have theirs already. */
export function colorsByKey(firstKeys: Iterable<string | number> = []): (key: string | number) => string {
  const places = new Map<string, number>();
  const colorOf = (key: string | number) => {
    if (!places.has(String(key))) places.set(String(key), places.size);
    return CATEGORY_COLORS[places.get(String(key))! % CATEGORY_COLORS.length]!;
  };
  for (const key of firstKeys) colorOf(key);
  return colorOf;
}

/** Black or white, whichever reads better on a colour such as "#0b6e82" or "#FFF". */
export function inkOn(color: string): string {
  const digits = color.length === 4 ? color.replace(/\w/g, '$&$&') : color;
  const [red = 1, green = 1, blue = 1] = (digits.match(/[\da-f]{2}/gi) ?? []).map(
    (pair) => ((Number.parseInt(pair, 16) / 255 + 0.055) / 1.055) ** 2.4,
  );
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue > 0.179 ? '#000' : '#fff';
}
