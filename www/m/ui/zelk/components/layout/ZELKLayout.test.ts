/*
 * Drives a layout and its right drawer through changes of width, presses and Escape. The width is
 * set as a prop, since without real page layout the element measures 0 and the layout then keeps
 * the width it was given. Results are read from the drawer's props, from the room the layout
 * reserves in --drawer-right, and from the classes on body.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Events } from '@/events';
import { html, type Html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { ZELKLayout } from './ZELKLayout';

class Screen extends ZELKLayout<{ drawer?: Html }> {
  behaviors() {
    return { AutoInstanciateUi };
  }
  template() {
    return this.options.drawer;
  }
}

/**
 * Shows the screen in a region of a page that is in the document, so that it is mounted and its
 * drawer can take the focus.
 */
function show(drawer: Html, width = 1000) {
  const page = new View({ el: document.createElement('main'), template: () => html`<p></p>` });
  document.body.replaceChildren(page.el);
  page.addRegion('place', 'p');
  const screen = page.render().showChildView('place', new Screen({ drawer, width }));
  return { screen, drawer: screen.instances.right! };
}
const RIGHT = html`<div zelk-layout-drawer side="right" width="400" bordered="true">old</div>`;

afterEach(() => document.body.replaceChildren());

it('opens its right drawer beside the content and shows a view in it', () => {
  const { screen, drawer } = show(RIGHT);
  // A closed drawer reserves no room.
  expect([screen.isRightOpen(), screen.el.style.getPropertyValue('--drawer-right')]).toEqual([false, '0px']);
  // Replaces the "old" content of the markup, while the drawer is still closed.
  screen.setDrawerView(new View({ template: () => html`new` }));
  screen.toggleRight();
  // At 1000 pixels the layout is wider than the breakpoint, so the content gives way by the full
  // 400.
  expect([screen.isRightOpen(), screen.el.style.getPropertyValue('--drawer-right')]).toEqual([true, '400px']);
  expect(drawer.$refs.content!.textContent).toBe('new');
  expect(drawer.$refs.content!.className).toBe(
    'zelk-layout-drawer zelk-layout-drawer--right zelk-layout-drawer--bordered zelk-layout-drawer--standard',
  );
  screen.toggleRight();
  expect(screen.isRightOpen()).toBe(false);
});

it('lays the drawer over a narrow page, which gets everything back at Escape', () => {
  // A layout exactly as wide as the breakpoint of 600 still counts as narrow.
  const { screen, drawer } = show(RIGHT, 600);
  expect(drawer.getProp('belowBreakpoint')).toBe(true);
  screen.toggleRight();
  expect(document.activeElement).toBe(drawer.$refs.content);
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  // An empty class name shows that the scroll lock on body has been given back.
  expect([screen.isRightOpen(), document.body.className]).toEqual([false, '']);
  screen.toggleRight();
  drawer.$refs.backdrop!.click();
  expect(screen.isRightOpen()).toBe(false);
  screen.toggleRight();
  // Destroyed while open, the drawer must still release the page.
  screen.destroy();
  expect(document.body.className).toBe('');
});

// The states belong to the widths 1000, 500 and 1000. With show-if-above the drawer is open, notes
// that in largeScreenState as it closes at 500, and opens again at 1000. With "desktop" it never
// crosses the breakpoint and so stays open.
it.each([
  ['closed', '', [false, false, false]],
  ['shown', 'show-if-above="true"', [true, false, true]],
  ['never shown by itself', 'show-if-above="false"', [false, false, false]],
  ['always narrow', 'show-if-above="true" behavior="mobile"', [false, false, false]],
  ['never narrow', 'show-if-above="true" behavior="desktop"', [true, true, true]],
])('that is %s follows the width of its layout', (_name, attributes, states) => {
  // No drawer is passed, so template() returns undefined and the markup set below is what gets
  // rendered.
  const screen = new Screen({ width: 1000 });
  screen.el.innerHTML = `<div zelk-layout-drawer side="right" ${attributes}></div>`;
  screen.render();
  const seen = [1000, 500, 1000].map((width) => {
    screen.setProp('width', width);
    return screen.isRightOpen();
  });
  expect(seen).toEqual(states);
});

it('leaves alone what the user opened, and what lies over the content', () => {
  // At 500 pixels the drawer opens over the page, which sets mobileOpened; because of that the
  // change to 1000 leaves it open.
  const { screen, drawer } = show(RIGHT, 500);
  screen.toggleRight();
  screen.setProp('width', 1000);
  expect(screen.isRightOpen()).toBe(true);
  screen.toggleRight();
  // The toggle before has closed it and cleared mobileOpened; value then opens it beside the
  // content.
  drawer.setProp('value', true);
  expect(screen.isRightOpen()).toBe(true);
  // From here on the drawer is an overlay: at 500 it closes without noting that it was open, and
  // at 1000 nothing opens it again.
  ventChannel.trigger(Events.TOGGLE_RIGHT_DRAWER_OVERLAY);
  screen.setProp('width', 500);
  screen.setProp('width', 1000);
  expect([screen.isRightOpen(), drawer.getProp('largeScreenState')]).toEqual([false, false]);
});

// The parent here is a plain View, so the drawer finds no layout.
it('tells a drawer without a layout', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  class Lost extends View {
    behaviors() {
      return { AutoInstanciateUi };
    }
    template() {
      return html`<div zelk-layout-drawer>content</div>`;
    }
  }
  const page = new View({ el: document.createElement('main'), template: () => html`<p></p>` });
  document.body.replaceChildren(page.el);
  page.addRegion('place', 'p');
  // The message comes when the drawer is mounted, which is why the page has to be in the document.
  page.render().showChildView('place', new Lost());
  expect(error).toHaveBeenCalledWith('ZELKLayoutDrawer needs to be child of ZELKLayout');
  // The content is wrapped all the same.
  expect(page.el.querySelector('.zelk-layout-drawer')!.textContent).toBe('content');
});
