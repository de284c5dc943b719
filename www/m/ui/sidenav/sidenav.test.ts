/*
 * Checks the side navigation through a real DOM: Screen holds a container named "nav", and the
 * tests reach its behaviour as mdComponent. Whether it is open is read from the classes alone. The
 * second test leaves out the panel and expects a message instead of an exception.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import type MdSidenavContainer from './md-sidenav.behavior';

class Screen extends View {
  declare uiComponents: Record<string, View & { mdComponent: MdSidenavContainer }>;
  behaviors() {
    return { AutoInstanciateUi };
  }
  template() {
    return html`<div md-sidenav-container data-ui-name="nav"><nav md-sidenav></nav></div>`;
  }
}

it('the side navigation opens, and closes by its backdrop, by Escape and when its screen goes', () => {
  const screen = new Screen().render();
  // The element has to be in the document, since a detached one cannot take the focus that is
  // checked below.
  document.body.replaceChildren(screen.el);
  const nav = screen.uiComponents['nav']!.mdComponent;
  const shown = () => screen.el.querySelectorAll('.mat-drawer-opened, .mat-drawer-shown').length;
  nav.open();
  // The second call must change nothing: the count stays 3 and the focus stays on the panel.
  nav.open();
  expect([shown(), document.activeElement?.tagName]).toEqual([3, 'NAV']);
  screen.el.querySelector<HTMLElement>('.mat-drawer-backdrop')!.click();
  expect(shown()).toBe(0);

  // Tells whether some listener took the key. The event must be cancelable, or defaultPrevented
  // would stay false even after preventDefault.
  const escape = () => {
    const event = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true });
    document.body.dispatchEvent(event);
    return event.defaultPrevented;
  };
  nav.open();
  escape();
  expect(shown()).toBe(0);
  nav.open();
  nav.toggle();
  expect(shown()).toBe(0);
  nav.open();
  screen.destroy();
  // The panel was open when its screen went, so false shows that no listener has stayed behind to
  // take Escape.
  expect(escape()).toBe(false);
});

it('tells the developer of a missing panel, and works on', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue();
  class Empty extends Screen {
    template() {
      return html`<div md-sidenav-container data-ui-name="nav"></div>`;
    }
  }
  const screen = new Empty().render();
  screen.uiComponents['nav']!.mdComponent.open();
  expect(error).toHaveBeenCalledWith('Sidenav not found !');
  // The backdrop is shown even though there is no panel to move.
  expect(screen.el.querySelector('.mat-drawer-backdrop')!.className).toContain('mat-drawer-shown');
  screen.destroy();
});
