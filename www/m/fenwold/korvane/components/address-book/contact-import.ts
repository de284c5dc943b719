import AddressBookContacts from '@/corvex/collections/address-book-contacts.coll';
import type { ContactsCheck } from '@/corvex/components/upload/views/upload-batch.view';
import type AddressBookContact from '@/corvex/models/address-book-contact.model';
import AddressBookGroup from '@/corvex/models/address-book-group.model';
import { step } from '@/corvex/stores/store';
import { csvLine } from '@/lib/helpers/csv';
import { currentLanguage } from '@/lib/i18n';
import { MnObject, PageableCollection, type Collection, type Id, type Model } from '@/lib/mvc';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import { ask, type Violation } from '@/lib/server';

export interface ImportRowAttributes {
  name: string;
  mail: string;
  comment: string;
  groups: AddressBookGroup[];
  /** Absent in a valid row. */
  violations?: Violation[];
}

export type ImportRow = Model<ImportRowAttributes>;

export interface ImportResult {
  /** The server drops the rows that it refuses without a word. */
  leftOut: ImportRow[];
  /** Saved, but in their first group only. */
  halfGrouped: ImportRow[];
}

const PAGE_SIZE = 10;

function importBody(mode: 'simulation' | 'save_valid_contacts', csv: string): FormData {
  const body = new FormData();
  body.append('import_mode', mode);
  body.append('import_file', new File([csv], 'file.csv', { type: 'text/csv' }));
  return body;
}

/** Lets the server read and check lines of contacts; it stores nothing. */
export async function simulateImport(csv: string, defaultGroup?: Id): Promise<ContactsCheck> {
  const data = importBody('simulation', csv);
  if (defaultGroup !== undefined) data.append('default_group_id', String(defaultGroup));
  const url = getQivRestUrl('/addressbook-contacts/import');
  const accepts = (answer: unknown) => Array.isArray((answer as ContactsCheck | null)?.contacts);
  return ask<ContactsCheck>(url, { method: 'POST', data, accepts });
}

const violationsOf = (entry?: ContactsCheck['validations'][string]) =>
  entry?.violations?.length ? entry.violations : undefined;

/** The faulty ones come first, each kind by name. */
function readRows({ contacts, validations }: ContactsCheck): ImportRowAttributes[] {
  const { compare } = new Intl.Collator(currentLanguage());
  return contacts
    .map(({ name, mail, comment, groups }, line) => ({
      name: name ?? '',
      mail: mail ?? '',
      comment: comment ?? '',
      groups: (groups ?? []).map(({ id }) => AddressBookGroup.findOrCreate({ id })),
      violations: violationsOf(validations[line]),
    }))
    .sort(
      (one, other) => Number(!one.violations) - Number(!other.violations) || compare(one.name, other.name),
    );
}

const fieldsOf = (row: ImportRow) => [
  row.get('name'),
  row.get('mail'),
  String(row.get('groups')[0]?.id ?? ''),
];

/** For each row the contact that was made of it, if any. */
function matchStored(rows: ImportRow[], stored: AddressBookContact[]): (AddressBookContact | undefined)[] {
  const keyOf = ({ mail, name }: { mail: string; name: string }) => (mail || name).trim().toLowerCase();
  const byKey = new Map<string, AddressBookContact[]>();
  for (const contact of stored) {
    const key = keyOf(contact.attributes);
    byKey.set(key, [...(byKey.get(key) ?? []), contact]);
  }
  const isComplete = stored.length >= rows.length;
  return rows.map(
    (row, index) => byKey.get(keyOf(row.attributes))?.shift() ?? (isComplete ? stored[index] : undefined),
  );
}

/** A line that is sent names one group only. Answers false when the others couldn't be given. */
async function giveFurtherGroups(row: ImportRow, model?: AddressBookContact): Promise<boolean> {
  const groups = row.get('groups').map(({ id }) => id!);
  if (!model || groups.length < 2) return true;
  const request = { model, data: { groups } };
  return step((asked) =>
    mainChannel.request('store:address-book-contact:update', { ...request, ...asked }),
  ).then(
    () => true,
    () => false,
  );
}

/** The contacts of a file between its check and its saving. Triggers "change" when it knows more of them. */
export default class ContactImport extends MnObject<{ check: ContactsCheck }> {
  declare page: PageableCollection<ImportRow>;
  /** Changed, but the server couldn't be asked about them. */
  declare unchecked: Set<ImportRow>;
  /** The last check of each row that waits for one: the answers to earlier ones no longer count. */
  declare private checks: Map<ImportRow, Promise<unknown>>;

  get rows(): Collection<ImportRow> {
    return this.page.fullCollection!;
  }

  initialize() {
    this.unchecked = new Set();
    this.checks = new Map();
    this.page = new PageableCollection<ImportRow>([], { mode: 'client', state: { pageSize: PAGE_SIZE } });
    this.rows.reset(readRows(this.options.check));
    this.listenTo(this.rows, 'change:name change:mail', (row: ImportRow) => this.recheck(row));
  }

  countFaulty(): number {
    return this.rows.filter((row) => row.has('violations')).length;
  }

  /** The rows as lines that can be checked again. */
  toLines(): string {
    const groupsIn = (row: ImportRow) =>
      row.get('groups').map((group) => group.get('name') ?? String(group.id));
    return this.rows
      .map((row) => {
        const { name, mail, comment } = row.attributes;
        return `${csvLine([name, mail, groupsIn(row).join('|'), comment]).replace(/,+$/, '')}\n`;
      })
      .join('');
  }

  remove(row: ImportRow): void {
    this.rows.remove(row);
    this.unchecked.delete(row);
    this.checks.delete(row);
    // A line that only repeated this one is no longer at fault.
    const addressOf = (one: ImportRow) => one.get('mail').toLowerCase();
    const twin = this.rows.find((other) => addressOf(other) === addressOf(row));
    if (twin?.has('violations') && !row.has('violations')) this.recheck(twin);
    this.trigger('change');
  }

  /** The others are done with. */
  keep(rows: ImportRow[]): void {
    this.rows.reset(rows);
    for (const row of rows) this.recheck(row);
    this.trigger('change');
  }

  recheck(row: ImportRow): void {
    const end = (answer?: ContactsCheck) => {
      if (this.checks.get(row) !== check) return;
      this.checks.delete(row);
      if (answer) {
        this.unchecked.delete(row);
        row.set({ violations: violationsOf(Object.values(answer.validations)[0]) });
      } else this.unchecked.add(row);
      this.trigger('change');
    };
    const check = simulateImport(csvLine(fieldsOf(row))).then(end, () => end());
    this.checks.set(row, check);
  }

  /** Whether all rows are valid, once the checks under way have been answered. */
  async isValid(): Promise<boolean> {
    await Promise.all(this.checks.values());
    return this.countFaulty() === 0 && this.unchecked.size === 0;
  }

  async save(): Promise<ImportResult> {
    const rows = [...this.rows];
    const csv = rows.map((row) => `${csvLine([...fieldsOf(row), row.get('comment')])}\n`).join('');
    const request = { collection: new AddressBookContacts(), data: importBody('save_valid_contacts', csv) };
    const stored = await step((asked) =>
      mainChannel.request('store:address-book-contact:bulkAdd', { ...request, ...asked }),
    );
    const contacts = matchStored(rows, stored.models);
    const isGrouped = await Promise.all(rows.map((row, index) => giveFurtherGroups(row, contacts[index])));
    return {
      leftOut: rows.filter((_row, index) => !contacts[index]),
      halfGrouped: rows.filter((_row, index) => !isGrouped[index]),
    };
  }
}
