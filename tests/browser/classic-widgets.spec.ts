/*
 * Drives the smaller widgets of the classic modules: a table with pages, a calendar, a slider for
 * hours and an upload area. Each is worked as a person would, with mouse and keys, and is judged
 * by the field it fills, the rows it shows or the request it sends. Failures are ordered after the
 * page has loaded, so that they meet the widget and not the page.
 */
import { expect, test, type Page } from './fixtures';

async function open(page: Page, query: string) {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto(`/index.php?${query}`);
}

test('a table tells of a failure and tries again, and an empty answer leaves no rows to the search', async ({
  page,
  fail,
}) => {
  await open(page, 'mod=stats&section=collected');
  await expect(page.locator('.pagination .current')).toBeVisible();
  await fail({ path: '^/ajax', status: 500 });
  await page.getByRole('button', { name: 'Collected documents' }).click();
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('button', { name: '2', exact: true }).click();
  // The second page begins at 26 and ends at 50, so a page holds 25 rows. It also shows that
  // paging works again after the failure.
  await expect(page.locator('.monitoring_label')).toContainText('26-50 of');
  // A period that ends in 1990 holds no documents; leaving the field is what sends it.
  await page.locator('#to').fill('01/01/1990');
  await page.locator('#to').blur();
  await expect(page.getByText('There is nothing to show.')).toBeVisible();
  await page.locator('.search_item input').press('Enter');
  // Enter in the search must not bring back rows of an earlier answer.
  await expect(page.locator('.data-table tr:visible')).toHaveCount(2);
});

test('a calendar opens once on the date of its field, turns by years and writes the chosen day', async ({
  page,
}) => {
  await open(page, 'mod=stats&section=collected');
  const [field, opener, calendar] = [
    page.locator('#from'),
    page.locator('#from_opener'),
    page.locator('.qivCalendar'),
  ];
  await field.fill('15/03/2020');
  // The second click of the pair must not open another calendar, which the single grid of days
  // below confirms.
  await opener.dblclick();
  await calendar.getByRole('button', { name: 'Next year' }).click();
  // From 2020 one step leads to 2021, whose neighbours are 2020 and 2022.
  await expect(calendar.locator('.year_switch')).toHaveText(['2020', '2022']);
  await expect(calendar.locator('.q-date__calendar-days')).toHaveCount(1);
  // Without the exact match, '5' would find 15 and 25 too. The days of neighbouring months are
  // left out by the class.
  await calendar.locator('.q-date__calendar-item--in').getByText('5', { exact: true }).click();
  await expect(field).toHaveValue('05/03/2021');
  await expect(opener).toBeFocused();

  await opener.press('Enter');
  // 'Today' turns the calendar but chooses nothing, so the field keeps its date after Escape.
  await calendar.getByRole('button', { name: 'Today', exact: true }).click();
  await expect(calendar.locator('.q-date__today')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(calendar).toHaveCount(0);
  await expect(field).toHaveValue('05/03/2021');

  await opener.click();
  // March 2021 ends on a Wednesday, so its last week is filled up to Sunday, 4 April. Choosing
  // that day has to write April, not March.
  await calendar.locator('.q-date__calendar-item--fill').last().click();
  await expect(field).toHaveValue('04/04/2021');

  // The keys lead from the chosen day into the month before, and the head follows.
  await opener.press('Enter');
  await expect(calendar.locator(':focus')).toHaveText('4');
  await page.keyboard.press('ArrowUp');
  await expect(calendar.locator('.qivCalendarHeader')).toHaveText('March 2021');
  // One row up is seven days back: from 4 April to 28 March.
  await expect(calendar.locator(':focus')).toHaveText('28');
  await page.keyboard.press('Enter');
  await expect(field).toHaveValue('28/03/2021');
  await expect(calendar).toHaveCount(0);
});

test('a thumb that is let go outside its track acts all the same', async ({ page }) => {
  await open(page, 'mod=stats&section=collected');
  await page.locator('#hours_min_thumb').hover();
  const { x, y } = (await page.locator('#hours_bg').boundingBox())!;
  await page.mouse.down();
  // The pointer ends 200 pixels below the track's top edge, so the thumb must follow the
  // horizontal movement alone.
  await page.mouse.move(x + 104, y + 200);
  await expect(page.locator('#hours_from')).toHaveValue('12');
  // The wait begins after the movement, so it is the release that has to send the request.
  const asked = page.waitForRequest((request) => Boolean(request.postData()?.includes('hours_from=12')));
  await page.mouse.up();
  await asked;
});

test('an upload that fails or is refused says so, and only an accepted one is announced', async ({
  page,
  fail,
}) => {
  await open(page, 'mod=users&section=users');
  await page.getByRole('button', { name: 'Import people' }).click();
  const choose = async (text: string) => {
    const chooser = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: 'Choose a file' }).click();
    await (await chooser).setFiles({ name: 'people.csv', mimeType: 'text/csv', buffer: Buffer.from(text) });
  };
  const person = 'Ada Quill;ada@example.org;Analyst';
  await fail({ path: 'import_users', status: 422 });
  for (const [text, problem] of [
    [person, 'This failure was ordered.'],
    [`${person}\n\nnonsense`, 'Line 3 can’t be read'],
  ] as const) {
    await choose(text);
    await expect(page.locator('.dropzone.error')).toContainText(problem);
    await page.getByRole('button', { name: 'Try again' }).click();
  }
  await expect(page.getByText('The file was uploaded.')).toHaveCount(0);
  // A spreadsheet may write commas, and what its columns hold.
  await choose(`Name,E-mail,Job\n${person.replaceAll(';', ',')}`);
  await expect(page.getByText('ada@example.org')).toBeVisible();
  await expect(page.getByText('The file was uploaded.')).toBeVisible();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await page.getByRole('button', { name: 'Import people' }).click();
  // A `DataTransfer` can exist only in the browser, so it is built there, and the handle gives the
  // same object to both drag events.
  const dataTransfer = await page.evaluateHandle((text) => {
    const dragged = new DataTransfer();
    dragged.items.add(new File([text], 'people.csv'));
    return dragged;
  }, `Max Quill;max@example.org\nPeter <b>New</b>;agnes.mbaye@korvane.example;Sales`);
  await page.dispatchEvent('.dropzone', 'dragover', { dataTransfer });
  await expect(page.getByRole('button', { name: 'Choose a file' })).toBeHidden();
  await page.dispatchEvent('.dropzone', 'drop', { dataTransfer });
  await expect(page.getByText('max@example.org')).toBeVisible();
  // Max is the one new person. Peter's address is known already, so he is left out, and his name
  // must show its brackets as text.
  await expect(page.getByRole('alertdialog')).toContainText('New people: 1. Left out');
  await expect(page.getByRole('alertdialog')).toContainText('known already: Peter <b>New</b>.');
});
