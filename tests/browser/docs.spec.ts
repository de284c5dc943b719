/*
 * Drives a documentation site in a browser through Playwright and checks how its widgets answer to
 * pointer, keyboard and navigation. Most tests call openExample for the stage of one titled
 * example, act inside it and then assert with expectations that retry. Menus, dialogs and messages
 * are looked up from the whole page instead. The console check runs around the tests by itself, so
 * a test whose own assertions pass still fails if the page logged an error or a warning.
 */
import { test as base, expect, type Locator, type Page } from './fixtures';

/** Fails when the console complains about anything that a test did. */
const test = base.extend<{ quietConsole: void }>({
  quietConsole: [
    async ({ page }, use) => {
      const complaints: string[] = [];
      // Both listeners are attached before the test body runs, so complaints from the first page
      // load are caught too.
      page.on('pageerror', (error) => complaints.push(String(error.stack)));
      page.on('console', (message) => {
        if (['error', 'warning'].includes(message.type())) complaints.push(message.text());
      });
      // The test body runs while this waits. Comparing with an empty list afterwards, instead of
      // checking a length, puts the collected texts into the failure report.
      await use();
      expect(complaints).toEqual([]);
    },
    { auto: true },
  ],
});

/** Opens a widget's page and answers the example of that title. */
async function openExample(page: Page, address: string, title: string): Promise<Locator> {
  // Going from one hash to another under the same path would keep the document alive. The blank
  // page between forces a full load, so a test that opens several examples starts each without
  // open layers or state from the one before.
  await page.goto('about:blank');
  await page.goto(`/m/?doc#${address}`);
  // Without exact, a title would also match longer headings that contain it.
  const heading = page.getByRole('heading', { name: title, exact: true });
  // The locator is lazy: nothing has been found yet, and the first action or assertion on it does
  // the waiting. It is also resolved again at each use, so a stage kept from an earlier example
  // would search the page that is open now.
  return page.locator('.doc-state', { has: heading }).locator('.doc-state__stage');
}

const message = (page: Page) => page.locator('.snack-bar__message');
const focused = (page: Page) => page.locator(':focus');

/** What lies over the page, and what holds it still. */
const leftovers = (page: Page) =>
  page.evaluate(() => ({
    layers: [...document.body.children]
      .filter(({ id, childElementCount }) => id !== 'app' && childElementCount > 0)
      .map(({ outerHTML }) => outerHTML),
    locks: document.body.className.match(/\S*(scroll|lock)\S*/g) ?? [],
  }));

const devices = { phone: { width: 360, height: 740 }, desktop: { width: 1280, height: 800 } };
// Registers one test per device. The device is part of the title because titles within a file must
// differ.
for (const [device, viewport] of Object.entries(devices)) {
  test(`shows every page on a ${device}`, async ({ page }) => {
    // Triples the time limit, since a single test walks through the whole menu.
    test.slow();
    await page.setViewportSize(viewport);
    await page.goto('/docs');
    await page.getByRole('link', { name: 'Get started' }).click();
    await expect(page).toHaveURL(/#\/guides\/reactive\/it-is-what-it-is$/);
    const links = page.locator('.app-menu a');
    // evaluateAll doesn't wait and would return an empty list if the menu weren't drawn yet. Being
    // attached is enough, as the links are read and not clicked.
    await expect(links.first()).toBeAttached();
    const pages = await links.evaluateAll((all) =>
      all.map((link) => [
        link.getAttribute('href')!,
        link.querySelector('.q-item__label, .q-item__section--main')!.textContent,
      ]),
    );
    // Keeps the loop below from passing after visiting next to nothing.
    expect(pages.length).toBeGreaterThan(60);

    for (const [address, name] of pages as [string, string][]) {
      await page.evaluate((hash) => window.location.assign(hash), address);
      // The heading and the title are awaited before measuring, because the measurement is taken
      // once and could otherwise belong to the previous page.
      await expect(page.locator('.doc-page h1')).toHaveText(name);
      await expect(page).toHaveTitle(name);
      // innerWidth includes a vertical scrollbar and scrollWidth doesn't, so a fitting page may
      // give a negative number: 345 - 360 = -15. Content 375 wide on the phone gives 15 and fails.
      const overflow = await page.evaluate(() => document.documentElement.scrollWidth - window.innerWidth);
      expect(overflow, `${address} is wider than the window`).toBeLessThanOrEqual(0);
    }
  });
}

test('finds a widget by an attribute, and copies its code', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.goto('/m/?doc#/guides');
  await page.getByRole('searchbox').fill('md-raised-button');
  // A list with one text demands exactly one entry, so this waits until the filter has narrowed
  // the menu before Enter is pressed.
  await expect(page.locator('.app-menu-entry')).toHaveText(['Button (attributes)']);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('heading', { name: 'Button (attributes)' })).toBeVisible();
  await page.getByRole('button', { name: 'Copy to Clipboard' }).first().click();
  // The clipboard is read once without retrying, so the notice has to appear first.
  await expect(page.getByText('Copied to clipboard')).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(
    /^<button md-button>Flat<\/button>\n/,
  );
});

test('puts the frame of a page together', async ({ page }) => {
  await page.goto('/m/?doc#/layout-builder');
  await page.getByRole('checkbox', { name: 'Footer' }).click();
  await expect(page).toHaveTitle('Layout builder | ZELK Framework');
  // The checkbox is named Footer as well, so the search is limited to the stage.
  await expect(page.locator('.doc-builder__stage').getByText('Footer')).toBeVisible();
  await expect(page.locator('.doc-code')).toContainText('<q-footer>');
});

test('turns things on and off', async ({ page }) => {
  // The const assertion keeps the roles as literal types, which getByRole requires; plain strings
  // wouldn't compile.
  const controls = [
    ['/material/check-box', 'States', 'checkbox', 'Companies'],
    ['/material/switch', 'States', 'switch', 'Notify me'],
    ['/forms/form-editors', 'Choices', 'checkbox', 'Press'],
  ] as const;
  for (const [address, title, role, name] of controls) {
    const stage = await openExample(page, address, title);
    const control = stage.getByRole(role, { name, exact: true });
    // Relies on the control starting unchecked: the click turns it on and Space turns it off
    // again.
    await control.click();
    await expect(control).toBeChecked();
    await control.press('Space');
    await expect(control).not.toBeChecked();
  }
});

test('opens menus, goes through them and leaves them', async ({ page }) => {
  const menus = [
    ['/material/menu', 'At a button', 'Level', 'All terms', 'Companies'],
    ['/material-look/menu-code', 'Over its button', 'Share', 'Send by mail', 'Put in a newsletter'],
    ['/material-look/menu-code', 'Actions', 'Actions', 'Edit', 'Copy'],
    ['/in-house/actions-menu', 'With its button', 'Actions', 'Edit', 'Share'],
  ] as const;
  for (const [address, title, name, first, second] of menus) {
    const opener = (await openExample(page, address, title)).getByRole('button', { name, exact: true });
    await opener.press('Enter');
    // The next keys go to whatever has the focus, so the first row must have it before ArrowDown
    // is sent.
    await expect(focused(page)).toHaveText(first);
    await page.keyboard.press('ArrowDown');
    await expect(focused(page)).toHaveText(second);
    await page.keyboard.press('Escape');
    await expect(opener).toBeFocused();

    await opener.click();
    // The same wording may occur earlier in the page; the last match in document order is taken as
    // the row.
    const row = page.getByText(first, { exact: true }).last();
    await expect(row).toBeVisible();
    await page.mouse.click(1270, 790);
    await expect(row).toBeHidden();
  }
});

test('keeps the focus in a dialog, and gives it back', async ({ page }) => {
  const dialogs = [
    ['/material/dialog', 'With the standard buttons', 'Open'],
    ['/material-look/dialog', 'A question', 'Delete'],
    ['/forms/form', 'In a dialog', 'New topic'],
  ] as const;
  for (const [address, title, name] of dialogs) {
    const opener = (await openExample(page, address, title)).getByRole('button', { name, exact: true });
    await opener.press('Enter');
    // The suffix match covers both dialog and alertdialog.
    const dialog = page.locator('[role$=dialog]');
    await expect(dialog).toBeVisible();
    // Goes round the dialog's stops: with three of them, eight Tabs would wrap more than twice.
    // The focus is checked after each Tab, so one step outside fails.
    for (let count = 0; count < 8; count++) {
      await page.keyboard.press('Tab');
      await expect(dialog.locator(':focus')).toHaveCount(1);
    }
    await page.keyboard.press('Escape');
    await expect(dialog).toHaveCount(0);
    await expect(opener).toBeFocused();
  }
});

test('closes a question with an answer only', async ({ page }) => {
  const stage = await openExample(page, '/services/confirmation', 'A question');
  await stage.getByRole('button', { name: 'Ask' }).click();
  const dialog = page.locator('[role$=dialog]');
  await page.keyboard.press('Escape');
  await page.mouse.click(5, 5);
  await expect(dialog).toBeVisible();
  await dialog.getByRole('button', { name: 'Confirm' }).click();
  await expect(message(page)).toHaveText('3 entities were deleted');
  await expect(dialog).toHaveCount(0);
});

test('tells one thing after the other', async ({ page }) => {
  await openExample(page, '/services/snack-bar', 'Success');
  // Looked for in the whole page, so these buttons needn't belong to the example that was opened.
  await page.getByRole('button', { name: 'Fail' }).click();
  await page.getByRole('button', { name: 'Save' }).press('Enter');
  // The second message has been asked for by now, yet the first still stands. Escape dismisses it
  // and lets the next one through.
  await expect(message(page)).toHaveText('The topic couldn’t be saved');
  await page.keyboard.press('Escape');
  await expect(message(page)).toHaveText('The topic was saved');
});

test('chooses one of several', async ({ page }) => {
  let stage = await openExample(page, '/material-look/tabs', 'From a template');
  await stage.getByRole('tab', { name: 'By hashtag' }).click();
  // A panel that is merely moved aside can still count as visible, hence the stricter check on the
  // viewport.
  await expect(stage.getByText('318 hashtags')).toBeInViewport();
  await expect(stage.getByText('1,204 sources')).toBeHidden();
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Enter');
  await expect(stage.getByText('3 languages')).toBeInViewport();

  stage = await openExample(page, '/material-look/toggle-buttons', 'One of two');
  const map = stage.getByRole('button', { name: 'Map' });
  await map.click();
  await expect(map).toHaveAttribute('aria-pressed', 'true');
  await stage.getByRole('button', { name: 'List' }).press('Enter');
  await expect(map).toHaveAttribute('aria-pressed', 'false');

  stage = await openExample(page, '/material/select', 'With a label, nothing chosen yet');
  const select = stage.getByRole('combobox', { name: 'Period' });
  // Picks the option by its label, while the assertion reads its value, 30.
  await select.selectOption('Last month');
  await expect(select).toHaveValue('30');

  stage = await openExample(page, '/material-look/menu-code', 'A choice');
  const choice = stage.getByRole('combobox');
  await choice.press('Enter');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(choice).toHaveText('Oldest first');
  await choice.click();
  await page.getByText('By relevance', { exact: true }).click();
  await expect(choice).toHaveText('By relevance');
});

test('chooses and removes chips', async ({ page }) => {
  let stage = await openExample(page, '/material/chip-set', 'Filters: any of them can be chosen');
  const chips = stage.locator('.mdc-chip');
  await chips.filter({ hasText: 'Lithium' }).click();
  await chips.filter({ hasText: 'Cobalt' }).press('Enter');
  // The list must match completely and in document order, so this also proves that no other chip
  // is selected.
  await expect(stage.locator('.mdc-chip--selected')).toHaveText(['Lithium', 'Cobalt']);

  stage = await openExample(page, '/material-look/chip', 'By code');
  const remove = stage.getByRole('button', { name: 'Remove' });
  await remove.first().click();
  // Waiting for the count matters: first() is resolved anew and must find the next chip, not the
  // one being removed. The counts go from three to two to one.
  await expect(remove).toHaveCount(2);
  await remove.first().press('Enter');
  await expect(remove).toHaveCount(1);
});

test('sets a number with the pointer and with the arrows', async ({ page }) => {
  let stage = await openExample(page, '/material/slider', 'From 0 to 100');
  const slider = stage.getByRole('slider');
  // A click lands in the middle of the element, which is 50 on a scale from 0 to 100.
  await slider.click();
  await expect(slider).toHaveAttribute('aria-valuenow', '50');
  await slider.press('ArrowRight');
  await expect(slider).toHaveAttribute('aria-valuenow', '51');
  await slider.press('End');
  await expect(slider).toHaveAttribute('aria-valuenow', '100');

  stage = await openExample(page, '/in-house/rating', 'To give');
  const rating = stage.getByRole('slider');
  // nth counts from zero, so this is the second icon and gives 2.
  await rating.locator('i').nth(1).click();
  await expect(rating).toHaveAttribute('aria-valuenow', '2');
  await rating.press('ArrowRight');
  await expect(rating).toHaveAttribute('aria-valuenow', '3');
});

test('says at a field why it was refused, and keeps what was typed', async ({ page }) => {
  const stage = await openExample(page, '/forms/form', 'In the page');
  const name = stage.getByRole('textbox', { name: 'Name' });
  await stage.getByRole('button', { name: 'Save' }).click();
  await expect(name).toHaveAttribute('aria-invalid', 'true');
  await name.fill('Energy');
  await name.press('Enter');
  // A filled name can be refused as well, here because it is taken. The text must survive that,
  // and fill then replaces it whole.
  await expect(stage.getByText('There is a topic with this name.')).toBeVisible();
  await expect(name).toHaveValue('Energy');
  await name.fill('Batteries');
  await name.press('Enter');
  await expect(message(page)).toHaveText('The topic was saved');
});

test('takes a date from the calendar and from the keyboard', async ({ page }) => {
  const stage = await openExample(page, '/forms/form-editors', 'Dates, colours and marks');
  const date = stage.getByRole('textbox', { name: 'Date', exact: true });
  await stage.getByRole('button', { name: 'Choose a date' }).first().click();
  // The anchor and the space pick a name that starts with the day itself, not one with 15 further
  // on.
  await page.getByRole('button', { name: /^15 / }).click();
  await expect(date).toHaveValue(/^15\//);
  await date.fill('03/02/2024');
  await date.press('Tab');
  await expect(date).toHaveValue('03/02/2024');
  await stage.getByRole('button', { name: 'Choose a date' }).first().press('Enter');
  // Shows that 03/02/2024 was read with the day first, as 3 February; the other order would open
  // March.
  await expect(page.getByText('February', { exact: true })).toBeVisible();
});

test('unfolds sections and drawers', async ({ page }) => {
  let stage = await openExample(
    page,
    '/material-look/side-toolbar',
    'Sections, some of which open and close',
  );
  const archive = stage.getByRole('button', { name: 'Archive' });
  await archive.click();
  await expect(archive).toHaveAttribute('aria-expanded', 'true');
  await archive.press('Enter');
  await expect(archive).toHaveAttribute('aria-expanded', 'false');

  stage = await openExample(page, '/in-house/layout-with-drawers', 'With a drawer at the right');
  const add = stage.getByRole('button', { name: 'Add' });
  await add.click();
  await expect(stage.getByText('What can be added')).toBeVisible();
  await add.press('Enter');
  await expect(stage.getByText('What can be added')).toBeHidden();
});

test('pages through a list and filters one', async ({ page }) => {
  let stage = await openExample(page, '/material-look/pager', 'With everything');
  await stage.getByRole('button', { name: 'Next page' }).click();
  // Twenty rows a page: the second runs from 21 to 40. Page 16 starts at 15 × 20 + 1 = 301 and
  // stops at 312, so there is no next page.
  await expect(stage.getByText('21-40 of 312')).toBeVisible();
  const page16 = stage.getByRole('textbox');
  await page16.fill('16');
  await page16.press('Enter');
  await expect(stage.getByText('301-312 of 312')).toBeVisible();
  await expect(stage.getByRole('button', { name: 'Next page' })).toBeDisabled();

  stage = await openExample(page, '/material-look/inputs', 'Filter');
  await stage.getByRole('textbox').fill('bat');
  await expect(stage.getByText('Rare earths')).toBeHidden();
  await expect(stage.getByText('Batteries')).toBeVisible();
});

test('shows what explains and what stands aside', async ({ page }) => {
  let stage = await openExample(page, '/material-look/button-code', 'With a tooltip');
  const button = stage.getByRole('button');
  const tooltip = stage.getByText('As a table');
  await button.hover();
  await expect(tooltip).toBeVisible();
  await page.mouse.move(0, 0);
  await expect(tooltip).toBeHidden();

  stage = await openExample(page, '/material/side-navigation', 'Closed until it is wanted');
  const opener = stage.getByRole('button', { name: 'Sections' });
  await opener.press('Enter');
  await expect(stage.getByText('Mobility')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(stage.getByText('Mobility')).toBeHidden();
  await expect(opener).toBeFocused();
});

test('leaves nothing behind when its page goes', async ({ page }) => {
  const openers = [
    ['/material-look/menu-code', 'Over its button', 'Share'],
    ['/in-house/actions-menu', 'With its button', 'Actions'],
    ['/services/tooltip-on-demand', 'After a press', 'Why is it paused?'],
  ] as const;
  for (const [address, title, name] of openers) {
    const stage = await openExample(page, address, title);
    await stage.getByRole('button', { name, exact: true }).click();
    // Makes sure that something did open; otherwise the final check could pass without having
    // tested anything.
    await expect.poll(async () => (await leftovers(page)).layers.length).toBeGreaterThan(0);
    // Changes just the hash while the layer is still open. A full load would clear the document
    // and hide whatever the page had left in it.
    await page.evaluate(() => window.location.assign('#/guides'));
    await expect(page.getByRole('heading', { name: 'Guides' })).toBeVisible();
    // Polls to allow for layers that take a moment to go, and names the address on failure.
    await expect.poll(() => leftovers(page), address).toEqual({ layers: [], locks: [] });
  }
});
