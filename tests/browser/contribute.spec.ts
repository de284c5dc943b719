/*
 * Drives the ways to contribute a document: from a topic or an entity in the portal, in the
 * application of its own, and by sharing into the phone app. `STARTS` holds one route for each of
 * three kinds, from the tabs to the preview; the tests go on from there, choose a section where
 * one is needed, and send. `watch` collects the posted bodies, so that a test can tell how often
 * something was sent as well as what. Much of the rest is about not losing what was entered, when
 * a request fails, a link leads elsewhere or Back is pressed.
 */
import { expect, mainButton, test, type Page } from './fixtures';
import { goBack, openPhoneApp, share, startPage, touchPhone } from './phone';

/**
 * The ending allows a query but no longer path, so requests to `/guess` beneath the same address
 * are neither failed nor counted by this pattern.
 */
const CREATION = { path: '^/rest/capitalized-documents(\\?|$)', method: 'POST' };
const GUESS = { path: '^/rest/capitalized-documents/guess' };
const PIXEL =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const note = (page: Page) => page.getByRole('textbox', { name: 'Your note' });
const reading = (page: Page) => page.locator('.contribute-reading');
const send = (page: Page) => button(page, 'Send my contribution');

async function open(page: Page, address: string, as = 'reader'): Promise<void> {
  await page.request.get(`/sign-in/${as}`);
  await page.goto(address);
}

/** The bodies of the requests that the page posts to an address from now on. */
function watch(page: Page, { path }: { path: string }): Record<string, unknown>[] {
  // The list is handed out empty and goes on filling as requests leave. Call this before the first
  // post and read the list after the last; requests that fail are in it too.
  const bodies: Record<string, unknown>[] = [];
  page.on('request', (request) => {
    // Reading from the same address uses GET and is left out. The pattern sees the path without
    // its query.
    const isWatched = request.method() === 'POST' && new RegExp(path).test(new URL(request.url()).pathname);
    if (isWatched) bodies.push(request.postDataJSON());
  });
  return bodies;
}

async function chooseSection(page: Page): Promise<void> {
  await page.locator('.contribute-properties').getByRole('button', { name: 'Sections' }).click();
  await page.getByRole('tree').getByText('Energy', { exact: true }).click();
  await mainButton(page).click();
}

/** Each leads from the tabs to a preview with this title. */
const STARTS: Record<string, (page: Page) => Promise<void>> = {
  async 'Tides < winds in Brittany'(page) {
    // The title is to be the first sentence, up to the full stop: 'Tides < winds in Brittany'. The
    // sign in it must survive as text.
    await tab(page, 'Note').click();
    await note(page).fill('Tides < winds in Brittany. Seen at the fair.');
    await button(page, 'Preview').click();
  },
  async 'Tidal report'(page) {
    // The title comes from the file's name: 'tidal_report.txt' gives 'Tidal report', without
    // underscore and ending.
    await tab(page, 'File').click();
    const file = {
      name: 'tidal_report.txt',
      mimeType: 'text/plain',
      buffer: Buffer.from('Tides are strong.'),
    };
    await page.locator('.contribute-starter [type=file]').setInputFiles(file);
  },
  async 'Tidal lagoons'(page) {
    await tab(page, 'Web page').click();
    // The blanks around the address and the missing scheme are meant: people paste such text, and
    // it has to work.
    await page.getByRole('textbox', { name: 'Address of the page' }).fill(' example.org/tidal-lagoons ');
    await page.keyboard.press('Enter');
  },
};

async function expectMyContributions(page: Page): Promise<void> {
  await page.goto('/m/#mycontributions');
  for (const title of Object.keys(STARTS)) {
    // Exactly one of each: a contribution sent twice would show here as a second entry.
    await expect(page.locator('.doclist-item').filter({ hasText: title })).toHaveCount(1);
  }
}

// The tests inside are declared once for each device. `test.use` sits in the `describe` block so
// that the options of the phone don't reach the rest of the file.
for (const [device, options] of Object.entries({ desk: {}, phone: touchPhone })) {
  test.describe(`on a ${device}`, () => {
    test.use(options);

    test('a reader contributes a note, a file and an address from a topic', async ({ page }) => {
      const sent = watch(page, CREATION);
      await open(page, '/m/#dashboards/3');
      for (const [title, start] of Object.entries(STARTS)) {
        await button(page, 'Contribute').click();
        await start(page);
        await expect(reading(page)).toContainText(title);
        await send(page).click();
        // The dialog has to close after sending, since the next round opens it afresh from the
        // topic.
        await expect(page.locator('.contribute-dialog')).toHaveCount(0);
      }
      // `toEqual` allows no further keys, and the list must have three entries: one post for each
      // kind, all tied to topic 3 from the address.
      expect(sent.map(({ metadata }) => metadata)).toEqual(
        Array.from({ length: 3 }, () => ({ fromContribute: true, dashboardId: 3 })),
      );
      // Index 1 is the file, because the entries of `STARTS` are walked in the order in which they
      // are written: note, file, web page.
      expect(sent[1]!.attachments).toMatchObject([{ mimeType: 'text/plain', isMain: true }]);
      await expectMyContributions(page);
    });

    test('a reader contributes all four kinds in the application', async ({ page }) => {
      await open(page, '/m/?ctr');
      // The phone begins with a dialog that asks for the kind, while the desk shows the tabs at
      // once.
      if (device === 'phone') await page.getByRole('dialog').getByRole('button', { name: 'Note' }).click();
      for (const [title, start] of Object.entries(STARTS)) {
        await start(page);
        await expect(reading(page)).toContainText(title);
        // No topic supplies a section here, so sending stays closed until one is chosen.
        await expect(send(page)).toBeDisabled();
        await chooseSection(page);
        await send(page).click();
        await button(page, 'Contribute again').click();
        await expect(reading(page)).toHaveCount(0);
      }

      // The fourth kind, an entity, has no preview and so no entry in `STARTS`. Its name comes
      // with the address, as 'tidewell', and shows as 'Tidewell'.
      await page.goto('/m/?ctr#entity/tidewell');
      await page.getByText('Product', { exact: true }).click();
      await page.locator('.field-category input').first().click();
      await page.getByRole('option').first().click();
      // A second click right after the first must not disturb the way to the created entity.
      await button(page, 'Create the entity').dblclick();
      await button(page, 'Open its page').click();
      await expect(page.locator('.entity-viewer').getByRole('heading', { name: 'Tidewell' })).toBeVisible();
      await expectMyContributions(page);
    });
  });
}

test('what is refused stays as it was entered, and is created once', async ({ page, fail }) => {
  const [guesses, sent] = [watch(page, GUESS), watch(page, CREATION)];
  await open(page, '/m/?ctr#url', 'editor');
  // The answer takes 900 ms to fail, long enough to see that the form is closed to typing
  // meanwhile.
  await fail({ ...GUESS, status: 500, delay: 900 });
  await page.getByLabel('Fetch the videos').check();
  await page.getByLabel('Address of the page').fill('example.org/tidal-lagoons');
  await button(page, 'Preview').dblclick();
  // What is written now would be missing in the preview.
  await expect(page.locator('[inert] textarea')).toBeVisible();
  await expect(page.getByText('This page couldn’t be read.')).toBeVisible();
  // One request, although the button was clicked twice. The address goes out as it was typed,
  // without a scheme, and the choice about videos goes with it.
  expect(guesses).toEqual([{ url: 'example.org/tidal-lagoons', downloadVideos: true }]);

  await button(page, 'Preview').click();
  await expect(reading(page).locator('.media-card')).toHaveCount(1);
  await chooseSection(page);
  await page.getByLabel('Status').selectOption('Published');
  await button(page, 'Edit').click();
  await page.getByLabel('Your comment').fill('Worth a look');
  await page.getByLabel('Title').fill('');
  await expect(button(page, 'Keep the changes')).toBeDisabled();
  // Seven characters 150 times make 1050, above the limit of 1000. The form accepts them, and the
  // refusal comes upon sending, shown at the field.
  await page.getByLabel('Title').fill('Lagoon '.repeat(150));
  await button(page, 'Keep the changes').click();
  await send(page).click();
  await expect(page.locator('.field-title')).toContainText('At most 1000 characters');
  await page.getByLabel('Title').fill('Lagoons');
  await button(page, 'Keep the changes').click();

  // This failure comes after the title was mended. Once the message is closed, the same preview
  // must be ready to be sent again.
  await fail({ ...CREATION, status: 500 });
  await send(page).click();
  await button(page, 'OK').click();
  // No status is given, so the request succeeds, only later. The second click falls into these 300
  // ms and must not create another document.
  await fail({ ...CREATION, delay: 300 });
  const extraction = page.waitForResponse(/\/videos/);
  await send(page).dblclick();
  expect(await (await extraction).json()).toMatchObject({ status: 'publie', authorComment: 'Worth a look' });
  // Three posts in all: the title that was too long, the ordered failure, and a single one for the
  // double click.
  expect(sent).toHaveLength(3);
  expect(sent[2]).toMatchObject({
    title: 'Lagoons',
    attachments: [],
    rubriques: [{ id: expect.any(String) }],
  });
  await button(page, 'Recommend it').click();
  await expect(page.getByRole('dialog', { name: 'Recommend a document' })).toBeVisible();
});

test('who writes his next contribution while one is sent isn’t interrupted, and isn’t told that the sent one would be lost', async ({
  page,
  fail,
}) => {
  await open(page, '/m/?ctr#url', 'editor');
  await STARTS['Tidal lagoons']!(page);
  await chooseSection(page);
  // Sixteen letters at 150 ms each take about 2.4 seconds, so the answer after 1.5 seconds falls
  // into the middle of the typing.
  await fail({ ...CREATION, delay: 1500 });
  await send(page).click();
  await tab(page, 'Note').click();
  await note(page).click();
  await page.keyboard.type('Seen at the fair', { delay: 150 });
  await expect(page.getByText('Your contribution was sent.')).toBeVisible();
  // There is no click before this: the keys reach the note only if the message has left the focus
  // where it was.
  await page.keyboard.type(' today');
  await expect(note(page)).toHaveText('Seen at the fair today');
  // Back from another tab, he writes on behind it.
  await tab(page, 'File').click();
  await tab(page, 'Note').click();
  await expect(note(page)).toBeFocused();
  // The caret has to be at the end again, or these words would land elsewhere in the note.
  await page.keyboard.type(' in Brest');
  await expect(note(page)).toHaveText('Seen at the fair today in Brest');

  await tab(page, 'Web page').click();
  await STARTS['Tidal lagoons']!(page);
  await chooseSection(page);
  await send(page).click();
  await button(page, 'Go to the portal').click();
  // The page now sent is no reason to ask, but the note is still unsent, and the question is for
  // its sake.
  await expect(page.getByRole('dialog', { name: 'Leave without saving?' })).toBeVisible();
});

test('Back closes what is told about a wrong address that was typed right after another Back', async ({
  page,
}) => {
  await open(page, '/m/?ctr#url');
  await tab(page, 'Note').waitFor();
  // Setting the hash acts like an address typed by hand: the page isn't loaded again, and the
  // history gains a step.
  const go = (address: string) => page.evaluate((hash) => (window.location.hash = hash), address);
  await go('file');
  await expect(page).toHaveURL(/#file$/);
  await page.goBack();
  // The address is awaited, so the step back is complete before the wrong address adds a new one.
  await expect(page).toHaveURL(/#url$/);
  await go('nowhere');
  await expect(button(page, 'OK')).toBeVisible();
  await page.goBack();
  await expect(button(page, 'OK')).toBeHidden();
});

test('a reader corrects what he has just contributed, and nothing else', async ({ page }) => {
  await open(page, '/m/?ctr#url');
  await STARTS['Tidal lagoons']!(page);
  await expect(reading(page)).toBeVisible();
  // Back from a preview asks first, and 'Keep editing' must leave the preview there to be sent.
  await page.goBack();
  await button(page, 'Keep editing').click();
  await chooseSection(page);
  await send(page).click();
  await button(page, 'Edit it').waitFor();
  // `dispatchEvent` gives false when a listener calls `preventDefault`, which is how a page
  // objects to being left. True means that nothing is held to be unsaved once the document is
  // sent.
  const mayLeave = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  expect(await page.evaluate(mayLeave)).toBe(true);
  // The editor opens in a window of its own; the wait for it starts together with the click, or
  // the event could be missed.
  const [editor] = await Promise.all([page.waitForEvent('popup'), button(page, 'Edit it').click()]);
  await editor.getByRole('heading', { level: 1 }).click();
  await editor.getByLabel('Title').fill('Lagoons <of> Wales');
  await editor.keyboard.press('Enter');
  await expect(editor.getByLabel('Title')).toBeHidden();
  await editor.reload();
  // After a reload the title comes from the server, with its brackets as text.
  await expect(editor).toHaveTitle(/Lagoons <of> Wales/);
  await editor.goto('/mod.php?pid=5&edit=1');
  await expect(editor).toHaveURL(/#capitalized-documents\/5/);
});

test('a file whose preview failed is tried again without being sent again', async ({ page, fail }) => {
  await open(page, '/m/?ctr#file');
  // The order concerns the guess and not the upload, so the file itself gets through before the
  // preview fails.
  await fail({ ...GUESS, status: 500 });
  await STARTS['Tidal report']!(page);
  await button(page, 'Try again').click();
  await expect(reading(page)).toContainText('[tidal_report.txt]');
});

test('the dialog of an entity keeps a preview against stray clicks, asks upon Back, and ties it to the entity', async ({
  page,
}) => {
  await open(page, '/m/#entities/41');
  await button(page, 'Contribute').click();
  // This note stays in its own tab while web pages are previewed, discarded and sent, and must
  // still be there at the end.
  await note(page).fill('Begun');
  await STARTS['Tidal lagoons']!(page);
  await button(page, 'Discard').click();
  await button(page, 'Leave').click();
  await expect(page.getByRole('textbox', { name: 'Address of the page' })).toHaveValue('');

  await STARTS['Tidal lagoons']!(page);
  await expect(reading(page)).toBeVisible();
  // This point lies beside the dialog. Neither the click nor Escape may close it while a preview
  // shows; Back may, but asks first.
  await page.mouse.click(20, 400);
  await page.keyboard.press('Escape');
  await page.goBack();
  await button(page, 'Keep editing').click();
  await chooseSection(page);
  const answer = page.waitForResponse((response) =>
    new RegExp(CREATION.path).test(new URL(response.url()).pathname),
  );
  await send(page).click();
  // The tie to the entity is kept twice: as the place the contribution came from, and among the
  // document's own entities.
  expect(await (await answer).json()).toMatchObject({
    metadata: { entityId: 41 },
    entities: [{ '@id': '/rest/entities/41' }],
  });
  await expect(note(page)).toHaveText('Begun');
});

test('the owner of a topic says where contributions go, and closes it to them', async ({ page }) => {
  await open(page, '/m/#edit/dashboards/4', 'admin');
  await page.getByText('Choose a section', { exact: true }).click();
  // Opening the topic to contributions without naming a section must be refused, so the first save
  // leaves the form open.
  await button(page, 'Save').click();
  await expect(page.getByText('Choose a section for the contributions.')).toBeVisible();
  await page.locator('.field-contributeRubrique .js-open').click();
  await page.getByRole('tree').getByText('Health', { exact: true }).click();
  await mainButton(page).click();
  await button(page, 'Save').click();

  await button(page, 'Contribute').click();
  await STARTS['Tidal lagoons']!(page);
  // No section is chosen in the dialog: the one set for the topic is to be used, as the search
  // below confirms.
  await send(page).click();
  await expect(page.getByText('Your contribution was sent.')).toBeVisible();
  const found = await page.request.get('/rest/capitalized-documents?q="Tidal lagoons"&with_rubriques=true');
  // `toMatchObject` wants lists of equal length, so there must be just one such document, with
  // Health as its one section.
  expect((await found.json())['hydra:member']).toMatchObject([{ rubriques: [{ name: 'Health' }] }]);

  await page.goto('/m/#edit/dashboards/4');
  await page.getByRole('switch', { name: 'Readers can contribute' }).click();
  await expect(page.locator('.field-contributeRubrique')).toBeHidden();
  await button(page, 'Save').click();
  // The viewer is awaited first, since a count of 0 would also hold while the page is still empty.
  await expect(page.locator('.dashboard-viewer__title')).toBeVisible();
  await expect(button(page, 'Contribute')).toHaveCount(0);
});

test('help and a wrong address leave a note as it is', async ({ page }) => {
  // An open list doesn't keep the page from changing.
  await open(page, '/m/?ctr#entity', 'editor');
  await page.getByText('Product', { exact: true }).click();
  await page.locator('.field-category input').first().click();
  // The list has to be open before the address changes, otherwise the case wouldn't be tested.
  await expect(page.getByRole('option').first()).toBeVisible();
  await page.goto('/m/?ctr#note');
  await note(page).fill('Begun');
  // Help can be left by its own button or by Back, and both must lead to the note.
  for (const close of [() => button(page, 'Back to my contribution').click(), () => page.goBack()]) {
    await page.locator('.contribute-user-menu .js-toggle').click();
    await button(page, 'Help').click();
    await expect(page.locator('.help-toc')).not.toBeEmpty();
    await close();
    await expect(note(page)).toBeVisible();
  }
  // A wrong address is told about and leads back to the note. The known address below asks
  // instead, because it would really leave the note.
  await page.goto('/m/?ctr#nowhere');
  await button(page, 'OK').click();
  await expect(page).toHaveURL(/#note$/);
  await expect(note(page)).toHaveText('Begun');
  await page.goto('/m/?ctr#file');
  await button(page, 'Keep editing').click();
  await expect(page).toHaveURL(/#note$/);
  await expect(note(page)).toHaveText('Begun');
});

test.describe('in the phone app', () => {
  test.use(touchPhone);

  // Three things are shared one after the other, and each replaces a preview or is put in its
  // place after a question.
  test('a shared link, text and picture arrive, once', async ({ page, platform, fail }) => {
    const guesses = watch(page, GUESS);
    await openPhoneApp(page, platform, 'reader');
    await share(page, { text: 'https://example.org/tidal-lagoons' });
    await expect(reading(page)).toContainText('Tidal lagoons');
    // The page hasn't been touched yet, so the browser has no step for it.
    await goBack(page);
    await button(page, 'Keep editing').click();
    await share(page, { text: 'Tides <b> winds\nSeen at the fair' }, true);
    await expect(reading(page).locator('[data-field=body]')).toContainText('Tides <b> winds');

    // The refusal carries a title in its body, and these words have to appear in the message, so
    // that the person learns the reason.
    await fail({ path: '^/rest/attachments/upload', status: 400, body: { title: 'Too large' } });
    await share(page, { name: 'stand.png', dataUrl: PIXEL });
    // The text hasn't been sent yet.
    await button(page, 'Leave').click();
    await expect(page.locator('.contribute-starter')).toContainText(/couldn’t be sent\.\s+Too large/);
    // The picture is still at hand after the refusal; it needn't be shared again.
    await button(page, 'Try again').click();
    await expect(reading(page)).toContainText('stand.png]');
    await chooseSection(page);
    await send(page).click();
    await button(page, 'Go to the portal').click();
    await expect(page.locator('.group-card').first()).toBeVisible();

    // From here the launcher is opened from within the portal. The first Back closes it, and the
    // second must still leave the portal's groups in view.
    await page.goto(startPage(platform));
    await expect(page.locator('.group-card').first()).toBeVisible();
    await page.evaluate(() => window.MobileHelperService!.goToPhoneApp({}, 'contribute'));
    await expect(page.locator('.contribute-launcher')).toBeVisible();
    await goBack(page);
    await expect(page.locator('.contribute-launcher')).toBeHidden();
    await goBack(page);
    await expect(page.locator('.group-card').first()).toBeVisible();
    // One guess each for the link, the text and the picture. The refused upload never got as far
    // as a guess, so it adds none.
    expect(guesses).toHaveLength(3);
  });
});

test('hashtags that the platform requires are sent, even by one who has no others', async ({ page }) => {
  const sent = watch(page, CREATION);
  await page.request.get('/sign-in/reader');
  const value = { market: { name: 'Market', required: true } };
  // Stored for the signed-in reader before the topic is opened, so the page finds the requirement
  // when it loads.
  await page.request.post('/rest/users/set-preference', {
    data: [{ category: 'tags', name: 'specificHashtagsComponents', value }],
  });
  await page.goto('/m/#dashboards/3');
  await button(page, 'Contribute').click();
  await STARTS['Tidal lagoons']!(page);
  await expect(page.getByText('Still needed: Market')).toBeVisible();
  // The topic supplies the section, so the missing hashtag is what keeps the button closed here.
  await expect(send(page)).toBeDisabled();
  await page.getByRole('group', { name: 'Market' }).getByRole('button').click();
  await page.getByText('#acquisition').click();
  await button(page, 'Save').click();
  await send(page).click();
  await expect(page.getByText('Your contribution was sent.')).toBeVisible();
  // The hashtag travels as its id alone; a name beside it, or a second hashtag, would fail this
  // comparison.
  expect(sent[0]!.hashtags).toEqual([{ id: expect.any(String) }]);
});
