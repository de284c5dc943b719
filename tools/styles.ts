/**
 * Joins the style sheets of each application: tokens, base, the used part of the component kit, then every sheet
 * that stands beside a view. The result is `dist/styles`; its sheets name their fonts relative to
 * themselves, so the platform serves all of it from one folder.
 */
import { copyFileSync, mkdirSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { browserslistToTargets, transform } from 'lightningcss';
import { glyphs } from '../www/styles/icons';
import { findIcons, iconSheet } from './icons';
import { kitStyles } from './kit-styles';
import { sheetLicenses, writeLicenses } from './licenses';
import { filesIn, read, readSources, root } from './sources';

const OUT = `${root}dist/styles/`;
const FONTS = 'node_modules/@fontsource-variable';
const FACES = ['source-sans-3/index.css', 'source-serif-4/index.css', 'source-serif-4/wght-italic.css'];
const TARGETS = browserslistToTargets(['chrome 131', 'firefox 133', 'safari 18.2']);

/** The sheet that another application adds to its own when it shows classic widgets and dialogs. */
const CLASSIC = 'classic';

/** They bring their own sheets into other people's pages. */
const BOOKMARKLETS = 'www/scripts/capture/';

/** The folders whose sheets an application takes, by layer; a later layer wins. */
function layers(app: string): Record<string, string[]> {
  if (app === CLASSIC) return { app: ['www/scripts'] };
  const portal = app === 'korvane' || app === 'orbelle' ? ['www/m/fenwold/harrowby'] : [];
  const classic = app === 'korvane' ? ['www/scripts'] : [];
  return { ui: ['www/m/ui'], shared: ['www/m/corvex'], app: [...portal, `www/m/fenwold/${app}`, ...classic] };
}

/** Compiled by itself, so that a fault is told with its file and line. */
function compile(filename: string, text = read(filename)): string {
  return transform({ filename, code: Buffer.from(text), minify: true, targets: TARGETS }).code.toString();
}

function fontFaces(): string {
  const faces = FACES.map((file) => read(`${FONTS}/${file}`)).join('');
  return compile('fonts.css', faces.replaceAll('./files/', 'fonts/'));
}

/** What all applications share: made once for a build, and again for each sheet that the development server asks. */
function shared(): string {
  const sources = readSources();
  const head = `@layer base,kit,ui,shared,app;${fontFaces()}${compile('www/styles/tokens.css')}`;
  const base = `@layer base{${compile('www/styles/base.css')}}`;
  const kit = `@layer kit{${compile('kit.css', kitStyles(sources.values()))}}`;
  return [head, iconSheet(findIcons(sources).found), base, kit].join('\n');
}

function join(app: string, sheets: RegExp): string {
  return Object.entries(layers(app))
    .map(([layer, folders]) => {
      const files = folders
        .flatMap((folder) => filesIn(folder, sheets))
        .filter((file) => !file.startsWith(BOOKMARKLETS));
      return `@layer ${layer}{${files.map((file) => compile(file)).join('')}}`;
    })
    .join('\n');
}

function screenSheet(app: string, main = shared()): string {
  if (app === CLASSIC) return join(app, /(?<!\.print)\.css$/);
  // The documentation shows the icons that no screen uses yet, too.
  const allIcons = app === 'docs' ? iconSheet(Object.keys(glyphs)) : '';
  return [main, allIcons, join(app, /(?<!\.print)\.css$/)].join('\n');
}
const printSheet = (app: string) => `${compile('www/styles/print.css')}${join(app, /\.print\.css$/)}`;

/** One file of `dist/styles` as the code is now, for the development server. */
export function buildStyle(file: string): string | undefined {
  const [, app, print] = /^portal_([\w-]+?)(\.print)?\.css$/.exec(file) ?? [];
  return app && (print ? printSheet(app) : screenSheet(app));
}

/** Writes all of `dist/styles`: `portal_<app>.css`, `portal_<app>.print.css` and the fonts. */
export function buildStyles(): void {
  mkdirSync(`${OUT}fonts`, { recursive: true });
  const main = shared();
  for (const file of filesIn(FONTS, /-wght-\w+\.woff2$/))
    copyFileSync(root + file, `${OUT}fonts/${basename(file)}`);
  writeLicenses('dist/styles/fonts', sheetLicenses);
  const apps = new Set(filesIn('www/m/fenwold', /\.(ts|vue|css)$/).map((file) => file.split('/')[3]!));
  for (const app of [...apps, CLASSIC]) {
    writeFileSync(`${OUT}portal_${app}.css`, screenSheet(app, main));
    writeFileSync(`${OUT}portal_${app}.print.css`, printSheet(app));
  }
}
