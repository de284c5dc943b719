/*
 * Drives the page of sections and groups through a real browser: building, renaming, ordering and
 * deleting them, following a topic, and publishing topics by dragging. Tests that reorder things
 * go through `configure`, which opens the portal as administrator and turns the edit mode on.
 * Those that need a known set of groups call `addSection` first, because it writes over REST and
 * the page has to be loaded afterwards. What is passed around are locators, which are looked up
 * again at each use and so survive a redraw. Delays and refusals are ordered with `fail` before
 * the action that should meet them.
 */
import { expect, mainButton, test, type Locator, type Page } from './fixtures';
import { openPortal } from './open-portal';

/**
 * The heading must match exactly, so a section stops being found under its old name as soon as it
 * is renamed.
 */
const sectionOf = (page: Page, name: string) =>
  page.locator('.explorer-section', { has: page.getByRole('heading', { name, exact: true }) });
const dialogOf = (page: Page) => page.getByRole('dialog');

/**
 * Waits until the dialog is gone, so that the caller's next click lands on the page and not on a
 * dialog that is still closing.
 */
async function fillIn(page: Page, name: string): Promise<void> {
  await dialogOf(page).getByLabel('Name').fill(name);
  await page.keyboard.press('Enter');
  await expect(dialogOf(page)).toHaveCount(0);
}

/** The names of the sections, once an administrator can change them. */
async function configure(page: Page): Promise<Locator> {
  await openPortal(page, 'admin');
  await page.getByTitle('Configure the portal').click();
  // The locator is evaluated anew at each use: `last()` or `nth(-3)` mean the places after a move,
  // not those at the time of this call.
  return page.locator('.card-list-viewer__title');
}

const GROUPS = ['Rivals', 'Patents', 'Tenders'];

/** Adds a section with three groups, which can be dragged onto one another. */
async function addSection(page: Page) {
  // `page.request` shares its cookies with the page, so this signs the browser in as well. The
  // redirect isn't followed, as no page is needed yet.
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  const answer = await page.request.post('/rest/sections', { data: { name: 'Watch list' } });
  const { '@id': id } = (await answer.json()) as { '@id': string };
  // One request after the other, because the tests rely on the groups standing in the order of
  // `GROUPS`.
  for (const name of GROUPS) await page.request.post('/rest/groups', { data: { name, section: id } });
  const section = sectionOf(page, 'Watch list');
  return {
    section,
    names: section.locator('.explorer-card__name'),
    // Drags by single mouse steps within the section, or onto a card of another one when `there`
    // is given. A card that isn't visible has no box, and the drag then fails at once.
    async drag(from: string, to: string, there = section) {
      await section.scrollIntoViewIfNeeded();
      await section.locator('.group-card', { hasText: from }).hover();
      await page.mouse.down();
      const { x, y, width, height } = (await there.locator('.group-card', { hasText: to }).boundingBox())!;
      await page.mouse.move(x + width / 2, y + height / 2, { steps: 10 });
      // Ends in the right part of the target, which puts the card behind it. With x = 100 and a
      // width of 200 the pointer goes to 200 first and then to 260.
      await page.mouse.move(x + width * 0.8, y + height / 2, { steps: 5 });
      // Gives the page a moment to react to the last movement before the button is released.
      await page.waitForTimeout(200);
      await page.mouse.up();
    },
  };
}

test('an administrator builds a section, renames it and takes it away again', async ({ page }) => {
  await openPortal(page, 'admin');
  await page.getByRole('button', { name: 'Add a section' }).click();
  // Saving without a name must leave the dialog open, and `fillIn` then goes on in that same
  // dialog.
  await dialogOf(page).getByRole('button', { name: 'Save' }).click();
  await expect(dialogOf(page)).toContainText('Enter a name.');
  await fillIn(page, 'Watch list');
  const section = sectionOf(page, 'Watch list');
  for (const name of GROUPS) {
    await section.getByRole('button', { name: 'Add a group' }).click();
    await fillIn(page, name);
  }
  // A list of texts checks the number and the order of the groups too.
  await expect(section.locator('.explorer-card__name')).toHaveText(GROUPS);

  await page.getByTitle('Configure the portal').click();
  // Groups in the section may have such buttons as well; the first is the section's own, as the
  // new title below shows.
  await section.getByRole('button', { name: 'Edit' }).first().click();
  // What is typed in a dialog isn't lost by a slip to another address.
  await dialogOf(page).getByRole('textbox').first().fill('Under');
  await page.evaluate(() => (window.location.hash = '#groups/1'));
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await fillIn(page, 'Under watch');
  // `section` looks for “Watch list” and finds nothing any more, hence a second locator for the
  // new name.
  const renamed = sectionOf(page, 'Under watch');
  await expect(page.locator('.card-list-viewer__title').last()).toHaveText('Under watch');
  await renamed.scrollIntoViewIfNeeded();
  await renamed.getByRole('button', { name: 'Delete' }).first().click();
  await dialogOf(page).getByRole('button', { name: 'Delete' }).click();
  await expect(renamed).toHaveCount(0);
});

test('groups are ordered by dragging and by keys, in the edit mode only', async ({ page }) => {
  const { section, names, drag } = await addSection(page);
  await openPortal(page, 'admin');
  // The edit mode is still off here, so the same drag that works further down must change nothing.
  await drag('Rivals', 'Tenders');
  await expect(names).toHaveText(GROUPS);
  await configure(page);
  await drag('Rivals', 'Tenders');
  await expect(names).toHaveText(['Patents', 'Tenders', 'Rivals']);
  // The new order may show before it is saved. A reload during the request could cut it off, and
  // the order after it has to come from the server.
  await expect(page.getByRole('progressbar')).toBeHidden();
  await page.reload();
  await expect(names).toHaveText(['Patents', 'Tenders', 'Rivals']);

  await page.getByTitle('Configure the portal').click();
  const handle = section.getByRole('button', { name: 'Move “Rivals” with the arrow keys' });
  // One press moves the group by one place: Patents, Tenders, Rivals becomes Patents, Rivals,
  // Tenders. The focus has to stay on the handle, or a second press would go nowhere.
  await handle.press('ArrowLeft');
  await expect(names).toHaveText(['Patents', 'Rivals', 'Tenders']);
  await expect(page.getByRole('progressbar')).toBeHidden();
  await expect(handle).toBeFocused();
});

test('a group that is dropped on another section, or refused, is where it was', async ({ page, fail }) => {
  const { names, drag } = await addSection(page);
  await configure(page);
  await drag('Rivals', 'Rules', sectionOf(page, 'Regulation and trade'));
  await expect(names).toHaveText(GROUPS);
  // Ordered only after the first drag, so that the refusal meets the second one.
  await fail({ method: 'PATCH', path: '/rest/groups/', status: 403 });
  await drag('Rivals', 'Tenders');
  await expect(page.getByRole('alert')).toContainText('This failure was ordered.');
  // Checked after the alert, when the refusal has arrived and the move has to be undone.
  await expect(names).toHaveText(GROUPS);
});

test('a section that moves up stays in sight', async ({ page }) => {
  const sections = await configure(page);
  const name = await sections.last().innerText();
  const section = sectionOf(page, name);
  await section.scrollIntoViewIfNeeded();
  await section.getByRole('button', { name: 'Move the section up' }).click();
  // The section was in sight before the press, so the check below means something only once the
  // move has been drawn.
  await expect(sections.last()).not.toHaveText(name);
  await expect(section).toBeInViewport();
});

test('the page is drawn anew around a search that is being typed', async ({ page, fail }) => {
  const sections = await configure(page);
  const name = await sections.last().innerText();
  const search = page.locator('.onboard_metaSearch input');
  // The slow answers leave time to type in the search before the page is drawn anew.
  await fail({ method: 'PATCH', path: '/rest/sections/', delay: 1500 });
  await sectionOf(page, name).scrollIntoViewIfNeeded();
  // Whoever presses twice means two places.
  await sectionOf(page, name).getByRole('button', { name: 'Move the section up' }).dblclick();
  await search.fill('wind');
  // Two presses, two places: of A, B, C, D, E the last one ends up as A, B, E, C, D, third from
  // the end.
  await expect(sections.nth(-3)).toHaveText(name);
  await expect(search).toBeFocused();
  await expect(search).toHaveValue('wind');
  await expect(page.locator('.onboard_metaSearch .suggestions')).toHaveCount(1);
});

test('a move may be answered when another one has already drawn the page anew', async ({ page, fail }) => {
  const sections = await configure(page);
  // Both names are read before anything moves, since the positions mean other sections afterwards.
  // Of A, B, C, D, E these are B and D; B up and D down give B, A, C, E, D, so D is last and B
  // fifth from the end.
  const [slow, quick] = [await sections.nth(-4).innerText(), await sections.nth(-2).innerText()];
  await fail({ method: 'PATCH', path: '/rest/sections/', delay: 1500 });
  await sectionOf(page, slow).scrollIntoViewIfNeeded();
  await sectionOf(page, slow).getByRole('button', { name: 'Move the section up' }).click();
  await sectionOf(page, quick).getByRole('button', { name: 'Move the section down' }).click();
  await expect(sections.last()).toHaveText(quick);
  await expect(sections.nth(-5)).toHaveText(slow);
});

test('a reader follows a topic, finds it among his own and leaves it there', async ({ page, fail }) => {
  const complaints = await openPortal(page, 'reader', '#groups/3');
  const card = page.locator('.dashboard-card').first();
  const name = await card.locator('.explorer-card__name').innerText();
  // `isVisible` answers at once without waiting. So this waits first until either the dialog's
  // button or the message has appeared, and only then decides whether there is something to
  // confirm.
  const confirm = async () => {
    // Some topics have newsletters, which the user can leave out.
    const dialog = mainButton(page);
    await expect(dialog.or(page.locator('.snack-bar'))).toBeVisible();
    if (await dialog.isVisible()) await dialog.click();
  };
  const follow = card.getByRole('button', { name: 'Follow' });
  // Keeps the button busy for long enough to see that state and to press a second time.
  await fail({ method: 'GET', path: '^/rest/dashboards/', delay: 1000 });
  await follow.click();
  await expect(follow).toHaveAttribute('aria-busy', 'true');
  // A second press doesn't go through to the card, which would open.
  await follow.click({ force: true });
  await confirm();
  await expect(page).toHaveURL(/#groups\/3$/);
  await page.mouse.move(0, 0);
  await expect(card.getByRole('button', { name: 'Following' })).toBeVisible();

  await page.evaluate(() => (window.location.hash = '#followed-topics'));
  const followed = page.locator('.dashboard-card', { hasText: name });
  await followed.getByRole('button', { name: 'Following' }).click();
  await confirm();
  await expect(followed).toHaveCount(0);
  // The focused button has vanished with its card; the focus must have moved to a button of
  // another card instead of getting lost.
  await expect(page.locator('.dashboard-card button:focus')).toHaveCount(1);
  expect(complaints).toEqual([]);
});

test('hundreds of groups are there at once, and get their pictures when they come near', async ({ page }) => {
  // Takes the real answer and multiplies its first section to 60 sections of 10 groups. The
  // numbers run through: section index 59 and place 9 give 59 * 10 + 9 + 1 = 600.
  await page.route('**/rest/sections?*', async (route) => {
    const response = await route.fetch();
    const answer = (await response.json()) as { 'hydra:member': { groups: object[] }[] };
    const [model] = answer['hydra:member'];
    answer['hydra:member'] = Array.from({ length: 60 }, (_section, index) => ({
      ...model,
      '@id': `/rest/sections/${index + 1}`,
      name: `Section ${index + 1}`,
      orderIndex: index * 2,
      groups: Array.from({ length: 10 }, (_group, place) => ({
        ...model!.groups[0],
        '@id': `/rest/groups/${index * 10 + place + 1}`,
        name: `Group ${index * 10 + place + 1}`,
        orderIndex: place * 2,
        publishedTopics: [],
      })),
    }));
    await route.fulfill({ response, json: answer });
  });
  await openPortal(page, 'reader');
  await expect(page.locator('.explorer-card')).toHaveCount(600);
  // All 600 cards exist, but only those near the visible part are drawn in full.
  expect(await page.locator('.group-card').count()).toBeLessThan(100);
  const height = await page.evaluate(() => document.body.scrollHeight);
  const last = page.getByRole('link', { name: 'Group 600' });
  await last.focus();
  await expect(page.locator('.group-card', { has: last })).toBeVisible();
  await expect(last).toBeFocused();
  // Filling in the cards around the last group mustn't change the height of the page, or places
  // would shift while one scrolls.
  expect(await page.evaluate(() => document.body.scrollHeight)).toBe(height);
});

test('topics are dropped on a group and on people one after the other', async ({ page, fail }) => {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto('/m/#groups/5');
  await page.getByTitle('Configure the portal').click();
  await page.getByLabel('Which topics to list').selectOption('all');
  const owner = (name: string) => page.locator('.sideToolbarSection', { hasText: name });
  const topics = owner('Agnes Beaumont').locator('.dashboard-sidebar-item');
  await owner('Agnes Beaumont').locator('.sideToolbarSection_header_icon').click();
  // Leaves the mouse button pressed, so that the caller can drop the topic or give the drag up.
  const drag = async (name: string, target: Locator) => {
    await topics.filter({ hasText: name }).hover();
    await page.mouse.down();
    const { x, y, width } = (await target.boundingBox())!;
    await page.mouse.move(x + width / 2, y + 10, { steps: 15 });
    await expect(page.locator('.dragOver')).toBeVisible();
  };
  const drop = async (name: string, target: Locator) => {
    await drag(name, target);
    await page.mouse.up();
  };
  await drop('Urban heat', owner('Leïla Karlsson').locator('.sideToolbarSection_header_container'));
  await expect(page.getByText('“Urban heat” is now shared with Leïla Karlsson.')).toBeVisible();
  await expect(owner('Leïla Karlsson')).toContainText('10');
  await expect(topics.first()).toBeVisible();
  await drop('Urban heat', owner('Leïla Karlsson').locator('.sideToolbarSection_header_container'));
  await expect(page.getByText('Leïla Karlsson has “Urban heat” already.')).toBeVisible();

  const group = page.locator('[data-type="group"]');
  // Who gives it up publishes nothing.
  await drag('Urban heat', group);
  await page.keyboard.press('Escape');
  // The button is still down after Escape. It has to be released before the next drag, and this
  // release mustn't count as a drop.
  await page.mouse.up();
  await expect(page.locator('.sortable-hint')).toHaveCount(0);
  await expect(group).not.toContainText('Urban heat');
  await drop('Urban heat', group);
  await expect(group).toContainText('Urban heat');

  // The list that it is dragged from is read anew after the drop before.
  await fail({ path: 'published-topics', method: 'POST', delay: 1000 });
  // Waiting starts before the drop, so that the answer can't slip by unnoticed.
  const read = page.waitForResponse((response) => /\/rest\/dashboards/.test(response.url()));
  await drop('Battery recycling', group);
  // Starts the next drag by hand, because the new list has to arrive between two movements, while
  // the button is down. The topic must still be dropped properly after that.
  await topics.filter({ hasText: 'Desalination' }).hover();
  await page.mouse.down();
  const { x, y } = (await group.boundingBox())!;
  await page.mouse.move(x + 20, y + 10, { steps: 15 });
  await read;
  await page.mouse.move(x + 40, y + 10, { steps: 15 });
  await page.mouse.up();
  await expect(group).toContainText('Desalination');
  await expect(page.locator('.sortable-hint')).toHaveCount(0);
  await page.getByText('Brightfold').first().click();
  await expect(page).toHaveURL(/\/m\/#?$/);
  await page.goBack();
  await expect(topics.first()).toBeVisible();
});
