/*
 * Checks how a view completes its options and how it shows further views inside its own elements.
 * A small panel draws the title as text and the colour as a class, so both can be read from the
 * markup.
 */
import { expect, it } from 'vitest';
import { html } from '@/lib/html';
import UIView from './UIView.view';

interface PanelOptions {
  title?: string | null;
  color?: string | null;
}

class Panel extends UIView<PanelOptions> {
  defaultOptions(): PanelOptions {
    return { title: 'Untitled', color: 'blue' };
  }
  className() {
    return `panel ${this.options.color}`;
  }
  template() {
    return html`<h2>${this.options.title}</h2>`;
  }
}

it('completes its options before anything reads them, and keeps what is given, even nothing', () => {
  const given = { title: null };
  const panel = new Panel(given).render();
  // The given null overrides "Untitled" and draws an empty heading, while the missing colour falls
  // back to blue.
  expect(panel.el.outerHTML).toBe('<div class="panel blue"><h2></h2></div>');
  expect(given).toEqual({ title: null });
});

it('shows further views at the end of any element, one for each region name', () => {
  const panel = new Panel().render();
  const [first, second] = [new Panel({ title: '1' }), new Panel({ title: '2' })];
  panel.showChildViewInContainer(panel.el, first, 'extra');
  panel.showChildViewInContainer(panel.el, second, 'extra');
  expect([panel.el.textContent, first.isDestroyed()]).toEqual(['Untitled2', true]);
  // Drawing again removes the region with its element and destroys the view in it, so the name is
  // free for the heading below.
  panel.render();
  expect([panel.el.textContent, second.isDestroyed(), panel.hasRegion('extra')]).toEqual([
    'Untitled',
    true,
    false,
  ]);
  panel.showChildViewInContainer(panel.$('h2'), new Panel({ title: '3' }), 'extra');
  expect(panel.el.querySelector('h2')!.textContent).toBe('Untitled3');
});
