/*
 * Runs a tab view against a test platform with real clicks, and checks which content requests get
 * there and that the view leaves the widget registry along with its element.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { startPlatform } from '../../../../platform/testing';
import { showFragment } from '@classic/shell/markup/fragments';
import { settings } from '@classic/shell/settings';
import { widgetManager } from '@classic/shell/widget-manager';
import { TabView } from './tab-view';

it('asks for a tab’s content when it is chosen, once if it is kept, and ends with its place', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const platform = await startPlatform();
  settings.QIV_WEB_HTTP_PATH = '/';
  showFragment(document.body, html`<div id="tabs"></div>`);
  const view = new TabView('tabs');
  view.addTab({ label: 'Kept', url: 'mod=main&action=about', cacheData: true });
  view.addTab({ label: 'Fresh', url: 'mod=main&action=jobs' });
  view.show();
  for (const index of [0, 1, 0, 1]) {
    view.getLabelNode(index)!.click();
    await vi.waitFor(() => expect(view.getPanelNode(index)!.querySelector('p, table')).not.toBeNull());
  }
  // `show` already selects tab 0 and asks for "about", so the first click on it changes nothing.
  // The clicks 1, 0, 1 then add only "jobs" twice, because the kept content isn't asked for again.
  expect(platform.sent.map(({ body }) => body.split('=').at(-1))).toEqual(['about', 'jobs', 'jobs']);
  showFragment(document.body, html``);
  // A widget that has left reads as false; undefined would mean that none was ever registered
  // under this id.
  expect(widgetManager.getWidgetWithId('tabs', 'tabview')).toBe(false);
  await platform.close();
});
