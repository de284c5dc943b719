/*
 * Checks the hashtag validators, the text methods that helpers-string adds to String.prototype,
 * and the Base64 methods. Loading the modules installs these methods, so the bare import of
 * helpers-crypto has to stay.
 */
import { describe, expect, it } from 'vitest';
import './helpers-crypto';
import { escapeHTMLTags, validateHashtagQuery, validateHashtagValue } from './helpers-string';

describe('texts', () => {
  it.each(['Stratégie_2024', 'a:b', 'x.y-z', 'Žilina', '×'])('take "%s" for a hashtag value', (value) => {
    expect(validateHashtagValue(value)).toBe(true);
    expect(validateHashtagQuery(`#${value}`)).toBe(true);
  });

  // The sign is no part of a value, so "#tag" fails here, and as a query it becomes "##tag". A
  // trailing line break fails too, because $ without the m flag matches only the very end.
  it.each(['#tag', 'two words', 'a/b', '', '5€', 'tag\n'])('refuse "%s" as a hashtag value', (value) => {
    expect(validateHashtagValue(value)).toBe(false);
    expect(validateHashtagQuery(`#${value}`)).toBe(false);
  });

  it('lose their accents, and their capitals where names are listed', () => {
    expect('ŸðÆ'.removeAccents()).toBe('YeÆ');
    expect('Éloïse Müller'.capitalizeName()).toBe('ELOISE MULLER');
    expect('éloïse'.capitalizeFirst()).toBe('Éloïse');
  });

  it('are escaped as the text of a node', () => {
    expect(escapeHTMLTags('a < "b" & c\u00A0d')).toBe('a &lt; "b" &amp; c&nbsp;d');
  });
});

describe('Base64 texts', () => {
  it.each([
    ['abc', 'YWJj'],
    ['é', 'w6k='],
    ['a\r\nb', 'YQpi'],
    ['€ and more', '4oKsIGFuZCBtb3Jl'],
    // Two sequences of three bytes, as stored texts have it.
    ['😀', '7aC97biA'],
  ])('write %j as "%s" and read it back', (text, encoded) => {
    expect(text.base64Encode()).toBe(encoded);
    // Encoding drops carriage returns, so the text that comes back is compared without them.
    expect(encoded.base64Decode()).toBe(text.replace('\r', ''));
  });

  it('are read with the four-byte characters of the platform, line breaks and rests', () => {
    // Buffer writes the emoji as one four-byte sequence, while base64Encode writes two of three
    // bytes; the decoder has to read both.
    const written = Buffer.from('© 2024 😀 Korvane').toString('base64');
    expect(written.base64Decode()).toBe('© 2024 😀 Korvane');
    expect('YW\nJj'.base64Decode()).toBe('abc');
    expect('YWJjZ'.base64Decode()).toBe('abc');
  });
});
