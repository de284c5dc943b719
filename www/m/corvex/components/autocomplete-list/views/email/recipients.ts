import type { Id } from '@/lib/mvc';
import { isEmail } from '@/ui/form/validators';

export const RECIPIENT_TYPES = {
  contact: 'AddressbookContact',
  group: 'AddressbookGroup',
  user: 'User',
} as const;

/** One to whom something is sent. */
export interface Recipient {
  type: string;
  /** 0 for an address that the address book doesn't hold. */
  recordId: Id;
  /** The address of a contact; the name of a group or a user. */
  label: string;
  /** How many contacts a group has. */
  count?: number;
}

/** Reads "AddressbookGroup:5:Sales:12"; a bare address is a new contact. Names may hold colons. */
export function readRecipient(text: string): Recipient {
  const [type, id, ...rest] = text.split(':') as [string, ...string[]];
  if (id === undefined) return { type: RECIPIENT_TYPES.contact, recordId: 0, label: text };
  const recordId = Number.parseInt(id, 10) || 0;
  if (type !== RECIPIENT_TYPES.group) return { type, recordId, label: rest.join(':') };
  const count = rest.length > 1 ? Number.parseInt(rest.pop()!, 10) || 0 : 0;
  return { type, recordId, label: rest.join(':'), count };
}

export function writeRecipient({ type, recordId, label, count }: Recipient): string {
  const text = `${type}:${recordId}:${label}`;
  return type === RECIPIENT_TYPES.group ? `${text}:${count ?? 0}` : text;
}

/** How many people these are: a group counts by its members. */
export const countRecipients = (texts: readonly string[]): number =>
  texts
    .map(readRecipient)
    .reduce((sum, { type, count }) => sum + (type === RECIPIENT_TYPES.group ? (count ?? 0) : 1), 0);

/** The addresses of a typed or pasted line, with or without names. It has none if anything else stands there. */
export function readAddresses(text: string): string[] {
  const bare = text
    .replaceAll(/"[^"]*"/g, ' ')
    .replaceAll(/(?<![^\s,;])(?:[^\s;<>@]+\s+)*<([^<>]*)>/g, ' $1 ');
  const pieces = bare.split(/[\s,;]+/).filter(Boolean);
  return pieces.every(isEmail) ? [...new Set(pieces)] : [];
}

const quoted = (value: string) =>
  /^\s*".*"\s*$/.test(value) ? value : `"${value.trim().replaceAll('"', '""')}"`;

/** A line with other separators than the list's, or one name before its address as mail programs write it. */
function columnsOf(line: string, separator: string): string[] | undefined {
  const own = ['\t', separator, ',', ';'].find((one) => line.includes(one));
  if (own && own !== separator && !line.includes('<')) return line.split(own);
  return /^[\s,;]*"?([^"<>]+?)"?\s*<([^\s<>]+)>[\s,;]*$/.exec(line)?.slice(1);
}

/**
 * Lines for the import of contacts, one in each. A line may hold addresses alone, as mail programs write them, also between
 * those of a spreadsheet, which have semicolons.
 */
export function readContactLines(text: string, keepsNames = false): string[] {
  const [separator = ','] = /[,;]/.exec(text.replaceAll(/"[^"]*"/g, '')) ?? [];
  // Quotes are those of a name before its address.
  const isNamed = (line: string) => line.includes('"') || (keepsNames && line.includes('<'));
  return text.split('\n').flatMap((line) => {
    const addresses = readAddresses(line);
    // The recipients of a mail.
    const people = (keepsNames && line.match(/[^<>]+<[^<>]+>/g)) || [];
    const areSeveral = addresses.length > 1 && line.includes('<');
    if (addresses.length > 0 && addresses.length !== people.length && (areSeveral || !isNamed(line)))
      return addresses.map((address) => address + separator + address);
    const lines = areSeveral ? people : [line];
    return lines.map((one) => columnsOf(one, separator)?.map(quoted).join(separator) ?? one);
  });
}
