/*
 * Opens each address in the table while its configuration comes back empty, one test per address.
 * Both routes are in place before the page is visited: one empties the REST configuration, the
 * other strips the settings written into the analysts' HTML down to two keys. A page passes when
 * its selector shows and neither an uncaught exception nor a console error was collected on the
 * way.
 */
import { expect, test } from './fixtures';

/** By address, what shows where the platform's configuration is there but empty. */
const SCREENS: Record<string, string> = {
  '/m/': '.explorer-card',
  '/m/#dashboards/51': '.map__drawing :is(canvas, svg)',
  '/m/#capitalized-documents/1471': '.article-comments .comment-write',
  '/m/#search?filters[query]=solar': '.doclist-item',
  '/m/?qlt': '.feed-article',
  '/m/?ctr#note': '.field-body :is(textarea, [contenteditable=true])',
  '/m/?orb': '.doclist-item',
  '/m/?krv#rules': '.ruleItem',
  '/crn/-1/m/?crn#sourceform/web': '#source-form-submit',
  '/m/?doc': 'h1',
  '/index.php?mod=diff': '.tree-selector .tree-count',
  '/index.php?mod=nlyz': '.nlyz-graph .graphic :is(canvas, svg:not(.zelk-spinner))',
};

for (const [address, shows] of Object.entries(SCREENS)) {
  test(`a missing setting doesn’t break ${address}`, async ({ page }) => {
    await page.route(/\/rest\/config(\?|$)/, (route) => route.fulfill({ json: {} }));
    // The analysts' page holds its own settings. Without rights it would show no module.
    await page.route('**/index.php?*', async (route) => {
      const answer = await route.fetch();
      // The lookarounds leave the call itself in place, so the page still runs it, with a smaller
      // object. The dot stops at a line break: the object has to stand on one line to be found.
      const settings = /(?<=Qiv\.updateConfig\()\{.*\}(?=\);)/;
      const body = (await answer.text()).replace(settings, (all) => {
        const { perms, last_path } = JSON.parse(all) as Record<string, unknown>;
        return JSON.stringify({ perms, last_path });
      });
      await route.fulfill({ response: answer, body });
    });
    await page.request.get('/sign-in/editor', { maxRedirects: 0 });
    const complaints: string[] = [];
    page.on('pageerror', (error) => complaints.push(String(error)));
    page.on('console', (message) => message.type() === 'error' && complaints.push(message.text()));
    await page.goto(address);
    await expect(page.locator(shows).first()).toBeVisible();
    expect(complaints).toEqual([]);
  });
}
