/*
 * Presses the delete icon of a chip that stands in a plain row, and checks who hears of it.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { ZELKChip } from './ZELKChip';

it('tells that it shall go, by itself and not by a press on what is around it', () => {
  const chip = new ZELKChip({ removable: true, template: () => html`#energy` });
  // The second render must not double the text or the icon.
  chip.render().render();
  const row = document.createElement('div');
  row.append(chip.el);
  const [removed, pressed] = [vi.fn(), vi.fn()];
  // The chip emits the bare name, so the view in the detail is added by its base class.
  chip.on('remove', ({ detail }: CustomEvent) => removed(detail));
  row.addEventListener('click', pressed);
  expect(chip.el.textContent).toBe('#energy');
  chip.el.querySelector<HTMLElement>('.chip_deleteIcon')!.click();
  expect(removed).toHaveBeenCalledExactlyOnceWith({ view: chip });
  expect(pressed).not.toHaveBeenCalled();
});
