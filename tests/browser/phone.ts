import { devices, type BrowserContextOptions } from '@playwright/test';
import type { FastifyInstance } from 'fastify';
import { PHONE_HOST } from '../../platform/core/phone-origin';
import type { Role } from '../../platform/core/roles';
import type { Shared } from '../../platform/phone/device/controls';
import { expect, type Locator, type Page } from './fixtures';

/** For `test.use`. */
export const touchPhone: BrowserContextOptions = {
  viewport: { width: 390, height: 800 },
  hasTouch: true,
  isMobile: true,
  userAgent: devices['Pixel 7'].userAgent,
};

export const startPage = (platform: FastifyInstance) =>
  `${platform.listeningOrigin.replace('127.0.0.1', PHONE_HOST)}/index.html`;

/** What a person asks of the platform at his desk. */
export async function atDesk<Answer>(
  platform: FastifyInstance,
  as: Role,
  method: 'GET' | 'POST',
  url: string,
) {
  const { cookies } = await platform.inject(`/sign-in/${as}`);
  const answer = await platform.inject({ method, url, cookies: { PHPSESSID: cookies[0]!.value } });
  return answer.json<Answer>();
}

export async function typeKey(page: Page, key: string): Promise<void> {
  await page.getByLabel('Character 1').click();
  await page.keyboard.type(key);
  await page.getByRole('button', { name: 'Continue' }).click();
}

/** From the key page to the page that tells of the pairing. */
export async function pair(page: Page, platform: FastifyInstance, as: Role = 'editor'): Promise<void> {
  const { key } = await atDesk<{ key: string }>(
    platform,
    as,
    'GET',
    '/rest/user_auth/activation_key/generate',
  );
  await typeKey(page, key);
  await expect(page.getByText('Activation key validated')).toBeVisible();
}

/** Installs the app, pairs it and signs in; the portal shows. */
export async function openPhoneApp(
  page: Page,
  platform: FastifyInstance,
  as: Role = 'editor',
): Promise<void> {
  await page.goto(startPage(platform));
  await pair(page, platform, as);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await expect(page.locator('.group-card').first()).toBeVisible();
}

/** Another app shares something: with the running app, or, with `launches`, with one that has to start. */
export function share(page: Page, shared: Shared, launches = false): Promise<void> {
  return page.evaluate(([what, starts]) => window.simulatedPhone.share(what, starts), [
    shared,
    launches,
  ] as const);
}

/** The device's own button. */
export const goBack = (page: Page): Promise<void> => page.evaluate(() => window.simulatedPhone.pressBack());

/** Reads the device's own alert or question, and answers it. */
export async function answerDevice(page: Page, text: string | RegExp, button = 'OK'): Promise<void> {
  const dialog = page.locator('simulated-phone').getByRole('alertdialog');
  await expect(dialog).toContainText(text);
  await dialog.getByRole('button', { name: button }).click();
}

/** A real finger on an element: it comes down in its middle, moves by so many pixels in steps, and is lifted. */
export async function touch(element: Locator) {
  await element.scrollIntoViewIfNeeded();
  const session = await element.page().context().newCDPSession(element.page());
  const box = (await element.boundingBox())!;
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] });
  let at = 0;
  return {
    async moveTo(dx: number, steps = 6): Promise<void> {
      const from = at;
      for (let step = 1; step <= steps; step++) {
        at = from + ((dx - from) * step) / steps;
        await session.send('Input.dispatchTouchEvent', {
          type: 'touchMove',
          touchPoints: [{ x: x + at, y }],
        });
      }
    },
    lift: () => session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }),
  };
}

export async function swipe(element: Locator, dx: number): Promise<void> {
  const finger = await touch(element);
  await finger.moveTo(dx);
  await finger.lift();
}
