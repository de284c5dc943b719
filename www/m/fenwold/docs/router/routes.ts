import type { Component } from 'vue';
import type { RouteRecordRaw } from 'vue-router';
import { loadModule } from '@/lib/modules';
import toc, { type TocItem } from '../assets/pages';

const load = (name: string) => () => loadModule<Component>(`docs/${name}`);

/** The address of an entry; one without a path of its own shares that of its parent. */
export const addressOf = (base: string, { path }: TocItem) => (path === undefined ? base : `${base}/${path}`);

export function pageRoutes(items: TocItem[], base = ''): RouteRecordRaw[] {
  return items.flatMap((item) => {
    const path = addressOf(base, item);
    return [
      ...pageRoutes(item.children ?? [], path),
      { path, component: load('components/DocPage'), props: { pageInfo: item } },
    ];
  });
}

const routes: RouteRecordRaw[] = [
  { path: '/', component: load('pages/Landing') },
  { path: '/start', redirect: '/guides/reactive/it-is-what-it-is' },
  { path: '/', component: load('layouts/Layout'), children: pageRoutes(toc) },
  { path: '/layout-builder', component: load('layouts/LayoutBuilder') },
];

export default routes;
