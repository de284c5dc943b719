import type { Call } from '../core/call';
import { badRequest, gone } from '../core/refusal';
import { words, type Words } from '../core/words';
import type { Contact } from '../data/contacts';
import type { User } from '../data/types';
import { isSameAddress } from './people';

/** Somebody to whom something is sent. */
interface Receiver {
  name: string;
  mail: string;
  /** His account, if he has one. */
  user?: User;
}

const WAYS = {
  mail: {
    reaches: ({ mail }: Receiver) => mail !== '',
    without: words('Without an e-mail address', 'Sans adresse e-mail'),
  },
  inbox: {
    reaches: ({ user }: Receiver) => user !== undefined,
    without: words('Without an inbox', 'Sans boîte de réception'),
  },
};

const MOST_NAMES = 4;

function receiverOf(name: string, mail: string, userId: string | null, { table }: Call): Receiver {
  const users = table('users');
  const isHis = ({ email }: User) => mail !== '' && isSameAddress(email, mail);
  const user = users.get(userId) ?? users.find(isHis);
  return { name: user?.name || name || mail, mail: mail || (user?.email ?? ''), user };
}

/** The name of a recipient that is a group which the address book has no longer. */
export function deletedGroup(recipient: string, { data }: Call): string | undefined {
  const [kind, id = '', label = ''] = recipient.split(':');
  const groups = data.table('addressbook-groups');
  return kind === 'AddressbookGroup' && !groups.get(id) ? (groups.getDeleted(id)?.name ?? label) : undefined;
}

/** Who is meant by "AddressbookGroup:2:Sales:12", "AddressbookContact:7:ada@example.org", "User:3" or an address. */
function peopleOf(recipient: string, call: Call): Receiver[] {
  const [kind, id, ...rest] = recipient.split(':');
  const contacts = call.table('addressbook-contacts');
  const known = ({ name, mail, userId }: Contact) => receiverOf(name, mail, userId, call);
  if (kind === 'AddressbookGroup') return contacts.filter(({ groups }) => groups.includes(id!)).map(known);
  if (kind === 'User') return call.table('users').get(id) ? [receiverOf('', '', id!, call)] : [];
  const contact = contacts.get(id);
  // One who has left the address book still has his address.
  const label = id === undefined ? recipient : rest.join(':');
  return [contact ? known(contact) : receiverOf(label, label.includes('@') ? label : '', null, call)];
}

/** Whether none of these recipients has an address. */
export const reachesNobody = (recipients: readonly string[], call: Call) =>
  !recipients.some((recipient) => peopleOf(recipient, call).some(WAYS.mail.reaches));

function say(text: Words, names: string[]): Words {
  const shown = names.slice(0, MOST_NAMES).join(', ');
  const more = names.length - MOST_NAMES;
  return words(
    `${text.en}: ${shown}${more > 0 ? ` and ${more} more` : ''}.`,
    `${text.fr} : ${shown}${more > 0 ? ` et ${more} de plus` : ''}.`,
  );
}

/**
 * Everybody behind these recipients whom something reaches, each of them once, and a sentence that names the others.
 * Refuses to send to nobody.
 */
export function findReceivers(recipients: readonly string[], way: keyof typeof WAYS, call: Call) {
  const { reaches, without } = WAYS[way];
  const reached = new Map<string, Receiver>();
  const missed = new Set<string>();
  const deleted = new Set<string>();
  for (const recipient of recipients) {
    const people = peopleOf(recipient, call);
    const group = deletedGroup(recipient, call);
    if (group !== undefined) deleted.add(group);
    else if (people.length === 0) missed.add(`${recipient.split(':')[2] ?? recipient} (0)`);
    for (const person of people) {
      if (reaches(person)) reached.set(person.user?.id ?? person.mail.toLowerCase(), person);
      else missed.add(person.name);
    }
  }
  const sentences = [
    ...(missed.size > 0 ? [say(without, [...missed])] : []),
    ...(deleted.size > 0 ? [gone([...deleted])] : []),
  ];
  const unreached = words(sentences.map(({ en }) => en).join(' '), sentences.map(({ fr }) => fr).join(' '));
  if (reached.size === 0) {
    throw badRequest(
      words(
        `Nobody would get anything. ${unreached.en}`.trim(),
        `Personne ne recevrait rien. ${unreached.fr}`.trim(),
      ),
    );
  }
  return { reached: [...reached.values()], unreached: call.say(unreached) || undefined };
}

export const NO_ADDRESS = words('You have no e-mail address.', 'Vous n’avez pas d’adresse e-mail.');

/** For what goes to whoever asks for it. */
export function needAddress({ user }: Call): void {
  if (!user.email) throw badRequest(NO_ADDRESS);
}
