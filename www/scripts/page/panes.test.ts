import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../platform/testing';
import { settings } from '@classic/shell/settings';
import { createContext, markActive } from './context';
import { loadPanes } from './panes';

const ROWS = ['Energy', 'Finance', 'Food'];
const page = `<h1>Newsletters</h1><button>Add</button><ul>${ROWS.map((name) => `<li id="${name}"></li>`).join('')}</ul>`;

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform('admin');
  settings.QIV_WEB_HTTP_PATH = '/';
});
afterAll(() => platform.close());

/** As the front-end fills the server's list, one row after the other. */
async function draw(): Promise<void> {
  for (const name of ROWS) {
    document.getElementById(name)!.innerHTML = `<button class="edit">${name}</button>`;
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
}

it('gives the keyboard back to the row where it was, however late that is drawn, unless the user has gone on', async () => {
  const context = createContext({ id: 'main' });
  markActive(context, true);
  document.body.append(context.panes.left, context.panes.right);
  const focused = () => document.activeElement?.textContent;
  const load = async () => {
    await platform.fail({ path: '^/mod', status: 200, times: 1, body: { html: page } });
    await new Promise<void>((resolve) => loadPanes(context, 'mod=diff', 'right', () => resolve()));
  };
  await load();
  await draw();
  for (const hasGoneOn of [false, true]) {
    document.querySelector<HTMLElement>('#Finance button')!.focus();
    await load();
    expect(focused()).toBe('Add');
    await new Promise((resolve) => setTimeout(resolve, 50));
    if (hasGoneOn) window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    await draw();
    await vi.waitFor(() => expect(focused()).toBe(hasGoneOn ? 'Add' : 'Finance'));
  }
});
