import { test as base, type Page } from '@playwright/test';
import type { FastifyInstance } from 'fastify';
import type { RequestFault } from '../../platform/core/faults';
import type { ResourceName } from '../../platform/core/resource';
import { createPlatform } from '../../platform/platform';

interface Fixtures {
  /** The resources whose lists exceed a page. */
  crowded: readonly ResourceName[];
  /** Each test has a platform of its own, with fresh sample data: it may change anything. */
  platform: FastifyInstance;
  /** Orders a late or failed answer; once, unless `times` says otherwise. */
  fail: (fault: RequestFault) => Promise<void>;
}

export const test = base.extend<Fixtures>({
  crowded: [[], { option: true }],
  platform: async ({ crowded }, use) => {
    const platform = await createPlatform({ test: true, crowded });
    await platform.listen({ port: 0, host: '127.0.0.1' });
    await use(platform);
    await platform.close();
  },
  baseURL: ({ platform }, use) => use(platform.listeningOrigin.replace('127.0.0.1', 'localhost')),
  fail: ({ platform }, use) =>
    use(async (fault) => {
      await platform.inject({ method: 'POST', url: '/test/faults', payload: { times: 1, ...fault } });
    }),
});

export { expect, type Locator, type Page } from '@playwright/test';

/** The button that does what the dialog on top is for, whatever it says. */
export const mainButton = (page: Page) => page.locator('.mdc-dialog__button--default').last();
