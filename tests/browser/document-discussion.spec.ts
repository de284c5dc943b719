import { expect, test } from './fixtures';
import { openPortal } from './open-portal';

const DOCUMENT = '#capitalized-documents/1463';

test('a document gets hashtags, and loses them', async ({ page }) => {
  const complaints = await openPortal(page, 'editor', DOCUMENT);
  const field = page.locator('.hashtag-field');
  await expect(field.locator('.hashtag-chip')).not.toHaveCount(0);
  const before = await field.locator('.hashtag-chip').allTextContents();
  await field.getByRole('button', { name: 'Add hashtags' }).click();
  await page.keyboard.type('newcomer');
  await page.getByRole('button', { name: 'Create #newcomer' }).click();
  await expect(page.locator('.hashtag-popup__selection')).toContainText('#newcomer');
  await page.keyboard.press('Control+Enter');
  await expect(field.locator('.hashtag-chip')).toHaveText([...before, '#newcomer']);
  await page.reload();
  const chip = field.locator('.hashtag-chip', { hasText: '#newcomer' });
  await chip.getByRole('button').click();
  await expect(field.locator('.hashtag-chip')).toHaveText(before);
  await expect(field.locator('.hashtag-chip').last().getByRole('button')).toBeFocused();
  expect(complaints).toEqual([]);
});

test('people discuss a document, and mention each other', async ({ page }) => {
  const complaints = await openPortal(page, 'reader', DOCUMENT);
  const panel = page.locator('.comments');
  const total = panel.locator('.comments__total');
  await expect(total).toHaveText(/\d/);
  const before = Number(await total.textContent());
  const form = panel.locator('.comments__write');
  await form.getByRole('textbox').click();
  await page.keyboard.type('Ask @clara');
  await page.getByRole('option', { name: 'Clara Whitlock' }).click();
  await page.keyboard.type(' <b>first</b>');
  await form.getByRole('button', { name: 'Publish' }).click();
  const comment = panel.locator('.comment-container', { hasText: 'Ask @Clara Whitlock <b>first</b>' });
  await expect(comment.locator('.editor_token')).toHaveText('@Clara Whitlock');
  await expect(form.getByRole('textbox')).toBeFocused();

  await comment.getByRole('button', { name: 'Reply' }).click();
  await page.keyboard.type('She knows');
  await page.keyboard.press('Control+Enter');
  await expect(comment).toContainText('1 reply');
  await expect(total).toHaveText(String(before + 2));

  await comment.getByRole('button', { name: 'Actions' }).first().click();
  await page.getByText('Delete', { exact: true }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(comment).toHaveCount(0);
  await expect(total).toHaveText(String(before));
  expect(complaints).toEqual([]);
});
