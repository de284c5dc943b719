import { csvLine } from '@/lib/helpers/csv';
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

/** Somebody whom a mail program has written with or without his name, which may hold a comma. */
const PERSON = /("[^"]*"|[^"<>@]*)\s*<([^<>]*)>|([^\s,;<>"]+@[^\s,;<>"]+)/g;

/** A line; in quotes, a comment may hold several. */
const LINE = /(?:(?<![^\n\t,;])"(?:[^"]|"")*"|[^\n])+/g;

/** A name may hold a comma between semicolons, so what stands before the address tells. */
function separatorOf(line: string): string {
  if (line.includes('\t')) return '\t';
  const bare = line.replaceAll(/"[^"]*"/g, (value) => value.replaceAll(/[,;]/g, ' '));
  return /([,;])[^,;@]*@/.exec(bare)?.[1] ?? (bare.includes(';') ? ';' : ',');
}

function columnsOf(line: string): string[] {
  const separator = separatorOf(line);
  const value = new RegExp(
    ` *"((?:[^"]|"")*)" *(?:${separator}|$)|([^${separator}]*)(?:${separator}|$)`,
    'g',
  );
  const columns = [...line.matchAll(value)].map(
    ([, quoted, plain = '']) => quoted?.replaceAll('""', '"') ?? plain.trim(),
  );
  // The end is found once more.
  return columns.slice(0, -1);
}

/**
 * Typed or pasted contacts as lines for the import. Each line may be written in its own way: as a spreadsheet or a file has
 * it, or as people in a mail. Who has no name there is called by his address.
 */
export function readContactLines(text: string): string[] {
  return (text.match(LINE) ?? []).flatMap((written) => {
    const line = written.trim();
    if (!line) return [];
    const arePeople = readAddresses(line).length > 0 && (line.includes('<') || !line.includes('"'));
    if (!arePeople) return [csvLine(columnsOf(line))];
    const people = new Map<string, string>();
    for (const [, name = '', named, address = named!] of line.matchAll(PERSON))
      if (!people.has(address)) people.set(address, name.replaceAll(/^[\s,;]+|"|\s+$/g, '') || address);
    return [...people].map(([address, name]) => csvLine([name, address]));
  });
}
