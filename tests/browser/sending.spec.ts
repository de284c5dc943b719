/*
 * Checks what a user can do while something is being sent, and that nothing typed is lost when the
 * server refuses it. The table `dialogs` tells how to reach, fill and send each kind of dialog,
 * and a loop makes one and the same test of each entry. Two more tests cover editors that are left
 * during saving and the message of a PDF export. `fail` is called before each sending that should
 * be refused or slowed down; its delay leaves time to act before the answer.
 */
import { expect, test, type Locator, type Page } from './fixtures';

/**
 * `path` is used as a pattern, both by `fail` and to count the requests, so its special characters
 * need escaping. `button` is the exact name by which the dialog itself is found, too.
 */
interface Sent {
  address: string;
  /** Leads on to the dialog and fills it. */
  open(page: Page): Promise<void>;
  /** The request that it sends. */
  path: string;
  button: string;
  /** Holds what was typed. */
  field(dialog: Locator): Locator;
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click();

/** One of each kind of dialogs; those of `Dialog` and the classic ones have their unit tests. */
const dialogs: Record<string, Sent> = {
  'a dialog of the component kit': {
    address: '/m/#capitalized-documents/1463',
    async open(page) {
      await page.locator('.document-toolbar').getByRole('button').first().waitFor();
      await page.locator('.document-toolbar').getByRole('button').last().click();
      await page.getByRole('menuitem', { name: 'Report a problem with the source' }).click();
      await page.locator('.sources-report textarea').fill('Nothing new since May');
    },
    path: 'ajax\\.php',
    button: 'Send',
    field: (dialog) => dialog.locator('textarea'),
  },
  'a Material dialog': {
    address: '/m/#entities-admin',
    async open(page) {
      await page.getByRole('tab', { name: 'Relations' }).click();
      await press(page, 'Add a type of relation');
      const dialog = page.locator('.entity-admin-dialog');
      for (const select of await dialog.locator('.entity-type-select').all())
        await select.getByText('Product').click();
      // An input without a `type` is a text field as well, but `[type=text]` alone would miss it.
      await dialog.locator('input[type=text], input:not([type])').last().fill('replaces');
    },
    path: 'link-?types',
    button: 'Create',
    field: (dialog) => dialog.locator('input[type=text], input:not([type])').last(),
  },
  'the modal on request': {
    address: '/m/?krv#addressBook',
    async open(page) {
      await press(page, 'Add contacts');
      await press(page, 'Many at once');
      await page.getByRole('dialog').locator('textarea').fill('Cy Lo,cy@example.org');
      await press(page, 'Check');
      await expect(page.getByRole('button', { name: 'Import', exact: true })).toBeEnabled();
      // The test expects the focus back in the field it had before sending, so it is put there
      // last.
      await page.getByRole('textbox', { name: 'E-mail' }).focus();
    },
    path: 'addressbook-contacts/import',
    button: 'Import',
    field: (dialog) => dialog.getByRole('textbox', { name: 'E-mail' }),
  },
};

for (const [kind, { address, open, path, button, field }] of Object.entries(dialogs)) {
  test(`${kind} waits for the server, tells a refusal, and can be left meanwhile`, async ({ page, fail }) => {
    // Signing in needs only the cookies of the first answer, which the page shares; the redirect
    // isn't followed.
    await page.request.get('/sign-in/admin', { maxRedirects: 0 });
    await page.goto(address);
    await open(page);
    const dialog = page
      .getByRole('dialog')
      .filter({ has: page.getByRole('button', { name: button, exact: true }) });
    const sending = dialog.getByRole('button', { name: button, exact: true });
    // Read from the field, so that the same comparison serves every kind of dialog.
    const typed = await field(dialog).inputValue();
    let count = 0;
    page.on('request', (request) => {
      // The document below tells how long it was read.
      const isReading = request.postData()?.includes('confirm_short_read');
      if (request.method() === 'POST' && new RegExp(path).test(request.url()) && !isReading) count++;
    });

    // Within these three seconds Escape, Enter, a click outside and typing must all come to
    // nothing: the dialog stays, its field keeps its text and only one request goes out.
    await fail({ method: 'POST', path, status: 422, delay: 3000 });
    await sending.click();
    await expect(sending).toBeDisabled();
    await page.keyboard.press('Escape');
    await page.keyboard.press('Enter');
    await page.mouse.click(5, 400);
    // The page below has commands for letters.
    await expect(page.locator('body')).not.toBeFocused();
    await page.keyboard.type('more');
    await expect(dialog).toHaveAttribute('aria-busy', 'true');
    const refusal = dialog.getByText('This failure was ordered.');
    await expect(refusal).toBeVisible();
    await expect(field(dialog)).toBeFocused();
    await expect(field(dialog)).toHaveValue(typed);
    expect(count).toBe(1);

    // Without a status the request is only slowed down. Cancel now closes the dialog, but the
    // sending goes on and its success is still told.
    await fail({ method: 'POST', path, delay: 3000 });
    await sending.click();
    await expect(refusal).toHaveCount(0);
    await dialog.getByRole('button', { name: 'Cancel', exact: true }).click();
    await expect(dialog).toHaveCount(0);
    await expect(page.getByText('is already under way.')).toBeVisible();
    await expect(page.locator('.snack-bar--success')).toBeVisible();
  });
}

test('whoever leaves an editor that is being saved goes on once the server has agreed, and else reads why not', async ({
  page,
  fail,
}) => {
  // Gives the history a page for Back to lead to from the first editor.
  await page.goto('/m/');
  const write = async (address: string, field: Locator) => {
    await page.goto(address);
    await field.click();
    await page.keyboard.type('Rotterdam');
  };
  // Back is pressed while the answer is still held up. Without `status` the saving succeeds late
  // and the page is left; with 422 the editor must stay, with its text.
  const saveAndLeave = async (button: string, method: string, status?: number) => {
    await fail({ path: '^/rest/(companies/|.*/comments)', method, status, delay: 1500, times: 1 });
    await press(page, button);
    await page.goBack();
  };
  const refusal = page.getByText('This failure was ordered.');

  const comment = page.locator('.comment-write__text').first();
  await write('/m/#capitalized-documents/1471', comment);
  await saveAndLeave('Publish', 'POST', 422);
  await expect(refusal).toBeVisible();
  await expect(comment).toHaveText('Rotterdam');
  // The refused text is sent again without being retyped.
  await saveAndLeave('Publish', 'POST');
  await expect(comment).toHaveCount(0);
  await expect(page.getByRole('dialog')).toHaveCount(0);

  const company = page.locator('.company-edit input').first();
  await write('/m/#edit/companies/41', company);
  await saveAndLeave('Save', 'PATCH', 422);
  await expect(refusal).toBeVisible();
  await expect(company).toBeVisible();
});

test('a message that was written for a refused PDF file comes back with its document, and goes into no other file', async ({
  page,
  fail,
}) => {
  const dialog = page.locator('.export-dialog');
  const message = dialog.locator('.jodit-wysiwyg');
  const open = async (document: number) => {
    await page.goto(`/m/#capitalized-documents/${document}`);
    await page.locator('.document-toolbar').getByRole('button', { name: 'Export' }).click();
    await page.getByRole('menuitem', { name: 'Export as a PDF file' }).click();
  };
  // The wait for the request starts before the click that causes it, and the body shows what
  // really went to the server.
  const send = async () => {
    const sent = page.waitForRequest(/export-post\/pdf/);
    await dialog.getByRole('button', { name: 'Export', exact: true }).click();
    return (await sent).postData();
  };
  await open(1471);
  await dialog.getByRole('tab', { name: 'Header' }).click();
  await message.pressSequentially('Read the end');
  await fail({ path: 'export-post/pdf', status: 422 });
  expect(await send()).toContain('Read the end');
  await press(page, 'OK');

  // Another document must be exported without the message, and that must not use it up for the
  // first one.
  await open(1463);
  expect(await send()).not.toContain('Read the end');
  await open(1471);
  await expect(message).toHaveText('Read the end');
});
