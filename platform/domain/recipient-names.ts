import type { Call } from '../core/call';

/** Stored recipients, such as "AddressbookGroup:2:Sales:12", as the address book has them today; deleted groups are none. */
export function recipientsToday(recipients: readonly string[], { table }: Call): string[] {
  return recipients.flatMap((recipient) => {
    const [kind, id] = recipient.split(':');
    if (kind === 'AddressbookGroup') {
      const group = table('addressbook-groups').get(id);
      const members = table('addressbook-contacts').filter(({ groups }) => groups.includes(id!));
      return group ? `${kind}:${id}:${group.name}:${members.length}` : [];
    }
    const label =
      kind === 'User' ? table('users').get(id)?.name : table('addressbook-contacts').get(id)?.mail;
    return label ? `${kind}:${id}:${label}` : recipient;
  });
}
