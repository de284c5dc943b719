/*
 * Mounts `MnView` around a small view and follows that view through its life: its markup, its
 * events and its end. The component instance is caught by a `ref`, since `getMnView()` is the way
 * to the view inside.
 */
import { h } from 'vue';
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { createComponent } from '@/lib/vue';
import MnView from './MnView.vue';

class Panel extends View<{ title?: string }> {
  template() {
    return html`<h2>${this.options.title}</h2>`;
  }
}

it('shows a view in a component, passes its events on, and takes it along when it goes', () => {
  const heard = vi.fn();
  const destroyed = vi.fn();
  let shown: { getMnView(): Panel } | undefined;
  const page = createComponent(
    () =>
      h(MnView, {
        // Vue calls the function again with null on unmounting; `?? shown` keeps the instance
        // caught before.
        ref: (instance) => (shown = (instance as unknown as typeof shown) ?? shown),
        mnClass: Panel,
        options: { title: 'Batteries' },
        class: 'wide',
        'onView:success': heard,
        onEndNow: heard,
      }),
    {},
  );
  const place = document.createElement('div');
  page.mount(place);
  expect(place.innerHTML).toBe('<div class="wide"><div><h2>Batteries</h2></div></div>');

  const view = shown!.getMnView();
  view.on('destroy', destroyed);
  view.trigger('view:success', 1, 1);
  view.trigger('end-now');
  // The first event arrives with both its arguments, the second with none.
  expect(heard.mock.calls).toEqual([[1, 1], []]);
  page.destroy();
  expect(destroyed).toHaveBeenCalledOnce();
});
