/*
 * Builds the documentation's routes: those of the page list, shown inside the common layout, and a
 * few screens that stand alone. Unknown addresses lead back to the start.
 */
import type { RouteRecordRaw } from 'vue-router';
import { lazy } from '@/lib/lazy';
import { addressOf } from '@/fenwold/docs/address';
import toc, { type TocItem } from '@/fenwold/docs/assets/pages';
import DocPage from '@/fenwold/docs/components/DocPage.vue';

/**
 * Flattens the tree, with children before their parent. From the base "", "guides" gives "/guides"
 * and its child "intro" gives "/guides/intro". The leading slash makes these absolute, so
 * vue-router doesn't join them to the layout's path.
 */
export function pageRoutes(items: TocItem[], base = ''): RouteRecordRaw[] {
  return items.flatMap((item) => {
    // An entry without a path hands its own base on to its children.
    const path = addressOf(base, item);
    return [
      ...pageRoutes(item.children ?? [], path),
      { path, component: DocPage, props: { pageInfo: item } },
    ];
  });
}

const routes: RouteRecordRaw[] = [
  { path: '/', component: lazy(() => import('@/fenwold/docs/pages/Landing.vue')) },
  { path: '/start', redirect: '/guides/reactive/it-is-what-it-is' },
  {
    path: '/',
    component: lazy(() => import('@/fenwold/docs/layouts/Layout.vue')),
    children: pageRoutes(toc),
  },
  { path: '/layout-builder', component: lazy(() => import('@/fenwold/docs/layouts/LayoutBuilder.vue')) },
  { path: '/rubrique-test', component: lazy(() => import('@/fenwold/docs/pages/RubriqueTest.vue')) },
  { path: '/font-selector-test', component: lazy(() => import('@/fenwold/docs/pages/FontSelectorTest.vue')) },
  { path: '/theme-page-test', component: lazy(() => import('@/fenwold/docs/pages/ThemePage.vue')) },
  {
    path: '/clusterize-color',
    component: lazy(() => import('@/fenwold/docs/pages/ClusterizeColorTest.vue')),
  },
  { path: '/:unknown(.*)', redirect: '/' },
];

export default routes;
