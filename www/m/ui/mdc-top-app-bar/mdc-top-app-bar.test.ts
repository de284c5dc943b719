/*
 * Checks that only a press on the navigation icon is reported, and that drawing twice neither adds
 * a second row nor a second report.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import MDCTopAppBar from './mdc-top-app-bar.view';

it('the top bar tells when the user wants to leave', () => {
  class Bar extends MDCTopAppBar {
    template() {
      return html`<i class="mdc-top-app-bar__navigation-icon"><b></b></i><span>Title</span>`;
    }
  }
  const bar = new Bar().render().render();
  const left = vi.fn();
  bar.on('MDCTopAppBar:nav', left);
  bar.el.querySelector('span')!.click();
  // The press lands on a child of the icon, not on the icon itself.
  bar.el.querySelector('b')!.click();
  expect(left).toHaveBeenCalledOnce();
  expect(bar.el.querySelectorAll('.mdc-top-app-bar__row')).toHaveLength(1);
});
