/*
 * Checks the tab group through its markup, its events and a faked clock. Most tests build a group
 * with make, which writes down what it triggers as short texts such as "change a b", for the
 * change from a to b. The last one lets a template create the groups, to see that nested ones stay
 * apart.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { html, type Html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import TabGroup, { type TabChange, type TabGroupOptions } from './TabGroup.view';

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  document.body.replaceChildren();
});

function make(markup: Html, options: TabGroupOptions = {}) {
  const group = new TabGroup({ template: () => markup, ...options });
  const heard: string[] = [];
  for (const event of ['select:change', 'select:change:complete']) {
    // "select:change" has 13 characters, so slice(14) leaves "complete" of the longer name and
    // nothing of the shorter, which becomes "change". A dash stands for no earlier tab.
    group.on(event, (_group: TabGroup, { old, new: tab }: TabChange) =>
      heard.push(`${event.slice(14) || 'change'} ${old?.id ?? '-'} ${tab.id}`),
    );
  }
  // Listening comes before this, since the first tab is selected, and told, during the rendering.
  group.render();
  document.body.replaceChildren(group.el);
  return { group, heard };
}
const labels = () =>
  [...document.querySelectorAll('.mat-tab-label')].map((label) => label.textContent.trim());
const shown = () => document.querySelector('.mat-tab-body-active')!.textContent.trim();

/**
 * Has the three sources of a label: an attribute, an element inside the tab, and the id when there
 * is neither.
 */
const THREE = html`<div md-tab md-tab-id="a" label="A & B">first</div>
  <div md-tab md-tab-id="b">
    <div md-tab-label>Two <i class="icon icon-star"></i></div>
    second
  </div>
  <div md-tab md-tab-id="7">third</div>`;

it('completes its markup, names its tabs, and is not doubled by another render', () => {
  const { group, heard } = make(THREE, { selectedTabId: 7 });
  expect([labels(), shown(), heard]).toEqual([['A & B', 'Two', '7'], 'third', ['change - 7']]);
  const structure = '.mat-tab-group > .mat-tab-header + .mat-tab-body-wrapper > .mat-tab-body';
  expect(document.querySelectorAll(structure)).toHaveLength(3);
  // The icon stood behind the text in the markup and is moved ahead of it.
  expect(document.querySelector('.mat-tab-label:nth-child(2)')!.firstElementChild!.className).toBe(
    'icon icon-star',
  );
  group.render();
  expect([labels(), shown()]).toEqual([['A & B', 'Two', '7'], 'third']);
});

it('slides the contents and tells the end of the last change only', () => {
  const { group, heard } = make(THREE);
  vi.advanceTimersByTime(500);
  group.select('b');
  vi.advanceTimersByTime(300);
  // Comes 300 ms into the slide to b, so the end of that change is never told. The two calls after
  // it change nothing: a is selected already, and the other id has no tab.
  group.select('a');
  group.select('a');
  group.select('unknown');
  vi.advanceTimersByTime(499);
  expect(heard).toEqual(['change - a', 'complete - a', 'change a b', 'change b a']);
  vi.advanceTimersByTime(1);
  expect(heard.at(-1)).toBe('complete b a');
  const contents = [...document.querySelectorAll<HTMLElement>('.mat-tab-body-content')];
  // Going back from b to a pushes b out to the right; the third tab has not moved.
  expect(contents.map(({ style }) => style.transform)).toEqual(['', 'translateX(100%)', '']);
  group.select('b');
  group.destroy();
  vi.advanceTimersByTime(1000);
  expect(heard.at(-1)).toBe('change a b');
});

it('goes through its labels by the keyboard', () => {
  make(THREE);
  const press = (key: string) => {
    document
      .querySelector('[aria-selected="true"]')!
      .dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
    return [document.activeElement!.textContent.trim(), shown()];
  };
  expect(press('End')).toEqual(['7', 'third']);
  // Already at the last label, so the key stays there instead of going round to the first.
  expect(press('ArrowRight')).toEqual(['7', 'third']);
  expect(press('ArrowLeft')).toEqual(['Two', 'second']);
});

it('scrolls while an arrow is held, and stands still once it has reached the end', () => {
  make(THREE, { scrollable: true });
  const list = document.querySelector<HTMLElement>('.mat-tab-list')!;
  const scrollTo = (left: number) => {
    list.scrollLeft = Math.min(left, 30);
    list.dispatchEvent(new Event('scroll'));
  };
  // Gives the list a layout by hand: 130 px of labels in 100 px leave 30 px to scroll.
  Object.defineProperties(list, {
    scrollWidth: { value: 130 },
    clientWidth: { value: 100 },
    scrollBy: { value: (distance: number) => scrollTo(list.scrollLeft + distance) },
  });
  scrollTo(0);
  document.querySelector('.zelk-btn:last-child')!.dispatchEvent(new MouseEvent('mousedown'));
  // The steps of 12 px reach 12, 24 and then the limit of 30 after 48 ms, with the button still
  // held.
  vi.advanceTimersByTime(100);
  expect(list.scrollLeft).toBe(30);
  // Moving away from the end shows whether the interval was really stopped: if it still ran, it
  // would go back to 30.
  scrollTo(10);
  vi.advanceTimersByTime(100);
  expect(list.scrollLeft).toBe(10);
});

it('is made of a template’s element, and leaves the tabs of another group alone', () => {
  const changed = vi.fn();
  class Screen extends View {
    behaviors() {
      return { AutoInstanciateUi };
    }
    template() {
      return html`<div md-tab-group on-select-change="onTab">
        <div md-tab md-tab-id="outer">
          <div md-tab-group><p md-tab md-tab-id="inner">text</p></div>
        </div>
        <div md-tab md-tab-id="second"></div>
      </div>`;
    }
    onTab(_group: TabGroup, { new: { id } }: TabChange) {
      changed(id);
    }
  }
  const { el } = new Screen().render();
  // The inner group selects its tab as well, but that must not reach the handler of the outer one.
  expect(changed.mock.calls).toEqual([['outer']]);
  const outer = el.querySelector('.mat-tab-group')!;
  expect(outer.querySelectorAll(':scope > .mat-tab-header .mat-tab-label')).toHaveLength(2);
  expect(outer.querySelector<HTMLElement>('.mat-tab-body .mat-tab-header')!.hidden).toBe(true);
});
