/*
 * Mounts the layout with a body slot and a title slot, once with print mode on and once with it
 * off, and looks for the page head.
 */
import { expect, it } from 'vitest';
import { h } from 'vue';
import { createComponent } from '@/lib/vue';
import { mainChannel } from '@/message-channels';
import PrintLayout from './PrintLayout.vue';

it.each([
  [true, 'Title'],
  [false, undefined],
])('in print mode %s, the head of each page is %s', (isPrinting, head) => {
  mainChannel.reply('states:isInPrintMode', () => isPrinting);
  const place = document.createElement('div');
  const slots = { default: () => [h('p', 'Content')], printTitle: () => [h('h1', 'Title')] };
  createComponent(PrintLayout, {}, slots).mount(place);
  // Without a thead the optional chain gives undefined, so the second row proves that the head is
  // absent, not merely empty.
  expect(place.querySelector('thead')?.textContent).toBe(head);
  expect(place.querySelector('p')!.textContent).toBe('Content');
});
