/*
 * Shows a view that uses both behaviours in the region of a parent that stands in the page, and
 * follows it until it is destroyed. The data has to be there first, because the first component's
 * prop is read from it when the view is attached. After that the test changes the data, mounts
 * components under a second key and destroys the view.
 */
import { expect, it, vi } from 'vitest';
import { h } from 'vue';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { createComponent } from '@/lib/vue';
import ComponentAdapter, { type DataAccess } from './ComponentAdapter';
import ComponentInstanciate, { type ComponentAccess } from './ComponentInstanciate';

const Word = { props: ['word'], render: (props: { word: string }) => h('b', props.word) };

class Host extends View {
  declare getData: DataAccess<{ count: number }>['getData'];
  declare setData: DataAccess<{ count: number }>['setData'];
  declare getComponent: ComponentAccess['getComponent'];
  declare initComponent: ComponentAccess['initComponent'];
  declare initOnceComponent: ComponentAccess['initOnceComponent'];
  declare seen: unknown[];

  behaviors() {
    return { ComponentAdapter, ComponentInstanciate };
  }
  template() {
    return html`<p></p>
      <div></div>`;
  }
  data() {
    return { count: 1 };
  }
  watch() {
    return { count: 'onCount' };
  }
  componentUi() {
    return { first: 'p' };
  }
  componentClasses() {
    return { first: Word };
  }
  /**
   * The function runs once, on attaching, so the word keeps the count of that moment: after
   * `setData('count', 2)` the paragraph still reads `count 1`.
   */
  componentPropsData() {
    return { first: () => ({ word: `count ${this.getData('count')}` }) };
  }
  onCount(now: number, before: number) {
    this.seen = [now, before];
  }
}

it('gives a view data to watch, and components that live as long as it does', () => {
  const root = new View({ el: document.createElement('main'), template: () => html`<section></section>` });
  document.body.replaceChildren(root.el);
  root.addRegion('host', 'section');
  const host = root.render().showChildView('host', new Host());
  host.setData('count', 2);
  expect(host.seen).toEqual([2, 1]);
  const place = host.el.querySelector('div')!;
  expect(host.el.querySelector('p')!.innerHTML).toBe('<b>count 1</b>');

  const create = vi.fn(() => createComponent(Word, { word: 'once' }));
  const once = host.initOnceComponent('second', 'div', create);
  expect(host.initOnceComponent('second', 'div', create)).toBe(once);
  expect(create).toHaveBeenCalledOnce();
  // The key is taken, so its component is destroyed and the place emptied before the new element
  // is appended; one inner `div` is left, not two.
  host.initComponent('second', place, createComponent(Word, { word: 'new' }), { append: true });
  expect(place.innerHTML).toBe('<div><b>new</b></div>');

  host.destroy();
  expect(host.el.querySelector('b')).toBeNull();
});
