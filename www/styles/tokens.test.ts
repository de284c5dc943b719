/*
 * Reads the colour tokens from the stylesheet as text and checks that inks stand out from their
 * grounds in both themes. Colours become luminances, and pairs of luminances become the contrast
 * ratios that are held to a minimum.
 */
import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';

const sheet = readFileSync('www/styles/tokens.css', 'utf8');
/**
 * What precedes the .on-dark line is light, what follows is dark. Only lowercase hex values match,
 * and a name set twice keeps its last value.
 */
const [light, dark] = sheet.split(/^\.on-dark \{$/m).map((part) => {
  const colors = Array.from(part.matchAll(/--([\w-]+): (#[0-9a-f]{3,6});/g), ([, name, value]) => [
    name!,
    value!,
  ]);
  return Object.fromEntries(colors) as Record<string, string>;
});

function luminance(color: string): number {
  // Doubles short forms, #abc to #aabbcc, so that each slice below finds two digits.
  const hex = color.length === 4 ? color.replace(/[0-9a-f]/g, '$&$&') : color;
  const [red, green, blue] = [1, 3, 5].map((start) => {
    const value = parseInt(hex.slice(start, start + 2), 16) / 255;
    return value <= 0.03928 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!;
}

function contrast(one: string, other: string): number {
  const [dim, bright] = [luminance(one), luminance(other)].toSorted((a, b) => a - b);
  return (bright! + 0.05) / (dim! + 0.05);
}

// Dark starts from the light values, so .on-dark need only list what it changes.
it.each([
  ['light', light!],
  ['dark', { ...light!, ...dark! }],
])('keeps every ink readable on %s grounds', (_name, colors) => {
  const inks = ['text', 'text-2', 'text-3', 'primary', 'good', 'warn', 'bad', 'info', 'accent'];
  const pairs = inks.flatMap((ink) =>
    ['bg', 'surface', 'sunken', `${ink}-soft`]
      .filter((ground) => colors[ground])
      .map((ground) => [ink, ground]),
  );
  const faint = [...pairs, ['on-primary', 'primary'], ['on-primary', 'primary-hover']].filter(
    ([ink, ground]) => contrast(colors[ink!]!, colors[ground!]!) < 4.5,
  );
  // Comparing with an empty list makes a failure name the faint pairs.
  expect(faint).toEqual([]);
  expect(contrast(colors.focus!, colors.surface!)).toBeGreaterThan(3);
  expect(contrast(colors['line-strong']!, colors.surface!)).toBeGreaterThan(3);
});
