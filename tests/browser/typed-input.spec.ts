/*
 * Checks that typed text isn't lost without a question, on the screens that name a field to write
 * in. The first test takes them one by one, each in a page of its own, and tries the ways out that
 * exist there. Two shorter tests look at text that is deleted again and at the focus of a dialog
 * opened from a menu. Whether closing the page would warn is found out with a cancelable event, so
 * the browser's own question doesn't appear.
 */
import { expect, test, type Page } from './fixtures';
import { screens } from './screens';

/**
 * A screen that doesn't say where it runs counts as one for the desk.
 */
const forms = screens.filter(({ writesIn, on = ['desk'] }) => writesIn && on.includes('desk'));
const TYPED = 'Half an hour of work';

/** Whether the browser would ask before it closes the page or loads it anew. */
const warnsOfClosing = (page: Page) =>
  page.evaluate(() => !window.dispatchEvent(new Event('beforeunload', { cancelable: true })));

test('no way out of a form drops what was typed without a question', async ({ context }) => {
  // All forms share one test, so its time grows with them: four would get two minutes.
  test.setTimeout(30_000 * forms.length);
  for (const { name, address, as = 'editor', shows, open, writesIn, isOver } of forms) {
    await test.step(name, async () => {
      await context.request.get(`/sign-in/${as}`, { maxRedirects: 0 });
      const page = await context.newPage();
      // Back leads to another place of the same page.
      const [front] = /^\/m\/(\?qlt)?(?=#)/.exec(address) ?? [];
      // Opened first, so that the address below changes only the hash: "/m/?qlt#inbox" gives
      // "/m/?qlt". An address of another shape has no front and is opened directly.
      if (front) await page.goto(front);
      await page.goto(address);
      await open?.(page);
      await page.locator(shows).first().waitFor();
      const field = page.locator(writesIn!).first();
      const question = page.getByRole('dialog', { name: 'Leave without saving?' });

      await field.click();
      // A click into the field alone is no change. These checks are soft, so one failing form
      // doesn't hide the results of the others.
      expect.soft(await warnsOfClosing(page), `${name}, untouched`).toBe(false);
      // Typed and taken back before the real text, so the form has to notice a change also after
      // it was once empty again.
      await page.keyboard.type('No');
      await page.keyboard.press('Backspace');
      await page.keyboard.press('Backspace');
      await page.keyboard.type(TYPED);
      expect.soft(await warnsOfClosing(page), `${name}, typed in`).toBe(true);
      const isInDialog = await field.evaluate(
        (element) => element.closest('[aria-modal="true"], .dialogQIV') !== null,
      );
      // A dialog can be left by Back and Escape, a form at "/m/" by Back and the home button.
      // Where nothing applies the list is empty, and only the warning on closing is checked.
      const ways = [
        ...(isInDialog || front || isOver ? [() => page.goBack()] : []),
        ...(isInDialog ? [() => page.keyboard.press('Escape')] : []),
        ...(front === '/m/' && !isInDialog ? [() => page.locator('.explorer-navbar__home').click()] : []),
      ];
      for (const leave of ways) {
        // As a press beside the dialog does.
        if (isInDialog) await field.blur();
        await leave();
        await expect.soft(question, name).toBeVisible({ timeout: 5000 });
        // Without the question the form may be gone, and the remaining ways would have nothing to
        // leave.
        if (!(await question.isVisible())) break;
        await question.getByRole('button', { name: 'Keep editing' }).click();
        await expect(question).toHaveCount(0);
        await expect.soft(field, name).toBeVisible();
        // The focus has to return to the field, even where it was taken away before leaving.
        await expect.soft(field, `${name}, focus`).toBeFocused();
      }
      await page.close();
    });
  }
});

test('a text that was deleted again as it was typed is nothing to lose', async ({ page }) => {
  const { address, writesIn } = forms.find(({ name }) => name === 'company form')!;
  await page.goto('/sign-in/editor');
  await page.goto(address);
  await page.locator(writesIn!).first().click();
  // The state is read after each key: one letter is at stake, none is not, and a letter typed
  // after that counts again.
  for (const [key, isAtStake] of [
    ['N', true],
    ['Backspace', false],
    ['N', true],
  ] as const) {
    await page.keyboard.press(key);
    expect(await warnsOfClosing(page), key).toBe(isAtStake);
  }
});

test('a dialog that a menu opens takes the focus each time', async ({ page }) => {
  await page.goto('/sign-in/editor');
  await page.goto('/m/#capitalized-documents/1471');
  const menu = page.locator('.document-toolbar').getByRole('button', { name: 'More actions' });
  const comment = page.locator('.sources-report textarea');
  // The second time its code is there, and it opens while the menu still closes.
  for (let time = 0; time < 2; time += 1) {
    await menu.click();
    await page.getByRole('menuitem', { name: 'Report a problem' }).click();
    await expect(comment).toBeFocused();
    await page.keyboard.press('Escape');
    // The dialog must be gone before the next round, or its old field could pass for the new one.
    await expect(comment).toHaveCount(0);
  }
});
