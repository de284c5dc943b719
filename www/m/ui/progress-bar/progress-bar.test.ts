/*
 * Checks, through a screen that makes widgets of its attributes, what the progress bar does to its
 * content and classes.
 */
import { expect, it } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

it('a progress bar keeps what shows how far it is, unless nobody knows', () => {
  class Screen extends View {
    behaviors() {
      return { AutoInstanciateUi };
    }
    template() {
      return html`<div md-progress-bar mode="indeterminate" color="accent">…</div>
        <div md-progress-bar><b></b></div>`;
    }
  }
  const [waiting, known] = new Screen().render().el.children;
  // The "…" gives way to the moving part, while the second bar keeps its child and gets the
  // default color, primary.
  expect([waiting!.className, waiting!.innerHTML]).toEqual([
    'mat-progress-bar progress mat-accent',
    '<div class="indeterminate"></div>',
  ]);
  expect([known!.className, known!.innerHTML]).toEqual(['mat-progress-bar progress mat-primary', '<b></b>']);
});
