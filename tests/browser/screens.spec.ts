import { AxeBuilder } from '@axe-core/playwright';
import { devices } from '@playwright/test';
import { expect, test, type Page } from './fixtures';
import { screens } from './screens';

const { userAgent } = devices['Pixel 7'];
const DEVICES = {
  desk: { viewport: { width: 1280, height: 800 } },
  tablet: { viewport: { width: 820, height: 1100 }, hasTouch: true },
  phone: { viewport: { width: 390, height: 800 }, hasTouch: true, isMobile: true, userAgent },
};
const WCAG = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'];
/** A text that is missing shows as its key, a classic label as its key in brackets, a missing value as its name. */
const MISSING_TEXT =
  /\b(main|harrowby|korvane|diff|quillet|contribute|sources):[a-zA-Z][\w.:-]+|\[[A-Za-z]+_\w+\]|\bundefined\b|\bNaN\b|\[object \w+\]|__\w+__/g;

/** What the console and the network complain about, and the requests that are still under way. */
function watch(page: Page) {
  const complaints: string[] = [];
  const open = new Set<{ url(): string }>();
  page.on('console', (message) => message.type() === 'error' && complaints.push(message.text()));
  page.on('pageerror', (error) => complaints.push(String(error)));
  page.on('request', (request) => request.resourceType() !== 'media' && open.add(request));
  page.on('requestfinished', (request) => open.delete(request));
  page.on('requestfailed', (request) => {
    open.delete(request);
    const reason = request.failure()?.errorText;
    if (reason !== 'net::ERR_ABORTED') complaints.push(`${request.url()}: ${reason}`);
  });
  page.on(
    'response',
    (answer) => answer.status() >= 400 && complaints.push(`${answer.url()}: ${answer.status()}`),
  );
  return { complaints, unanswered: () => [...open].map((request) => request.url()) };
}

/** Waits until nothing has been asked or has moved for a moment. */
async function settle(page: Page, unanswered: () => string[]): Promise<void> {
  const isMoving = () =>
    page.evaluate(() =>
      document
        .getAnimations()
        .some((one) => one.playState === 'running' && one.effect?.getComputedTiming().endTime !== Infinity),
    );
  await expect(async () => {
    for (let look = 0; look < 4; look++) {
      expect(unanswered()).toEqual([]);
      expect(await isMoving()).toBe(false);
      await page.waitForTimeout(100);
    }
  }).toPass({ intervals: [100], timeout: 45_000 });
}

async function violations(page: Page): Promise<string[]> {
  // Sandboxed frames hold other people's markup, and let no script in.
  const found = await new AxeBuilder({ page })
    .withTags(WCAG)
    .exclude('iframe[sandbox]')
    .setLegacyMode()
    .analyze();
  return found.violations.flatMap(({ id, nodes }) =>
    nodes.slice(0, 3).map(({ target, failureSummary }) => `${id} at ${target.join(' ')}: ${failureSummary}`),
  );
}

for (const [device, options] of Object.entries(DEVICES)) {
  test.describe(`on a ${device}`, () => {
    test.use(options);

    for (const { name, address, as = 'editor', shows, open, on = ['desk', 'phone'] } of screens) {
      if (!on.some((one) => one === device)) continue;

      // French is the longer language, so the narrow screens get it, and those that only one device shows.
      const isFrench = device !== 'desk' || on.length === 1;

      test(`${name} shows without a fault${isFrench ? ', in French' : ''}`, async ({ page }) => {
        const { complaints, unanswered } = watch(page);
        await page.request.get(`/sign-in/${as}`, { maxRedirects: 0 });
        if (isFrench) await page.request.post('/rest/users/profile', { data: { lang: 'fr' } });
        await page.goto(address);
        await open?.(page);
        await expect(page.locator(shows).first()).toBeVisible();
        await settle(page, unanswered);

        expect.soft(complaints).toEqual([]);
        expect.soft((await page.locator('body').innerText()).match(MISSING_TEXT), 'missing texts').toBeNull();
        const width = await page.evaluate(() => document.documentElement.scrollWidth);
        expect.soft(width, 'sideways scrolling').toBeLessThanOrEqual(options.viewport.width);
        expect.soft(await violations(page)).toEqual([]);
      });
    }
  });
}
