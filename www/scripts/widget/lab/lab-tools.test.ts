/*
 * Checks the lab helpers on a test page: dates, paging, marked terms, escaping, the date range and
 * the tooltip. Markup is turned into nodes before it is examined, so the tests see what a browser
 * would make of it. The range and the tooltip need an element with the id "place" on the page.
 */
import { expect, it, vi } from 'vitest';
import { useClassicPage } from '@classic/page/classic-page.testing';
import { createNode } from '@classic/shell/markup/fragments';
import { all, one } from '@classic/shell/nodes';
import { removeNode } from '@classic/shell/owner';
import { html } from '@/lib/html';
import { viewUserProfile } from './cards';
import { toQivDate, validDate } from './dates';
import { LabDateRange } from './lab-date-range';
import { LabPageList } from './lab-page-list';
import { LabTooltip } from './lab-tooltip';

useClassicPage();

/**
 * Becomes an img element wherever it is inserted as markup instead of text.
 */
const EVIL = '<img src=x onerror="alert(1)">';

// 2000 was a leap year and 1900 was not. Days and months need two digits, and nothing may follow
// the time.
it.each([
  ['', true],
  ['29/02/2000', true],
  ['01/02/2020 23:59', true],
  ['29/02/1900', false],
  ['1/1/2020', false],
  ['01/01/2020 25:99', false],
  ['01/01/2020 10:00 x', false],
])('"%s" is a valid date: %s', (text, isValid) => expect(validDate(text)).toBe(isValid));

it('writes dates for the server', () => {
  // The second text has three parts, so it is only trimmed.
  expect(['01/02/2020 10:30', ' a/b c d '].map(toQivDate)).toEqual(['2020-02-01 10:30', 'a/b c d']);
});

// Length, offset, expected range, number of items drawn and arrows. The third case starts past the
// end and the last holds a single item, so neither tells a range.
it.each([
  [23, 0, '1-10', 10, ['next']],
  [23, 20, '21-23', 3, ['previous']],
  [23, 30, undefined, 0, ['previous']],
  [11, 10, undefined, 1, ['previous']],
])('of %i items, the page at %i', (length, offset, range, count, ways) => {
  const list = createNode(
    new LabPageList(1).render(
      Array.from({ length }, () => ({ title: 'A' })),
      offset,
    ),
  );
  // The total is the first bold text and the range the second, as no title is set.
  expect(list.querySelectorAll('.lab-list__header b')[1]?.textContent).toBe(range);
  expect(list.querySelectorAll('.lab-document')).toHaveLength(count);
  expect([...list.querySelectorAll('button')].map(({ dataset }) => dataset.way)).toEqual(ways);
});

it('marks terms literally, and never inside a tag or an entity', () => {
  const list = new LabPageList(1);
  // "span" occurs only in the tags here, and "amp" both in entities and in "camp", where alone it
  // may be marked.
  list.terms = ['span', 'amp', 'r&d', 'c++'];
  const node = createNode(
    html`<p>${list.highLight(html`<span title="span">R&amp;D &amp; C++ camp</span>`)}</p>`,
  );
  // The source has no style attribute, so this finds just the marks.
  expect([...node.querySelectorAll('[style]')].map(({ textContent }) => textContent)).toEqual([
    'R&D',
    'C++',
    'amp',
  ]);
  expect(node.textContent).toBe('R&D & C++ camp');
});

it('makes neither markup nor script links of posts and profiles', () => {
  const post = {
    title: EVIL,
    qbs: EVIL,
    author: EVIL,
    login: EVIL,
    url: 'javascript:alert(1)',
    keywords: ['img'],
  };
  const profile = {
    INFO: { LABEL: EVIL, CONTENT: EVIL, WEBSITE: 'javascript:alert(1)', URL: 'data:image/svg+xml,x' },
  };
  const node = createNode(
    html`<div>
      ${new LabPageList(1, 'list', 'twitter').render([post])}${viewUserProfile(profile, 'twitter')}
    </div>`,
  );
  // The refused addresses leave their text without a link, and the tags remain text, which the
  // next line confirms for the profile.
  expect(node.querySelectorAll('img, a')).toHaveLength(0);
  expect(node.querySelector('.lab-profile')!.textContent).toContain(EVIL);
  expect(viewUserProfile(profile, 'web')).toBe('');
});

it('empties a wrong date of a range', async () => {
  new LabDateRange('place').draw();
  const fields = all<HTMLInputElement>('.calendarField');
  for (const [index, value] of ['31/04/2020', '30/04/2020'].entries())
    Object.assign(fields[index]!, { value }).dispatchEvent(new Event('change'));
  expect(fields.map(({ value }) => value)).toEqual(['', '30/04/2020']);
  // Waits for the calendar's import, so that it doesn't settle after the test has ended.
  await vi.dynamicImportSettled();
});

it('keeps a tooltip inside its area, and takes it away with its anchor', () => {
  const tooltip = new LabTooltip('place');
  tooltip.draw();
  tooltip.update('<b>Hello</b>');
  // 90 + 30 exceeds 100, so left becomes 100 - 30 - 10 = 60. The height of 200 can't fit, so top
  // stops at 0 instead of -110.
  tooltip.position({ x: 90, y: 5, tw: 30, th: 200, w: 100, h: 100 });
  const { style, hidden } = one('#place_tl')!;
  expect([style.left, style.top, hidden]).toEqual(['60px', '0px', false]);
  // The box isn't inside its anchor, so it goes only because the end of the anchor's owner removes
  // it.
  removeNode(one('#place'));
  expect(one('#place_tl')).toBeNull();
});
