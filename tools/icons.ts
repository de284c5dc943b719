import { icons as set } from '@iconify-json/tabler';
import { glyphs } from '../www/styles/icons';
import { filesIn, read } from './sources';

/** The ways in which code writes out the name of an icon. */
const NAMED = [
  /(?<![\w-])(?:icon-|mdi-|ft:)([a-z][\w-]*[a-z0-9])(?![\w-]|\$\{)/g,
  /(?<!:)\b(?:iconName|iconRight|icon-right|icon)(?:: |=)["'](?:icon-|mdi-)?([a-z][\w-]*[a-z0-9])["']/g,
  /\bmd-icon(?:="")?[^<>]*>([a-z][\w-]*[a-z0-9])</g,
];

/** What looks like an icon's name and isn't: names of attributes, and classes of widgets. */
const OTHER = /^(right|half|button|(mat|mdc|zelk|btn)-.*)$/;

/** Where the component kit keeps the names of the icons that it shows by itself. */
const KIT_ICONS = 'node_modules/quasar/icon-set/material-icons.js';

function drawing(glyph: string): string | undefined {
  const name = glyphs[glyph] ?? glyph.replaceAll('_', '-');
  return (set.icons[name] ?? set.icons[set.aliases?.[name]?.parent ?? ''])?.body;
}

/** The classes beside the glyphs that begin with "icon-": our sheets give them a meaning of their own. */
function otherClasses(): Set<string> {
  const sheets = filesIn('www', /\.css$/)
    .map(read)
    .join('\n');
  return new Set(Array.from(sheets.matchAll(/\.(?:icon|mdi)-([\w-]+)/g), ([, name]) => name!));
}

/** The icons that the code names, and those among them that have no drawing, each with the file that wants it. */
export function findIcons(sources: Map<string, string>): {
  found: Set<string>;
  missing: Map<string, string>;
} {
  const others = otherClasses();
  const found = new Set<string>();
  const missing = new Map<string, string>();
  const words = new Set(
    read(KIT_ICONS)
      .replaceAll('_', '-')
      .match(/[a-z-]+/g),
  );
  for (const [file, text] of sources) {
    for (const [word] of text.matchAll(/[a-z][\w-]*/gi)) words.add(word.replaceAll(/^(icon|mdi)-/g, ''));
    for (const [, name] of NAMED.flatMap((pattern) => [...text.matchAll(pattern)])) {
      if (drawing(name!)) found.add(name!);
      else if (!others.has(name!) && !OTHER.test(name!)) missing.set(name!, file);
    }
  }
  // Names that reach an icon through a variable are known from the table.
  for (const glyph of Object.keys(glyphs)) if (words.has(glyph)) found.add(glyph);
  return { found, missing };
}

/** One sheet for all applications. A glyph's class is enough to draw it, in the colour and size of the text. */
export function iconSheet(names: Iterable<string>): string {
  const selectors = Array.from(names)
    .toSorted()
    .map((name) => ({ name, selector: `.icon-${name},.mdi-${name}` }));
  const rules = selectors.map(({ name, selector }) => {
    const body = drawing(name)!.replaceAll('"', "'").replaceAll("stroke-width='2'", "stroke-width='1.75'");
    return `${selector}{--i:url("data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 24 24'>${body}</svg>")}`;
  });
  return `@layer base{${selectors.map(({ selector }) => selector).join()}{display:inline-block;flex:none;width:1.25em;height:1.25em;vertical-align:-.28em;background:currentColor;-webkit-mask:var(--i) center/contain no-repeat;mask:var(--i) center/contain no-repeat;forced-color-adjust:preserve-parent-color}
${rules.join('\n')}}`;
}
