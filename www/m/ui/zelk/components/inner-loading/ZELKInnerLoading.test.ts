/*
 * Renders two covers from one template, the first with defaults and the second with its own size,
 * and checks what reaches the cover and the spinner inside.
 */
import { expect, it } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

it('covers a block and gives its spinner a size', () => {
  class Block extends View {
    behaviors() {
      return { AutoInstanciateUi };
    }
    template() {
      return html`<div zelk-inner-loading class="hidden"><b zelk-spinner color="primary"></b></div>
        <div zelk-inner-loading size="100" dark><b zelk-spinner thickness="5"></b></div>`;
    }
  }
  const covers = [...new Block().render().el.children] as HTMLElement[];
  // A cover without the attribute falls back to 42, and the string "100" gets its unit just as the
  // number does.
  expect(covers.map(({ style }) => style.getPropertyValue('--spinner'))).toEqual(['42px', '100px']);
  // The template's own class hidden survives, and without dark there is no modifier class.
  expect(covers[0]!.className).toBe('hidden zelk-inner-loading absolute-full column flex-center');
  expect(covers[1]!.classList).toContain('zelk-inner-loading--dark');
  const spinner = covers[0]!.firstElementChild!;
  expect([spinner.className, spinner.getAttribute('role')]).toEqual(['text-primary', 'progressbar']);
  // The spinner's own attribute still counts inside a cover that sets its size.
  expect(covers[1]!.querySelector('svg.zelk-spinner > circle')!.getAttribute('stroke-width')).toBe('5');
});
