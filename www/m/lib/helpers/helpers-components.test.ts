/*
 * Mounts a small component through the helpers, once while creating it and once afterwards, and
 * reads the element's HTML to see the outcome.
 */
import { expect, test } from 'vitest';
import { defineComponent, h } from 'vue';
import { createAndMountComponent, createComponentInstance, mountComponent } from './helpers-components';

const Hint = defineComponent({
  props: { text: String },
  render() {
    // Zero counts as no text, so the second filter adds nothing and "later" renders as "Later".
    return h('p', this.$filters.capitalize(this.text) + this.$filters.toUpperCase(0));
  },
});

test('a component with the shared text filters appears on an element, now or later', () => {
  const element = document.createElement('div');
  createAndMountComponent({ componentClass: Hint, props: { text: 'ready' }, targetEl: element }).destroy();
  expect(element.innerHTML).toBe('');
  const hint = createComponentInstance({ componentClass: Hint, props: { text: 'later' } });
  expect(mountComponent(hint, element)).toBe(hint);
  expect(element.innerHTML).toBe('<p>Later</p>');
});
