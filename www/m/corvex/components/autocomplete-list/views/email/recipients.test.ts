import { expect, it } from 'vitest';
import { readRecipient, writeRecipient } from './recipients';

it.each([
  ['ada@example.org', 'AddressbookContact:0:ada@example.org'],
  ['AddressbookContact:12:ada@example.org', 'AddressbookContact:12:ada@example.org'],
  ['AddressbookGroup:5:Sales: north:12', 'AddressbookGroup:5:Sales: north:12'],
  ['AddressbookGroup:5:Sales', 'AddressbookGroup:5:Sales:0'],
  ['User:7:Ada: research', 'User:7:Ada: research'],
])('the recipient "%s" is kept as "%s"', (given, kept) => {
  expect(writeRecipient(readRecipient(given))).toBe(kept);
});
