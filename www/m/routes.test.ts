/*
 * Loads the route tables afresh for several applications and checks that the shared table and the
 * application's own are one object with the right segments.
 */
import { expect, it, vi } from 'vitest';

it.each([
  ['harrowby', { DOC_LIST: 'doc-list', METASEARCH: 'search', INBOX: 'inbox', HARROWBY: 'harrowby' }],
  ['quillet', { DOC_LIST: 'list', INBOX: 'inbox', HARROWBY: 'harrowby' }],
  ['korvane', { QUILLET: 'quillet' }],
])(
  'answers the segments of the running application %s and the names of all of them',
  async (name, segments) => {
    // `./routes` reads `APP_NAME` once, while it loads, so the cached module would keep the table
    // of the case before.
    vi.resetModules();
    vi.stubGlobal('APP_NAME', name);
    const { Routes } = await import('./routes');
    const { default: own } = (await import(`./fenwold/${name}/constants/routes.ts`)) as { default: object };
    expect(Routes).toMatchObject(segments);
    expect(Object.hasOwn(Routes, 'METASEARCH')).toBe(name === 'harrowby');
    expect(own).toBe(Routes);
    vi.unstubAllGlobals();
  },
);
