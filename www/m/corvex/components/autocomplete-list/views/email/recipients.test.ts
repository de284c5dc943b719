import { expect, it } from 'vitest';
import { readAddresses, readContactLines, readRecipient, writeRecipient } from './recipients';

it.each([
  ['ada@example.org', 'AddressbookContact:0:ada@example.org'],
  ['AddressbookContact:12:ada@example.org', 'AddressbookContact:12:ada@example.org'],
  ['AddressbookGroup:5:Sales: north:12', 'AddressbookGroup:5:Sales: north:12'],
  ['AddressbookGroup:5:Sales', 'AddressbookGroup:5:Sales:0'],
  ['User:7:Ada: research', 'User:7:Ada: research'],
])('the recipient "%s" is kept as "%s"', (given, kept) => {
  expect(writeRecipient(readRecipient(given))).toBe(kept);
});

it.each([
  ['ada@example.org', 'ada@example.org'],
  ['a@example.org; b@example.org,c@example.org d@example.org', 'a,b,c,d'],
  ['a@example.org Bea Berg <b@example.org>, "Cruz, Cleo" <c@example.org>;', 'a,b,c'],
  ['Cruz, Cleo <c@example.org>; Berg, Bea <b@example.org>', 'c,b'],
  ['a@example.org, a@example.org', 'a'],
  ['ada lovelace@example.org', ''],
  ['a@example.org; b@', ''],
  ['Sales', ''],
])('the line "%s" holds the addresses of %s', (line, expected) => {
  const names = expected.replaceAll('@example.org', '');
  expect(
    readAddresses(line)
      .map((address) => address.replace('@example.org', ''))
      .join(','),
  ).toBe(names);
});

it('lines of contacts may hold addresses alone, or be copied from a spreadsheet or a mail', () => {
  const [yan, many] = ['Yan;yan@example.org', 'ann@example.org; bob@example.org'];
  const copied = ['Zoe <zoe@example.org>', 'Zoe\tzoe@example.org'];
  expect(readContactLines(`${yan}\n"Zoe",zoe@example.org`, true)).toEqual([yan, '"Zoe";"zoe@example.org"']);
  const pairs = ['ann@example.org;ann@example.org', 'bob@example.org;bob@example.org'];
  const zoe = '"Zoe";"zoe@example.org"';
  expect(readContactLines([yan, ...copied, many].join('\n'), true)).toEqual([yan, zoe, zoe, ...pairs]);
  const written = '"Stone, Ann" <ann@example.org>; bob@example.org';
  for (const keepsNames of [false, true]) expect(readContactLines(written, keepsNames)).toEqual(pairs);
  const named = ['"Stone, Ann";"ann@example.org"', '"Bob";"bob@example.org"'];
  expect(readContactLines('"Stone, Ann" <ann@example.org>; Bob <bob@example.org>', true)).toEqual(named);
});
