/*
 * Checks the way of mentions from stored text to badges and back, and the reading of lines from
 * the different markup that browsers leave. A detached element stands in for the edited field.
 */
import { beforeAll, expect, it } from 'vitest';
import { i18next } from '@/lib/i18n';
import { mentionToken, readMentions, showMentions } from './mentions';

beforeAll(() => i18next.init({ lng: 'en', ns: ['main'] }));

function show(text: string) {
  const element = document.createElement('div');
  element.innerHTML = showMentions(text).text;
  return element;
}

it('mentions are shown as badges, and everything else as text', () => {
  // Covers a closed account, a deleted one, an id without a name and a name with markup and a
  // colon. The last part has no digits as id, so it stays text.
  const text =
    'see @@dis:7:Guest@@ and @@del:9:Gone@@, @@12@@ or @@42:<b>Clara</b>: lead@@ <i>now</i> a@b @@x@@';
  const element = show(text);
  const badges = [...element.querySelectorAll<HTMLElement>('.editor_token')];
  expect(badges.map((badge) => [badge.textContent, badge.title && 'closed'])).toEqual([
    ['@Guest', 'closed'],
    ['main:comments.comment-user-deleted', 'closed'],
    ['main:comments.comment-user-disabled', ''],
    ['@<b>Clara</b>: lead', ''],
  ]);
  expect(element.querySelector('b, i')).toBeNull();
  expect(readMentions(element)).toBe(text);
});

it('lines are read however the browser keeps them, and names never end a mention', () => {
  const element = document.createElement('div');
  element.innerHTML = 'one\u00A0line<br>two<div>three</div><p><br></p><p>four</p>';
  expect(readMentions(element)).toBe('one line\ntwo\nthree\n\nfour');
  // The second break is dropped before the block, which then adds its own: "one", one empty line,
  // "two".
  element.innerHTML = 'one<br><br><div>two</div><div><br><div>three</div></div>';
  expect(readMentions(element)).toBe('one\n\ntwo\n\nthree');
  expect(show(mentionToken({ id: 5, name: 'clara@home' })).textContent).toBe('@clara home');
});
