/**
 * Takes the measurements one after the other. Each is a file `<name>.bench.ts` beside this one, whose default export
 * gets a browser and answers the lines to print.
 */
import { chromium, type Browser } from '@playwright/test';
import { filesIn, root } from '../sources';

export type Bench = (browser: Browser) => Promise<string[]>;

const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });
try {
  for (const file of filesIn('tools/bench', /\.bench\.ts$/)) {
    const { default: measure } = (await import(root + file)) as { default: Bench };
    console.log((await measure(browser)).join('\n'));
  }
} finally {
  await browser.close();
}
