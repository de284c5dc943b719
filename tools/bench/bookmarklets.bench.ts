/*
 * Reports the compressed size of four built scripts and how long highlighting takes in a short and
 * a long page. It reads from `dist/scripts`, so a build has to come first. The ratio of both times
 * tells how the work grows: 4 would be in step with the text.
 */
import { gzipSync } from 'node:zlib';
import type { Browser } from '@playwright/test';
import { filesIn, read } from '../sources';
import { figure } from './cold-start';
import type { Bench } from './run';

const CONCEPTS = Array.from({ length: 500 }, (_, id) => ({
  id,
  term: `firm${id} group`,
  colorId: id % 6,
  isHL: true,
}));

/** How long highlighting takes in a page of so many paragraphs, each with one concept. */
async function highlight(browser: Browser, paragraphs: number): Promise<number> {
  const page = await browser.newPage();
  // From paragraph 500 on the concepts repeat, so 4,000 paragraphs name each of them eight times.
  const paragraph = (index: number) =>
    `<p>${'Plain words of a page. '.repeat(10)}${CONCEPTS[index % 500]!.term}.</p>`;
  await page.setContent(Array.from({ length: paragraphs }, (_, index) => paragraph(index)).join(''));
  // The concepts are set before the clock starts, and the last expression is the answer.
  const time = await page.evaluate<number>(`window.qivGmil = ${JSON.stringify({ concepts: CONCEPTS })};
    var start = performance.now(); ${read('dist/scripts/highlight.js')}; performance.now() - start`);
  await page.close();
  return time;
}

const measure: Bench = async (browser) => {
  const sizes = filesIn('dist/scripts', /^(descriptor|highlight|qivdescriptor|qivsave)\.js$/).map(
    (file) => `  ${file}: ${figure(gzipSync(read(file)).length / 1024, 'KB compressed', 15, 1)}`,
  );
  const [short, long] = [await highlight(browser, 1000), await highlight(browser, 4000)];
  return [
    'The bookmarklets:',
    ...sizes,
    `  500 concepts in 250 KB of text: ${figure(short, 'ms')}; in four times the text ${figure(long / short, 'times as long', 5, 1)}`,
  ];
};

export default measure;
