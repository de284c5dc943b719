/*
 * Leads the step-by-step wizard through its kinds of newsletter, scheduled, hand-picked, digest,
 * PDF template and instant mail, and through what may go wrong on the way. Tests start as an
 * editor and enter at the first step, or at a later one through startFrom in the address. They
 * move with "Next" and "Back" and look at the preview, the viewer and the REST answers. Delays are
 * ordered where a user could be quicker than the server, and failures where a second attempt must
 * neither lose nor double anything.
 */
import { expect, test, type Page } from './fixtures';
import { addRecipient } from './recipients';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
/**
 * The tabs, like the skins, are radio buttons. check() does nothing if the button is chosen
 * already, so opening the current tab again does no harm.
 */
const tab = (page: Page, name: string) => page.getByRole('radio', { name, exact: true }).first().check();
const preview = (page: Page) => page.frameLocator('.wizard-preview-inner');

// Runs before each test of this file. The request shares its cookies with the page, so the first
// page that a test opens is already signed in.
test.beforeEach(({ page }) => page.request.get('/sign-in/editor', { maxRedirects: 0 }));

test('a scheduled newsletter is made, refused once, tested, sent and found in the portal', async ({
  page,
}) => {
  await page.goto('/m/#followed-newsletters');
  await page.getByText('New newsletter, step by step').click();
  // keyboard.type writes to whatever has the focus, so the focus is checked first.
  await expect(page.getByRole('textbox', { name: 'Name' })).toBeFocused();
  await page.keyboard.type('My digest');
  await press(page, 'Next');
  await page.getByLabel('Frequency').selectOption('Every day');
  // A daily newsletter has no day to choose, while the hour still counts, as the next line shows.
  await expect(page.getByLabel('Day', { exact: true })).toBeDisabled();
  await expect(page.locator('.next-send')).toContainText('08:00');
  await press(page, 'Choose sections');
  // Looked for inside the dialog, because the wizard has a "Cancel" of its own that would leave
  // it.
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  await press(page, 'Next');

  await tab(page, 'Header and footer');
  await page.getByLabel('Title', { exact: true }).fill('<b>Morning</b> news');
  // The tags have to appear as characters in the heading: a title is text, not markup.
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

  // The refusals come one after another: a wrong reply address, no recipients, a name that is
  // taken. Each shows up only when the one before has been mended, so the order of these steps
  // matters.
  await page.getByLabel('Answers go to').fill('nobody');
  await press(page, 'Save and send');
  await expect(page.getByText('This is no valid e-mail address.')).toBeVisible();
  await page.getByLabel('Answers go to').fill('desk@example.org');
  await press(page, 'Save and send');
  await expect(page.getByText('Nobody would get it')).toBeVisible();
  await addRecipient(page);
  await press(page, 'Save and send');
  await expect(page.getByText('Another newsletter has this name.')).toBeVisible();
  await page.getByRole('textbox', { name: 'Name' }).fill('Morning letter');
  // The refused name has led back to the step with the name. The way to the addresses must find
  // the reply address still entered.
  await page.getByRole('button', { name: 'Addresses' }).click();
  await expect(page.getByLabel('Answers go to')).toHaveValue('desk@example.org');
  await press(page, 'Save and send');
  await expect(page.locator('.newsletter-viewer h1')).toHaveText('Morning letter');
  await expect(page.locator('.newsletter-viewer .doclist-item').first()).toBeVisible();

  // Neither way leads to an empty wizard, though a dialog has lain over the one that is done with.
  await page.goForward();
  await expect(page.locator('.newsletter-viewer h1')).toHaveText('Morning letter');
  await page.goBack();
  await expect(page.locator('.newsletter-viewer h1')).toHaveText('Morning letter');
  // The second step back ends at the list where the wizard was started, so the finished wizard
  // isn't met on the way.
  await page.goBack();
  await expect(page).toHaveURL(/#followed-newsletters$/);
});

test('the articles of a basket are edited and ordered, and go out that way, also from a slow server', async ({
  page,
  fail,
}) => {
  await page.goto('/m/#mybaskets');
  await page.getByRole('button', { name: 'briefing' }).first().click();
  await page.getByRole('link', { name: 'Edit step by step' }).click();
  await press(page, 'Next');
  const second = page.locator('.article-card').nth(1);
  await second.getByRole('button', { name: 'Edit the article' }).click();
  // One character more than the 1000 that are allowed; the article stays open for editing, so the
  // title can be replaced.
  await second.getByPlaceholder('Title').fill('x'.repeat(1001));
  await press(page, 'Save the article');
  await expect(second).toContainText('At most 1000 characters');
  await second.getByPlaceholder('Title').fill('Read this first');
  await press(page, 'Save the article');
  // The new order takes a second to be stored and the removal below 1.5 seconds. "Next" is pressed
  // meanwhile, and the preview must show the result of both.
  await fail({ path: '/order$', delay: 1000 });
  await second.locator('.handler').press('ArrowUp');
  const last = page.locator('.article-card').last();
  // Read before the removal, as the card is gone afterwards and its title is needed to look for it
  // in the preview.
  const removed = await last.locator('.article-card__title').innerText();
  await fail({ path: '/basket-articles/', method: 'DELETE', delay: 1500 });
  await last.getByRole('button', { name: 'Remove the article' }).click();
  await press(page, 'Remove');
  await press(page, 'Next');
  await expect(preview(page).locator('article h3').first()).toHaveText('Read this first');
  await expect(preview(page).getByText(removed)).toHaveCount(0);
  await press(page, 'Next');
  await addRecipient(page);
  // The save is held back for 2.5 seconds and the wizard is left at once. The last line of the
  // test shows that the mail went out all the same, as the article "has been sent before".
  await fail({ path: '^/rest/newsletters', method: 'PATCH', delay: 2500 });
  await press(page, 'Save and send');
  await press(page, 'Cancel');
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
  // Three clicks lead from the first of the four steps to the last.
  for (let step = 0; step < 3; step++) await press(page, 'Next');
  // Saving takes two parts, the newsletter and its basket, and only the basket fails here. The
  // second save has to add what is missing and not create the newsletter again.
  await fail({ path: '/rest/baskets', status: 500 });
  await press(page, 'Save');
  // The message may have either role, and its last button closes it; left open, it would cover the
  // "Save" that follows.
  await page.getByRole('dialog').or(page.getByRole('alertdialog')).getByRole('button').last().click();
  await press(page, 'Save');
  await expect(page.locator('.newsletter-viewer h1')).toHaveText('Picks');
  for (const resource of ['newsletters', 'baskets']) {
    // The server is asked and not the page, which wouldn't show a leftover from the failed
    // attempt.
    const answer = await page.request.get(`/rest/${resource}?q=Picks`);
    expect(await answer.json()).toMatchObject({ 'hydra:totalItems': 1 });
  }
});

test('a basket that somebody filled becomes a newsletter with its documents, and says what stays in it', async ({
  page,
  fail,
}) => {
  const basket = await page.request.post('/rest/baskets', { data: { name: 'Finds', basketType: 1 } });
  // The id is the last part of the address: "/rest/baskets/7" gives "7".
  const basketId = ((await basket.json()) as { '@id': string })['@id'].split('/').pop()!;
  await page.request.post('/rest/basket-articles/bulk', { data: { basketId, docIds: ['1471', '1470'] } });
  const filled = await page.request.get(`/rest/baskets/${basketId}?with_articles=true`);
  const { articles } = (await filled.json()) as {
    articles: { '@id': string; article: { '@id': string; title: string } }[];
  };
  // Two addresses are in play: that of the entry in the basket and that of the document inside it.
  // The headline is changed on the entry, and the document has to keep its own title to the end of
  // the test.
  const { title, '@id': document } = articles[0]!.article;
  await page.request.patch(articles[0]!['@id'], { data: { title: 'Our own headline' } });
  await page.goto('/m/#mybaskets');
  await press(page, 'Finds');
  await page.getByRole('link', { name: 'Make a newsletter of it' }).click();
  await press(page, 'Next');
  await expect(page.locator('.article-card')).toHaveCount(2);
  await press(page, 'Next');
  await expect(preview(page).locator('article')).toHaveCount(2);
  await expect(preview(page).locator('article').getByText('Our own headline')).toBeVisible();
  await press(page, 'Next');
  await addRecipient(page);
  await fail({ path: 'sendmail', status: 400 });
  await press(page, 'Save and send');
  // The link ends in a number only when the newsletter has been saved, so the refused sending
  // hasn't cost the save.
  await expect(page.locator('.subscribe-link input')).toHaveValue(/#newsletters\/\d+$/);
  await press(page, 'Save and send');
  const question = page.getByRole('dialog', { name: 'Empty the basket?' });
  // Ordered only after the sending has been started, so that emptying the basket is what fails.
  // The message must then say that the newsletter is out, or the user might send it twice.
  await fail({ path: '/basket-articles/', method: 'DELETE', status: 500 });
  await question.getByRole('button', { name: 'Confirm' }).click();
  const refusal = page.getByRole('dialog', { name: 'The basket couldn’t be emptied' });
  await expect(refusal).toContainText('The newsletter has been sent');
  await refusal.getByRole('button', { name: 'Close' }).last().click();
  await expect(page.locator('.newsletter-viewer .doclist-item')).toHaveCount(2);
  await page.locator('.newsletter-viewer .doclist-item').getByText('Our own headline').click();
  await expect(page).toHaveURL(/capitalized-documents/);
  // After a reload nothing is left in memory, so the headline has to be found through the address
  // alone.
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Our own headline' })).toBeVisible();
  // What is corrected there is the document.
  const edit = page.locator('.document-viewer').getByRole('button', { name: 'Edit', exact: true });
  // Waits for the page to be ready before the failure is ordered; otherwise a request made while
  // loading could meet it instead of the click.
  await edit.waitFor();
  await fail({ path: '/capitalized-documents/\\d+\\?', status: 500 });
  await edit.click();
  await page.getByRole('dialog', { name: 'That didn’t work' }).getByRole('button', { name: 'Close' }).click();
  await edit.click();
  // The viewer shows the headline of the newsletter, but the form must hold the document's title:
  // a correction made here goes to the document.
  await expect(page.getByRole('dialog').getByRole('textbox', { name: 'Title' })).toHaveValue(title);
  await page.keyboard.press('Escape');
  await page.goto(`/m/#capitalized-documents/${document.split('/').pop()}`);
  await expect(page.getByRole('heading', { name: title })).toBeVisible();
});

test('the articles that a basket shows are sent beside the schedule of its newsletter, and never to an empty group', async ({
  page,
}) => {
  const data = { name: 'Finds', frequency: 8 };
  const newsletter: unknown = await (await page.request.post('/rest/newsletters', { data })).json();
  // The answer of the server is handed on whole, and this ties the basket to its newsletter. The
  // wizard, opened by the basket's id, therefore shows the frequency 8.
  const basket = { name: 'Finds', basketType: 1, newsletter };
  const answer = await page.request.post('/rest/baskets', { data: basket });
  const basketId = ((await answer.json()) as { '@id': string })['@id'].split('/').pop()!;
  await page.request.post('/rest/basket-articles/bulk', { data: { basketId, docIds: ['1471', '1470'] } });
  await page.request.post('/rest/addressbook-groups', { data: { name: 'Tea club' } });
  await page.goto(`/m/?krv#wizard/${basketId}`);
  await expect(page.getByLabel('Frequency')).toHaveValue('8');
  for (let step = 0; step < 3; step++) await press(page, 'Next');
  await page.getByText('Add recipients').click();
  await page.getByPlaceholder('Search').last().fill('Tea club');
  await page.getByRole('option', { name: 'Tea club (0)' }).click();
  await press(page, 'Save and send');
  // The group has no members, as the (0) in its option says. A sending to it alone is stopped, and
  // the message has to name it.
  await expect(page.getByText('Nobody would get anything')).toContainText('Tea club');
  // The question about the basket belongs after a sending, so it must not come up here.
  await expect(page.getByText('Empty the basket?')).toBeHidden();
  await page.getByPlaceholder('Search').last().fill('adele.takeda');
  await page.getByRole('option', { name: 'adele.takeda' }).click();
  await press(page, 'Save and send');
  // With a real recipient beside it, the empty group no longer stops the mail, but the user is
  // still told about it.
  await expect(page.getByRole('dialog')).toContainText('Tea club');
  await page.getByRole('dialog').getByText('Close').click();
  // A colleague has taken one out meanwhile: that is what was wished.
  const held = await page.request.get(`/rest/baskets/${basketId}?with_articles=true`);
  const { articles } = (await held.json()) as { articles: { '@id': string }[] };
  await page.request.delete(articles[0]!['@id']);
  await page
    .getByRole('dialog', { name: 'Empty the basket?' })
    .getByRole('button', { name: 'Confirm' })
    .click();
  // One entry was deleted from the basket after the sending, yet the newsletter keeps both
  // documents: it doesn't depend on the basket any more.
  await expect(page.locator('.newsletter-viewer .doclist-item')).toHaveCount(2);
  // Deleting an entry that is already gone counts as done, so no dialog may report a failure.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  const id = (newsletter as { '@id': string })['@id'];
  // Frequency and last sending are unchanged: what was sent by hand stands beside the schedule and
  // doesn't count as one of its mails.
  expect(await (await page.request.get(id)).json()).toMatchObject({ frequency: 8, lastSend: 0 });
});

test('a template is written beside its preview, in which nothing runs; the contents follow too', async ({
  page,
}) => {
  await page.goto('/m/?krv#wizard/0?startFrom=presentation');
  await press(page, 'New template');
  // The starting source must have arrived before it is replaced, or it could overwrite the new
  // text.
  await expect(page.locator('.cm-content')).toContainText('skin_configuration');
  await page.getByRole('textbox', { name: 'Name' }).fill('Bare');
  await page.locator('.cm-content').fill('{oops}{summary}<script>parent.document.title = "ran"</script>');
  // The visible error shows that the preview has rendered this source; only then does the
  // unchanged title prove that the script didn't run.
  await expect(preview(page).locator('.template-error')).toBeVisible();
  await expect(page).not.toHaveTitle('ran');
  await press(page, 'Cancel');
  // Declines to leave, so the text is still there for the "Save" below. The dialog has to be
  // named, as two "Cancel" buttons are on the page.
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  await press(page, 'Save');
  await expect(page.locator('.design-list__choice')).toContainText('Bare');
  // The mark on an unknown placeholder is for whoever writes the template; once that is done, the
  // preview shows the newsletter without it.
  await expect(preview(page).locator('.template-error')).toBeHidden();

  await tab(page, 'Table of contents');
  await page.getByLabel('Choose the sections myself').check();
  await press(page, 'Add sections');
  await page.getByRole('treeitem').first().press('Space');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  // The last entry stands for what the chosen sections don't cover, so its new name is expected on
  // the last heading of the contents.
  await page.getByRole('button', { name: 'Rename' }).last().click();
  await page.getByRole('dialog').getByLabel('Name').last().fill('All the rest');
  await page.keyboard.press('Enter');
  await expect(preview(page).locator('.summary h3').last()).toHaveText('All the rest');
});

test('a double click on “Next” doesn’t send what the last step would send', async ({ page }) => {
  const sent: string[] = [];
  // Listens before the page is opened, so that no request escapes the list.
  page.on('request', (request) => sent.push(request.url()));
  await page.goto('/m/?krv#wizard/0?newsletterId=1&startFrom=presentation');
  await page.getByRole('button', { name: 'Next', exact: true }).dblclick();
  // The second click falls on whatever has taken the place of "Next". "Back" and the filled
  // preview show that the wizard did move on, and give a wrong mail request time to appear.
  await press(page, 'Back');
  await expect(preview(page).locator('body')).not.toBeEmpty();
  expect(sent.join()).not.toContain('sendmail');
});

/** Makes a newsletter of the editor's, and opens it in the wizard. */
async function openSaved(page: Page, data: object, startFrom = ''): Promise<string> {
  // The data come after the name and can replace it; a caller that gives none gets "Own". The REST
  // address is returned so that the stored state can be read later.
  const answer = await page.request.post('/rest/newsletters', { data: { name: 'Own', ...data } });
  const id = ((await answer.json()) as { '@id': string })['@id'].split('/').pop()!;
  await page.goto(`/m/?krv#wizard/0?newsletterId=${id}&startFrom=${startFrom}`);
  return `/rest/newsletters/${id}`;
}

// Builds one test per entry when the file is loaded. The digest has three steps and the PDF
// template two, as there is nobody to address.
for (const [mode, frequency, steps] of [
  ['digest', 102, ['General', 'Presentation', 'Addresses']],
  ['PDF template', 104, ['General', 'Presentation']],
] as const) {
  test(`the ${mode} has its own steps, is never sent and keeps its code`, async ({ page }) => {
    const address = await openSaved(page, { frequency });
    await expect(page.locator('.stepper_label')).toHaveText([...steps]);
    // Counts from 1 because the first step is already open: three steps need two clicks, two steps
    // need one.
    for (let step = 1; step < steps.length; step++) await press(page, 'Next');
    await expect(page.getByRole('button', { name: /send|recipients/i })).toHaveCount(0);
    await press(page, 'Save');
    await expect(page.locator('.newsletter-viewer h1')).toHaveText('Own');
    // Saving must hand the code back as it came, though these newsletters have fewer steps than
    // the others.
    expect(await (await page.request.get(address)).json()).toMatchObject({ frequency });
  });
}

test('an instant mail sends its documents, and is no newsletter to subscribe to', async ({ page }) => {
  await page.goto('/m/#capitalized-documents/1471');
  // Leaves from a page of the application, so there is something to return to. The document's
  // address stays in the history, and "Close" is expected to lead back to it.
  await page.evaluate(() => location.assign('/m/?krv#wizard/0?docList=1471,1470'));
  await expect(page.locator('.article-card')).toHaveCount(2);
  await expect(page.locator('.article-card').first()).toContainText('Cloud services');
  await expect(page.getByLabel('Frequency')).toHaveCount(0);
  await press(page, 'Next');
  await expect(preview(page).locator('h1')).toHaveText('Selected for you');
  await press(page, 'Next');
  await expect(page.getByRole('button', { name: 'Save' })).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Add recipients' })).toBeFocused();
  await addRecipient(page);
  await press(page, 'Send');
  await expect(page.getByText('The newsletter was sent.')).toBeVisible();
  await press(page, 'Close');
  await expect(page).toHaveURL(/#capitalized-documents\/1471$/);
  // The mail has gone out, but a search must not find it among the newsletters.
  const listed = await page.request.get('/rest/newsletters?q=instant');
  expect(await listed.json()).toMatchObject({ 'hydra:totalItems': 0 });
});

test('both editors say why a newsletter that is switched off can’t be sent', async ({ page }) => {
  const address = await openSaved(page, { isActivated: false }, 'addresses');
  // The empty entry stands for the wizard, which openSaved has already opened; the second round
  // loads the one-page editor for the same newsletter.
  for (const editor of ['', `/m/#edit/newsletters/${address.split('/').pop()}`]) {
    if (editor) await page.goto(editor);
    await expect(page.getByRole('button', { name: 'Save and send' })).toBeDisabled();
    await expect(page.getByText('Switch it on in the list of newsletters')).toBeVisible();
  }
});

test('recipients are taken up to the limit; one more is told once, and stops the save', async ({ page }) => {
  // The limit is 1000. The list starts with 999, so the first name added in the loop fills it and
  // the second makes 1001.
  const dest_ext = Array.from({ length: 999 }, (_, index) => `AddressbookContact:0:r${index}@example.org`);
  const address = await openSaved(page, { programmation: { dest_ext } }, 'addresses');
  const step = page.locator('.newsletterWizard_addressesBlock');
  // Hidden copies of the message are left out, so the counts below are about what the user sees.
  const tooMany = step.getByText('more recipients than').filter({ visible: true });
  await step.getByText('Add recipients').click();
  for (const name of ['adele.takeda', 'agnes.mbaye']) {
    // Checked before each addition, at 999 and at 1000: a full list is still allowed and must not
    // warn.
    await expect(tooMany).toHaveCount(0);
    await step.getByPlaceholder('Search').fill(name);
    await page.locator('[role="option"]', { hasText: `(${name}` }).click();
  }
  await expect(tooMany).toBeInViewport();
  await page.locator('[data-button="validate"] button').click();
  await expect(step.locator('.has-error')).toBeVisible();
  // The refused save marks the field but must not repeat the message that is already there.
  await expect(tooMany).toHaveCount(1);
  // Back to 1000 recipients, which is allowed again, so the same button now saves.
  await step.locator('.chip').last().getByRole('button', { name: 'Remove' }).click();
  await page.locator('[data-button="validate"] button').click();
  await expect(page.locator('.newsletter-viewer h1')).toHaveText('Own');
  expect(await (await page.request.get(address)).json()).toHaveProperty(
    'programmation.dest_ext.length',
    1000,
  );
});

test('imported lines may come from a spreadsheet, and hold an address alone', async ({ page }) => {
  await openSaved(page, {}, 'addresses');
  await press(page, 'Import contacts');
  const dialog = page.getByRole('dialog');
  await dialog
    .getByRole('textbox')
    .fill('Yan;yan@example.org\nzoe@example.org; max@example.org\nAda;ada@example.org,Ada');
  await press(page, 'Check');
  await expect(dialog).toContainText('Check the contacts');
  await expect(dialog.locator('.contacts-check__wrong')).toContainText('ada@example.org,Ada');
  await press(page, 'Add');

  // What is typed beside a file comes with it.
  await press(page, 'Import contacts');
  await dialog.getByRole('textbox').fill('Eve;eve@example.org');
  const file = { name: 'a.csv', mimeType: 'text/csv', buffer: Buffer.from('Tim,tim@example.org') };
  await dialog.locator('[type="file"]').setInputFiles(file);
  await press(page, 'Add');
  // The order counts: first the lines added before, then the file with tim, then eve, who was
  // typed beside it. The anchors make sure that a chip shows the address alone.
  await expect(page.locator('.chip')).toHaveText(
    ['yan', 'zoe', 'max', 'tim', 'eve'].map((name) => new RegExp(`^\\s*${name}@example.org\\s*$`)),
  );
});

test('an address that was only typed goes along, and what is changed after a refused sending is saved', async ({
  page,
  fail,
}) => {
  const address = await openSaved(page, {}, 'addresses');
  await press(page, 'Save and send');
  await expect(page.getByText('Nobody would get it')).toBeVisible();
  await page.getByText('Add recipients').click();
  // This is no complete address, so leaving the step is refused. With the full one below, "Back"
  // itself turns the typed text into a recipient.
  await page.getByPlaceholder('Search').fill('adele.takeda');
  await press(page, 'Back');
  await expect(page.getByText('Enter a valid e-mail address.')).toBeVisible();
  await page.getByPlaceholder('Search').fill('adele.takeda@crestavane-capital.example');
  await press(page, 'Back');
  await page.getByRole('button', { name: 'Addresses' }).click();
  await expect(page.locator('.chip')).toContainText('adele.takeda');
  await fail({ path: 'sendmail', status: 400 });
  await press(page, 'Save and send');
  await expect(page.getByText('This failure was ordered.')).toContainText('The newsletter is saved');
  // Read from the server while the wizard is still open: the recipient was stored although the
  // mail was refused.
  expect(await (await page.request.get(address)).json()).toHaveProperty('programmation.dest_ext.length', 1);
  await page.locator('.chip').getByRole('button', { name: 'Remove' }).click();
  // The newsletter has been saved once already, but the recipient was removed since. This save
  // must write again, and the server then holds 0 recipients.
  await press(page, 'Save');
  await expect(page.locator('.newsletter-viewer h1')).toHaveText('Own');
  expect(await (await page.request.get(address)).json()).toHaveProperty('programmation.dest_ext.length', 0);
});

test('an order given by hand holds without a save unless it is refused, and a removed article stays away', async ({
  page,
  fail,
}) => {
  await page.goto('/m/?krv#wizard/32?startFrom=schedule');
  const titles = page.locator('.article-card__title');
  // allInnerTexts doesn't wait for anything, so the five cards must be there before their titles
  // are read.
  await expect(titles).toHaveCount(5);
  const [first, second, ...rest] = await titles.allInnerTexts();
  // The refusal takes half a second, so "Next" is pressed while the order is still being stored.
  await fail({ path: '/order$', status: 422, delay: 500, body: { 'hydra:description': 'Not now.' } });
  await page.locator('.handler').nth(1).press('ArrowUp');
  // Nobody goes on from what was refused before he has read it.
  await press(page, 'Next');
  await expect(page.getByText('Not now.')).toBeVisible();
  // After the refusal the cards stand as before, or the user would see an order that the server
  // doesn't have.
  await expect(titles).toHaveText([first!, second!, ...rest]);
  await page.locator('.handler').first().hover();
  await page.mouse.down();
  const { x, y } = (await page.locator('.article-card').nth(2).boundingBox())!;
  // The pointer moves in 15 steps, as a drag is followed through its move events and a single jump
  // might not be noticed.
  await page.mouse.move(x + 20, y + 40, { steps: 15 });
  await expect(titles.first()).toHaveText(second!);
  // Escape comes before the button is released, so the drag is given up and the cards return to
  // their places.
  await page.keyboard.press('Escape');
  await page.mouse.up();
  await expect(titles).toHaveText([first!, second!, ...rest]);
  await page.locator('.handler').nth(1).press('ArrowUp');
  await expect(page.getByLabel('Sorted by')).toHaveValue('custom');
  await page.getByRole('button', { name: 'Remove the article' }).last().click();
  await press(page, 'Remove');
  await expect(titles).toHaveCount(4);
  // No save was pressed. The order and the removal must come from the server: of five titles the
  // first two have changed places and the last is gone, which leaves four.
  await page.reload();
  await expect(titles).toHaveText([second!, first!, ...rest.slice(0, -1)]);
});

test('templates that failed to load are asked for again; deleting the chosen skin chooses another', async ({
  page,
  fail,
}) => {
  await page.goto('/m/?krv#wizard/0?startFrom=schedule');
  // Ordered before the step is opened, since it is that step which loads the skins.
  await fail({ path: '^/rest/newsletter-skins', status: 500 });
  await press(page, 'Next');
  await page.getByRole('dialog').or(page.getByRole('alertdialog')).getByRole('button').last().click();
  await press(page, 'Try again');
  await tab(page, 'Skin');
  await tab(page, 'Forest');
  await press(page, 'Delete Forest');
  // Confirms the question. The exact match keeps it apart from the button "Delete Forest".
  await press(page, 'Delete');
  await expect(page.locator('.design-list__choice')).toContainText('default qiv-simple');
});

test('the newsletter of somebody else is refused before anything is entered', async ({ page }) => {
  await page.goto('/m/?krv#wizard/0?newsletterId=13');
  await expect(page.getByText('only its owners change one')).toBeVisible();
  // Checked after the message is visible, so that the missing wizard isn't just one that hasn't
  // loaded yet.
  await expect(page.locator('.wizard')).toHaveCount(0);
});

test('unsaved input is given up only when the user says so; who only looks is not asked', async ({
  page,
}) => {
  const question = page.getByRole('dialog', { name: 'Leave without saving?' });
  // Asks the page whether it would warn, without closing it. dispatchEvent returns false when a
  // listener has prevented the event, so the negation gives true for a warning. The event must be
  // cancelable, or preventing it would have no effect.
  const warnsOfClosing = () =>
    page.evaluate(() => !window.dispatchEvent(new Event('beforeunload', { cancelable: true })));
  const step = (name: string) => page.locator('.stepper_label', { hasText: name }).click();

  await page.goto('/m/?krv#wizard/32?startFrom=presentation');
  // Looking at the tabs and steps changes nothing, so no warning may follow.
  for (const name of ['Skin', 'Articles', 'Table of contents', 'Header and footer']) await tab(page, name);
  await step('Addresses');
  await step('Content');
  expect(await warnsOfClosing()).toBe(false);
  await page.getByRole('button', { name: 'Edit the article' }).first().click();
  await page.getByPlaceholder('Title').fill('Half written');
  await press(page, 'Back');
  await page.locator('[data-button="cancel"] button').click();
  await press(page, 'Keep editing');
  await expect(page.getByPlaceholder('Title')).toHaveValue('Half written');
  await press(page, 'Save the article');
  await expect(page.getByPlaceholder('Title')).toHaveCount(0);
  // The article was stored by its own save, so nothing is left to lose although the wizard itself
  // hasn't been saved.
  expect(await warnsOfClosing()).toBe(false);
  await step('Presentation');
  // Choosing another skin is a real change, unlike opening a tab, and from here on leaving has to
  // ask.
  await tab(page, 'Modern');
  expect(await warnsOfClosing()).toBe(true);
  await press(page, 'Cancel');
  await press(page, 'Leave');
  await expect(page.locator('.group-card').first()).toBeVisible();

  // The one-page editor and the dashboard editor have to keep the same rules: untouched they don't
  // warn, and once begun they ask on the way back as well as on "Cancel".
  for (const address of ['edit/newsletters', 'edit/dashboards']) {
    const name = page.locator('[name="name"]');
    await page.goto(`/m/#${address}`);
    await expect(name).toBeFocused();
    expect(await warnsOfClosing()).toBe(false);
    await name.fill('Begun');
    for (const leave of [() => page.goBack(), () => press(page, 'Cancel')]) {
      await leave();
      await press(page, 'Keep editing');
      await expect(question).toHaveCount(0);
      // Going back may already have changed the address when the question comes up, so it has to
      // be right again after "Keep editing".
      await expect(page).toHaveURL(new RegExp(address));
      await expect(name).toHaveValue('Begun');
    }
    // The page before is still where "back" leads.
    await page.goBack();
    await press(page, 'Leave');
    await expect(page.locator('.group-card').first()).toBeVisible();
    // With the editor gone, its warning must be gone too, or closing the next page would still
    // ask.
    expect(await warnsOfClosing()).toBe(false);
  }
});
