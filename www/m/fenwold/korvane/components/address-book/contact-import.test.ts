/*
 * Drives ContactImport against a test platform that is started once and shared by the tests. Lines
 * of text go through simulateImport first, so the rows and their violations come from the
 * platform's answers, and edits, removals and saves then send further requests to it. Because the
 * platform outlives each test, its record of requests keeps growing and is compared with a length
 * noted just before.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import '@/corvex/stores/address-book-contact.store';
import { i18next } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import ContactImport, { simulateImport } from './contact-import';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  await i18next.init({ lng: 'en', ns: ['main'] });
  platform = await startPlatform();
  // A file can't be read on its way to this platform; its text can.
  vi.stubGlobal(
    'File',
    class {
      /**
       * Takes the parts only; the file name and type that importBody also passes are ignored.
       */
      constructor(private readonly parts: string[]) {}

      /**
       * FormData turns a value that is not a Blob into a string, so this text is what gets sent as
       * import_file.
       */
      toString() {
        return this.parts.join('');
      }
    },
  );
});
afterAll(() => platform.close());

/**
 * Each call already sends one simulation request, before the ContactImport exists.
 */
const read = async (...lines: string[]) =>
  new ContactImport({ check: await simulateImport(lines.join('\n')) });

it('lists faulty lines first, and only the answer to the last edit of a row counts', async () => {
  const contacts = await read('Bo,bo@a.org', 'Zed,zed', 'Émile,emile@a.org', 'Fay,fay@a.org');
  // Zed leads because his address is faulty; the valid rows follow by name. The collator places É
  // with E, so Émile stands before Fay, where a comparison by character code would put him last.
  expect(contacts.rows.map((row) => row.get('name'))).toEqual(['Zed', 'Bo', 'Émile', 'Fay']);
  const zed = contacts.rows.models[0]!;
  await platform.fail({ path: '/import', delay: 200 });
  zed.set({ mail: 'zed@a.org' });
  const afterSlowAnswer = contacts.isValid();
  zed.set({ mail: 'zed@' });
  expect(await afterSlowAnswer).toBe(false);

  // Only changes of name and mail are listened to, so of the next two edits just the second sends
  // a request, and the count grows by one.
  const { length } = platform.sent;
  zed.set({ comment: 'Needs no check' });
  zed.set({ mail: 'zed@a.org' });
  expect([await contacts.isValid(), platform.sent.length]).toEqual([true, length + 1]);
});

it('a repeated line is valid once the first is left out', async () => {
  const contacts = await read('Ann,twice@a.org', 'Ben,twice@a.org');
  expect(contacts.countFaulty()).toBe(1);
  // The single violation sits on the line that repeats the address. Removing the valid row makes
  // remove look for another row with the same address and check it again; isValid then waits for
  // that answer.
  contacts.remove(contacts.rows.find((row) => row.get('name') === 'Ann')!);
  expect(await contacts.isValid()).toBe(true);
});

it('tells which rows the server left out when it saved', async () => {
  const contacts = await read('Cy,cy@a.org', 'Di,di@a.org');
  // Checked alone, it passes.
  contacts.rows.models[1]!.set({ mail: 'cy@a.org' });
  // A recheck sends the edited row as a single line, so the server can't see that Cy has the same
  // address.
  expect(await contacts.isValid()).toBe(true);
  expect((await contacts.save()).leftOut.map((row) => row.get('name'))).toEqual(['Di']);
});

it('finds groups however they are written, and names those that there are not', async () => {
  const contacts = await read('Max,max@a.org,sales,buyer', 'Lea,lea@a.org,Salse');
  const [lea, max] = contacts.rows.models;
  // Max's group is written in lower case and is still found; a valid row has no violations
  // attribute at all, hence undefined.
  expect([lea!.get('violations')?.[0]?.message, max!.get('violations')]).toEqual([
    'There is no group “Salse”.',
    undefined,
  ]);
  lea!.set({ name: 'Léa' });
  // The new name triggers a recheck that sends the row's group again, so correcting another field
  // doesn't clear the violation.
  expect(await contacts.isValid()).toBe(false);
  // The group is written back as the user typed it, so that the line can be corrected, and the
  // comma before the empty comment is trimmed.
  expect(contacts.toLines()).toContain('Léa,lea@a.org,Salse\n');
});

it('a contact keeps all the groups of its line, and is named when it got the first one only', async () => {
  const contacts = await read('Gil,gil@a.org,Board|Press', 'Hal,hal@a.org,Sales');
  // The line that is saved names Board only. The contact gets both groups from the update that
  // follows, so an empty halfGrouped means that this second step succeeded too.
  expect(await contacts.save()).toEqual({ leftOut: [], halfGrouped: [] });
  const found = await mainChannel.request('store:address-book-contact:getCollection', { query: 'gil@a.org' });
  expect(found.pluck('groupName')).toEqual(['Board, Press']);

  // Makes that update fail while the import itself still works: Ida is stored with her first
  // group, so she is reported as half grouped and save doesn't reject.
  await platform.fail({ path: '/addressbook-contacts/', method: 'PATCH', status: 500 });
  const { halfGrouped } = await (await read('Ida,ida@a.org,Board|Press')).save();
  expect(halfGrouped.map((row) => row.get('name'))).toEqual(['Ida']);
});
