/*
 * Checks the application switcher by rendering its views and reading the elements they produce:
 * which applications the list offers, where a click goes, and which shape an icon takes from its
 * attributes.
 */
import { expect, it, vi } from 'vitest';
import App from '@/app';
import { mainChannel } from '@/message-channels';
import { Model } from '@/lib/mvc';
import AppIconListItemView, { type AppIcon } from './app-icon-list-item.view';
import AppIconListView from './app-icon-list.view';

const draw = (icon: AppIcon) => new AppIconListItemView({ model: new Model(icon) }).render();

it('offers the other applications that the user may open', () => {
  App.qivConfig = { rights: { userRights: { main: { access: true } }, featurePennet: false } };
  // The list leaves out the running application, so it is taken out of the expected names too: if
  // APP_NAME is "korvane", just "harrowby" remains.
  const names = ['korvane', 'harrowby'].filter((name) => name !== APP_NAME);
  const classes = [...new AppIconListView({ inline: true }).render().el.children].map(
    (icon) => icon.className,
  );
  expect(classes).toEqual(names.map((name) => `app-icon navbar-app-icon-${name}`));
});

it('asks the controller for an application before it follows an address', () => {
  const go = vi.fn();
  mainChannel.reply('controller:goToDocs', go);
  // The icon has both a callback and an address, so the call counted below shows which of them
  // takes precedence.
  draw({ key: 'docs', callback: 'goToDocs', url: '/elsewhere' })
    .el.querySelector<HTMLElement>('[zelk-item]')!
    .click();
  expect(go).toHaveBeenCalledOnce();
});

it('is a round button without a label, and a row with a picture without a glyph', () => {
  expect(
    draw({ inline: true, iconName: 'home', tooltip: 'Home' }).el.querySelector('.zelk-btn--round'),
  ).not.toBeNull();
  const row = draw({ icon: '/logo.svg', label: 'Docs', tooltip: 'Documentation' }).el;
  expect(row.querySelector('.app-icon-item--svg-icon img')!.getAttribute('alt')).toBe('Documentation');
  expect(draw({ separator: true }).el.className).toBe('zelk-separator zelk-separator--horizontal');
});
