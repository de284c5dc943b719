/*
 * Checks reading documents beside the list they come from: by click and key, through the history,
 * on a small screen, while a comment is being written and before the whole document has arrived.
 * nameOf takes a name from the list once, while title keeps looking at the viewer, so the two can
 * be compared after each step. Entries are counted from zero.
 */
import { expect, test, type Page } from './fixtures';
import { openPortal } from './open-portal';

const LIST = '#doc-list?docListIds=1463,1464,1465,1466,1467';
const title = (page: Page) => page.locator('.document-viewer h1');
const item = (page: Page, index: number) => page.locator('.doclist-item').nth(index);
const nameOf = async (page: Page, index: number) =>
  (await item(page, index).locator('h3').textContent())!.trim();

test('documents are read beside their list, by mouse and by keys', async ({ page }) => {
  const complaints = await openPortal(page, 'reader', LIST);
  await expect(title(page)).toHaveText(await nameOf(page, 0));
  await item(page, 2).getByRole('link').first().click();
  await expect(title(page)).toHaveText(await nameOf(page, 2));
  await page.keyboard.press('ArrowRight');
  await expect(title(page)).toHaveText(await nameOf(page, 3));
  await expect(item(page, 3)).toHaveClass(/selected/);
  // The arrow key must have made its own step in the history, so going back leads from entry 3 to
  // entry 2. The reload then shows that the address holds the choice.
  await page.goBack();
  await expect(title(page)).toHaveText(await nameOf(page, 2));
  await page.reload();
  await expect(title(page)).toHaveText(await nameOf(page, 2));
  expect(complaints).toEqual([]);
});

test('on a small screen a document takes the place of its list, and leads back to it', async ({ page }) => {
  await page.setViewportSize({ width: 800, height: 900 });
  await openPortal(page, 'reader', LIST);
  // Both names are read before the click, since the document then takes the place of the list they
  // stand in.
  const names = [await nameOf(page, 1), await nameOf(page, 2)];
  await item(page, 1).getByRole('link').first().click();
  await expect(title(page)).toHaveText(names[0]!);
  await page.getByRole('button', { name: 'Next document' }).click();
  await expect(title(page)).toHaveText(names[1]!);
  await page.getByRole('navigation', { name: 'You are here' }).getByText('Documents').click();
  await expect(item(page, 1)).toBeVisible();
});

test('Back and Forward lead to a document as it was read, among the results of its search', async ({
  page,
}) => {
  await openPortal(page, 'reader', '#search?filters[query]=solar');
  await page.locator('.doclist-item').first().getByRole('link').first().click();
  const next = page.getByRole('button', { name: 'Next document' });
  const marked = page.locator('.document-viewer mark').first();
  await expect(marked).toBeVisible();
  const names = [await title(page).textContent()];
  await next.click();
  // Waits for the title to change. Without it the next line could read the first document's name a
  // second time.
  await expect(title(page)).not.toHaveText(names[0]!);
  names.push(await title(page).textContent());
  await page.goBack();
  await expect(title(page)).toHaveText(names[0]!);
  await expect(marked).toBeVisible();
  await next.click();
  await expect(title(page)).toHaveText(names[1]!);
});

test('a double click beside a document in which somebody writes asks him once, and leaves the list to him', async ({
  page,
}) => {
  await openPortal(page, 'reader', '#groups/1/dashboards/1');
  const links = page.locator('.doclist-item').getByRole('link');
  await links.nth(1).click();
  const comment = page.locator('.side-popup .comment-write__text');
  await comment.click();
  await page.keyboard.type('Worth a call');
  // Two clicks must raise one question. With two dialogs open, the click on "Keep editing" would
  // find two buttons and fail.
  await links.first().dblclick({ delay: 60 });
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await page.locator('.side-popup__close').click();
  await page.getByRole('button', { name: 'Keep editing' }).click();
  // Typed without clicking into the comment again, so the focus and the caret must have come back
  // to the end of "Worth a call".
  await page.keyboard.type(' today');
  await expect(comment).toHaveText('Worth a call today');
  await links.first().dblclick();
  await page.getByRole('button', { name: 'Leave' }).click();
  await expect(comment).toHaveCount(0);
  // Opening the document once more shows that leaving has thrown the draft away.
  await links.first().click();
  await expect(comment).toHaveText('');
});

test('a document shows what its list knows while the rest is on its way', async ({ page }) => {
  await openPortal(page, 'reader', LIST);
  await expect(title(page)).toHaveText(await nameOf(page, 0));
  // The promise runs its function at once, so release already holds the real resolver when the
  // route is set up. The empty function only serves until then.
  let release = () => {};
  const isReleased = new Promise<void>((resolve) => (release = resolve));
  // Set up after the first document has loaded, so only later requests wait. Until release is
  // called, the title can come only from what the list knows.
  await page.route(/\/rest\/capitalized-documents\/\d+\?/, (route) =>
    isReleased.then(() => route.continue()),
  );
  await item(page, 3).getByRole('link').first().click();
  await expect(title(page)).toHaveText(await nameOf(page, 3));
  await expect(item(page, 3)).toHaveClass(/selected/);
  await expect(page.locator('.document-viewer .document-skeleton')).toBeVisible();
  release();
  // Appears once the held request has gone on and been answered.
  await expect(page.locator('.document-toolbar')).toBeVisible();
});
