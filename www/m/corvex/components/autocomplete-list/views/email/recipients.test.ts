/*
 * Pins down how recipients are read and written as text, which addresses a typed line yields and
 * how pasted contacts become import lines.
 */
import { expect, it } from 'vitest';
import { readAddresses, readContactLines, readRecipient, writeRecipient } from './recipients';

// Reading and writing again gives the same text, except that a bare address gains type and id 0,
// and a group without a count gains 0. The last part is a count for groups alone, so colons in
// names survive.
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
  // The domain is cut from both sides, so a row can list short names.
  const names = expected.replaceAll('@example.org', '');
  expect(
    readAddresses(line)
      .map((address) => address.replace('@example.org', ''))
      .join(','),
  ).toBe(names);
});

// Each line finds its own separator, a quoted value may span lines, and blank lines vanish.
// Somebody without a name is called by his address.
it.each([
  [
    'Yan;yan@example.org\n"Stone, Ann",ann@example.org',
    ['Yan,yan@example.org', '"Stone, Ann",ann@example.org'],
  ],
  ['Stone, Ann;ann@example.org;;Paris, Lyon', ['"Stone, Ann",ann@example.org,,"Paris, Lyon"']],
  ['Zoe\tzoe@example.org\t\t"one\ntwo"\r\n \nBob\tbob@', ['Zoe,zoe@example.org,,"one\ntwo"', 'Bob,bob@']],
  [
    'ann@example.org; bob@example.org',
    ['ann@example.org,ann@example.org', 'bob@example.org,bob@example.org'],
  ],
  [
    '"Stone, Ann" <ann@example.org>; bob@example.org, Ek, Bo <bo@example.org>;',
    ['"Stone, Ann",ann@example.org', 'bob@example.org,bob@example.org', '"Ek, Bo",bo@example.org'],
  ],
  ['ann@example.org <ann@example.org>', ['ann@example.org,ann@example.org']],
])('contacts written as %j are imported', (text, lines) => {
  expect(readContactLines(text)).toEqual(lines);
});
