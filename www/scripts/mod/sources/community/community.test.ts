/*
 * Runs the discussion list, its comment viewers and the helpers for dates and marks on a test
 * page, where requests can be read back, given an answer or made to fail. Labels appear there as
 * their keys in brackets, which the expectations and `press` rely on. Tests that draw have to wait
 * for the page, since lists appear after their requests.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { shows, useClassicPage } from '@classic/page/classic-page.testing';
import { all, byId, one } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import { commentsViewer } from './comments-viewer';
import { formatDate } from './dates';
import { marksOf } from './reading-place';
import { communitySourcesViewer, type CommunityOptions } from './viewer';

const { sent, answer, fail } = useClassicPage();

// The date test moves the clock, which would otherwise stay moved for the tests after it.
afterEach(() => void vi.useRealTimers());

const start = (options?: Partial<CommunityOptions>) =>
  new communitySourcesViewer({ module: 'coll', anchor: 'place', id: 'w', sources: 1, ...options });
const press = (label: string) => one(`[aria-label="[${label}]"]`)!.click();
const hasComments = (count: number) =>
  vi.waitFor(() => expect(all('.comment_desc')).toHaveLength(count), 5000);

// Now is 10 March, 10:00. The evening before is 11 hours back and yesterday; 8 March at 23:00 is
// 35 hours back, two calendar days, and has no name, like the day to come.
it.each([
  ['2026-03-10 09:05:07', '[main_today], 9:05:07'],
  ['2026-03-09 23:00:00', '[main_yesterday], 23:00:00'],
  ['2026-03-08 23:00:00', '08/03/2026 23:00:00'],
  ['2026-03-11 01:00:00', '11/03/2026 1:00:00'],
])('names the day of %s by the calendar', (date, shown) => {
  vi.setSystemTime(new Date(2026, 2, 10, 10));
  expect(Object.values(formatDate(date, true).view).join(' ')).toBe(shown);
});

// The docids are the indexes 0 to 4. Comment 1 shares the bookmark's second but stands before it
// in the list, so it is greyed; comment 3 comes after and is not. The bookmark's id is text, the
// docids are numbers.
it('greys the comments up to the bookmark, those of its second too', () => {
  const comments = ['10', '20', '20', '20', '30'].map((date_article, docid) => ({ docid, date_article }));
  expect(marksOf(comments, { commentid: '2', date: '20' })).toEqual([
    ['before_stickycomment'],
    ['before_stickycomment', 'sametime_stickycomment'],
    ['stickycomment'],
    [],
    [],
  ]);
});

// The first case lacks sources too, yet just the missing mode is told.
it.each([
  [{ mode: '0', sources: false }, '[community_error_nomode]'],
  [{ sources: false }, '[community_error_nosource]'],
] as const)('says what %o lacks', async (options, message) => {
  start(options);
  expect((await shows('.error_io')).textContent.trim()).toBe(message);
});

it('pages, and begins anew with another order', async () => {
  start();
  const counts = (text: string) =>
    vi.waitFor(() => expect(one('.search_res_count')?.textContent).toContain(text), 5000);
  await counts('1 - 5');
  press('community_next');
  await counts('6 - 10');
  Object.assign(one('select')!, { value: 'artsSortByNbComments' }).dispatchEvent(new Event('change'));
  await counts('1 - 5');
});

it('lets nothing of a discussion run, or pass for a part of the page', async () => {
  const text = `<b onclick="alert(1)" id="more_w_1" data-tree-id="1">bold</b><script>window.ran = true</script>
    <input id="bm_descriptor_helper"><map name="map_1"><area href="https://a.example"></map>
    <a href="https://a.example" target="_top">link</a>`;
  const message = { date_article: '2026-01-01', author: '<i>me</i>', text };
  // The first opens a discussion and the second is a comment, so both kinds of entry draw the same
  // text.
  const result = [
    { ...message, docid: 1, masterid: '0', title: '<i>x</i>', xurl: 'javascript:alert(1)', thumbnail: false },
    { ...message, docid: 2, masterid: '1' },
  ];
  await answer({ respType: 'OK', YUIParam: { result, totalhits: 2, nbMaxResults: 100, error: '' } });
  start();
  const results = await shows('.community_results');
  expect([...results.querySelectorAll('b')].map(({ outerHTML }) => outerHTML)).toEqual([
    '<b>bold</b>',
    '<b>bold</b>',
  ]);
  expect(
    results.querySelector('img, script, input, map, .author i, .document_title :is(a, i), .stick_reader'),
  ).toBeNull();
  // One link from each text, with its `_top` replaced; the title with a script for its address
  // adds none.
  expect([...results.querySelectorAll('a')].map(({ target }) => target)).toEqual(['_blank', '_blank']);
});

it('captures by a link, with the comments, where the platform has no relevance', async () => {
  settings.QIV_RELEVANCE = false;
  byId('place')!.innerHTML = '<div id="list"></div><div id="search">…</div>';
  start({ anchor: 'list', search_anchor: 'search', rubrique: 1, nbresults: 30 });
  const link = await shows('.stick_link:not([style])');
  await shows('#search > .search_res_search');
  expect(one('.community_footer')).toBeNull();
  link.click();
  const edit = link.closest('.document_block')!.querySelector<HTMLElement>('.stick_edit_button')!;
  await vi.waitFor(() => expect(edit.style.display).toBe(''), 5000);
  expect(sent('update_url_stick')).toMatchObject([{ relevance: '', get_comments: '1', id_rubrique: '1' }]);
});

it('shows the comments that it is given, and goes on when a second viewer shows the same discussion', async () => {
  byId('place')!.innerHTML = '<div id="one_1"></div><div id="other_1"></div>';
  // Both share masterid 1 and so one widget id, yet each has to mark its own list.
  for (const anchor of ['one_1', 'other_1']) {
    const comments = [{ docid: 7, date_article: '2026-01-01' }];
    expect(new commentsViewer(anchor, { masterid: 1, idselect: 7, comments }).comments).toHaveLength(1);
  }
  await hasComments(2);
  expect(all('.comment_desc--selected')).toHaveLength(2);
  expect(sent('otherFilComments')).toEqual([]);
  one('#one_1 .stickit')!.click();
  await shows('#one_1 .stickycomment');
});

it('shows comments though the bookmark fails, lets a batch be asked again, and reopens around a bookmark', async () => {
  start({ mode: 'artsSortByNbComments', nbmaxcomments: 4 });
  const link = await shows('.external_comments');
  // The bookmark is asked for before the comments, so this failure falls on it.
  await fail();
  link.click();
  await hasComments(4);
  const later = all('.comments_more')[1]!;
  await fail();
  later.click();
  await shows('.labelDialogInform');
  expect(later.textContent).toBe('[main_next_comments]');
  later.click();
  // The second press finds the direction waiting and sends nothing, so 8 comments come and not 12.
  later.click();
  await hasComments(8);
  all('.stickit')[6]!.click();
  const { id } = await shows('.stickycomment');

  const anchor = one('.community_more')!.id;
  const viewer = new commentsViewer(anchor, {
    masterid: anchor.split('_').at(-1),
    context: { nbmaxcomments: 4 },
  });
  await vi.waitFor(() => expect(viewer.comments).toHaveLength(8));
  // The bookmark was the seventh comment. Four before it and four from it on are loaded, which
  // puts it at index 4 and leaves 2 of the 6 earlier ones.
  expect(all('.comment_desc').indexOf(byId(id)!)).toBe(4);
  expect(viewer.prevRemaining).toBe(2);
  expect(sent('otherFilComments').at(-1)).toHaveProperty('from_stick_id');
});
