import { expect, test, type Page } from './fixtures';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const tab = (page: Page, name: string) => page.getByRole('radio', { name, exact: true }).first().check();
const preview = (page: Page) => page.frameLocator('.wizard-preview-inner');

test.beforeEach(({ page }) => page.request.get('/sign-in/editor', { maxRedirects: 0 }));

test('a scheduled newsletter is made, refused once, tested, sent and found in the portal', async ({
  page,
}) => {
  await page.goto('/m/#followed-newsletters');
  await page.getByText('New newsletter, step by step').click();
  await page.getByRole('textbox', { name: 'Name' }).fill('My digest');
  await press(page, 'Next');
  await page.getByLabel('Frequency').selectOption('Every day');
  await expect(page.getByLabel('Day', { exact: true })).toBeDisabled();
  await expect(page.locator('.next-send')).toContainText('08:00');
  await press(page, 'Next');

  await tab(page, 'Header and footer');
  await page.getByLabel('Title', { exact: true }).fill('<b>Morning</b> news');
  await expect(preview(page).locator('h1')).toHaveText('<b>Morning</b> news');
  await tab(page, 'Skin');
  await press(page, 'Duplicate Forest');
  await page.locator('[name="configuration_skin_header_newsletter_title_size"]').selectOption('36px');
  await expect(preview(page).locator('h1')).toHaveCSS('font-size', '36px');
  await press(page, 'Save');
  await expect(page.locator('.design-list__choice')).toContainText('Forest (copy)');
  await press(page, 'Send me a test');
  await expect(page.getByText('The test was sent to you.')).toBeVisible();
  await press(page, 'Next');

  await page.getByLabel('Answers go to').fill('nobody');
  await press(page, 'Save and send');
  await expect(page.getByText('This is no valid e-mail address.')).toBeVisible();
  await page.getByLabel('Answers go to').fill('desk@example.org');
  await press(page, 'Save and send');
  await expect(page.getByText('Another newsletter has this name.')).toBeVisible();
  await page.getByRole('textbox', { name: 'Name' }).fill('Morning letter');
  await page.getByRole('button', { name: 'Addresses' }).click();
  await expect(page.getByLabel('Answers go to')).toHaveValue('desk@example.org');
  await press(page, 'Save and send');
  await expect(page.locator('.newsletter-viewer h1')).toHaveText('Morning letter');
  await expect(page.locator('.newsletter-viewer .doclist-item').first()).toBeVisible();
});

test('the articles of a basket are edited and ordered, and go out that way', async ({ page }) => {
  await page.goto('/m/#mybaskets');
  await page.getByRole('button', { name: 'briefing' }).first().click();
  await page.getByRole('link', { name: 'Edit step by step' }).click();
  await press(page, 'Next');
  const second = page.locator('.article-card').nth(1);
  await second.getByRole('button', { name: 'Edit the article' }).click();
  await second.getByPlaceholder('Title').fill('x'.repeat(1001));
  await press(page, 'Save the article');
  await expect(second).toContainText('At most 1000 characters');
  await second.getByPlaceholder('Title').fill('Read this first');
  await press(page, 'Save the article');
  await second.locator('.handler').press('ArrowUp');
  await expect(page.getByLabel('Sorted by')).toHaveValue('manual');
  await press(page, 'Next');
  await expect(preview(page).locator('article h3').first()).toHaveText('Read this first');
  await press(page, 'Next');
  await press(page, 'Save and send');
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('link', { name: 'Edit step by step' }).click();
  await press(page, 'Next');
  await expect(page.locator('.article-card').first()).toContainText('Read this first');
  await expect(page.locator('.article-card').first()).toContainText('has been sent before');
});

test('a new hand-picked newsletter gets one basket, also when that failed at first', async ({
  page,
  fail,
}) => {
  await page.goto('/m/?krv#wizard/0');
  await page.getByRole('textbox', { name: 'Name' }).fill('Picks');
  await page.getByLabel('Frequency').selectOption('100');
  for (let step = 0; step < 3; step++) await press(page, 'Next');
  await fail({ path: '/rest/baskets', status: 500 });
  await press(page, 'Save');
  await page.getByRole('dialog').or(page.getByRole('alertdialog')).getByRole('button').last().click();
  await press(page, 'Save');
  await expect(page.locator('.newsletter-viewer h1')).toHaveText('Picks');
  for (const resource of ['newsletters', 'baskets']) {
    const answer = await page.request.get(`/rest/${resource}?q=Picks`);
    expect(await answer.json()).toMatchObject({ 'hydra:totalItems': 1 });
  }
});

test('a template is written beside its preview, in which nothing runs; the summary follows too', async ({
  page,
}) => {
  await page.goto('/m/?krv#wizard/0?startFrom=presentation');
  await press(page, 'New template');
  await expect(page.locator('.cm-content')).toContainText('skin_configuration');
  await page.getByRole('textbox', { name: 'Name' }).fill('Bare');
  await page.locator('.cm-content').fill('{oops}{summary}<script>parent.document.title = "ran"</script>');
  await expect(preview(page).locator('.template-error')).toBeVisible();
  await expect(page).not.toHaveTitle('ran');
  await press(page, 'Save');
  await expect(page.locator('.design-list__choice')).toContainText('Bare');
  await expect(preview(page).locator('.template-error')).toBeHidden();

  await tab(page, 'Summary');
  await page.getByLabel('Choose the sections myself').check();
  await press(page, 'Add sections');
  await page.getByRole('treeitem').first().press('Space');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await page.getByRole('button', { name: 'Rename' }).last().click();
  await page.getByRole('dialog').getByLabel('Name').last().fill('All the rest');
  await page.keyboard.press('Enter');
  await expect(preview(page).locator('.summary h3').last()).toHaveText('All the rest');
});
