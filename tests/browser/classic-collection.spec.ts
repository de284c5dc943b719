/*
 * Works through the classic pages under /index.php as a user would, by mouse, keyboard and drag,
 * from building a subject to reading a source and capturing its documents. A test signs in and
 * loads its address through `open`, then finds things with the small locator helpers, which look
 * anew at each use and so survive a redrawn tree or form. Subjects, scenarios and subscriptions
 * are addressed by name and have to be on the server beforehand. Several tests let a request fail
 * once and repeat the same click, to show that nothing entered was lost.
 */
import { expect, mainButton, test, type Page } from './fixtures';

async function open(page: Page, address: string, as = 'editor') {
  // The request shares its cookies with the page, so the session is set without showing a page.
  // Redirects aren't followed, as the sign-in's answer is enough.
  await page.request.get(`/sign-in/${as}`, { maxRedirects: 0 });
  await page.goto(address);
}

/**
 * Exact, because "Save" would otherwise match "Save and collect" too.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * The tree item as assistive technology sees it: it carries selection, expansion and focus, and
 * contains the items below it. `entry` is the label within the tree menu and serves the mouse.
 */
const node = (page: Page, name: string) => page.getByRole('treeitem', { name, exact: true });
/**
 * The name goes into the selector as it is, so it may not contain a double quote.
 */
const entry = (page: Page, name: string) => page.locator(`#tree_coll_menu [data-label="${name}"]`);
const title = (page: Page) => page.locator('.coll-form .big-title');

test('an analyst builds a subject with a scenario, lets it collect, and sees what it brought', async ({
  page,
  fail,
}) => {
  await open(page, '/index.php?mod=coll');
  await button(page, 'New subject').click();
  await expect(page.getByLabel('Name', { exact: true })).toBeFocused();
  // Typed without a click, which works only because the field has the focus. The markup in the
  // name has to appear as plain text wherever the name is shown later.
  await page.keyboard.type('R&D <b>watch</b>');
  await button(page, 'Save').click();
  await expect(page.getByText('An active subject needs a section')).toBeVisible();
  await page.keyboard.press('Escape');
  await button(page, 'Choose sections').click();
  await page.locator('#tree_rub_select [data-tree-id="1"]').click();
  await mainButton(page).click();
  // The section that was picked by its tree id 1 has to arrive in the hidden field that holds the
  // choice.
  await expect(page.locator('#hidden_syndication')).toHaveValue('1');
  await fail({ path: '^/mod', status: 500 });
  await button(page, 'Save').click();
  await expect(page.locator('.labelDialogInform')).toContainText('The request failed');
  await page.keyboard.press('Escape');
  // The same click again with nothing re-entered: the failed save must have left name and section
  // in the form.
  await button(page, 'Save').click();
  await expect(node(page, 'R&D <b>watch</b>')).toHaveAttribute('aria-selected', 'true');

  await button(page, 'New scenario').click();
  await expect(title(page)).toHaveText('New scenario');
  await page.getByLabel('Name', { exact: true }).fill('Patents');
  await page.getByLabel('Must contain').fill('patent OR brevet');
  // The limit is traced to the end: 3 here, three documents listed after collecting, and 3 in the
  // last column of the monitoring table.
  await page.getByLabel('Most documents in a run').fill('3');
  await button(page, 'Explain the query').click();
  // An array asks for exactly these terms in this order, so the operator OR may not show up as a
  // term.
  await expect(page.locator('.query-tree__term')).toHaveText(['patent', 'brevet']);
  await page.keyboard.press('Escape');
  await button(page, 'Syntax').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).last().click();
  await button(page, 'Save and collect').click();
  await expect(page.locator('.coll-form__documents li')).toHaveCount(3);

  await page.getByRole('tab', { name: 'Collection' }).hover();
  await page.getByRole('menuitem', { name: 'Collection monitoring' }).click();
  await page.getByLabel('Advanced mode').check();
  await button(page, 'R&D <b>watch</b>').click();
  await expect(page.locator('.collScenarioMonitoringHeader')).toContainText('R&D <b>watch</b>');
  await expect(
    page.locator('.collScenarioMonitoringContent tbody tr').first().locator('td').last(),
  ).toHaveText('3');
  await button(page, 'Patents').click();
  await expect(title(page)).toHaveText('Patents');
  await button(page, 'Delete').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await expect(page.getByText('This subject has no scenario yet.')).toBeVisible();
  await expect(node(page, 'Patents')).toHaveCount(0);
});

test('on a phone, a subject of the tree takes the screen, and keeps it when it is saved', async ({
  page,
}) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await open(page, '/index.php?mod=coll');
  await button(page, 'Menu').click();
  await entry(page, 'Regulation').click();
  await expect(title(page)).toHaveText('Regulation');
  // An element that is scrolled off the screen still counts as visible, so only the viewport check
  // proves that the form, and not the tree, fills the phone.
  await expect(title(page)).toBeInViewport();
  await button(page, 'Save').click();
  await expect(page.getByText('Saved', { exact: true })).toBeVisible();
  await expect(entry(page, 'Regulation')).toBeAttached();
  await expect(title(page)).toBeInViewport();

  await page.getByLabel('Name', { exact: true }).fill('not saved yet');
  await button(page, 'Menu').click();
  await entry(page, 'Innovation').click();
  // Leaving a changed form asks first. This answer keeps the old subject on the screen, and the
  // second round with "Leave" opens the other.
  await button(page, 'Keep editing').click();
  await expect(title(page)).toBeInViewport();
  await button(page, 'Menu').click();
  await entry(page, 'Innovation').click();
  await button(page, 'Leave').click();
  await expect(title(page)).toHaveText('Innovation');
  await expect(title(page)).toBeInViewport();
});

async function openScenario(page: Page): Promise<void> {
  await open(page, '/index.php?mod=coll&ACTION_ID=SCENARIO_EDIT&OBJECT_ID=3');
  // The rules of the scenario are waited for, so that a test doesn't begin to drag or type while
  // the page is still filling.
  await page.locator('.ruleItem').first().waitFor();
}

test('a scenario is moved and copied by dragging, and what is typed in its form stays', async ({ page }) => {
  await openScenario(page);
  // Picks an entry up and holds it over the target. The mouse button stays down, so the caller has
  // to release it, and can press Control before that.
  const carry = async (name: string, target: string) => {
    await entry(page, name).first().hover();
    await page.mouse.down();
    await entry(page, target).hover();
  };
  const helper = page.locator('.coll-drag-helper');
  await carry('Patent watch', 'Reputation');
  // The pointer rests meanwhile: the key alone has to switch the label between copying and moving.
  await page.keyboard.down('Control');
  await expect(helper).toHaveText('Copy to “Reputation”');
  await page.keyboard.up('Control');
  await expect(helper).toHaveText('Move to “Reputation”');
  await page.mouse.up();
  await expect(node(page, 'Reputation').getByRole('treeitem', { name: 'Patent watch' })).toBeVisible();
  // The dragged scenario is the one open in the form, so its heading has to follow the move.
  await expect(page.locator('.coll-form .sub-title')).toHaveText('Scenario of “Reputation”');

  await page.getByLabel('Must contain').fill('not saved yet');
  await carry('Patent watch', 'Innovation');
  await page.mouse.up();
  await expect(page.locator('.coll-form .sub-title')).toHaveText('Scenario of “Innovation”');
  await carry('Patent watch', 'Regulation');
  await page.keyboard.down('Control');
  // Control has to be down at the moment of the drop; if it were released first, the scenario
  // would be moved and not copied, and the count below would be 1.
  await page.mouse.up();
  await page.keyboard.up('Control');
  await expect(node(page, 'Patent watch')).toHaveCount(2);
  await expect(page.getByLabel('Must contain')).toHaveValue('not saved yet');

  // After the drop the focus is on the subject that received the copy.
  await expect(node(page, 'Regulation')).toBeFocused();

  await entry(page, 'Trade fairs').click();
  await button(page, 'Keep editing').click();
  await expect(page.getByLabel('Must contain')).toHaveValue('not saved yet');
  await entry(page, 'Trade fairs').click();
  await button(page, 'Leave').click();
  await expect(title(page)).toHaveText('Trade fairs');
});

test('a subject is copied to another subscription by keyboard', async ({ page, fail }) => {
  await openScenario(page);
  // The arrow goes to the next item of the tree, and Tab then to the control that belongs to it,
  // so the order of the subjects matters here.
  await node(page, 'Start-ups and funding').press('ArrowDown');
  await expect(node(page, 'Regulation')).toBeFocused();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await page.getByLabel('To the subscription').selectOption({ label: 'Hugo Lambrecht' });
  // Set only when the dialog is open and filled in, so that the failure meets the copying and not
  // a request needed to get there.
  await fail({ path: '^/ajax', status: 500 });
  await mainButton(page).click();
  await expect(page.getByRole('dialog')).toContainText('The request failed');
  // The dialog has stayed open with its choice, so one more click is enough.
  await mainButton(page).click();
  await expect(node(page, 'Hugo Lambrecht').getByRole('treeitem', { name: 'Regulation' })).toBeFocused();
});

test('in a low window the tree scrolls below a resting pointer, and a closed branch opens', async ({
  page,
}) => {
  await openScenario(page);
  // One branch is opened to make the tree longer, the other closed so that it can open under the
  // pointer. The low window then leaves too little room for the whole tree.
  await node(page, 'Innovation').press('ArrowRight');
  await node(page, 'Jakob Conti').press('ArrowLeft');
  await page.setViewportSize({ width: 1280, height: 480 });
  await entry(page, 'Start-ups and funding').hover();
  await page.mouse.down();
  const { x, y, height } = (await page.locator('.tree_scroll').boundingBox())!;
  // The pointer stops 12 pixels above the lower edge: for a tree at y 100 with a height of 300,
  // that is 388. After that it doesn't move, so scrolling and opening have to go on by themselves.
  await page.mouse.move(x + 120, y + height - 12, { steps: 3 });
  await expect(node(page, 'Jakob Conti')).toHaveAttribute('aria-expanded', 'true');
  await expect(page.locator('.tree_scroll .node-highlight:has([data-label="Reputation"])')).toBeInViewport();
  // Escape ends the drag before the button is released, so the release drops nothing.
  await page.keyboard.press('Escape');
  await page.mouse.up();
  await expect(page.locator('.coll-drag-helper')).toHaveCount(0);
});

test('a search leaves in the tree what it has found', async ({ page }) => {
  await openScenario(page);
  await page.locator('#find_item').fill('customers');
  await page.keyboard.press('Enter');
  await expect(node(page, 'What customers say')).toBeVisible();
  // The lookup by role passes over hidden items, so this holds whether the subject was removed
  // from the tree or only hidden.
  await expect(node(page, 'Regulation')).toHaveCount(0);
});

test('an analyst reads a source and its discussions, and what he captures waits for validation', async ({
  page,
}) => {
  await open(page, '/index.php?mod=share&my=15', 'admin');
  const box = page.locator('.MySpaceBox:has(.source-profile)');
  const configure = async (view: string) => {
    await box.locator('.MySpaceBox_header').hover();
    await box.locator('.MySpace_menu').click();
    await page.getByRole('menuitem', { name: 'Configure' }).click();
    await page.getByRole('dialog').getByLabel('Documents shown').selectOption(view);
    await mainButton(page).click();
  };
  await configure('published');
  await expect(box.locator('.doc_as_summary')).toHaveCount(20);
  await configure('indexed');
  await expect(page.locator('.my_srcread_res')).toHaveCount(10);
  // Waiting starts together with the click, so that a quick download isn't missed.
  const [picture] = await Promise.all([
    page.waitForEvent('download'),
    button(page, 'Save the chart as PNG').click(),
  ]);
  expect(picture.suggestedFilename()).toBe('The Northern Ledger.png');
  await button(page, 'Discussions').click();
  await page.locator('.community_navblock select').selectOption('artsSortByNbComments');
  await expect(page.locator('.community_navblock select')).toHaveValue('artsSortByNbComments');
  await page.locator('.external_comments').first().click();
  await expect(page.locator('.comment_desc')).toHaveCount(10);
  await button(page, 'Go to the last comment').click();
  await expect(page.getByRole('button', { name: 'Show earlier comments' })).toBeAttached();
  await button(page, 'I have read up to here').last().click();
  // The bookmark is on the last of the ten comments shown, so nine stand before it.
  await expect(page.locator('.before_stickycomment')).toHaveCount(9);
  await button(page, 'Go to the first comment').click();
  await expect(page.getByRole('button', { name: 'Show later comments' })).toBeAttached();
  // The view is back at the beginning with later comments still to load, so the way to the
  // bookmark has to bring the stretch that contains it.
  await button(page, 'Go to my bookmark').click();
  await expect(page.locator('.stickycomment')).toBeInViewport();

  await page.locator('.reader-bar').getByRole('button', { name: 'Documents' }).click();
  const fresh = page.locator('.my_srcread_res', { has: page.locator('.stick_label:visible') }).first();
  const name = await fresh.locator('.document_title a').innerText();
  const id = await fresh.locator('.rate-bar').getAttribute('id');
  // `fresh` is looked up at each use and would pass to another document once this one loses its
  // label. The id, read beforehand, ties the rest of the test to the same document.
  const block = page.locator(`.my_srcread_res:has(#${id})`);
  const kept = box.locator('dt:text-is("Kept") + dd');
  const keptBefore = Number(await kept.innerText());
  const stars = block.locator('.relevance-average__button');
  await stars.click();
  await page.locator('.relevance-overview .zelk-rating > i').nth(1).click();
  await button(page, 'Vote').click();
  // The question with "No" may come or not. `isVisible` doesn't wait, so the test first waits
  // until either button is there and only then looks which one it is.
  const [edit, no] = [block.getByRole('button', { name: 'Edit the document' }), button(page, 'No')];
  await expect(edit.or(no)).toBeVisible();
  if (await no.isVisible()) await no.click();
  await expect(stars).toHaveText('2');
  // A vote also keeps the document: if 7 were kept before, there are 8 now, and refusing it below
  // brings back 7 and clears the stars.
  await expect(kept).toHaveText(String(keptBefore + 1));
  await page.keyboard.press('Escape');
  await block.getByRole('button', { name: 'Refuse the document' }).click();
  await expect(kept).toHaveText(String(keptBefore));
  await expect(stars).toHaveText('');
  await block.getByRole('button', { name: 'Capture' }).click();
  await expect(edit.or(no)).toBeVisible();
  if (await no.isVisible()) await no.click();
  const [popup] = await Promise.all([page.waitForEvent('popup'), edit.click()]);
  await expect(popup.getByText(name).first()).toBeVisible();
  await popup.close();

  await page.goto('/index.php?mod=diff');
  // The quotation marks make the title one phrase, not a set of separate words.
  await page.getByPlaceholder('Words or #hashtags').fill(`"${name}"`);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('row', { name }).first()).toContainText('Proposed');
});

test('a subject that is saved while another view shows is there on the way back, and not to be saved again', async ({
  page,
  fail,
}) => {
  await open(page, '/index.php?mod=coll');
  await button(page, 'Open another view').click();
  await page.getByRole('tab', { name: 'Main view' }).click();
  // Each view has its own tree and form. This locator follows whichever view is active, so its
  // meaning changes with the tabs.
  const view = page.locator('.active_context');
  await view.getByRole('button', { name: 'New subject' }).click();
  await view.getByLabel('Name', { exact: true }).fill('Tides');
  // An active subject couldn't be saved without a section, and none is chosen here.
  await view.getByLabel('The subject is active').uncheck();
  // The delay leaves a second to change tabs, so the failure arrives while the other view shows;
  // its alert therefore has to name the view it comes from.
  await fail({ path: '^/mod.php', status: 500, delay: 1000 });
  await view.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('tab', { name: 'View 2' }).click();
  await expect(page.getByRole('alertdialog')).toContainText('Main view');
  await page.keyboard.press('Escape');
  await page.getByRole('tab', { name: 'Main view' }).click();
  // Without a status the request is only slowed down, and this time the save succeeds.
  await fail({ path: '^/mod.php', delay: 1000 });
  const saved = page.waitForResponse(/mod\.php/);
  await view.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('tab', { name: 'View 2' }).click();
  // The answer has to arrive while the second view is in front; going back earlier would test
  // nothing but an ordinary save.
  await saved;
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect(view.getByRole('treeitem', { name: 'Tides' })).toHaveAttribute('aria-selected', 'true');
  await expect(view.locator('.coll-form .big-title')).toHaveText('Tides');
});
