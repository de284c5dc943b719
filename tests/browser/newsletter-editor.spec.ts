import { expect, test, type Page } from './fixtures';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const preview = (page: Page) => page.frameLocator('.newsletter-editor iframe');

async function press(page: Page, ...names: string[]) {
  for (const name of names) await button(page, name).click();
}

test('a template is derived, styled and written; nothing in it runs, and a failed save loses nothing', async ({
  page,
  fail,
}) => {
  await page.goto('/m/#edit/newsletters');
  await press(page, 'Template', 'Manage the templates', 'New from this one', 'Styles', 'Title', 'Italic');
  await expect(preview(page).locator('h1')).toHaveCSS('font-style', 'italic');

  await press(page, 'Source');
  await page.locator('.cm-content').press('ControlOrMeta+End');
  await page.keyboard.insertText(
    '<p id="own">{nonsense}</p><img src="data:," onerror="top.hasRun = 1"><script>top.hasRun = 1</script>',
  );
  await press(page, 'Apply');
  await expect(preview(page).locator('#own .template-error')).toBeVisible();
  await expect(page.locator('.newsletter-editor iframe')).not.toHaveAttribute('sandbox', /allow-scripts/);
  expect(await page.evaluate(() => 'hasRun' in window)).toBe(false);

  await press(page, 'Save');
  await expect(page.locator('.template-editor__name')).toContainText('Another template has this name.');
  await page.getByLabel('Name of the template').fill('Slanted');
  await fail({ path: '^/rest/newsletter-templates$', method: 'POST', status: 500 });
  await press(page, 'Save');
  await expect(page.locator('.cm-content')).toContainText('nonsense');
  await press(page, 'Save', 'Back');

  await expect(button(page, 'Slanted')).toHaveAttribute('aria-pressed', 'true');
  await expect(preview(page).locator('h1')).toHaveCSS('font-style', 'italic');
  await press(page, 'Delete: Slanted');
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(button(page, 'qiv-simple')).toHaveAttribute('aria-pressed', 'true');
});

test('over a classic page, chosen documents are sent at once, and the editor goes', async ({ page }) => {
  await page.goto('/index.php');
  await page.locator('#right_content .active_context').waitFor({ state: 'attached' });
  await page.evaluate(`void ComponentBridge.createComponentFullScreen({
    module: 'corvex', component: 'newsletter-wizard', componentName: 'NewsletterAdmin', containerId: 'newsletter-wizard',
    componentOptions: { propsData: { id: '', docList: '1471,1470' } },
  })`);
  await expect(preview(page).locator('article')).toHaveCount(2);
  await expect(page.getByText('2 articles')).toBeVisible();
  await press(page, 'Send');
  await expect(page.getByText('The newsletter was sent.')).toBeVisible();
  await expect(page.locator('.newsletter-editor')).toHaveCount(0);
});

test('a reader is not let into the editor', async ({ page }) => {
  await page.request.get('/sign-in/reader', { maxRedirects: 0 });
  await page.goto('/m/#edit/newsletters/1');
  await expect(page.getByText(/You can.t edit this/)).toBeVisible();
});
