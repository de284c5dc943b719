/*
 * Serves the contacts of the address book and lets editors import them from a CSV file, and people
 * export them as one. An import creates its contacts for real, line by line, so that the
 * resource’s own checks judge them, and takes them away again unless it was asked to save. Groups
 * are held by id in a contact and by name in the exported file, so both directions translate
 * between the two.
 */
import { File } from 'node:buffer';
import type { Call } from '../core/call';
import { decodeText, readCsv, writeCsv } from '../core/csv';
import { many, text } from '../core/fields';
import { foldText } from '../core/fold-text';
import { asText } from '../core/form';
import { invalid, Refusal } from '../core/refusal';
import { resource } from '../core/resource';
import { words, type Words } from '../core/words';
import { createContacts, USER_GROUPS, type Contact } from '../data/contacts';
import { isHeadOfPeople } from '../domain/people';

declare module '../core/resource' {
  interface Resources {
    'addressbook-contacts': Contact;
  }
}

/**
 * Gives undefined for a contact without an account, and also when the account is gone. The name of
 * the group is added on request alone; otherwise the spread of a false value adds nothing.
 */
function account({ userId }: Contact, call: Call): object | undefined {
  const user = call.table('users').get(userId);
  if (!user) return undefined;
  const { name, login, email, role } = user;
  const group = call.query.flag('with_usergroups') && { group: { name: call.say(USER_GROUPS[role]) } };
  return { name, login, email, ...group };
}

const HEAD = ['Name', 'Mail', 'Groups', 'Comment'];
/**
 * Asks for one @ and a dot somewhere behind it. Spaces, commas and semicolons are excluded, so two
 * addresses in one field don’t pass as one.
 */
const MAIL = /^[^@\s,;]+@[^@\s,;]+\.[^@\s,;]+$/;

/** The groups that a file names, by id or by name, with "|" between them. What is none is left as it is. */
function groupsOf(field: string, { table }: Call): string[] {
  const groups = table('addressbook-groups');
  const parts = field.split('|').map((part) => part.trim());
  // An id goes before a name. Names are compared in folded form on both sides.
  const find = (part: string) =>
    groups.get(part) ?? groups.find(({ name }) => foldText(name) === foldText(part));
  // Unknown parts must survive here, because needGroups names them in its refusal. The set removes
  // repetitions: if “Sales” has the id 2, then “2|Sales” gives just “2”.
  return [...new Set(parts.filter(Boolean).map((part) => find(part)?.id ?? part))];
}

/** Refuses a line whose group isn't there: its contact would miss what is sent to that. */
function needGroups(ids: string[], { table }: Call): void {
  const groups = table('addressbook-groups');
  const missing = ids.find((id) => !groups.get(id));
  if (missing === undefined) return;
  // A deleted group is still named in the message; for one that was never there, the text from the
  // file stands in.
  const name = groups.getDeleted(missing)?.name ?? missing;
  const message = words(`There is no group “${name}”.`, `Il n’y a pas de groupe « ${name} ».`);
  throw invalid([{ propertyPath: 'groups', message }]);
}

/** Reads a file with one contact in each line: name, mail, groups, comment. It may begin with the export's head. */
async function importContacts(call: Call): Promise<object> {
  call.need('editor');
  const { import_file: file, import_mode: mode, default_group_id: defaultGroup } = call.body;
  const lines = readCsv(file instanceof File ? decodeText(await file.arrayBuffer()) : asText(file));
  // The head has to go before the lines are numbered, as the messages are kept by index: 0 is the
  // first contact, not the head.
  if (lines[0] && isHeadOfPeople(lines[0])) lines.shift();
  const contacts = lines.map(([name = '', mail = '', ownGroups, comment = '']) => {
    // The default group counts where a line names none, and is not added to those that a line does
    // name.
    const groups = groupsOf(ownGroups || asText(defaultGroup), call).map((id) => ({ id }));
    // A list of addresses alone is one of contacts, too.
    return { name, mail: mail || (MAIL.test(name) ? name : ''), comment, groups };
  });
  const validations: Record<number, object> = {};
  const added: Contact[] = [];
  contacts.forEach((contact, index) => {
    try {
      // Checked before the row is created, so a line with an unknown group leaves nothing in the
      // table.
      needGroups(
        contact.groups.map(({ id }) => id),
        call,
      );
      // Each accepted contact is in the table when the next line is checked. That is how mailFault
      // notices an address that stands twice in the same file.
      const row = call.create('addressbook-contacts', contact);
      added.push(row);
    } catch (error) {
      // A refusal concerns its own line and the import goes on. Any other error is no matter of
      // the file and ends it.
      if (!(error instanceof Refusal)) throw error;
      validations[index] = error.toAnswer(call.language);
    }
  });
  if (mode === 'save_valid_contacts') {
    return {
      '@type': 'hydra:Collection',
      'hydra:member': added.map((row) => call.item('addressbook-contacts', row)),
    };
  }
  // Without the saving mode this was a trial: the rows are taken out again, and the answer holds
  // the lines as read with the messages for those refused.
  for (const row of added) call.table('addressbook-contacts').remove(row.id);
  return { contacts, validations };
}

function exportContacts({ table }: Call): Response {
  // Joins the names with the same sign at which groupsOf splits them, so an exported file can be
  // imported again.
  const namesOf = (ids: string[]) => ids.map((id) => table('addressbook-groups').get(id)?.name).join('|');
  const rows = table('addressbook-contacts')
    .all()
    .map(({ name, mail, groups, comment }) => [name, mail, namesOf(groups), comment]);
  return new Response(writeCsv([HEAD, ...rows]), {
    headers: {
      'content-type': 'text/csv; charset=utf-8',
      'content-disposition': 'attachment; filename="contacts.csv"',
    },
  });
}

/**
 * A missing address is allowed, unless the name contains an @: then it was probably put in the
 * wrong field.
 */
function mailFault({ id, mail, name }: Contact, { table }: Call): Words | undefined {
  if (!mail)
    return name.includes('@')
      ? words('The e-mail address stands in the name.', 'L’adresse e-mail figure dans le nom.')
      : undefined;
  if (!MAIL.test(mail)) return words('This is no e-mail address.', 'Cette adresse e-mail n’est pas valide.');
  const address = mail.toLowerCase();
  // Leaves out the contact itself, which could otherwise not be saved a second time. Capital
  // letters make no difference.
  return (
    table('addressbook-contacts').find((other) => other.id !== id && other.mail.toLowerCase() === address) &&
    words('There is a contact with this address already.', 'Un contact a déjà cette adresse.')
  );
}

export default resource('addressbook-contacts', {
  type: 'AddressBookContact',
  rows: createContacts,
  relations: { groups: 'addressbook-groups' },
  // The bare id of the account is replaced by what account finds for it.
  show: (contact, call) => ({ userId: undefined, user: account(contact, call) }),
  search: ({ name, mail }) => `${name} ${mail}`,
  filters: {
    filter_group: ({ groups }, wanted) => groups.some((id) => wanted.includes(id)),
    users_only: ({ userId }) => userId !== null,
    // The value “false” switches this filter off; with any other, contacts without an address are
    // left out.
    only_with_email: ({ mail }, [isAsked]) => isAsked === 'false' || mail !== '',
  },
  sorts: { fullName: ({ name }) => name, fullMail: ({ mail }) => mail },
  write: 'editor',
  accepts: {
    name: text({ max: 100 }),
    mail: text(),
    comment: text(),
    groups: many('addressbook-groups'),
  },
  blank: () => ({ name: '', mail: '', comment: '', groups: [], userId: null }),
  // An import shows the messages without their fields, so each names its own.
  check: (contact, call) => ({
    name: !contact.name && words('The name is missing.', 'Le nom est absent.'),
    mail: mailFault(contact, call),
  }),
  actions: { 'POST /import': importContacts, 'GET /export': exportContacts },
});
