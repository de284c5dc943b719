/*
 * Checks three helpers: copying text by way of a temporary text area, keeping values on an object
 * by key, and mirroring a component's attributes into its data.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { defineComponent, h, nextTick } from 'vue';
import { createComponent } from '@/lib/vue';
import { cache, cacheWithFn, getPropCacheMixin } from './cache';
import copyToClipboard from './copy-to-clipboard';

afterEach(() => vi.unstubAllGlobals());

// This relies on an environment without `navigator.clipboard`; with one, the replaced command
// would never be called.
it('copies without the clipboard interface, and tells when the browser refuses', async () => {
  const copied: string[] = [];
  // push() returns the new length, so the first copy gives true and the second false, which stands
  // for a refusal.
  document.execCommand = () => copied.push((document.activeElement as HTMLTextAreaElement).value) === 1;
  await copyToClipboard('one');
  await expect(copyToClipboard('two')).rejects.toThrow();
  expect(copied).toEqual(['one', 'two']);
  expect(document.querySelector('textarea')).toBeNull();
});

it('keeps the first value of a key', () => {
  const component = {};
  // A computed undefined counts as kept, because the cache asks whether the key exists and not
  // what it holds.
  const compute = vi.fn(() => undefined);
  expect([cache(component, 'a', 1), cache(component, 'a', 2)]).toEqual([1, 1]);
  cacheWithFn(component, 'b', compute);
  cacheWithFn(component, 'b', compute);
  expect(compute).toHaveBeenCalledOnce();
});

it('mirrors the attributes of a component as they come, change and go', async () => {
  const Mirror = defineComponent({
    mixins: [getPropCacheMixin('$attrs', 'zelkAttrs')],
    inheritAttrs: false,
    render() {
      return h('b', JSON.stringify((this as unknown as { zelkAttrs: object }).zelkAttrs));
    },
  });
  const place = document.createElement('div');
  const component = createComponent<Record<string, unknown>>(Mirror, { dense: true, size: 'sm' });
  component.mount(place);
  // One update covers the three cases: `dense` goes, `size` changes and `flat` comes.
  component.update({ dense: undefined, size: 'lg', flat: true });
  await nextTick();
  await nextTick();
  expect(JSON.parse(place.textContent)).toEqual({ size: 'lg', flat: true });
});
