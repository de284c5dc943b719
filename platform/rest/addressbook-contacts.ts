import { File } from 'node:buffer';
import type { Call } from '../core/call';
import { many, text } from '../core/fields';
import { asText } from '../core/form';
import { Refusal } from '../core/refusal';
import { resource } from '../core/resource';
import { words } from '../core/words';
import { createContacts, USER_GROUPS, type Contact } from '../data/contacts';

declare module '../core/resource' {
  interface Resources {
    'addressbook-contacts': Contact;
  }
}

function account({ userId }: Contact, { query, table }: Call): object | undefined {
  const user = table('users').get(userId);
  if (!user) return undefined;
  const { name, login, email, role } = user;
  return { name, login, email, ...(query.flag('with_usergroups') && { group: { name: USER_GROUPS[role] } }) };
}

/** Reads a file with one contact in each line: name, mail, id of a group, comment. */
async function importContacts(call: Call): Promise<object> {
  call.need('editor');
  const { import_file: file, import_mode: mode, default_group_id: group } = call.body;
  const lines = (file instanceof File ? await file.text() : asText(file)).split(/\r?\n/).filter(Boolean);
  const contacts = lines.map((line) => {
    const [name = '', mail = '', ownGroup, comment = ''] = line.split(',').map((part) => part.trim());
    const groups = [ownGroup || asText(group)].filter(Boolean).map((id) => ({ id }));
    return { name, mail, comment, groups };
  });
  const validations: Record<number, object> = {};
  const added: Contact[] = [];
  contacts.forEach((contact, index) => {
    try {
      const row = call.create('addressbook-contacts', contact);
      added.push(row);
    } catch (error) {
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
  for (const row of added) call.table('addressbook-contacts').remove(row.id);
  return { contacts, validations };
}

function exportContacts(call: Call): Response {
  const quoted = (value: string) => `"${value.replaceAll('"', '""')}"`;
  const rows = call
    .table('addressbook-contacts')
    .all()
    .map(({ name, mail, comment }) => [name, mail, comment].map(quoted).join(','));
  return new Response(['Name,Mail,Comment', ...rows].join('\r\n'), {
    headers: {
      'content-type': 'text/csv; charset=utf-8',
      'content-disposition': 'attachment; filename="contacts.csv"',
    },
  });
}

export default resource('addressbook-contacts', {
  type: 'AddressBookContact',
  rows: createContacts,
  relations: { groups: 'addressbook-groups' },
  show: (contact, call) => ({ userId: undefined, user: account(contact, call) }),
  search: ({ name, mail }) => `${name} ${mail}`,
  filters: {
    filter_group: ({ groups }, wanted) => groups.some((id) => wanted.includes(id)),
    users_only: ({ userId }) => userId !== null,
    only_with_email: ({ mail }, [isAsked]) => isAsked === 'false' || mail !== '',
  },
  sorts: { fullName: ({ name }) => name, fullMail: ({ mail }) => mail },
  write: 'editor',
  accepts: {
    name: text({ required: true, max: 100 }),
    mail: text({ pattern: /^[^@\s,]+@[^@\s,]+\.[^@\s,]+$/ }),
    comment: text(),
    groups: many('addressbook-groups'),
  },
  blank: () => ({ name: '', mail: '', comment: '', groups: [], userId: null }),
  check: ({ id, mail }, { table }) => ({
    mail:
      mail !== '' &&
      table('addressbook-contacts').find((other) => other.id !== id && other.mail === mail) &&
      words('There is a contact with this address already.', 'Un contact a déjà cette adresse.'),
  }),
  actions: { 'POST /import': importContacts, 'GET /export': exportContacts },
});
