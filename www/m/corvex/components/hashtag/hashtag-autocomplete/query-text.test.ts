/*
 * Checks how terms and hashtags are put into a query, and which hashtag is found at the cursor. A
 * "^" in the samples marks the cursor, going in and coming out.
 */
import { expect, it } from 'vitest';
import { addTerm, hashtagAt, takeHashtag, type Writing } from './query-text';

/**
 * For "#a^bc" this gives the text "#abc" and the cursor 2.
 */
const read = (marked: string): Writing => ({ text: marked.replace('^', ''), cursor: marked.indexOf('^') });
const write = ({ text, cursor }: Writing) => `${text.slice(0, cursor)}^${text.slice(cursor)}`;

/**
 * Terms that are not listed get blanks on both sides.
 */
const SPACES: Record<string, [boolean, boolean]> = {
  '#': [true, false],
  '(': [true, false],
  ')': [false, true],
};

it.each([
  ['^', 'AND', 'AND^'],
  ['#a^', 'AND', '#a AND^'],
  ['#a^bc', 'OR', '#abc OR^'],
  ['#a^ #b', 'AND', '#a AND^ #b'],
  ['^', '(', '(^'],
  ['(^', '#', '(#^'],
  ['#a^', ')', '#a)^'],
  ['#a^)', 'OR', '#a OR^)'],
  ['(^#a', 'OR', '(OR^ #a'],
  ['^#a', 'NOT', 'NOT^ #a'],
])('in "%s", the term %s makes "%s"', (before, term, after) => {
  expect(write(addTerm(read(before), term, ...(SPACES[term] ?? [true, true])))).toBe(after);
});

it.each([
  ['#ab^', 'abc', '#abc^'],
  ['#a^b AND', 'xyz', '#xyz^ AND'],
  ['#a AND ^', 'b', '#a AND #b^'],
  ['A^ND', 'z', 'AND #z^'],
  ['^#a', 'q', '#q^ #a'],
])('in "%s", the hashtag %s makes "%s"', (before, hashtag, after) => {
  expect(write(takeHashtag(read(before), hashtag))).toBe(after);
});

it('finds the hashtag that is being written', () => {
  // In "##a^" the nearer "#" begins the hashtag, and a word without "#" gives undefined.
  const found = ['a#b^', '##a^', '#^', 'AND^', '#énergie:v1.0_a-b^ OR'].map((text) => hashtagAt(read(text)));
  expect(found).toEqual(['b', 'a', '', undefined, 'énergie:v1.0_a-b']);
});
