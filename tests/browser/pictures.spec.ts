/*
 * Takes one picture through upload, cropping and saving in the portal, and then judges the result
 * by its pixels. The steps depend on each other: the first upload is cut off, a retry opens the
 * crop dialog, and the form closes only once the crop is confirmed. What counts at the end is the
 * image that the group's card really shows, not a message on the page.
 */
import { expect, test } from './fixtures';
import { openPortal } from './open-portal';

/** A picture whose left half is red and whose right half is blue. */
const PICTURE = `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="400">
  <rect width="300" height="400" fill="red"/><rect x="300" width="300" height="400" fill="blue"/></svg>`;

test('a group gets a picture of one’s own, cropped, also when the way to the server breaks', async ({
  page,
}) => {
  await openPortal(page, 'admin');
  await page.getByTitle('Configure the portal').click();
  const card = page.locator('.group-card', { hasText: 'Renewables' });
  await card.getByRole('button', { name: 'Actions' }).click();
  await page.getByText('Edit', { exact: true }).click();
  const form = page.getByRole('dialog', { name: 'Edit the group' });

  // `times: 1` cuts off just the first upload, so the one that "Try again" starts gets through to
  // the server.
  await page.route('**/data.php?action=store_upload*', (route) => route.abort(), { times: 1 });
  const file = { name: 'halves.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(PICTURE) };
  await form.locator('input[type="file"]').setInputFiles(file);
  await expect(form.getByRole('alert')).toContainText('The connection was lost');
  await form.getByRole('button', { name: 'Save' }).click();
  await expect(form).toContainText('Wait until the file has arrived, or remove it.');
  await form.getByRole('button', { name: 'Try again' }).click();

  // The right half comes into the frame.
  const crop = page.getByRole('dialog', { name: 'Crop' });
  const room = crop.getByRole('group');
  await expect(room.locator('img')).toHaveCSS('visibility', 'visible');
  const { x, y, width, height } = (await room.boundingBox())!;
  await page.mouse.move(x + width / 2, y + height / 2);
  await page.mouse.down();
  // Dragging 150 pixels to the left pulls the picture along, which brings its blue right half
  // under the frame.
  await page.mouse.move(x + width / 2 - 150, y + height / 2, { steps: 5 });
  await page.mouse.up();
  // Escape must not drop the crop: it raises a question, and "Keep editing" has to return to the
  // same dragged position, or the colours below would differ.
  await page.keyboard.press('Escape');
  const question = page.getByRole('dialog', { name: 'Leave without saving?' });
  await question.getByRole('button', { name: 'Keep editing' }).click();
  await crop.getByRole('button', { name: 'Confirm' }).click();
  await expect(crop).toHaveCount(0);
  await form.getByRole('button', { name: 'Save' }).click();
  await expect(form).toHaveCount(0);

  const colors = await card.locator('.explorer-card__picture').evaluate(async (element) => {
    const address = /url\("(.*)"\)/.exec(getComputedStyle(element).backgroundImage)![1]!;
    const picture = Object.assign(new Image(), { src: address });
    await picture.decode();
    const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 200 });
    const context = canvas.getContext('2d')!;
    context.drawImage(picture, 0, 0);
    // Samples two points at height 100, near the left edge and at 140; an uncropped picture would
    // give red at 10, and a point outside the picture would read as transparent.
    return [10, 140].map((left) => context.getImageData(left, 100, 1, 1).data.join());
  });
  expect(colors).toEqual(['0,0,255,255', '0,0,255,255']);
});
