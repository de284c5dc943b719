/*
 * Plays the phone app in a touch browser: pairing, switching and removing accounts, launching the
 * portal, receiving what other apps share, and finding the way back. The tests use the visible
 * controls and, for what the device or another application would do, the objects simulatedPhone,
 * MobileHelperService, MobilePersistenceService and mainChannel in the page. Most start with
 * openPhoneApp, or with startPage and pair, and then check where each step back ends. Requests
 * through atDesk change or read an account on the server without the phone's doing.
 */
import { expect, test, type Page } from './fixtures';
import type { Route } from '@playwright/test';
import {
  answerDevice,
  atDesk,
  goBack,
  openPhoneApp,
  pair,
  share,
  startPage,
  touchPhone,
  typeKey,
} from './phone';

test.use(touchPhone);

const portal = (page: Page) => page.locator('.group-card').first();
const accounts = (page: Page) => page.locator('.js-account .js-name');
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const restart = (page: Page) => page.evaluate(() => window.simulatedPhone.restart());
/**
 * The expression is a string because mainChannel is known in the page only. With void, evaluate
 * doesn't wait for what the request returns, so the caller has to wait for whatever should show
 * next.
 */
const signOut = (page: Page) => page.evaluate('void mainChannel.request("controller:doLogout")');
const STATUS = '/rest/user_auth/status';

test('a key from the preferences pairs the phone, which lands in the portal and keeps its secrets safe', async ({
  page,
  browser,
  baseURL,
}) => {
  // The whole file runs with the settings of a touch phone, so the desk needs a context of its own
  // with a wide window and isMobile switched off.
  const desk = await (
    await browser.newContext({ baseURL, viewport: { width: 1280, height: 800 }, isMobile: false })
  ).newPage();
  await desk.goto('/m/');
  await desk.locator('.group-card').first().waitFor();
  await desk.locator('.navbar-menu-username button').click();
  await desk.locator('.edit-profile').click();
  await desk.getByRole('button', { name: 'Phone' }).click();
  await desk.locator('.js-generate').click();
  // The key has eight characters, one for each field of the phone, the last of which is "Character
  // 8" below.
  await expect(desk.locator('.js-key-text')).toHaveText(/^\w{8}$/);

  await page.goto('/phone');
  await page.goto(new URL('index.html', page.url()).href);
  await expect(button(page, 'Continue')).toBeDisabled();
  await expect(button(page, 'Back')).toBeHidden();
  await typeKey(page, 'WRONGKEY');
  await expect(page.getByRole('alert')).toHaveText(/Invalid key/);
  // A refused key stays in the fields: the eighth character of WRONGKEY is still there. The right
  // key is then typed over it.
  await expect(page.getByLabel('Character 8')).toHaveValue('Y');
  await typeKey(page, await desk.locator('.js-key-text').innerText());
  await expect(page.getByText('This phone stays linked for 90 days.')).toBeVisible();
  await button(page, 'Sign in').click();
  await expect(portal(page)).toBeVisible();
  // The desk page hasn't been reloaded since it showed the key, so it has to notice the new device
  // by itself.
  await expect(desk.locator('.js-token-device')).toContainText('Simulated phone (Android');
  await desk.context().close();

  const { secrets, plain } = await page.evaluate(() => {
    // The entry of the simulated device is taken out by name. Whatever else the two plain storages
    // hold goes into one string, in which the secrets are then searched for.
    const { 'simulated-device': _device, ...others } = localStorage;
    return { secrets: window.simulatedPhone.state.secure, plain: JSON.stringify([others, sessionStorage]) };
  });
  const [session, key, users] = ['SESSION_TOKEN', 'API_KEY', 'USER_LIST'].map(
    (name) => secrets[`com.korvane.mobile/${name}`]!,
  );
  // The user list is JSON, so the first token is cut out of it and looked for by itself. If there
  // were none, exec would give null and the test would fail here instead of passing without having
  // compared anything.
  for (const secret of [session, key, /"token":"(\w+)"/.exec(users!)![1]])
    expect(plain).not.toContain(secret);

  // No key is typed after the restart: what the phone has kept must be enough to reach the portal.
  await restart(page);
  await page.waitForURL(/launcher/);
  await expect(portal(page)).toBeVisible();
});

test('the phone starts in a browser that has been the desk before', async ({ page, platform }) => {
  // Opening the desk's portal first leaves its cookies and storage in this browser, and the phone
  // app has to start in spite of them.
  await page.goto('/m/');
  await expect(portal(page)).toBeVisible();
  await openPhoneApp(page, platform);
  await expect(page).toHaveURL(/launcher/);
});

test('a second account is added, chosen, paired again after a revocation, and removed', async ({
  page,
  platform,
}) => {
  await openPhoneApp(page, platform);
  await signOut(page);
  await button(page, 'Add account').click();
  await pair(page, platform, 'reader');
  await restart(page);
  await expect(accounts(page)).toHaveCount(2);
  // The account paired last stands first, so the reader, who was added second, is the first name
  // here. Once the editor has been paired again, the order is the other way round.
  const [reader, editor] = await accounts(page).allInnerTexts();

  // What the editor has shared, and couldn't hand over, isn't for the reader, nor is the feed that he was in.
  await page.evaluate(() => {
    void window.MobilePersistenceService!.saveRouteParams('{"action":"share"}');
    void window.MobilePersistenceService!.saveModuleName('quillet');
  });
  await accounts(page).first().click();
  await expect(portal(page)).toBeVisible();
  expect(await page.evaluate(() => window.MobilePersistenceService!.getRouteParams())).toBe('');
  await signOut(page);

  // The token is revoked on the server, while the phone still lists the account. It finds out only
  // when the editor's name is tapped.
  await atDesk(platform, 'editor', 'POST', '/rest/user_auth/token/revoke');
  await accounts(page).last().click();
  await answerDevice(page, 'could not be signed in');
  await expect(page.locator('.js-header-label')).toHaveText(editor!);
  // Pairing again has to renew the editor's entry, not add one: the list below holds two names,
  // not three.
  await pair(page, platform);
  await goBack(page);
  await expect(accounts(page)).toHaveText([editor!, reader!]);

  await button(page, `Options for ${reader}`).click();
  await expect(button(page, 'Remove the account')).toBeVisible();
  await goBack(page);
  await expect(button(page, 'Remove the account')).toHaveCount(0);
  // "Cancel" must leave the account in place, because the second turn looks for its options again
  // before it answers "Remove".
  for (const answer of ['Cancel', 'Remove']) {
    await button(page, `Options for ${reader}`).click();
    await button(page, 'Remove the account').click();
    await answerDevice(page, 'Remove the account?', answer);
  }
  await expect(accounts(page)).toHaveText([editor!]);
  // The server is asked as the reader, which shows that the removal wasn't confined to the list on
  // the phone.
  expect(await atDesk(platform, 'reader', 'GET', STATUS)).toEqual({ status: 'none' });
  await accounts(page).click();
  await expect(portal(page)).toBeVisible();

  // Nobody is told that he couldn't sign in when he removes an account that the platform no longer knows.
  await signOut(page);
  await atDesk(platform, 'editor', 'POST', '/rest/user_auth/token/revoke');
  await button(page, `Options for ${editor}`).click();
  await button(page, 'Remove the account').click();
  await answerDevice(page, 'Remove the account?', 'Remove');
  await expect(accounts(page)).toHaveCount(0);
  // This comes after the list has become empty, since a count of zero passes at once and would
  // prove little while the removal is still going on.
  await expect(page.locator('simulated-phone').getByRole('alertdialog')).toHaveCount(0);
});

test('another version, a failing launch and a locked storage each leave a way on', async ({
  page,
  platform,
  fail,
}) => {
  await page.goto(startPage(platform));
  await pair(page, platform);
  await goBack(page);
  // Each case is a version in the server's answer to the login. 9.10.0 has to count as newer than
  // the app, though as text it sorts before 9.3.2: the parts are numbers, and 10 is more than 3.
  // The last case is an answer without a version.
  for (const [version, message] of [
    ['9.10.0', /older than the server/],
    ['9.3.1', /version 9\.3\.2.*version 9\.3\.1/],
    [undefined, /does not work with this server/],
  ] as const) {
    await fail({ path: '^/rest/login', status: 200, body: { version, session_token: 'other' } });
    await accounts(page).click();
    await answerDevice(page, message);
    // The answer did carry a session token, "other", so this shows that a login refused for its
    // version leaves no token behind.
    expect(await page.evaluate(() => window.MobilePersistenceService!.getSessionToken())).toBe('');
  }

  // As a regular expression this is ^/m/\?, so it matches /m/?ctr but not a script under
  // /m/assets/.
  await fail({ path: '^/m/\\?', status: 503 });
  await accounts(page).click();
  await answerDevice(page, 'Failed to launch app: Service Unavailable');
  await expect(accounts(page)).toBeVisible();

  // The page itself arrives, but not all of its scripts.
  const cut = (route: Route) => route.abort();
  // The handler has a name so that unroute can later take off this very one.
  await page.route('**/m/assets/main-*.js', cut);
  await accounts(page).click();
  await answerDevice(page, 'Failed to launch app: There is no connection');
  await expect(accounts(page)).toBeVisible();
  await page.unroute('**/m/assets/main-*.js', cut);

  // The storage is broken before the restart, so that the app meets the failure while it starts
  // and not in the middle of its work.
  await page.evaluate(() => window.simulatedPhone.change({ isSecureBroken: true }));
  await restart(page);
  await answerDevice(page, 'Failed to save API_KEY.');
  await expect(page.getByRole('alert')).toHaveText(/could not be read/);
});

test('the login mode remembers what the user chooses, until he signs out', async ({ page, platform }) => {
  await page.goto(startPage(platform));
  await page.getByRole('button', { name: 'Simulated phone' }).click();
  await page.getByLabel('login mode').click();
  await button(page, 'Sign in').click();
  await expect(page.getByRole('alert')).toHaveText(/Enter your login/);

  await button(page, 'Parameters').click();
  await page.locator('#api_key').fill('other');
  // Both answers meet the same unsaved change. "Keep editing" must leave the parameters open,
  // because the second turn goes back from them once more.
  for (const answer of ['Keep editing', 'Leave']) {
    await goBack(page);
    await answerDevice(page, 'Leave without saving?', answer);
  }
  await button(page, 'Parameters').click();
  await page.getByText('Connection and retrieval').click();
  await page.getByLabel('Login and password').check();
  await button(page, 'Confirm').click();
  await page.getByLabel('Login', { exact: true }).fill('editor');
  await page.getByLabel('Password', { exact: true }).fill('wrong');
  await button(page, 'Sign in').click();
  await answerDevice(page, 'could not be signed in');
  await expect(page.getByRole('alert')).toHaveText(/Unknown user/);
  await page.getByLabel('Password', { exact: true }).fill('editor');
  await page.keyboard.press('Enter');
  await expect(portal(page)).toBeVisible();

  // The app has to log in anew with what it has kept. Waiting for the request proves that it did,
  // and the wait begins before the restart so as not to miss it.
  await Promise.all([page.waitForResponse('**/rest/login'), restart(page)]);
  await expect(portal(page)).toBeVisible();
  await signOut(page);
  await expect(page.getByLabel('Password', { exact: true })).toHaveValue('');
  // The page shows before its storage is open.
  const readPassword = () => page.evaluate(() => window.MobilePersistenceService!.getPassword());
  // The block is repeated until it passes, also when the call throws because the service isn't
  // there yet. A plain expect would fail at the first try.
  await expect(async () => expect(await readPassword()).toBe('')).toPass();
});

test('the front-end follows the network, the back button and the push token', async ({
  page,
  platform,
  context,
}) => {
  const registrations: string[] = [];
  page.on('response', (answer) => {
    // Only requests with a push token in their query are noted, each as method, token and status,
    // for example "POST abc 204".
    const token = new URL(answer.url()).searchParams.get('one_signal_id');
    if (token) registrations.push(`${answer.request().method()} ${token} ${answer.status()}`);
  });
  await openPhoneApp(page, platform);
  const first = await page.evaluate(() => window.simulatedPhone.state.pushToken);
  // The token changes while the app is running, and the new one has to be registered without a
  // restart.
  const second = await page.evaluate(() => window.simulatedPhone.renewPushToken());

  await portal(page).click();
  await expect(page).toHaveURL(/launcher\/index\.html#.*groups\/\d/);
  const help = page.locator('.user-panel .help');
  await button(page, /profile and settings$/).click();
  await expect(help).toBeVisible();
  // The open panel takes the first step back for itself and the address stays on the group. Only
  // the next one leaves the group.
  await goBack(page);
  await expect(help).toBeHidden();
  await expect(page).toHaveURL(/groups\/\d/);
  await goBack(page);
  await expect(page).not.toHaveURL(/groups\/\d/);
  await expect(portal(page)).toBeVisible();

  // Without its cookies the browser has no session, so opening a dashboard must end at a sign-in
  // button and not at an error without a way on.
  await context.clearCookies();
  await portal(page).click();
  await page.locator('.dashboard-card').first().click();
  await button(page, 'Sign in').click();
  await expect(portal(page)).toBeVisible();

  await page.waitForLoadState('networkidle');
  // There are two switches: this one cuts the requests of the browser, and the one in the
  // simulated phone's panel tells the app. On the way back the browser comes first, so that the
  // app has a connection by the time it is told.
  await context.setOffline(true);
  await page.getByRole('button', { name: 'Simulated phone' }).click();
  await page.getByLabel('Network').click();
  await expect(page.locator('.mobile-internet-access-failed')).toBeVisible();
  await context.setOffline(false);
  await page.evaluate(() => window.simulatedPhone.setOnline(true));
  await expect(page.locator('.mobile-internet-access-failed')).toBeHidden();

  // Signing out takes the push registration away but keeps the account in the list.
  await signOut(page);
  await expect(accounts(page)).toHaveCount(1);
  // The answers in order: the first start, the renewed token, the new sign-in after the cookies
  // were cleared, and the sign-out. The second token is therefore posted twice before it is
  // deleted.
  expect(registrations).toEqual(
    [`POST ${first}`, `POST ${second}`, `POST ${second}`, `DELETE ${second}`].map((sent) => `${sent} 204`),
  );
  expect(await page.evaluate(() => window.simulatedPhone.state.isSubscribed)).toBe(false);
});

for (const platformId of ['android', 'ios'] as const) {
  test(`on ${platformId} a shared link, text and picture wait for the contribution application, once`, async ({
    page,
    platform,
  }) => {
    await page.goto(startPage(platform));
    // The platform is chosen before the app opens, so that the app runs on it from its start.
    await page.evaluate((id) => window.simulatedPhone.change({ platformId: id }), platformId);
    await openPhoneApp(page, platform);
    // The application would take the share away.
    await page.route('**/m/?ctr', (route) =>
      route.fulfill({
        body: '<head></head><h1>Contribute</h1>',
        headers: {
          'access-control-allow-origin': new URL(page.url()).origin,
          'access-control-allow-credentials': 'true',
        },
      }),
    );
    const takeShare = async () => {
      await page.getByRole('heading', { name: 'Contribute' }).waitFor();
      return page.evaluate(async () => {
        const json = window.MobilePersistenceService!.getRouteParams();
        await window.MobilePersistenceService!.removeRouteParams();
        // With the body emptied, the next call has to wait for the heading of a new launch and
        // can't find the one already seen.
        document.body.replaceChildren();
        return JSON.parse(json) as unknown;
      });
    };

    await share(page, { text: 'https://example.org/news' });
    // The type follows from what is shared: a bare address is a url, a picture is a file, and
    // "example.org is new" is a note, as it has words around the address.
    expect(await takeShare()).toEqual({ action: 'share', type: 'url', data: 'https://example.org/news' });
    await share(page, { name: 'a.png', dataUrl: 'data:image/png;base64,AA==' });
    expect(await takeShare()).toMatchObject({ type: 'file', data: expect.stringMatching(/a\.png$/) });
    await share(page, { text: 'example.org is new' }, true);
    expect(await takeShare()).toMatchObject({ type: 'note', data: 'example.org is new' });

    // Android still names what it started the app with.
    await page.goto(startPage(platform));
    // The share was removed when it was taken, so this start has to end in the portal and not in
    // the contribution again.
    await expect(portal(page)).toBeVisible();
  });
}

test('what is shared with somebody who writes on waits for his next contribution', async ({
  page,
  platform,
}) => {
  await openPhoneApp(page, platform);
  const contribute = () => page.evaluate(() => window.MobileHelperService!.goToPhoneApp({}, 'contribute'));
  await contribute();
  await page.getByRole('dialog').getByText('Web page').tap();
  const url = page.getByRole('textbox', { name: 'Address of the page' });
  await url.fill('https://example.org/begun');
  await page.getByRole('tab', { name: 'Note' }).tap();
  const note = page.getByRole('textbox', { name: 'Your note' });
  await note.pressSequentially('Lagoons');
  // The share arrives while a note is unfinished. The app has to ask first, and "Keep editing"
  // must leave "Lagoons" untouched while the share is put off.
  await share(page, { text: 'https://example.org/news' });
  await page.getByRole('button', { name: 'Keep editing' }).tap();
  await answerDevice(page, 'What you have shared will be there');
  await expect(note).toHaveValue('Lagoons');
  // A tap on the same spot would be the second of two.
  await page.waitForTimeout(500);
  await share(page, { text: 'Second thoughts' });
  await page.getByRole('button', { name: 'Keep editing' }).tap();
  await answerDevice(page, 'What you have shared will be there');
  // Its own tab holds a contribution that was begun before.
  await page.getByRole('button', { name: 'Preview' }).tap();
  await page.getByRole('button', { name: 'Discard' }).tap();
  await page.getByRole('button', { name: 'Leave', exact: true }).tap();
  await expect(note).toHaveValue('');
  await page.getByRole('tab', { name: 'Web page' }).tap();
  // Only the note was discarded: the address begun in the other tab has to be there still.
  await expect(url).toHaveValue('https://example.org/begun');
  await contribute();
  await page.getByRole('button', { name: 'Leave', exact: true }).tap();
  await expect(page.getByText('Check your contribution')).toBeVisible();
  await page.getByRole('button', { name: 'Discard' }).tap();
  await page.getByRole('button', { name: 'Leave', exact: true }).tap();
  // The text shared last has to turn up once the earlier contributions have been left, though it
  // was put off while the note was being written.
  await expect(page.getByRole('paragraph').getByText('Second thoughts')).toBeVisible();
});

test('what the phone opens in a page of its own knows him, and the desk keeps its session', async ({
  page,
  platform,
}) => {
  // The reader signs in at the desk first, and the phone is then opened for the editor in the same
  // browser, so two people's sessions have to live side by side.
  await page.goto('/sign-in/reader');
  await openPhoneApp(page, platform, 'editor');
  await page.evaluate('void mainChannel.request("controller:goToKorvane")');
  await expect(page.locator('.qivBandeauRight')).toContainText('Hugo Lambrecht');
  // The desk's own address, opened in the same tab, must show the reader again: the page that the
  // phone opened for the editor may not have taken over the session.
  await page.goto('/index.php');
  await expect(page.locator('.qivBandeauRight')).toContainText('Nora Sandoval');
});

test('back from an entity that the feed has opened leads to the document, to its list and to the portal', async ({
  page,
  platform,
}) => {
  await openPhoneApp(page, platform);
  await page.evaluate('void mainChannel.request("controller:goToLanternel")');
  const rows = page.locator('.feed-article');
  await rows.first().tap();
  await expect(page.locator('.article-content').first()).toBeVisible();
  // This leaves the feed for another application while a document is open. The first step back has
  // to cross over to that document, and only the second closes it.
  await page.evaluate('void mainChannel.request("controller:goToBrightfold", { route: "#entities/41" })');
  await expect(page.locator('.entity-home')).toBeVisible();
  await goBack(page);
  await expect(page.locator('.article-content').first()).toBeVisible();
  await goBack(page);
  await expect(page.locator('.article-content')).toBeHidden();
  await expect(rows.first()).toBeVisible();
  await goBack(page);
  await expect(portal(page)).toBeVisible();
  // The portal is already the first page, so another step back must neither leave it nor raise a
  // question.
  await goBack(page);
  await expect(portal(page)).toBeVisible();
  await expect(page.getByRole('alertdialog')).toBeHidden();
});

test('back from an entity or a search leads to the document with which the feed was opened', async ({
  page,
  platform,
}) => {
  await openPhoneApp(page, platform);
  // The route names a document, so the feed opens on it without a tap in its list. After the
  // entity, the whole hash is compared, which shows that the same document is back.
  const route = '#group/4/list/35/unprocessed/cdoc/1424';
  // The function runs in the page and can't see the variables of the test, so the route is handed
  // over as an argument.
  await page.evaluate((to) => window.MobileHelperService!.goToPhoneApp({ route: to }, 'quillet'), route);
  await expect(page.locator('.article-content').first()).toBeVisible();
  await page.evaluate('void mainChannel.request("controller:goToBrightfold", { route: "#entities/41" })');
  await expect(page.locator('.entity-home')).toBeVisible();
  await goBack(page);
  await expect(page.locator('.article-content').first()).toBeVisible();
  expect(new URL(page.url()).hash).toBe(route);

  // A second trip from the same document, now to a search, shows that the first return has left
  // the way back intact.
  await page.evaluate('void mainChannel.request("controller:goToMetasearch", { search: "wind" })');
  await expect(page.locator('.doclist-item').first()).toBeVisible();
  await goBack(page);
  await expect(page.locator('.article-content').first()).toBeVisible();
});

test('back from the feed’s first list leads to the portal, also when its menu has been open', async ({
  page,
  platform,
}) => {
  await openPhoneApp(page, platform);
  await page.evaluate(() => window.MobileHelperService!.goToPhoneApp({ route: '' }, 'quillet'));
  await button(page, 'Menu').click();
  await expect(page.locator('.accordeon')).toBeVisible();
  await goBack(page);
  await expect(page.locator('.accordeon')).toBeHidden();
  // The menu has used up one step back. This one must leave the feed and not stop at something
  // that the menu left in the history.
  await goBack(page);
  await expect(portal(page)).toBeVisible();
});

test('in the portal, back leads to none of the lists that were opened in the feed before', async ({
  page,
  platform,
}) => {
  await openPhoneApp(page, platform);
  await page.evaluate('void mainChannel.request("controller:goToLanternel")');
  await button(page, 'Menu').click();
  await page.getByRole('button', { name: 'Found on the web' }).click();
  // The chosen list has an address of its own in the feed, which is what could turn up again later
  // in the portal.
  await expect(page).toHaveURL(/#group/);
  await page.evaluate('void mainChannel.request("controller:goToBrightfold")');
  await expect(portal(page)).toBeVisible();
  await page.evaluate(() => (location.hash = '#dashboards/2'));
  await expect(page.locator('.widget').first()).toBeVisible();
  // The first step back closes the topic. The second finds nothing more in the portal and has to
  // stay there, not reopen the list of the feed.
  for (let turn = 0; turn < 2; turn += 1) {
    await goBack(page);
    await expect(portal(page)).toBeVisible();
  }
  // The address may end in a bare # at most, so no route of the feed or the topic is left in it.
  await expect(page).toHaveURL(/index\.html#?$/);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});

test('back from an entity that a document of the portal has opened leads to the document, and on to the topic', async ({
  page,
  platform,
}) => {
  await openPhoneApp(page, platform);
  await page.evaluate(() => (location.hash = '#dashboards/2'));
  await expect(page.locator('.widget').first()).toBeVisible();
  // Setting the hash adds an entry to the history, as a link would. The way is then portal, topic,
  // document, entity, and the steps back undo it one at a time.
  await page.evaluate(() => (location.hash = '#capitalized-documents/1424'));
  await page.locator('.entity-chip').first().click();
  await page.locator('.entity-popup-viewer').getByText('Voltane Grid', { exact: true }).click();
  await expect(page.locator('.entity-home')).toBeVisible();
  await goBack(page);
  await expect(page).toHaveURL(/#capitalized-documents\/1424$/);
  await expect(page.locator('.document-toolbar')).toBeVisible();
  await goBack(page);
  await expect(page).toHaveURL(/#dashboards\/2$/);
  await expect(page.locator('.widget').first()).toBeVisible();
  await goBack(page);
  await expect(portal(page)).toBeVisible();
  // Nothing lies before the portal's home.
  await goBack(page);
  await expect(page).not.toHaveURL(/capitalized-documents/);
  await expect(portal(page)).toBeVisible();
});

test('back closes the period of a search, then its filters', async ({ page, platform }) => {
  await openPhoneApp(page, platform);
  await page.evaluate(() => (window.location.hash = '#search?filters[query]=battery'));
  await page
    .getByRole('button', { name: /^Filter/ })
    .first()
    .tap();
  const filters = page.getByText('Kind of document');
  await page.locator('.q-chip', { hasText: 'Last year' }).tap();
  await expect(page.locator('.archive')).toBeVisible();
  // The period lies over the filters, so each step back may close only the uppermost layer, and
  // the search itself has to remain after both.
  await goBack(page);
  await expect(page.locator('.archive')).toBeHidden();
  await expect(filters).toBeVisible();
  await goBack(page);
  await expect(filters).toBeHidden();
  await expect(page).toHaveURL(/#search/);
});

test('back from what another app has shared, and from an application of the menu, leads to the topic', async ({
  page,
  platform,
}) => {
  await openPhoneApp(page, platform);
  await page.evaluate(() => (location.hash = '#dashboards/2'));
  await expect(page.locator('.widget').first()).toBeVisible();
  await share(page, { text: 'https://example.org/news' });
  await expect(page.getByText('Check your contribution')).toBeVisible();
  // This step back only raises a question. "Leave" then shows the form for an address, and it
  // takes another step back to reach the topic.
  await goBack(page);
  await button(page, 'Leave').click();
  await expect(page.getByLabel('Address of the page')).toBeVisible();
  await goBack(page);
  await expect(page.locator('.widget').first()).toBeVisible();
  expect(new URL(page.url()).hash).toBe('#dashboards/2');

  await page.evaluate('void mainChannel.request("controller:goToLanternel")');
  await expect(button(page, 'Menu')).toBeVisible();
  // The contribution now lies over the feed, and the feed over the topic, so the way back must
  // pass through the list of the feed before the topic shows again.
  await page.evaluate('void mainChannel.request("controller:goToContribute")');
  await page.getByRole('dialog').getByText('Web page').click();
  await expect(page.getByLabel('Address of the page')).toBeVisible();
  await goBack(page);
  await expect(page.locator('.feed-article').first()).toBeVisible();
  await goBack(page);
  await expect(page.locator('.widget').first()).toBeVisible();
  expect(new URL(page.url()).hash).toBe('#dashboards/2');
  // It has been left for good.
  await goBack(page);
  await expect(portal(page)).toBeVisible();
});
