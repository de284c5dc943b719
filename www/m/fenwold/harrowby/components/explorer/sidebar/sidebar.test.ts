import { expect, it } from 'vitest';
import Dashboard from '@/corvex/models/dashboard.model';
import '@/corvex/models/entity.model';
import { findTarget } from './drop-targets';
import { createSubLists } from './sidebar.view';

let id = 0;
const ana = { id: 1, name: 'Ana', login: 'x' };
const bob = { id: 2, name: 'bob', login: 'ABCdef' };
const nameless = { id: 3, name: '', login: 'zoe' };
const page = (name: string, owners: object[], more: object = {}) =>
  new Dashboard({ id: ++id, name, summary: '', owners, ...more } as object);
const dashboards = [
  page('Wind', [bob, ana]),
  page('Solar', [nameless], { summary: 'From the abc of light' }),
  page('Helvarion abc', [ana], { entity: { id: 5 }, publishedTopics: [{ id: 9 }] }),
  page('Nordalis', [bob], { entity: { id: 6 }, publishedTopics: [{ id: 8 }] }),
  page('Unpublished abc', [bob], { entity: { id: 7 } }),
];
const list = (query: string) =>
  createSubLists(dashboards, query).map(
    ({ title, topics }) => `${title}: ${topics.map((topic) => topic.get('name')).join(', ')}`,
  );

it('lists topics with each of their owners, and entities first', () => {
  expect(list('')).toEqual([': Helvarion abc, Nordalis', 'Ana: Wind', 'bob: Wind', 'zoe: Solar']);
  // A login counts for topics, and only the name for entities.
  expect(list('Abc')).toEqual([': Helvarion abc', 'Ana: Wind', 'bob: Wind', 'zoe: Solar']);
  expect(list('nothing')).toEqual([]);
});

it('things are dropped only on what they are for', () => {
  document.body.innerHTML = `
    <section data-type="user" id="user"><p id="header"></p>
      <div data-type="dashboard" data-draggable-on="user,group" id="topic"><b></b></div>
    </section>
    <section data-type="widget" data-draggable-on="dashboard" id="widget"></section>`;
  const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;
  const target = (dragged: string, below: string) => findTarget(find(dragged), find(below))?.id;
  expect(target('#widget', '#topic b')).toBe('topic');
  expect(target('#widget', '#header')).toBeUndefined();
  expect(target('#topic', '#header')).toBe('user');
  expect(target('#widget', '#widget')).toBeUndefined();
});
