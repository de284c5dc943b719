/*
 * Tests two ways to import many things at once, through real requests to a whole platform. The
 * first sends a one-line file to each kind of base and reads the result back from the export; the
 * second posts lines with feeds. All tests share one platform and one signed-in session, so what a
 * case imports is still there for the next.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { createPlatform } from '../platform';

let platform: Awaited<ReturnType<typeof createPlatform>>;
let cookie = '';

beforeAll(async () => {
  platform = await createPlatform({ test: true });
  const { headers } = await platform.inject('/sign-in/admin');
  // The header can be one string or a list of them, and flat() evens that out. Only the part
  // before the first semicolon is sent back: 'a=1; Path=/' becomes 'a=1'.
  cookie = [headers['set-cookie']].flat()[0]!.split(';')[0]!;
});
afterAll(() => platform.close());

// Each row has the base, the line to import and the line that the export must then hold; undefined
// means none. The first two rows belong together: a line without a fourth column keeps the alias,
// and one that has it replaces the alias. Decimal commas come out as points.
it.each([
  ['gis', 'Brussels\t4,5\t50.85', 'Brussels\t4.5\t50.85\tBruxelles'],
  ['gis', 'Brussels\t4.5\t50.85\tBrussel', 'Brussels\t4.5\t50.85\tBrussel'],
  ['term', 'Qualité de l’air', 'Qualité de l’air\tfr\tWater and nature'],
  ['term', 'Jumelage\tFrançais\tDigital', 'Jumelage\tfr\tDigital'],
  ['term', 'Jumelles\tFR', 'Jumelles\tfr\t'],
  // Taken as another language, it would be found in the wrong texts.
  ['term', 'Zwilling\tde\tDigital', undefined],
  ['syno', 'Hydrogène\tH2\tFrançais', 'Hydrogène\tH2\tfr\t1\t'],
  ['syno', 'takeover\tacquisition\t\t0,5', 'takeover\tacquisition\ten\t0.5\tboth'],
])('imports into %s what a line gives, and keeps the rest of the entry: %s', async (context, line, entry) => {
  // A multipart body written by hand. Its boundary must be the one named in the header, and the
  // format asks for CRLF line ends and an empty line before the content.
  const file = `--x\r\nContent-Disposition: form-data; name="file"; filename="a.txt"\r\n\r\n${line}\r\n--x--\r\n`;
  const headers = { cookie, 'content-type': 'multipart/form-data; boundary=x' };
  const url = `/mod/kdbm/import.php?context=${context}`;
  await platform.inject({ method: 'POST', url, headers, payload: file });
  const { body } = await platform.inject({
    url: `/mod/kdbm/export.php?context=${context}`,
    headers: { cookie },
  });
  const name = line.split('\t')[0]!;
  // The tab after the name keeps longer names that begin alike from matching. Comparing the whole
  // list also fails if the import has made a second entry instead of changing the first.
  expect(body.split('\n').filter((one) => one.startsWith(`${name}\t`))).toEqual(entry ? [entry] : []);
});

it('adds feeds from lines of a spreadsheet, and warns of one that it refuses', async () => {
  // The separators differ on purpose: a semicolon, a comma with or without a space, or just a
  // space. One address has a comma of its own, one title looks like a host name, and the last line
  // has no scheme.
  const lines = [
    'https://b.example/feed;Journal B',
    'https://c.example/feed, Journal C',
    'https://d.example/feed,Journal D',
    'https://e.example/tag,1.xml Journal E',
    'https://g.example/feed,Journal.example',
    'www.f.example/feed Journal F',
  ];
  const send = async (text: string) => {
    const payload = `${new URLSearchParams({ mod: 'sources', action: 'save_many', lines: text })}`;
    const headers = { cookie, 'content-type': 'application/x-www-form-urlencoded' };
    const answer = await platform.inject({ method: 'POST', url: '/ajax.php', headers, payload });
    return answer.json<{ respType: string; html: string }>();
  };
  // The form still guards the last line.
  expect((await send(lines.join('\n'))).respType).toBe('warning');
  const addresses = [
    'b.example/feed',
    'c.example/feed',
    'd.example/feed',
    'e.example/tag,1.xml',
    'g.example/feed',
  ];
  // Sends the accepted addresses again without titles. The answer must name the feed that already
  // reads each one, which shows that address and title were split at the right place.
  const { html } = await send(addresses.map((address) => `https://${address}`).join('\n'));
  // Picks what stands between “ and ” before the word "reads", in the order of the addresses.
  expect(html.match(/(?<=“)[^”]+(?=” reads)/g)).toEqual([
    ...['B', 'C', 'D', 'E'].map((name) => `Journal ${name}`),
    'Journal.example',
  ]);
});
