/*
 * Renders two tool bars through AutoInstanciateUi and compares what becomes of their markup: one
 * has loose children only, the other a row of its own.
 */
import { expect, it } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

it('a tool bar puts what stands outside its rows into a first one', () => {
  class Screen extends View {
    behaviors() {
      return { AutoInstanciateUi };
    }
    template() {
      return html`<div md-toolbar><b></b><i></i></div>
        <div md-toolbar color="primary">
          <div md-toolbar-row></div>
        </div>`;
    }
  }
  const [bar, rows] = new Screen().render().el.children;
  expect(bar!.outerHTML).toBe(
    '<div md-toolbar="" class="mat-toolbar mat-default"><div class="mat-toolbar-row" md-toolbar-row=""><b></b><i></i></div></div>',
  );
  // The line breaks around the row are loose text too, but blank, so the count stays 1.
  expect([rows!.className, rows!.childElementCount]).toEqual(['mat-toolbar mat-primary', 1]);
});
