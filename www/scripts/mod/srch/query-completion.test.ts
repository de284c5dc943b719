/*
 * Types into query fields and checks which lists are asked for and what a choice writes back. The
 * completion is installed once for the whole file, listening on the document, so the fields that
 * each test puts in afresh are picked up when they get the focus.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { all, one } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import { startPlatform } from '../../../../platform/testing';
import { completeQueryFields } from './query-completion';

let platform: Awaited<ReturnType<typeof startPlatform>>;

/**
 * The focus comes before the input event, because the completion attaches itself to a field on
 * focus.
 */
function type(selector: string, value: string): HTMLInputElement {
  const field = Object.assign(one<HTMLInputElement>(selector)!, { value });
  field.focus();
  field.dispatchEvent(new Event('input'));
  return field;
}

beforeAll(async () => {
  platform = await startPlatform();
  settings.CURRENT_MODULE = 'srch';
  completeQueryFields();
});
afterAll(() => platform.close());
beforeEach(() => {
  document.body.innerHTML = '<input name="req"><textarea name="weak"></textarea>';
  platform.sent.length = 0;
});

// A sign without a word asks for nothing, and neither does "#a b", whose last word is plain.
// Hashtags belong to the input alone, so the textarea ignores "#sec".
it.each([
  ['input', 'news #a', ['/hashtags?q=a&mod=srch']],
  ['input', '!sec', ['/kdb/lists?q=sec&mod=srch']],
  ['textarea', 'one\nacme?', ['/kdb/alias?q=acme&mod=srch']],
  ['input', '#', []],
  ['input', '#a b', []],
  ['textarea', '#sec', []],
])('in a %s, %j asks for %j', (selector, text, asked) => {
  // The search waits on a timer, which is run by hand here instead of being waited for.
  vi.useFakeTimers();
  type(selector, text);
  vi.runOnlyPendingTimers();
  vi.useRealTimers();
  expect(platform.sent.map(({ url }) => url)).toEqual(asked);
});

it('offers texts and records in order, and completes the last word alone', async () => {
  // The record's "$&" would insert the matched text if it were used as a replacement pattern; it
  // must arrive as it stands.
  const body = { 'hydra:member': ['acme inc', { value: 'Acme $& Corp' }] };
  await platform.fail({ path: 'kdb/alias.*acme2', status: 200, body });
  const field = type('textarea', 'first line\nacme2?');
  const offered = () => all('[role="option"]');
  await vi.waitFor(() => expect(offered()).toHaveLength(2));
  // Sorted without regard to case, "Acme $& Corp" comes before "acme inc", though the server sent
  // it second.
  offered()[0]!.click();
  expect(field.value).toBe('first line\nAcme $& Corp? ');
});
