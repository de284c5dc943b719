/*
 * Loads addresses through the real router and controller and reads the outcome off the vent
 * channel, then checks how the search state names itself. Just the layout is replaced.
 */
import { afterEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { history } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import './router_orbelle';
import states from './state_definition';

// The controller gets this same class, so its instanceof check works without the real frame being
// built.
vi.mock('./components/main-layout/main-layout.view', async () => {
  const { View } = await import('@/lib/mvc');
  return { default: class extends View {} };
});

// Silent, so that no route runs before a case loads its own address.
history.start({ silent: true });
// A layout left in the region would make the controller trigger STATES_NAVIGATE, and the next case
// would wait for STATES_INIT in vain.
afterEach(() => {
  ventChannel.off();
  App.getRegion().empty();
});

// "unknown/7" matches the catch-all route alone, and ends at the search because the application
// has not started.
it.each([
  ['', [Consts.TYPE_META_SEARCH], {}, {}],
  ['unknown/7', [Consts.TYPE_META_SEARCH], {}, {}],
  ['search?filters[query]=sun', [Consts.TYPE_META_SEARCH], {}, { filters: { query: 'sun' } }],
  [
    'indexed-documents/web-3',
    [Consts.TYPE_INDEXED_DOCUMENT],
    { [Consts.TYPE_INDEXED_DOCUMENT]: 'web-3' },
    {},
  ],
])('the address "%s" opens its page, whose documents come from outside', (address, route, ids, cfg) => {
  const started = vi.fn();
  ventChannel.on(Events.STATES_INIT, started);
  history.loadUrl(address);
  expect(started).toHaveBeenCalledExactlyOnceWith({ route, ids, cfg });
  expect(App.useExternalDocuments()).toBe(true);
});

it('a search is named after its words', async () => {
  const breadcrumb = { 'search-label': '__type__: __label__' };
  const harrowby = { breadcrumb, 'search-types': { IndexedDocument: 'External documents' } };
  await i18next.init({ lng: 'en', ns: ['harrowby'], resources: { en: { harrowby } } });
  const name = states[Consts.TYPE_META_SEARCH]!.breadcrumbLabelFromCallback!;
  expect([{}, { filters: { query: '' } }, { filters: { query: ['sun', 'wind'] } }].map(name)).toEqual([
    'External documents',
    'External documents',
    'External documents: sun, wind',
  ]);
});
