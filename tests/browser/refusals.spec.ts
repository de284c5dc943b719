/*
 * Runs one step for each entry of a table: it opens a form, fills it, answers the change with a
 * refusal, and checks that the reason shows once and that the typed text is still there. An entry
 * either borrows role, address and opening steps from a shared screen or brings its own address.
 * Each step has a fresh page, and the soft expectations let later entries run when one of these
 * checks fails.
 */
import { expect, test, type Locator, type Page } from './fixtures';
import { said } from './said';
import { screens } from './screens';

const REASON = 'The moon is too full for this.';
const TYPED = 'Zephyrine';

/**
 * An entry needs a screen or an address; with neither there is nothing to open. If both are given,
 * the address wins, but the screen's own opening steps still run.
 */
interface Change {
  /** The request that is refused. */
  refused: RegExp;
  /** Where it begins: one of the screens, or an address. */
  screen?: string;
  address?: string;
  /**
   * Comes before the role of the screen. If neither names one, the editor signs in.
   */
  as?: 'reader' | 'editor' | 'admin';
  /** Leads on from there to the form. */
  open?: (page: Page) => Promise<void>;
  /** The form whose fields are filled. */
  form?: string;
  /** The button that sends it, in the form's dialog unless it says otherwise. */
  press: (page: Page) => Locator;
}

const MAIN = '.mdc-dialog__button--default';
/**
 * Covers both kinds of dialog. The last match in the document is taken, so a dialog placed after
 * another one is the one that is confirmed.
 */
const inDialog = (page: Page) => page.locator(`[role=dialog] ${MAIN}, .dialog_confirm button`).last();
/**
 * Takes the name first and the page later, so that the table can be written before a page exists.
 * The place may be a list of selectors, as for the profile, whose button is looked for on the page
 * and in a dialog.
 */
const button =
  (name: string, within = 'body') =>
  (page: Page) =>
    page
      .locator(within)
      .getByRole('button', { name: said(name) })
      .first();
const menu = (place: string, entry: string) => async (page: Page) => {
  // Waits for the place to have buttons, as its last one is then taken to be the menu's.
  await page.locator(place).getByRole('button').first().waitFor();
  await page.locator(place).getByRole('button').last().click();
  await page.getByRole('menuitem', { name: said(entry) }).click();
};

/** What users change, each by its own road to the server: stores, plain requests, dynamic pages. */
const changes: Record<string, Change> = {
  'the profile': {
    screen: 'profile',
    refused: /users/,
    form: '.preferences-page',
    press: button('Save', '.preferences-page, [role=dialog]'),
  },
  'a company': { screen: 'company form', refused: /companies/, form: '.company-edit', press: button('Save') },
  'a document': {
    screen: 'document: edit',
    refused: /capitalized-documents/,
    form: '.dialog',
    press: inDialog,
  },
  'a recommendation': {
    screen: 'document: recommend into inboxes',
    // The letters go wherever the click has put the focus. This entry names no form, so nothing
    // else is filled and the check of typed text is left out.
    open: async (page) => {
      await button('Add recipients', '.dialog')(page).click();
      await page.keyboard.type('Emm');
      await page.getByRole('option').first().click();
    },
    refused: /inbox/,
    press: inDialog,
  },
  'a comment': {
    address: '/m/#capitalized-documents/1471',
    refused: /comments/,
    form: '.comment-write',
    press: button('Publish', '.article-comments'),
  },
  'a report about a source': {
    address: '/m/#capitalized-documents/1463',
    open: menu('.document-toolbar', 'Report a problem with the source'),
    refused: /ajax/,
    form: '.sources-report',
    press: button('Send', '.sources-report'),
  },
  'a note': {
    screen: 'contribute: note',
    refused: /guess/,
    form: '.contribute-starter',
    press: button('Preview', '.contribute-actions'),
  },
  'a type of relation': {
    screen: 'administration of entities: Add a type of relation',
    open: async (page) => {
      // all() takes the selects that are there at that moment and doesn't wait. It relies on the
      // screen having been awaited before this runs.
      for (const select of await page.locator('.entity-admin-dialog .entity-type-select').all())
        await select.getByText(said('Product')).click();
    },
    refused: /link-?types/i,
    form: '.entity-admin-dialog',
    press: button('Create', '.entity-admin-dialog'),
  },
  'a newsletter': {
    address: '/m/#edit/newsletters',
    refused: /newsletters(\?|$)/,
    form: '.newsletter-editor',
    press: button('Save'),
  },
  // Its preview follows by itself, and takes nothing away.
  'a newsletter that has been there before': {
    address: '/m/#edit/newsletters/1',
    refused: /newsletters\/1(\?|$)/,
    form: '.newsletter-editor',
    press: button('Save'),
  },
  'the name of a newsletter template': {
    address: '/m/#edit/newsletters',
    open: async (page) => {
      // The order matters: the second button is reached through what the first one opens.
      for (const name of ['Template', 'Manage the templates']) await button(name)(page).click();
      // Until then the newsletter's own choice of templates shows.
      await button('Duplicate')(page).waitFor();
      await page.locator('.choice-card__name').getByText('Weekly letter').click();
      await button('Rename')(page).click();
    },
    refused: /newsletter-templates\/1$/,
    form: '[role=dialog]',
    press: button('Save', '[role=dialog]'),
  },
  'a contact': {
    screen: 'address book: contact',
    refused: /contacts/,
    form: '[role=dialog]',
    press: button('Add', '[role=dialog]'),
  },
  'a rule': {
    screen: 'editor of a rule',
    refused: /rules/,
    form: 'form:has(.field-actions)',
    press: button('Save'),
  },
  'an analysis': { screen: 'analysis form', refused: /mod\.php/, form: '[role=dialog]', press: inDialog },
  'a widget’s text': {
    address: '/m/#dashboards/3',
    as: 'admin',
    open: async (page) => {
      // Only a widget that holds free text will do, since its form must have a field to type in.
      await page.locator('.widget:has(.freetext-widget) .js-more button').first().click();
      await page.getByRole('menuitem', { name: said('Configure') }).click();
    },
    refused: /widgets/,
    form: '[role=dialog]',
    press: inDialog,
  },
  'a classic widget': {
    screen: 'classic form of a widget in the portal',
    refused: /ajax/,
    form: '#edit_form',
    press: inDialog,
  },
  'a subscription': {
    address: '/m/#newsletters/1',
    as: 'reader',
    refused: /subscribe/,
    press: button('Subscribe'),
  },
};

async function fill(form: Locator): Promise<void> {
  // Takes in plain fields as well as rich text. Inputs of other types, such as checkboxes or
  // numbers, are passed over.
  const fields = form.locator(
    'input:not([type]), input[type=text], input[type=email], textarea, [contenteditable=true]',
  );
  // all() returns at once, even with nothing, so the first visible field is awaited here. A form
  // without one fails at this point.
  await fields.locator('visible=true').first().waitFor();
  // Three fields at most are filled. That is enough, as the final check looks for the typed word
  // in the fields taken together.
  for (const field of (await fields.locator('visible=true').all()).slice(0, 3)) {
    // An editable element that is no input has no readOnly, which counts as open here. Fields for
    // searching and choosing are skipped.
    const isOpen = await field.evaluate(
      (element: HTMLInputElement) => !element.readOnly && !element.closest('[role=combobox], [role=search]'),
    );
    const isAddress = /mail/i.test((await field.getAttribute('name')) ?? '');
    if (isOpen) await field.fill(isAddress ? `${TYPED}@example.org` : TYPED);
  }
}

test('whatever is refused says why, once and in sight, and keeps what was typed', async ({
  browser,
  baseURL,
}) => {
  // Ten minutes, because all the entries run within this one test.
  test.setTimeout(600_000);
  for (const [name, { screen, open, refused, form, press, ...change }] of Object.entries(changes)) {
    await test.step(name, async () => {
      const start = screens.find((one) => one.name === screen);
      // A page made straight from the browser has a context of its own, so no entry inherits the
      // sign-in of the one before.
      const page = await browser.newPage({ baseURL });
      // Shares its cookies with the page, so the sign-in must come before the first visit. The
      // redirect needn't be followed for that.
      await page.request.get(`/sign-in/${change.as ?? start?.as ?? 'editor'}`, { maxRedirects: 0 });
      await page.goto(change.address ?? start!.address);
      await start?.open?.(page);
      if (start) await page.locator(start.shows).first().waitFor();
      await open?.(page);
      if (form) await fill(page.locator(form).first());
      let count = 0;
      // Set up only after the form is open and filled, so what the opening itself sends isn't
      // refused. Reading requests pass at all times and aren't counted.
      await page.route(refused, (route) => {
        if (route.request().method() === 'GET') return route.fallback();
        count++;
        // The dynamic pages refuse with status 200.
        const isClassic = /\.php/.test(route.request().url());
        // The same reason travels in two shapes: the dynamic pages put it into the body of a
        // successful answer, the others into a description with status 422.
        const classic = { respType: 'error', YUIParam: { error: REASON } };
        return route.fulfill({
          status: isClassic ? 200 : 422,
          json: isClassic ? classic : { 'hydra:description': REASON },
        });
      });
      await press(page).click();
      // Hidden copies of the reason don't count, but two visible ones fail the next line.
      const reason = page.getByText(REASON).locator('visible=true');
      await expect.soft(reason, name).toHaveCount(1);
      await expect.soft(reason, name).toBeInViewport();
      // Shows that the pattern has met a real change. More than one is allowed, as a form may send
      // several requests.
      expect.soft(count, name).toBeGreaterThan(0);
      if (form) {
        // Editable elements have no value, so their text is taken instead. An empty input stays an
        // empty string.
        const texts = await page
          .locator('input, textarea, [contenteditable=true]')
          .evaluateAll((fields: HTMLInputElement[]) =>
            fields.map((field) => field.value ?? field.textContent),
          );
        expect.soft(texts.join(), name).toContain(TYPED);
      }
      await page.close();
    });
  }
});
