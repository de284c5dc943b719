/*
 * Builds the script of `list-items.page.ts` in memory and runs it in a browser page without any
 * server: a route answers each request from the build's output. The page then times its rows
 * itself, and the result is printed for each kind of list item.
 */
import { build, type Rolldown } from 'vite';
import { root } from '../sources';
import { buildStyle } from '../styles';
import type { Timing } from './list-items.page';
import type { Bench } from './run';

/**
 * A browser refuses a module script that comes without a JavaScript type.
 */
const TYPES: Record<string, string> = { js: 'text/javascript', css: 'text/css' };

/** The time until 1,000 list items stand in the page, with their widgets and as plain markup. */
const measure: Bench = async (browser) => {
  const { output } = (await build({
    configFile: `${root}vite.config.ts`,
    logLevel: 'warn',
    build: { write: false, rolldownOptions: { input: `${root}tools/bench/list-items.page.ts` } },
  })) as Rolldown.RolldownOutput;
  const scripts = output.filter((file) => file.type === 'chunk');
  const entry = scripts.find((script) => script.isEntry)!.fileName;

  const page = await browser.newPage();
  // Set before the page opens, as even its address is answered here. An empty path gets the
  // document, a chunk's name its code, and anything else is tried as a stylesheet.
  await page.route('**/*', (route) => {
    const path = new URL(route.request().url()).pathname.slice(1);
    const body = path
      ? (scripts.find((script) => script.fileName === path)?.code ?? buildStyle(path))
      : `<!doctype html><link rel="stylesheet" href="portal_harrowby.css"><script type="module" src="${entry}"></script>`;
    const contentType = TYPES[path.split('.').at(-1)!] ?? 'text/html';
    return body === undefined ? route.abort() : route.fulfill({ body, contentType });
  });
  await page.goto('http://localhost/');
  // The module has run by now, since the page's load event waits for it.
  const timings = await page.evaluate(() => window.measureRows!());
  await page.close();

  const line = ({ name, widgets, plain }: Timing) =>
    `  ${name.padEnd(16)}${widgets.toFixed(0).padStart(5)} ms, plain ${plain.toFixed(0).padStart(4)} ms: ` +
    `${(widgets / plain).toFixed(1)} times as long`;
  return [
    '1,000 list items with their widgets (at most 3 times as long as plain markup):',
    ...timings.map(line),
  ];
};

export default measure;
