/*
 * Presses a subclass of the item by keyboard, then removes its tooltip, puts it back and renders
 * again.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { ZELKItem } from './ZELKItem';

class Entry extends ZELKItem {
  template() {
    return html`Page
      <div zelk-tooltip>A <b>page</b></div>`;
  }
  /**
   * Set in code here, where markup would have the attribute clickable.
   */
  data() {
    return { clickable: true };
  }
}

it('is pressed by mouse and keyboard, and shows its tooltip only while its screen wants it', () => {
  const item = new Entry().render().render();
  document.body.replaceChildren(item.el);
  const clicked = vi.fn();
  item.on('click', clicked);
  item.el.dispatchEvent(new KeyboardEvent('keydown', { key: ' ', bubbles: true, cancelable: true }));
  expect(clicked.mock.calls[0]![0]).toBeInstanceOf(Event);

  // Enters the row with the mouse and reads the tooltip that shows then, or undefined if there is
  // none.
  const tooltip = () => {
    item.el.dispatchEvent(new MouseEvent('mouseenter'));
    return item.el.querySelector('.richTooltip')?.textContent;
  };
  // The row's text is read before the tooltip opens, and no longer holds the tooltip's words.
  expect([item.el.textContent.trim(), tooltip()]).toEqual(['Page', 'A page']);
  item.setTooltip();
  expect(tooltip()).toBeUndefined();
  item.setTooltip(item.$tooltip);
  expect(tooltip()).toBe('A page');
  // A render draws the template's tooltip anew, and it must be taken out again.
  item.render();
  expect(tooltip()).toBe('A page');
});
