/*
 * Follows an endless list through a first page, a failed second one and its retry.
 */
import { expect, it } from 'vitest';
import { shows, useClassicPage } from '@classic/page/classic-page.testing';
import { all, one } from '@classic/shell/nodes';
import { Paginator } from './paginator';

const page = useClassicPage();

it('an endless list keeps its lines when a further page fails, and goes on from there', async () => {
  const paginator = new Paginator({
    data: { mod: 'conso', action: 'user_search' },
    perPage: 20,
    infinite_list: true,
    drawItem: ({ name }: { name: string }) =>
      Object.assign(document.createElement('li'), { textContent: name }),
  });
  paginator.setNode(one('#place'));
  await paginator.draw();
  // Set after the first page is drawn, so that the failure meets the second request.
  await page.fail();
  one('.paginator__foot button')!.click();
  (await shows('.error_io button')).click();
  await shows('.paginator__note');
  expect(new Set(all('li').map(({ textContent }) => textContent)).size).toBe(24);
  // The retry repeats offset 20, since the failed page added no lines; 20 and 4 make 24.
  expect(page.sent('user_search').map(({ offset }) => offset)).toEqual(['0', '20', '20']);
});
