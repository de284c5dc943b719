/*
 * Drives the portal's company, edit and comparison pages through the browser while chosen requests
 * are made to fail or to lag. The faults are set on the server under `/test/faults` or through the
 * `fail` fixture, and must be in place before the click or reload that they are to hit. The checks
 * then look at what survives: typed text, the list of compared names and its order, and what is
 * sent on saving.
 */
import { expect, test } from './fixtures';

test('a company opens from its topic, is checked before it is saved, and shows its changes', async ({
  page,
  fail,
}) => {
  await fail({ path: '/news', status: 500 });
  await page.goto('/m/#groups/1/dashboards/3');
  await page.getByRole('button', { name: 'Helvarion Energy' }).first().click();
  await expect(page).toHaveURL(/dashboards\/3\/companies\/41$/);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.locator('.company-panel__news li').first()).toBeVisible();

  const save = page.getByRole('button', { name: 'Save' });
  await page.getByRole('button', { name: 'Edit' }).click();
  // What wasn't changed isn't sent: the company would count as corrected.
  await fail({ method: 'PATCH', path: '^/rest/companies/41$', status: 422 });
  await save.click();
  // The form has to be closed for this button to be used again, so the click also shows that the
  // save without changes went through despite the 422 waiting for a PATCH.
  await page.getByRole('button', { name: 'Edit' }).click();
  // The 422 was never used up; left in place, it could answer the real save further down.
  await page.request.delete('/test/faults');
  await page.locator('[name="name"]').fill('');
  await page.getByRole('button', { name: 'Cancel' }).click();
  // The emptied name has to outlive the question, since the next save expects the complaint about
  // it beside the one about LinkedIn.
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await page.getByLabel('LinkedIn').fill('no address');
  await save.click();
  await expect(page.getByText('Enter the name of the company.')).toBeVisible();
  await expect(page.getByText('Enter an address such as https://example.com.')).toBeVisible();

  await page.locator('[name="name"]').fill('Helvarion Group');
  await page.getByLabel('LinkedIn').fill('network.example/helvarion');
  await fail({ path: '^/rest/companies/41$', method: 'PATCH', status: 500 });
  await save.click();
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  // A failed save leaves the form open with what was typed, so the next click can send the same
  // changes again.
  await expect(page.locator('[name="name"]')).toHaveValue('Helvarion Group');

  // Waiting starts before the click, as a request sent earlier than the listener would be missed.
  const saving = page.waitForRequest((request) => request.method() === 'PATCH');
  await save.click();
  expect(Object.keys((await saving).postDataJSON())).toEqual(['informations']);
  await expect(page.locator('.company-viewer h1')).toHaveText('Helvarion Group');
  await expect(page.getByRole('link', { name: 'LinkedIn' })).toHaveAttribute(
    'href',
    /network.example.helvarion$/,
  );
});

test('a reader gets no form by its address', async ({ page }) => {
  await page.request.get('/sign-in/reader');
  for (const address of ['edit/dashboards/3', 'edit/dashboards', 'edit/companies/41']) {
    // Going from one `#` address to another on the same page doesn't load it anew; the blank page
    // in between makes every address start the app afresh.
    await page.goto('about:blank');
    await page.goto(`/m/#${address}`);
    await expect(page.getByRole('heading', { name: 'You can’t edit this' })).toBeVisible();
  }
});

test('a topic is compared with others and with entities', async ({ page }) => {
  await page.goto('/m/#battlecards/3');
  const names = page.locator('.battlecard__header h2');
  for (const name of ['Solar power', 'Helvarion Energy']) {
    await page.getByLabel('Compare with').fill(name);
    await page.getByRole('option', { name }).first().click();
    // Waits until the chosen one has arrived as the last column, so the next choice starts from a
    // settled list and the order stays predictable.
    await expect(names.last()).toHaveText(name);
  }
  // Index 2 is the third column, Helvarion Energy after Green hydrogen and Solar power: an entity
  // has to show widgets as well.
  await expect(page.locator('.battlecard').nth(2).locator('.widget').first()).toBeVisible();
  await page.getByRole('button', { name: 'Take Solar power out' }).click();
  await expect(names).toHaveText(['Green hydrogen', 'Helvarion Energy']);

  // The name of the next one, typed while the chosen one is on its way, stays.
  await page.request.post('/test/faults', { data: { path: '^/rest/dashboards/\\d', delay: 1000, times: 1 } });
  const next = page.getByLabel('Compare with');
  await next.fill('Offshore wind');
  await page.getByRole('option', { name: 'Offshore wind' }).first().click();
  // The delay of 1000 ms leaves time to type this before Offshore wind arrives; its arrival must
  // not empty the field.
  await next.fill('Nordalis');
  await expect(names.last()).toHaveText('Offshore wind');
  await expect(next).toHaveValue('Nordalis');

  // One that couldn't be had is offered again.
  await page.request.post('/test/faults', {
    data: { path: '^/rest/dashboards/\\d', status: 500, times: 1 },
  });
  await next.fill('Grid storage');
  const choice = page.getByRole('option', { name: 'Grid storage' }).first();
  await choice.click();
  await page.getByRole('button', { name: 'Close' }).click();
  await next.click();
  await expect(choice).toBeVisible();

  // One that can't be had after a reload is there again after the next, whatever is added meanwhile.
  await page.request.post('/test/faults', {
    data: { path: '^/rest/entities/\\d', status: 500, times: 1 },
  });
  await page.reload();
  await page.getByRole('button', { name: 'Close' }).click();
  await next.fill('Solar power');
  await page.getByRole('option', { name: 'Solar power' }).first().click();
  await expect(names).toHaveText(['Green hydrogen', 'Offshore wind', 'Solar power']);
  await page.reload();
  // Before the first reload the order was Green hydrogen, Helvarion Energy, Offshore wind.
  // Helvarion Energy failed to load and Solar power was added meanwhile, so the one that was
  // missing comes back at the end instead of in its old second place.
  await expect(names).toHaveText(['Green hydrogen', 'Offshore wind', 'Solar power', 'Helvarion Energy']);
});
