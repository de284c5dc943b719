/*
 * Finds out what a reader's way through the portal leaves in memory. One page goes round five
 * screens by changing only the hash, so whatever a screen fails to release adds up. Memory is read
 * after three warm-up rounds and again after 25 more, and the difference is shared out among
 * those.
 */
import type { Page } from '@playwright/test';
import { figure, withPlatform } from './cold-start';
import { kept } from './memory';
import type { Bench } from './run';

/** A reader's way through the portal: each address, and what shows once it is filled. */
const ROUND = {
  '#': '.group-card',
  '#dashboards/3': '.widget canvas',
  '#capitalized-documents/1498': '.document-viewer',
  '#entities/41': '.entity-viewer .widget',
  '#search?filters[query]=solar': '.doclist-item',
};
/** Until then the page still loads code and fills what it keeps once. */
const WARMING = 3;
const ROUNDS = 25;

async function goRound(page: Page): Promise<void> {
  for (const [hash, shows] of Object.entries(ROUND)) {
    await page.evaluate((address) => (window.location.hash = address), hash);
    // Each screen must have shown its content before the next address is set, or a round would
    // skip the work it is meant to repeat.
    await page.locator(shows).first().waitFor();
    await page.waitForTimeout(200);
  }
}

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    const session = await page.context().newCDPSession(page);
    await page.goto(`${origin}/m/`);
    for (let round = 0; round < WARMING; round++) await goRound(page);
    const before = await kept(page, session);
    for (let round = 0; round < ROUNDS; round++) await goRound(page);
    const after = await kept(page, session);
    await page.close();
    // Rounded to whole numbers, so slight drift vanishes: 12 nodes more over 25 rounds are 0.48
    // and print as 0, while 13 print as 1.
    const growth = (name: keyof typeof after) =>
      Math.max(0, Math.round((after[name] - before[name]) / ROUNDS));
    return [
      `What each of ${ROUNDS} rounds through home, topic, document, entity and search leaves behind:`,
      `  ${figure(growth('nodes'), 'nodes', 0)}, ${figure(growth('listeners'), 'listeners', 0)}, ${figure(growth('kilobytes'), 'KB')}`,
    ];
  });

export default measure;
