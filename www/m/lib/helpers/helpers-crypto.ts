/** The UTF-8 form of a text, as a text of byte values. Line ends become single line feeds. */
export function base64Utf8Encode(text: string): string {
  return text.replace(/\r\n/g, '\n').replace(/[\u0080-\uFFFF]/g, (unit) => {
    const code = unit.charCodeAt(0);
    const last = 0x80 | (code & 63);
    return code < 0x800
      ? String.fromCharCode(0xc0 | (code >> 6), last)
      : String.fromCharCode(0xe0 | (code >> 12), 0x80 | ((code >> 6) & 63), last);
  });
}

const SEQUENCE =
  /[\xC0-\xDF][\x80-\xBF]|[\xE0-\xEF][\x80-\xBF]{2}|(?:[\xF0-\xF3][\x80-\xBF]|\xF4[\x80-\x8F])[\x80-\xBF]{2}/g;

/**
 * The text of a UTF-8 form. A character beyond 16 bits may be one sequence of four bytes, as the platform writes
 * it, or two of three, as `base64Utf8Encode` does.
 */
export function base64Utf8Decode(bytes: string): string {
  return bytes.replace(SEQUENCE, (sequence) => {
    let code = sequence.charCodeAt(0) & (0x7f >> sequence.length);
    for (let index = 1; index < sequence.length; index++)
      code = (code << 6) | (sequence.charCodeAt(index) & 63);
    return String.fromCodePoint(code);
  });
}

export function base64Encode(text: string): string {
  return btoa(base64Utf8Encode(text));
}

/** The text behind Base64; characters outside its alphabet, such as line breaks, are ignored. */
export function base64Decode(encoded: string): string {
  const pieces = encoded.replace(/[^A-Za-z0-9+/=]/g, '').split(/=+/);
  // A single character left over holds no whole byte, and `atob` would refuse all of it.
  const bytes = pieces.map((piece) => atob(piece.length % 4 === 1 ? piece.slice(0, -1) : piece));
  return base64Utf8Decode(bytes.join(''));
}

declare global {
  interface String {
    base64Encode(): string;
    base64Decode(): string;
    base64Utf8Encode(): string;
    base64Utf8Decode(): string;
  }
}

Object.assign(String.prototype, {
  base64Encode(this: string) {
    return base64Encode(this);
  },
  base64Decode(this: string) {
    return base64Decode(this);
  },
  base64Utf8Encode(this: string) {
    return base64Utf8Encode(this);
  },
  base64Utf8Decode(this: string) {
    return base64Utf8Decode(this);
  },
});
