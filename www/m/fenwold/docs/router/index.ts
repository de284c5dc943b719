/*
 * Creates the documentation's router, which keeps its address in the URL's hash, and installs it
 * on the shared Vue app.
 */
import { createRouter, createWebHashHistory } from 'vue-router';
import { scrollToPlace } from '@/lib/navigation/scrolling';
import { vueApp } from '@/lib/vue';
import routes from './routes';

const router = createRouter({
  history: createWebHashHistory(),
  routes,
  // Only a move through the history brings a saved place; others start at the top. Returning false
  // stops vue-router from scrolling as well.
  scrollBehavior(_to, _from, saved) {
    scrollToPlace(saved?.top ?? 0);
    return false;
  },
});
vueApp.use(router);

export default router;
