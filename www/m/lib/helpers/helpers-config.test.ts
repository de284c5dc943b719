/*
 * Checks the lookup of settings, the rights built on them and the loading of style sheets. Tests
 * that need settings assign their own to the shared `App.qivConfig` before calling the helpers,
 * which read it at the time of the call.
 */
import { afterEach, expect, test, vi } from 'vitest';
import App from '@/app';
import { canSeeImageActions, getQivConfigValue } from './helpers-config';
import { loadCSSFiles } from './helpers-css';
import * as rights from './helpers-rights';

afterEach(() => {
  // The configuration outlives a test, so without this the rights of one would leak into the next.
  App.qivConfig = {};
});

test('a setting is reached key by key, up to the first empty value', () => {
  expect(getQivConfigValue('documentViewer', 'showExifData')).toBeUndefined();
  expect(canSeeImageActions()).toBe(false);
  App.qivConfig = { documentViewer: { showExifData: true, image_search_tineye: '' } };
  // The walk stops at the empty text and returns it, without looking for "enabled" inside.
  expect(getQivConfigValue('documentViewer', 'image_search_tineye', 'enabled')).toBe('');
  expect(getQivConfigValue('documentViewer', 'showExifData')).toBe(true);
  expect(canSeeImageActions()).toBe(true);
});

test('a user has the rights that the platform names', () => {
  expect(rights.canGoToKorvane()).toBe(false);
  App.qivConfig = { rights: { userRights: { diff: { view: true, add: false }, main: { access: true } } } };
  // One right of the list is enough: "add" is false here, but "view" is true.
  expect(rights.checkUserRight('diff', ['add', 'view'])).toBe(true);
  expect(rights.checkUserRight('diff', 'admin')).toBe(false);
  expect(rights.checkUserRight('hashtag', 'view')).toBe(false);
  expect([rights.canGoToKorvane(), rights.canGoToContribute()]).toEqual([true, false]);
});

test("a document's field is shown unless the platform or the document keeps it back", () => {
  App.qivConfig = { documentViewer: { fields: { dupScore: [1] } } };
  const document = { get: vi.fn(() => ({ author: { view: false } })) };
  expect(rights.checkDocViewerFieldRight('dupScore', document)).toBe(true);
  // The platform lists only 1 for this field, so 2 is refused.
  expect(rights.checkDocViewerFieldRight('dupScore', document, 2)).toBe(false);
  expect(rights.checkDocViewerFieldRight('author', document)).toBe(false);
  expect(rights.checkDocViewerFieldRight('source', null, 2)).toBe(true);
});

test('style sheets are added in their order', () => {
  // The empty name adds no link, and the leading slash isn't doubled in the address.
  loadCSSFiles(['ui/grid', '', '/corvex/print']);
  const links = [...document.head.querySelectorAll('link')].map((link) => link.getAttribute('href'));
  expect(links).toEqual(['/m/ui/grid.css?cv=1', '/m/corvex/print.css?cv=1']);
});
