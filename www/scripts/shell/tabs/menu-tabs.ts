import { html } from '@/lib/html';
import { createNode } from '@classic/shell/markup/fragments';
import type { Menu } from '@classic/shell/menus/menu';
import type { Tab } from './tab';

/**
 * Lets a tab open a menu that it shares with its neighbours: by hovering, by the down arrow, and by a press on the
 * small arrow that it gets. `fill` puts the tab's items into the menu and makes the tab its caller.
 */
export function addTabMenu({ node }: Tab, menu: Menu, fill: () => void): () => void {
  const open = () => {
    if (menu.isVisible() && menu.caller === node) return;
    fill();
    menu.show();
  };
  const arrow = createNode(html`<i class="qivTab__more zelk-icon icon-angle-down" aria-hidden="true"></i>`);
  node.append(arrow);
  node.setAttribute('aria-haspopup', 'menu');
  node.setAttribute('aria-expanded', 'false');
  node.addEventListener('pointerenter', ({ pointerType }) => pointerType === 'mouse' && open());
  node.addEventListener('keydown', (event) => {
    if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return;
    event.preventDefault();
    open();
    menu.focus();
  });
  arrow.addEventListener('click', (event) => {
    event.stopPropagation();
    open();
  });
  return open;
}
