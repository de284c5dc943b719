/*
 * Drives the newsletter editor in a browser, on its own address, over a classic page and from the
 * desk, and judges it by the preview iframe, the messages shown and the REST answers. Buttons are
 * found by exact accessible names, so a renamed label breaks the steps that press it. The steps of
 * a test build on one another: a name, look or recipient left by one is what the next relies on.
 * Failures are ordered shortly before the click that has to meet them, and the action is then
 * repeated to show that the input survived.
 */
import { expect, test, type Page } from './fixtures';
import { addRecipient } from './recipients';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * A frame locator is resolved again at each use, so checks through it go on working when the
 * iframe is reloaded or replaced.
 */
const preview = (page: Page) => page.frameLocator('.newsletter-editor iframe');

/**
 * Clicks one button after the other, waiting for each, because a later one may appear only when
 * the one before has opened its panel. The names are matched exactly: "Save" must not also find
 * "Save and send", as two matches make Playwright throw.
 */
async function press(page: Page, ...names: string[]) {
  for (const name of names) await button(page, name).click();
}

test('a newsletter is made on one page: the preview follows, a refusal keeps all, and the issue is in the portal', async ({
  page,
  fail,
}) => {
  await page.goto('/m/#edit/newsletters');
  await page.locator('[name="name"]').fill('My digest');
  await press(page, 'Header and footer');
  await page.getByLabel('Title', { exact: true }).fill('Fresh from the desk');
  await expect(preview(page).locator('h1')).toHaveText('Fresh from the desk');
  await press(page, 'Colours and fonts', 'Forest', 'Layout', 'Picture right');
  // toHaveCSS compares the computed style, so the colour has to be written in its rgb form.
  await expect(preview(page).locator('.header')).toHaveCSS('background-color', 'rgb(30, 89, 69)');
  await expect(preview(page).locator('.body-2')).toBeVisible();

  await press(page, 'Send me a test');
  await expect(page.getByText('A test was sent')).toBeVisible();
  // This name is already taken, so the first save is refused. The test then changes the name alone
  // and goes on with everything else as it was entered.
  await press(page, 'Save');
  await expect(page.getByText('Another newsletter has this name.')).toBeVisible();
  await page.locator('[name="name"]').fill('Desk notes');

  await press(page, 'Save and send');
  await expect(page.getByText('Nobody would get it')).toBeVisible();
  await addRecipient(page);
  // The recipient has to be there first: without one the click ends at "Nobody would get it" and
  // says nothing about a failing mail request.
  await fail({ path: '/sendmail', status: 500 });
  await press(page, 'Save and send');
  await expect(page.getByText('is saved, but it couldn’t be sent')).toBeVisible();
  // A reset connection leaves open whether the server has acted, unlike the status 500 before, so
  // another message is expected. With times: 1 the route handles a single request, and the next
  // click gets through.
  await page.route(/\/sendmail/, (route) => route.abort('connectionreset'), { times: 1 });
  await press(page, 'Save and send');
  await expect(page.getByText('It may have been sent all the same')).toBeVisible();
  await press(page, 'Save and send');
  await expect(page.getByRole('heading', { name: 'Desk notes' })).toBeVisible();
  await expect(page.locator('.newsletter-viewer .doclist-item').first()).toBeVisible();
  // "Save and send" was pressed several times. A total of 1 shows that the repeats went to the
  // newsletter saved first and created no second one.
  const saved = await page.request.get('/rest/newsletters?q=Desk notes');
  expect(await saved.json()).toMatchObject({ 'hydra:totalItems': 1 });

  await press(page, 'Edit', 'Layout');
  await expect(button(page, 'Picture right')).toHaveAttribute('aria-pressed', 'true');
  await expect(preview(page).locator('h1')).toHaveText('Fresh from the desk');
});

test('a template is derived, styled and written; nothing in it runs, and a failed save loses nothing', async ({
  page,
  fail,
}) => {
  await page.goto('/m/#edit/newsletters');
  await press(page, 'Template', 'Manage the templates', 'New from this one', 'Styles', 'Title', 'Italic');
  await expect(preview(page).locator('h1')).toHaveCSS('font-style', 'italic');

  await press(page, 'Header', 'Logo');
  const logo = { name: 'a.png', mimeType: 'image/png', buffer: Buffer.from('') };
  // The same file is offered twice: the first pass is refused with 400, the second is accepted.
  // The single image counted after the loop shows that the refused pass left nothing behind.
  for (const isRefused of [true, false]) {
    if (isRefused) await fail({ path: 'store_upload', status: 400 });
    await page.locator('.template-tools__upload span').last().click();
    await page.locator('.q-menu input').setInputFiles(logo);
    if (isRefused) await expect(page.getByText('This failure was ordered.')).toBeVisible();
  }
  await expect(page.locator('.q-menu img')).toHaveCount(1);
  await page.keyboard.press('Escape');

  await press(page, 'Source');
  // The cursor goes to the end first, so that the text is added to the derived source instead of
  // landing in the middle of it.
  await page.locator('.cm-content').press('ControlOrMeta+End');
  // Three probes in one text: a placeholder that the template doesn't know, an image whose error
  // handler would run, and a script. Both pieces of code would set the same mark on the top
  // window, which is looked for below.
  await page.keyboard.insertText(
    '<p id="own">{nonsense}</p><img src="data:," onerror="top.hasRun = 1"><script>top.hasRun = 1</script>',
  );
  await press(page, 'Apply');
  // This wait comes before the check for the mark: once the error is visible, the preview has
  // rendered the new source, and a missing mark means something.
  await expect(preview(page).locator('#own .template-error')).toBeVisible();
  await expect(page.locator('.newsletter-editor iframe')).not.toHaveAttribute('sandbox', /allow-scripts/);
  expect(await page.evaluate(() => 'hasRun' in window)).toBe(false);

  await page.getByLabel('Name of the template').fill('Slanted');
  // The anchors and the method limit the failure to the request that creates the template. The
  // source must still be in the editor afterwards, so that the same "Save" can be pressed again.
  await fail({ path: '^/rest/newsletter-templates$', method: 'POST', status: 500 });
  await press(page, 'Save');
  await expect(page.locator('.cm-content')).toContainText('nonsense');
  await press(page, 'Save', 'Back');

  await expect(button(page, 'Slanted')).toHaveAttribute('aria-pressed', 'true');
  await expect(preview(page).locator('h1')).toHaveCSS('font-style', 'italic');

  // What changes in the template leaves the look that was chosen for the newsletter.
  await press(page, 'Colours and fonts', 'Forest', 'Template', 'Edit: Slanted');
  // "Italic" is a toggle: pressed above to slant the title, it is pressed here to set it upright
  // again. The button of the title has "changed" in its name by now, which the exact match needs.
  await press(page, 'Styles', 'Title changed', 'Italic', 'Save');
  await expect(preview(page).locator('h1')).toHaveCSS('font-style', 'normal');
  await expect(preview(page).locator('.header')).toHaveCSS('background-color', 'rgb(30, 89, 69)');
  // The template deleted here is the one the newsletter uses, so the choice has to fall back to
  // another, "Simple".
  await press(page, 'Delete: Slanted');
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(button(page, 'Simple')).toHaveAttribute('aria-pressed', 'true');
});

test('a hand-picked newsletter gets one basket, and its look can become a template', async ({ page }) => {
  await page.goto('/m/#edit/newsletters');
  await page.locator('[name="name"]').fill('Picks');
  await page.getByLabel('Frequency').selectOption('100');
  await press(page, 'Recipients');
  // This is no valid address, yet the template is saved below: keeping a look doesn't depend on
  // the newsletter being fit to save.
  await page.getByLabel('Answers go to').fill('nobody');
  await press(page, 'Layout', 'Picture right', 'Save as a new template');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('The template was saved.')).toBeVisible();
  // Looked for inside the editor, because the dialog for the template has a "Save" of its own. The
  // editor stays open after this click, and the address is corrected in it.
  await page.locator('.newsletter-editor').getByRole('button', { name: 'Save', exact: true }).click();
  await page.getByLabel('Answers go to').fill('desk@korvane.example');
  await press(page, 'Template');
  await expect(button(page, 'Simple (copy)')).toHaveAttribute('aria-pressed', 'true');
  // The commands of one's own lie over its picture, but not over its middle.
  await page.setViewportSize({ width: 1440, height: 900 });
  // Playwright clicks the middle of an element and waits until nothing covers it, so the second
  // click would time out if the commands lay there.
  await press(page, 'Weekly letter', 'Simple (copy)');
  await press(page, 'Save');
  await expect(page.locator('.newsletter-viewer h1')).toHaveText('Picks');
  // One save was tried with the wrong address and one with the right one; together they may leave
  // just one basket.
  expect(await (await page.request.get('/rest/baskets?q=Picks')).json()).toMatchObject({
    'hydra:totalItems': 1,
  });
});

test('over a classic page, chosen documents are sent at once, and the editor goes only then', async ({
  page,
  fail,
}) => {
  await page.goto('/index.php');
  // "attached" is enough, as the element need not be visible; the wait lets the classic page get
  // that far before the bridge is called.
  await page.locator('#right_content .active_context').waitFor({ state: 'attached' });
  // Passed as a string because ComponentBridge is a global of the page that the test's types don't
  // know. "void" drops the result, so evaluate neither waits for it nor tries to serialise it.
  await page.evaluate(`void ComponentBridge.createComponentFullScreen({
    module: 'corvex', component: 'newsletter-wizard', componentName: 'NewsletterAdmin', containerId: 'newsletter-wizard',
    componentOptions: { propsData: { id: '', docList: '1471,1470' } },
  })`);
  await expect(preview(page).locator('article')).toHaveCount(2);
  await expect(page.getByText('2 articles')).toBeVisible();
  await press(page, 'Send');
  await addRecipient(page);
  await fail({ path: 'sendmail', status: 500 });
  // The first "Send" meets the failure and "OK" closes its message. "Cancel" then has to ask
  // before leaving, "Keep editing" returns, and the last "Send" succeeds with the same documents
  // and recipient.
  await press(page, 'Send', 'OK', 'Cancel', 'Keep editing', 'Send');
  await expect(page.getByText('The newsletter was sent.')).toBeVisible();
  await expect(page.locator('.newsletter-editor')).toHaveCount(0);
});

test('the desk shows a basket as its newsletter’s editor has left it', async ({ page }) => {
  await page.goto('/index.php?mod=diff');
  await page.getByText('Energy briefing').first().click();
  const lines = page.locator('.desk__lines [data-summary]');
  await expect(lines).toHaveCount(12);
  await press(page, 'Prepare its newsletter');
  await button(page, 'Remove the article').first().click();
  await press(page, 'Remove');
  await expect(page.locator('.article-card')).toHaveCount(11);
  // Cancelling doesn't bring the article back: a removal takes effect at once, so the desk goes
  // from 12 lines to 11 without a save.
  await press(page, 'Cancel');
  await expect(lines).toHaveCount(11);
  await expect(page.locator('.newsletter-editor')).toHaveCount(0);
});

test('a newsletter that is left while it is being sent goes out, and the way leads on', async ({
  page,
  fail,
}) => {
  // page.request shares its cookies with the page, so the answer to the sign-in is enough and the
  // redirect need not be followed.
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto('/m/#edit/newsletters/1');
  await page.getByLabel('Name', { exact: true }).press('End');
  await page.keyboard.type(' plus');
  // The delay holds the save back for 1.5 seconds, long enough for the address to change while it
  // is still pending.
  await fail({ path: '^/rest/newsletters/1\\?', method: 'PATCH', delay: 1500 });
  // The wait is set up before the click and awaited only later; set up afterwards, it could miss
  // the request.
  const sent = page.waitForRequest(/sendmail/);
  await page.getByRole('button', { name: 'Save and send' }).click();
  // Changing only the hash keeps the document loaded, so the scripts that are saving and sending
  // can finish their work.
  await page.evaluate("location.hash = '#edit/newsletters/2'");
  // The mail must belong to newsletter 1, although the address names newsletter 2 by the time it
  // is sent.
  expect((await sent).url()).toContain('newsletters/1/');
  await page
    .getByRole('dialog', { name: 'Empty the basket?' })
    .getByRole('button', { name: 'Cancel' })
    .click();
  await expect(page.getByText('The newsletter was sent.')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Mobility briefing', level: 1 })).toBeVisible();
});

test('a reader is not let into the editor', async ({ page }) => {
  await page.request.get('/sign-in/reader', { maxRedirects: 0 });
  await page.goto('/m/#edit/newsletters/1');
  // The dot stands for the apostrophe, so the straight and the curved one both match.
  await expect(page.getByText(/You can.t edit this/)).toBeVisible();
});
