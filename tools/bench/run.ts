/**
 * Takes the measurements one after the other. Each is a file `<name>.bench.ts` beside this one, whose default export
 * gets a browser and answers the lines to print.
 */
import { chromium, type Browser } from '@playwright/test';
import { chromium as findChromium } from '../chromium.js';
import { filesIn, root } from '../sources';

export type Bench = (browser: Browser) => Promise<string[]>;

const named = process.argv.slice(2);
const browser = await chromium.launch({ executablePath: findChromium() });
try {
  for (const file of filesIn('tools/bench', /\.bench\.ts$/)) {
    if (named.length > 0 && !named.some((name) => file.endsWith(`/${name}.bench.ts`))) continue;
    const { default: measure } = (await import(root + file)) as { default: Bench };
    console.log(`${(await measure(browser)).join('\n')}\n`);
  }
} finally {
  await browser.close();
}
