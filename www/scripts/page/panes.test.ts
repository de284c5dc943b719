/*
 * Loads the same page twice into the right pane of a context and checks that the keyboard returns
 * to the second row, although the second answer replaces all the buttons.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startPlatform } from '../../../platform/testing';
import { settings } from '@classic/shell/settings';
import { createContext, markActive } from './context';
import { loadPanes } from './panes';

const rows = ['Energy', 'Finance', 'Food'].map((name) => `<li><button class="edit">${name}</button></li>`);
const page = `<h1>Newsletters</h1><button>Add</button><ul>${rows.join('')}</ul>`;

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform('admin');
  settings.QIV_WEB_HTTP_PATH = '/';
});
afterAll(() => platform.close());

it('gives the keyboard back to the row where it was', async () => {
  const context = createContext({ id: 'main' });
  markActive(context, true);
  document.body.append(context.panes.left, context.panes.right);
  const load = async () => {
    await platform.fail({ path: '^/mod', status: 200, times: 1, body: { html: page } });
    await new Promise<void>((resolve) => loadPanes(context, 'mod=diff', 'right', () => resolve()));
  };
  await load();
  // Index 1 is Finance, as `li button` passes over the Add button. The first load has set the
  // `focusin` listener that notes this row for the second.
  document.querySelectorAll<HTMLElement>('li button')[1]!.focus();
  await load();
  expect(document.activeElement?.textContent).toBe('Finance');
});
