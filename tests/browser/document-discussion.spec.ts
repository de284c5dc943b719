/*
 * Tests what people do around a document: tagging, commenting, filing it under sections, and doing
 * so on a phone while an error is on the screen. Most tests share one document, so they read what
 * is there first and compare with that instead of with fixed values. Much of the typing goes
 * through page.keyboard, which writes wherever the focus is, so it also proves that the focus has
 * moved to the right field. Requests that are slowed or broken with fail create the awkward
 * moments.
 */
import { expect, test } from './fixtures';
import { openPortal } from './open-portal';
import { touchPhone } from './phone';

const DOCUMENT = '#capitalized-documents/1463';

test('a document gets hashtags, and loses them', async ({ page, fail }) => {
  const complaints = await openPortal(page, 'editor', DOCUMENT);
  const field = page.locator('.hashtag-field');
  // Waits for the first chips. Without this the list read next could be empty, and the comparisons
  // after it would be wrong.
  await expect(field.locator('.hashtag-chip')).not.toHaveCount(0);
  const before = await field.locator('.hashtag-chip').allTextContents();
  await field.getByRole('button', { name: 'Add hashtags' }).click();
  await page.keyboard.type('newcomer');
  // The creation takes 0.7 seconds longer, which leaves time to type "ne" before it is answered.
  await fail({ path: '^/rest/hashtags', method: 'POST', delay: 700 });
  await page.getByRole('button', { name: 'Create #newcomer' }).click();
  // Whoever writes the next one meanwhile goes on with it.
  await page.keyboard.type('ne');
  // The new hashtag among the chosen ones shows that the answer has come. Only then is "xt" typed,
  // so "next" in the field proves that the answer neither emptied it nor took the focus.
  await expect(page.locator('.hashtag-popup__selection')).toContainText('#newcomer');
  await page.keyboard.type('xt');
  await expect(page.getByRole('searchbox', { name: 'hashtag' })).toHaveValue('next');
  await page.keyboard.press('Control+a');
  await page.keyboard.press('Backspace');
  await page.keyboard.press('Control+Enter');
  // A list of texts is compared in number and order, so the new chip has to be the last one and
  // stand there once.
  await expect(field.locator('.hashtag-chip')).toHaveText([...before, '#newcomer']);
  // After a reload the chip can only come from what was stored.
  await page.reload();
  const chip = field.locator('.hashtag-chip', { hasText: '#newcomer' });
  await chip.getByRole('button').click();
  await expect(field.locator('.hashtag-chip')).toHaveText(before);
  // The removed chip was the last, so the focus goes to the button of the one that is now last and
  // isn't lost with it.
  await expect(field.locator('.hashtag-chip').last().getByRole('button')).toBeFocused();
  expect(complaints).toEqual([]);
});

test('people discuss a document, and mention each other, also after a failed search', async ({
  page,
  fail,
}) => {
  const complaints = await openPortal(page, 'reader', DOCUMENT);
  const panel = page.locator('.comments');
  const total = panel.locator('.comments__total');
  // Waits for a digit, as an empty text would be turned into 0. With 3 comments before, the total
  // has to be 5 after the comment and its reply, and 3 again after the deletion.
  await expect(total).toHaveText(/\d/);
  const before = Number(await total.textContent());
  const form = panel.locator('.comments__write');
  await form.getByRole('textbox').click();
  await fail({ path: '^/rest/users.*q=', status: 500 });
  await page.keyboard.type('Ask @clar');
  await expect(form.getByText('The search failed.')).toBeVisible();
  await page.keyboard.press('Enter');
  await page.keyboard.type('@clara');
  await page.getByRole('option', { name: 'Clara Whitlock' }).click();
  await page.keyboard.type(' <b>first</b>');
  await form.getByRole('button', { name: 'Publish' }).click();
  // The tags that were typed are expected as visible characters, so a comment is shown as text and
  // not as markup.
  const comment = panel.locator('.comment-container', { hasText: 'Ask @clar @Clara Whitlock <b>first</b>' });
  // This expects a single token: the person who was chosen, not the mention whose search failed.
  await expect(comment.locator('.editor_token')).toHaveText('@Clara Whitlock');
  await expect(form.getByRole('textbox')).toBeFocused();

  await comment.getByRole('button', { name: 'Reply' }).click();
  await page.keyboard.type('She knows');
  await page.keyboard.press('Control+Enter');
  await expect(comment).toContainText('1 reply');
  await expect(total).toHaveText(String(before + 2));

  // The comment now holds a reply, which may bring actions of its own. The first button is that of
  // the comment.
  await comment.getByRole('button', { name: 'Actions' }).first().click();
  await page.getByText('Delete', { exact: true }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  // The reply goes with its comment, which is why the total falls by two.
  await expect(comment).toHaveCount(0);
  await expect(total).toHaveText(String(before));
  // The one complaint allowed is that about the search that was made to fail.
  expect(complaints).toEqual([expect.stringContaining('500')]);
});

test('two people tag and file a document at once, and the changes of both stay', async ({
  browser,
  page,
  baseURL,
}) => {
  // A context of its own shares no cookies with the first, so two people can be signed in side by
  // side.
  const other = await (await browser.newContext({ baseURL })).newPage();
  await openPortal(page, 'editor', DOCUMENT);
  await openPortal(other, 'admin', DOCUMENT);
  const people = [
    { own: page, tag: 'patent', section: 'Mobility' },
    { own: other, tag: 'benchmark', section: 'Health' },
  ];
  // Both pages are fully loaded before either is changed. The second person therefore saves from a
  // page that was opened before the first one's changes.
  for (const { own } of people) {
    await expect(own.locator('.hashtag-field .hashtag-chip')).not.toHaveCount(0);
    await expect(own.locator('.rubrique-chip')).not.toHaveCount(0);
  }
  for (const { own, tag, section } of people) {
    await own.locator('.hashtag-field').getByRole('button', { name: 'Add hashtags' }).click();
    await own.keyboard.type(tag);
    // The exact text keeps a longer hashtag that begins alike from being pressed.
    await own.locator('.hashtag-popup').getByText(`#${tag}`, { exact: true }).last().click();
    await own.keyboard.press('Control+Enter');
    await expect(own.locator('.hashtag-field')).toContainText(`#${tag}`);
    await own.locator('.rubrique-chip button').first().click();
    const dialog = own.locator('.rubrique-dialog');
    await dialog.locator('.q-tree__node-header', { hasText: section }).locator('.q-checkbox').click();
    await dialog.getByRole('button', { name: 'Save' }).click();
    // Waits until the dialog has closed before the other person begins.
    await expect(dialog).toBeHidden();
  }
  // This page saved last, so it would be the one to lose the other's hashtag. Either order will
  // do, and the s flag lets the dot run across line breaks.
  await expect(other.locator('.hashtag-field')).toContainText(/#patent.*#benchmark|#benchmark.*#patent/s);
  await expect(other.locator('.rubrique-chip').filter({ hasText: /Mobility|Health/ })).toHaveCount(2);
});

test.describe('on a phone', () => {
  // Holds for this group only. The taps need a context with touch.
  test.use(touchPhone);

  test('a comment can be published in a document’s dialog below an error that stays', async ({
    page,
    fail,
  }) => {
    await openPortal(page, 'editor', '#dashboards/1');
    await page.locator('.js-article-title').first().tap();
    const form = page.getByRole('dialog').locator('.comments__write').first();
    await form.getByRole('textbox').tap();
    await page.keyboard.type('Ask them');
    // The pattern covers several words a voting address may contain, and only a POST is broken, so
    // reading goes on as usual.
    await fail({ path: 'vote|rating|relevance|score|mark', method: 'POST', status: 500 });
    await page.getByRole('button', { name: /^Relevance/ }).tap();
    await page.getByRole('slider', { name: 'Your vote' }).tap();
    await page.getByRole('button', { name: 'Vote', exact: true }).tap();
    await expect(page.locator('.snack-bar--error')).toBeVisible();
    // Touches a bare point of the screen, whatever lies there, to get out of the vote; the
    // question with "Leave" follows.
    await page.touchscreen.tap(30, 150);
    await page.getByRole('button', { name: 'Leave' }).tap();
    // A tap waits until the button itself would receive it. If the error lay over the button, this
    // would give up after 5 seconds.
    await form.getByRole('button', { name: 'Publish' }).tap({ timeout: 5000 });
    await expect(page.locator('.comment-container', { hasText: 'Ask them' })).toBeVisible();
  });

  test('a tall dialog ends above an error that stays', async ({ page, fail }) => {
    await openPortal(page, 'editor', DOCUMENT);
    const toolbar = page.locator('.document-toolbar');
    // The failed export is only a means to get an error that is still there when the next dialog
    // opens.
    await fail({ path: 'getPdfExport', status: 500 });
    await toolbar.getByRole('button', { name: 'More actions' }).tap();
    await page.getByRole('menuitem', { name: 'Export as a PDF file' }).tap();
    await expect(page.locator('.snack-bar--error')).toBeVisible();
    await toolbar.getByRole('button', { name: 'Recommend' }).tap();
    await page.getByRole('menuitem', { name: 'By e-mail from the platform' }).tap();
    const dialog = page.getByRole('dialog');
    // Cancel is tapped for the same reason as Publish above: a button that is covered by the error
    // can't be tapped.
    await dialog.getByRole('button', { name: 'Cancel' }).tap({ timeout: 5000 });
    await expect(dialog).toHaveCount(0);
  });
});
