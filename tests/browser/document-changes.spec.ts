/*
 * Drives a document's page in a real browser and checks that its parts keep in step after a
 * change: tabs, window title, toolbar counts, comments, files and duplicates. A test opens the
 * page with openPortal, acts through roles and class names, and lets the retrying expectations
 * wait for the screen. Where the moment of an answer matters, fail makes a matching request slow
 * or broken, and it has to be set before the step that sends the request. The steps within a test
 * build on each other, so their order counts.
 */
import { expect, test, type Page } from './fixtures';
import { openPortal } from './open-portal';

/**
 * Looks in the toolbar only, as the same words may stand on buttons elsewhere. A string matches
 * any part of a name, so a name that must end there needs a regular expression, such as /^Files$/.
 */
const action = (page: Page, name: string | RegExp) =>
  page.locator('.document-toolbar').getByRole('button', { name });
const text = (page: Page) => page.locator('.article-content');

test('a translation is shown when it has come, and names the window', async ({ page, fail }) => {
  const complaints = await openPortal(page, 'editor', '#capitalized-documents/1498');
  await expect(text(page).locator('p').first()).toBeVisible();
  // Both are read once, after a paragraph is visible. Read earlier, the text could be that of an
  // unfinished page, and any later text would pass as a translation.
  const [original, title] = [await text(page).textContent(), await page.title()];
  // The answer is held back for 1.5 seconds, so that the status in the toolbar can be seen while
  // the translation is under way.
  await fail({ path: 'translations/auto', delay: 1500 });
  await action(page, 'Translate').click();
  await expect(page.locator('.document-toolbar').getByRole('status')).not.toBeEmpty();
  await expect(page.getByRole('tab').last()).toHaveAttribute('aria-selected', 'true');
  await expect(text(page)).not.toHaveText(original!);
  await expect(page).not.toHaveTitle(title);

  // One that exists already
  await page.getByRole('tab').first().click();
  // Back on the first tab the old title returns. This also makes the next check mean something,
  // since the last tab is no longer the selected one.
  await expect(page).toHaveTitle(title);
  await action(page, 'Translate').click();
  await expect(page.getByRole('tab').last()).toHaveAttribute('aria-selected', 'true');
  expect(complaints).toEqual([]);
});

test('the page follows what is edited, deleted and said', async ({ page, fail }) => {
  // Set before the page opens, so that the first loading of the comments fails. What follows
  // counts on the second attempt getting through.
  await fail({ path: '^/rest/.*comments', status: 500 });
  await openPortal(page, 'editor', '#capitalized-documents/1471');
  await page.locator('.comments').getByRole('button', { name: 'Try again' }).click();
  await page.locator('.comments').getByRole('textbox').fill('Worth a look');
  await page.getByRole('button', { name: 'Publish' }).click();
  await expect(action(page, 'Comments: 1')).toBeVisible();

  await action(page, 'Edit').click();
  const fields = page.getByRole('dialog').getByRole('textbox');
  // The fields are told apart by their order in the dialog alone: 0 is the title, 1 the summary, 2
  // the remark.
  for (const [index, value] of ['New title', 'New summary', 'New remark'].entries())
    await fields.nth(index).fill(value);
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('New summary')).toBeVisible();
  await expect(page.locator('.js-author-comment')).toHaveText('New remark');
  await expect(page).toHaveTitle(/New title/);

  // The file is opened before it is deleted, so that its reader and its tab have to go along with
  // it.
  await page.getByRole('tab', { name: 'figures.csv' }).click();
  await expect(page.locator('.attachment-reader')).toBeVisible();
  await action(page, 'Files: 1').click();
  await page.locator('.attachment-line').getByRole('button', { name: 'Delete' }).click();
  // The question may be drawn as either kind of dialog and its button may have one of several
  // names. The last match is taken.
  await page
    .locator('.q-dialog, [role$="dialog"]')
    .getByRole('button', { name: /OK|Confirm|Delete/ })
    .last()
    .click();
  await expect(page.locator('.attachment-reader')).toHaveCount(0);
  await expect(page.getByRole('tab')).toHaveCount(0);

  // Without files, the videos of its page can still be fetched.
  await expect(action(page, /^Files$/)).toBeVisible();
  await page.locator('.js-videos').click();
  // Fetching a video can take far longer than an expectation usually waits.
  await expect(page.getByRole('tab', { name: /mp4/ })).toBeVisible({ timeout: 30_000 });
  await expect(action(page, 'Files: 1')).toBeVisible();
});

test('the print page waits for its parts', async ({ page }) => {
  // An init script runs before the scripts of the page, so print is already replaced when the page
  // calls it.
  await page.addInitScript(() => {
    window.print = () => {
      const parts = [
        '.entity-chip',
        '.readable-column > .tags *',
        '.rubrique-chip',
        '.duplicate-summary',
        '.markDone',
      ];
      // Notes the selectors that find nothing at the moment of printing. If only the last were
      // absent, the attribute would read ".markDone".
      document.body.dataset.missing = parts.filter((part) => !document.querySelector(part)).join();
    };
  });
  await openPortal(page, 'editor', '#capitalized-documents/1471?permalink=1&print=1');
  // The body has no such attribute until print is called, so this waits for the call as well as
  // checking the parts.
  await expect(page.locator('body')).toHaveAttribute('data-missing', '');
});

test('a merge names its values, and leaves no score behind', async ({ page }) => {
  await openPortal(page, 'editor', '#capitalized-documents/155');
  await expect(page.locator('.duplicate-score__value')).toHaveCSS('font-size', '12px');
  await page.locator('.duplicate-summary').click();
  const dialog = page.locator('.merge-dialog');
  // First a deletion is prepared and cancelled; the merge after it has to start from a dialog that
  // works as before.
  await page.locator('.duplicate-toggle').first().getByText('Delete').click();
  await page.getByRole('button', { name: 'Apply' }).click();
  await expect(dialog.getByRole('button', { name: 'Delete' })).toBeEnabled();
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('button', { name: 'Merge', exact: true }).first().click();
  await page.getByRole('button', { name: 'Apply' }).click();
  await expect(dialog.getByText('Published', { exact: true })).toBeVisible();
  await expect(dialog.locator('.q-skeleton')).toHaveCount(0);
  // An item that is a bare number, such as "155", or that says None has not been given its name.
  // The skeletons must be gone first, or this would pass while the values are still loading.
  await expect(dialog.locator('.merge-item').filter({ hasText: /^\s*\d+\s*$|None/ })).toHaveCount(0);
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled();
  // Save stays disabled until a value is taken away, here the first removable one below the hint.
  await dialog.locator('.merge-form__hint ~ * .q-chip__icon--remove').first().click();
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(page.locator('.duplicate-summary')).toHaveText('0');
  // What is left shows there.
  await expect(page.locator('.duplicates-dialog')).toContainText('Other addresses');
  // The merge has drawn anew what had opened the dialog.
  await page.keyboard.press('Escape');
  await expect(page.locator('.duplicate-summary')).toBeFocused();
});

test('a video plays, and a picture of it can be saved', async ({ page }) => {
  await openPortal(page, 'reader', '#capitalized-documents/1426');
  await page.locator('.media-card', { hasText: 'interview' }).click();
  const video = page.locator('.video-viewer-dialog video');
  // The width of a video is 0 until its metadata has loaded, so it is asked for repeatedly.
  await expect.poll(() => video.evaluate((player: HTMLVideoElement) => player.videoWidth)).toBe(480);
  // The waiting starts before the press, since a download that begins at once would otherwise be
  // missed.
  const saved = page.waitForEvent('download');
  await page
    .getByRole('button', { name: /snapshot|picture/i })
    .first()
    .click();
  await saved;
});
