/*
 * Checks how queries and addresses are built, and what becomes of requests that fail, are
 * overtaken or outlive their module, element or owner. One platform serves all the tests, each of
 * which adds its own `place` to the body. A test sets a fault with `platform.fail`, sends requests
 * through `IOTOOLS`, `ask` or `change`, then looks at the callbacks, the document or
 * `platform.sent`. The order matters: the fault has to be set before the request goes out.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../platform/testing';
import { Owner } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { platformUrl } from '@classic/shell/io/addresses';
import { ask, change } from '@classic/shell/io/ask';
import { showFragment } from '@classic/shell/markup/fragments';
import { html } from '@/lib/html';
import InputGuard, { isInputAtStake, noteInput } from '@/ui/core/input-guard';
import { mainChannel } from '@/message-channels';
import { setCurrentAccount } from './band';
import { IOTOOLS } from './iotools';
import { pageView } from './page-view';
import { mergeQueryString, parseQueryString, serializeForm } from '@classic/shell/io/query';

/**
 * Its answer brings `#account_name`, which the tests take as the sign that the markup has arrived.
 */
const BAR = 'ajax.php?mod=main&action=reload_head_admin_bar';
let platform: Awaited<ReturnType<typeof startPlatform>>;
let place: HTMLElement;

beforeAll(async () => void (platform = await startPlatform('admin')));
afterAll(() => platform.close());
beforeEach(() => {
  // `settings` is one shared object, and several tests change the module or the root path, so both
  // are set anew each time.
  Object.assign(settings, { QIV_WEB_HTTP_PATH: '/', CURRENT_MODULE: 'users' });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  place = document.body.appendChild(document.createElement('div'));
});

it('reads and writes queries', () => {
  // Splitting comes before decoding, so `%26` stays inside `q`. A key without `=` is dropped, the
  // word `false` becomes a boolean, and `a=b=c` keeps just `b`.
  expect(parseQueryString('mod.php?mod=diff&q=a+b%26c&flag=false&empty&a=b=c')).toEqual({
    mod: 'diff',
    q: 'a b&c',
    flag: false,
    a: 'b',
  });
  expect(parseQueryString('')).toBeUndefined();
  // The later `a=4` replaces `a=1` and moves to the end, while both values of `b[]` stay.
  expect(mergeQueryString('a=1&b[]=2&b[]=3', 'a=4')).toBe('b[]=2&b[]=3&a=4');
  // An id that begins with a digit is valid in HTML, but `#1f` is no valid selector, so the form
  // must be found another way.
  place.innerHTML = '<form id="1f"><input name="a" value="x&y"><input name="b" value="2" disabled></form>';
  expect(serializeForm({ id: '1f' }, 'mod=m')).toBe('mod=m&a=x%26y');
  expect(serializeForm({ id: '1f', useDisabled: true })).toBe('a=x%26y&b=2');
});

it.each([
  ['/base/', 'ajax.php', '/base/ajax.php'],
  ['/base/', '/ajax.php', '/base/ajax.php'],
  ['/base/', '/base/ajax.php', '/base/ajax.php'],
  ['/', 'img/a.png', '/img/a.png'],
  ['/base/', 'https://elsewhere.example/a', 'https://elsewhere.example/a'],
])('under %s, %s is at %s', (root, url, address) => {
  settings.QIV_WEB_HTTP_PATH = root;
  expect(platformUrl(url)).toBe(address);
});

// With data as a string, the defaults join the address unless the data has them: `includeJS=0`
// keeps out `includeJS=1`. With an object everything goes into the body, and the address wins:
// `mod` stays `diff`, not `space`.
it.each([
  ['ajax.php?', 'mod=main&action=x', '/ajax.php?&includeJS=1&returnJSON=1', 'mod=main&action=x'],
  ['ajax.php?', 'mod=main&includeJS=0', '/ajax.php?&returnJSON=1', 'mod=main&includeJS=0'],
  [
    'ajax.php?mod=diff&id=a%20b',
    { action: 'x', mod: 'space' },
    '/ajax.php',
    'action=x&mod=diff&id=a+b&includeJS=1&returnJSON=1',
  ],
])('asks %s with %o for JSON', async (url, data, address, body) => {
  // The promise's resolver is itself the `failure` callback, so the test goes on once the request
  // has failed; what was sent is all that counts.
  await new Promise((failure) =>
    IOTOOLS.jsonRequest(url, { method: 'POST', data, noQivErrorbox: true, on: { failure } }),
  );
  expect(platform.sent.at(-1)).toMatchObject({ url: address, body });
});

it.each([{ status: 500 }, { status: 200, body: { respType: 'error' } }])(
  'leaves no waiting sign after %o, and can try again',
  async (fault) => {
    await platform.fail({ path: '^/ajax', ...fault });
    IOTOOLS.jsonUpdate(BAR, { noQivErrorbox: true }, place, true);
    expect(place.querySelector('.waiting')).not.toBeNull();
    // Until the button is there, the `!` lets a null through and the click throws, which makes
    // `waitFor` try again. The button appears because a GET without a form counts as a read.
    await vi.waitFor(() => place.querySelector<HTMLElement>('.error_io button')!.click());
    await vi.waitFor(() => expect(place.querySelector('#account_name')).not.toBeNull());
  },
);

it('calls nobody back for an answer that is overtaken, whose element has gone, or whose module is left', async () => {
  const success = vi.fn();
  const failure = vi.fn();
  // The delay keeps the first answer back until the second update of the same element has
  // overtaken it.
  await platform.fail({ path: 'about', delay: 50 });
  IOTOOLS.jsonUpdate('ajax.php?mod=main&action=about', { on: { success, failure } }, place);
  IOTOOLS.jsonUpdate(BAR, {}, place);
  IOTOOLS.jsonUpdate(BAR, { on: { success, failure } }, document.createElement('div'));
  // Requests are filed under the module current when they are sent, so the abort below meets just
  // the last one.
  settings.CURRENT_MODULE = 'stats';
  const left = IOTOOLS.jsonRequest(BAR, { on: { success, failure } });
  IOTOOLS.abortRequestsForModule('stats');
  await vi.waitFor(() => expect(IOTOOLS.nb_requests).toBe(0));
  expect([left.aborted, success.mock.calls, failure.mock.calls]).toEqual([true, [], []]);
  expect(place.querySelector('#account_name')).not.toBeNull();
});

it('tells that a change was refused after its module was left, stays there, and drops any other answer', async () => {
  const success = vi.fn();
  settings.CURRENT_MODULE = 'stats';
  await platform.fail({ path: '^/ajax', status: 403, delay: 50 });
  // A POST without a target counts as a change: leaving the module marks it as left instead of
  // aborting it. One of the two meets the 403 and opens the dialog; the other's success is
  // dropped.
  const requests = [1, 2].map(() => IOTOOLS.jsonRequest(BAR, { method: 'POST', on: { success } }));
  IOTOOLS.abortRequestsForModule('stats');
  await vi.waitFor(() => expect(document.querySelectorAll('[role="alertdialog"]')).toHaveLength(1));
  expect([requests.some(({ aborted }) => aborted), success.mock.calls]).toEqual([false, []]);
});

it('tells what the server has not taken of a form whose module was left', async () => {
  showFragment(place, html`<form id="f" data-guarded></form>`);
  settings.CURRENT_MODULE = 'stats';
  const body = { respType: 'warning', js: 'document.title = "Not taken"', html: '' };
  await platform.fail({ path: '^/ajax', status: 200, delay: 50, body });
  // A request with a target counts as a change here because its form is guarded; otherwise leaving
  // the module would abort it.
  IOTOOLS.jsonUpdate(
    'ajax.php',
    { method: 'POST', form: { id: 'f' } },
    place.appendChild(document.createElement('p')),
  );
  // Form and target go before the answer comes, so there is nowhere to put markup, but the
  // warning's script still runs.
  showFragment(place, html``);
  IOTOOLS.abortRequestsForModule('stats');
  await vi.waitFor(() => expect(document.title).toBe('Not taken'));
});

it.each([
  ['while something is typed', true, ''],
  ['to a change that says why', false, 'The moon is full'],
  ['to a change whose module was left', false, ''],
])('stays on the page after a 403 %s, and tells the refusal', async (_name, isTyped, reason) => {
  const guard = new InputGuard(place);
  if (isTyped) guard.noteInput();
  await platform.fail({ path: '^/ajax', status: 403, body: { 'hydra:description': reason } });
  const refusal = change('main.set_account', { account_id: '2' });
  // The module changes after the request is out, which is what makes it a change whose module was
  // left.
  if (!isTyped && !reason) settings.CURRENT_MODULE = 'stats';
  await expect(refusal).rejects.toMatchObject({ kind: 'status', response: { status: 403 } });
  guard.destroy();
});

it('holds a guarded form while it is sent: what is typed meanwhile would count as saved', async () => {
  showFragment(place, html`<form id="f" data-guarded><input name="a" /></form>`);
  const form = place.querySelector('form')!;
  // The failure and the warning must both leave the input at stake; the plain answer clears it.
  // Only the first two have a `status`, which the last expectation uses to tell them apart.
  const answers = [{ status: 500 }, { status: 200, body: { respType: 'warning' } }, {}];
  for (const answer of answers) {
    noteInput(form);
    await platform.fail({ path: '^/ajax', ...answer });
    IOTOOLS.jsonRequest(BAR, { method: 'POST', form: { id: 'f' }, noQivErrorbox: true });
    // Checked without waiting, as the form has to be held from the moment of sending.
    expect(form.inert).toBe(true);
    await vi.waitFor(() => expect(form.inert).toBe(false));
    expect(isInputAtStake()).toBe('status' in answer);
  }
});

it('ends a read with its owner, but lets a change arrive and tells its refusal', async () => {
  const owner = new Owner();
  const outcomes = Promise.allSettled([
    ask('main.getconfig', {}, owner),
    change('main.set_account', { account_id: '2' }, owner),
    change('main.set_account', { account_id: 'none' }, owner),
  ]);
  // Ends before any answer is in. The read and the accepted change are both told as aborted, but
  // the refused change still says so.
  owner.end();
  expect(await outcomes).toMatchObject(
    ['aborted', 'aborted', 'refused'].map((kind) => ({ reason: { kind } })),
  );
  // A fresh read shows that the server did switch the account, although the caller was told
  // `aborted`.
  IOTOOLS.jsonUpdate(BAR, {}, place);
  await vi.waitFor(() => expect(place.querySelector('#account_name')?.textContent).toContain('Americas'));
});

it('changes to the chosen account, though its selector forgets it while the question is open', async () => {
  const reload = vi.spyOn(pageView, 'reload').mockReturnValue(undefined as never);
  place.innerHTML = '<select id="accounts"><option>1</option><option selected>2</option></select>';
  // Answers the question with yes, but first sets the selector back to 1, so the value must have
  // been read before asking.
  mainChannel.reply('states:confirmLeaving', () => {
    place.querySelector('select')!.value = '1';
    return Promise.resolve(true);
  });
  setCurrentAccount('#accounts');
  await vi.waitFor(() => expect(reload).toHaveBeenCalled());
  // The channel is shared, so the reply is taken back and can't answer for other tests.
  mainChannel.stopReplying('states:confirmLeaving');
  expect(platform.sent.at(-1)!.body).toContain('account_id=2');
});
