/*
 * Checks in one screen that a row reports presses by pointer and keyboard to its surroundings and
 * that a link keeps its default action.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

it('tells everything around it when it is pressed by pointer or keyboard, and leaves links alone', () => {
  const around = vi.fn();
  class Screen extends View {
    behaviors() {
      return { AutoInstanciateUi };
    }
    events() {
      return {
        'MDCListItem:interaction': ({ originalEvent }: { originalEvent: CustomEvent<{ listItem: View }> }) =>
          around(originalEvent.detail.listItem.el.textContent),
        // Comes after the row's own event, as the click still has to bubble up to the screen.
        click: ({ originalEvent }: { originalEvent: Event }) => around(originalEvent.defaultPrevented),
      };
    }
    template() {
      return html`<a mdc-list-item href="#one">One</a>
        <div mdc-list-item on-click="onPressRow">Two</div>`;
    }
    onPressRow() {
      around('pressed');
    }
  }
  const screen = new Screen().render();
  document.body.replaceChildren(screen.el);
  const [link, row] = screen.el.querySelectorAll<HTMLElement>('[mdc-list-item]');
  link!.click();
  row!.dispatchEvent(new KeyboardEvent('keydown', { key: ' ', bubbles: true, cancelable: true }));
  // The link gives its text, then false for a default not prevented; the space key gives the
  // method's call first, then the row's text and its click.
  expect(around.mock.calls.flat()).toEqual(['One', false, 'pressed', 'Two', false]);
});
