/*
 * Checks the reading of statistics, the list and dialog of changed pages, and the cleaning of
 * captured markup. The dialog test is one long walk whose steps depend on each other: each answer
 * or failure is set up before the click that asks for it.
 */
import { expect, it } from 'vitest';
import { shows, useClassicPage } from '@classic/page/classic-page.testing';
import { all, one } from '@classic/shell/nodes';
import { PageDiff } from './page-diff';
import { capturedHtml, readStatistics, type WatchedPage } from './watched-page';

const page = useClassicPage();

const watched = (address: string, ...dates: number[]): Record<string, WatchedPage> => ({
  [address]: { ID: 1, SOURCE: 'S', 'QIV:URL': address, HISTORY_DATE: dates, HISTORY_KEY: dates.map(String) },
});

// The first case totals 100 words, so 25 inserted are 25%. Zero words must give 0 and not NaN, and
// "null" parses but cannot be destructured, so it counts as unreadable.
it.each([
  ['{"words":{"eq":50,"ins":25,"del":25},"a":{"ins":2}}', { words: [25, 25], img: [0, 0], a: [2, 0] }],
  ['{"words":{"eq":0}}', { words: [0, 0], img: [0, 0], a: [0, 0] }],
  ['{', undefined],
  ['null', undefined],
])('reads the statistics %s', (text, counts) => expect(readStatistics(text)).toEqual(counts));

it('steps through the changed pages only, and keeps what they hold harmless', async () => {
  const configuration = {
    ...watched('javascript:old', 1, 2),
    ...watched('https://a.example/same', 5),
    ...watched('https://a.example/new', 1, 2, 3, 9),
  };
  new PageDiff(1, { content_node: '#place' }).updateContent({ YUIParam: { configuration } });
  // Sorted by last capture: 9, 5, 2. The middle page has a single capture and so cannot be
  // clicked.
  expect(all('.document_block').map((line) => line.matches('.click'))).toEqual([true, false, true]);

  const current = '<a href="/x" onclick="alert(1)">x</a><script>alert(1)</script>';
  await page.answer({
    YUIParam: { 'QIV:X_XHTML': current, HISTORY_CONTENT: ['first', 'false', false, '<ins>new</ins>'] },
  });
  one('.click')!.click();
  await shows('.qivTabPanel');
  // Of the four history entries just the last makes a tab: the first has no predecessor, and
  // "false" and false both mean no change.
  expect(all('.qivTabPanel').map(({ textContent }) => textContent)).toEqual(['x', 'new']);
  expect(one('.qivTabPanel a')!.outerHTML).toBe(
    '<a href="https://a.example/x" target="_blank" rel="noopener noreferrer">x</a>',
  );

  await page.fail();
  one('#next_diff')!.click();
  await shows('#Box_pageDiff .error_io button');
  expect(one('.pagediff_title')).toMatchObject({ textContent: 'javascript:old', href: '' });
  // The list holds two changed pages, so a second step forward runs past its end.
  one('#next_diff')!.click();
  expect(one('.labelDialogInform')!.textContent).toBe('[mypagediff_list_end]');
});

it.each([
  ['<img src="/ajax.php?action=do" srcset="/a 2x">', '<img src="https://a.example/ajax.php?action=do">'],
  [`<img src="${location.origin}/ajax.php"><a href="mailto:a@b.c">a</a>`, '<img><a>a</a>'],
  ['<p>a</p><script src="x.js"/><p>b</p>', '<p>a</p><p>b</p>'],
])('reads the addresses and the XHTML of a captured page as that page would: %s', (given, shown) => {
  // The page's own address serves as the base for "/ajax.php".
  const [site] = Object.values(watched('https://a.example/new', 1));
  expect(capturedHtml(site!, given).text).toBe(shown);
});
