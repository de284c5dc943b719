/*
 * Gives a test file a platform, a signed-in user and an empty page, and reads back what the code
 * under test has sent. Calling useClassicPage registers hooks: the platform lasts for the whole
 * file, while the page and the list of requests start afresh for each test. The functions it
 * returns use the platform, so they work from the first test on, not while tests are being
 * declared.
 */
import { afterAll, afterEach, beforeAll, beforeEach, vi } from 'vitest';
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { all } from '@classic/shell/nodes';
import { removeNode } from '@classic/shell/owner';
import { currentUser, settings } from '@classic/shell/settings';
import { startPlatform } from '../../../platform/testing';

/** A classic page of the editor on a platform of its own. Labels show as their keys in brackets. */
export function useClassicPage() {
  let platform: Awaited<ReturnType<typeof startPlatform>>;
  beforeAll(async () => {
    platform = await startPlatform();
    Object.assign(settings, { QIV_WEB_HTTP_PATH: '/', user_id: '2' });
    Object.assign(currentUser, { id: '2', name: 'Hugo Lambrecht' });
  });
  afterAll(() => platform.close());
  beforeEach(() => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    document.body.innerHTML = '<div id="w_content"><div id="place"></div></div>';
    // Emptied in place, since asked reads this same array on each call.
    platform.sent.length = 0;
  });
  afterEach(() => {
    // Object.values makes a list of its own, so a dialog may leave the manager while the loop
    // runs.
    for (const dialog of Object.values(dialogManager.dialogOpened)) dialog.destroy();
    for (const closer of all('.container-close')) closer.click();
    removeNode(document.querySelector('#w_content'));
  });
  const asked = () => platform.sent.map(({ body }) => Object.fromEntries(new URLSearchParams(body)));
  return {
    /** The fields of all requests. */
    asked,
    /** Of those with that action. */
    sent: (action: string) => asked().filter((fields) => fields.action === action),
    /** The next request gets this answer. */
    answer: (body: object, delay = 0) => platform.fail({ path: '^/ajax', status: 200, body, delay }),
    fail: () => platform.fail({ path: '^/ajax', status: 500 }),
  };
}

/**
 * A null result keeps it polling; it rejects after ten seconds.
 */
export const shows = (selector: string) =>
  vi.waitUntil(() => document.querySelector<HTMLElement>(selector), { timeout: 10_000 });

/**
 * The last button in the document is taken, so with several dialogs open the one latest in the
 * markup is confirmed. With none it throws.
 */
export const confirmDialog = () => all('.mdc-dialog__button--default').at(-1)!.click();
