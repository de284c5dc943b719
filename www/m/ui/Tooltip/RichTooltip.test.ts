/*
 * Puts one widget with a tooltip inside another and checks which tooltip shows as pointer, focus
 * and click come and go; `shown` holds the texts of the open ones.
 */
import { expect, it, vi } from 'vitest';
import FlatButton from '@/ui/Button/FlatButton.view';
import FontIcon from '@/ui/Icon/FontIcon.view';
import RichTooltip from './RichTooltip.view';

it('only the innermost widget under the pointer shows its tooltip, also in one put into the page by hand', () => {
  const tooltip = new RichTooltip({ primaryHtml: 'Checked' });
  const icon = new FontIcon({ iconName: 'ok', tooltip });
  const button = new FlatButton({ label: 'Save', icon, tooltip: 'Saves the draft' }).render();
  document.body.replaceChildren(button.el);
  const shown = new Set<string | null>();
  // Keeps a record in place of real popovers, by the text of each tooltip.
  vi.spyOn(HTMLElement.prototype, 'togglePopover').mockImplementation(function (this: HTMLElement, force) {
    if (force) shown.add(this.textContent);
    else shown.delete(this.textContent);
    return Boolean(force);
  });

  const enter = (element: Element) => {
    element.dispatchEvent(new MouseEvent('pointerover', { bubbles: true }));
    return [...shown];
  };
  expect(enter(button.el)).toEqual(['Saves the draft']);
  // The icon is the nearest wrapper here, so the tooltip of the button around it hides.
  expect(enter(icon.el)).toEqual(['Checked']);
  expect(enter(document.body)).toEqual([]);
  button.el.focus();
  expect([...shown]).toEqual(['Saves the draft']);
  // Hiding listens on the document in the capture phase, so it runs before the button can stop the
  // click.
  button.el.addEventListener('click', (event) => event.stopPropagation());
  button.el.click();
  expect([...shown]).toEqual([]);
  button.destroy();
});
