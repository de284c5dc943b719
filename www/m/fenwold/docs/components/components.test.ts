/*
 * Mounts the documentation's components in a real document and checks what they do over time. One
 * test answers page requests out of order through a mocked loader; the other moves fake timers to
 * follow the message of the copy button.
 */
import { QLayout, QPageContainer, useMeta } from 'quasar';
import { afterEach, expect, it, vi } from 'vitest';
import { h, nextTick, type Component } from 'vue';
import { createComponent } from '@/lib/vue';
import { loadPage } from '@/fenwold/docs/assets/files';
import type { TocItem } from '@/fenwold/docs/assets/pages';
import CopyButton from './CopyButton.vue';
import DocPage from './DocPage.vue';

vi.mock('../assets/files');

afterEach(() => {
  // Fake timers would otherwise outlast the test that asked for them.
  vi.useRealTimers();
  document.body.replaceChildren();
});

function mount(component: Component, props: object) {
  const handle = createComponent(component, props);
  const place = document.body.appendChild(document.createElement('div'));
  handle.mount(place);
  return { ...handle, text: () => place.textContent.trim() };
}

it('shows the page that the reader asked for last', async () => {
  // Holds the resolver of each requested page, so that the test decides when each one arrives.
  const answers = new Map<string, (page: Component) => void>();
  vi.mocked(loadPage).mockImplementation((id) => new Promise((answer) => answers.set(id, answer)));
  const answer = async (id: string) => {
    answers.get(id)!({ render: () => h('h1', id) });
    // A real timeout lets the waiting promise callbacks and Vue's update finish first.
    await new Promise((resolve) => setTimeout(resolve));
  };
  const item = (id: string): TocItem => ({ name: id.toUpperCase(), absoluteFilePath: id });
  const site = {
    props: ['pageInfo'],
    setup(props: object) {
      useMeta({ title: 'Site' });
      return () => h(QLayout, () => h(QPageContainer, () => h(DocPage, { ...props })));
    },
  };

  const page = mount(site, { pageInfo: item('a') });
  page.update({ pageInfo: item('b') });
  await nextTick();
  // The answer for "a" comes after the reader has moved on to "b", so it must not be shown.
  await answer('a');
  expect(page.text()).toBe('loading...');
  await answer('b');
  expect(page.text()).toBe('b');
  await vi.waitFor(() => expect(document.title).toBe('B'));

  // An entry without a file has nothing to load, and the previous page must not stay in its place.
  page.update({ pageInfo: { name: 'Nowhere' } });
  await nextTick();
  expect(page.text()).toBe('loading...');
  page.destroy();
});

it('says for two seconds that a text was copied, and nothing when it was not', async () => {
  vi.useFakeTimers();
  const writeText = vi.fn(() => Promise.resolve());
  vi.stubGlobal('navigator', { ...navigator, clipboard: { writeText } });
  let count = 0;
  // The text is a function, so the count shows how often the button asks for it.
  const button = mount(CopyButton, { text: () => `text ${++count}` });
  const copy = async () => {
    document.querySelector('button')!.click();
    await vi.advanceTimersByTimeAsync(0);
  };
  writeText.mockRejectedValueOnce(new Error('refused'));
  await copy();
  expect(button.text()).toBe('');
  await copy();
  await vi.advanceTimersByTimeAsync(1500);
  await copy();
  // This is 3400 ms after the first success but 1900 after the second, so the message still stands
  // only if the second copy restarted the two seconds.
  await vi.advanceTimersByTimeAsync(1900);
  expect(button.text()).toBe('Copied to clipboard');
  await vi.advanceTimersByTimeAsync(100);
  expect(button.text()).toBe('');
  // The refused attempt used "text 1": each press asks for the text exactly once.
  expect(writeText.mock.calls).toEqual([['text 1'], ['text 2'], ['text 3']]);
  button.destroy();
});
