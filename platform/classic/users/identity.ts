/*
 * Draws the fields for a person's name, address and job, and reads back what they sent. The field
 * names in identityFields must stay the same as those that readIdentity asks for, since nothing
 * else ties the two together. readIdentity stores nothing: it returns either the trimmed values or
 * a refusal, and its caller has to tell the two apart before it saves.
 */
import type { Call } from '../../core/call';
import { words } from '../../core/words';
import type { User } from '../../data/types';
import { isSameAddress } from '../../domain/people';
import { refuse } from '../pieces/answers';
import { textField } from '../pieces/form';

/**
 * Callers know a refusal by its `respType`, so a member of that name must not be added here.
 */
type Identity = Pick<User, 'name' | 'email' | 'job'>;

export const TITLES = {
  name: words('Name', 'Nom'),
  email: words('E-mail address', 'Adresse e-mail'),
  job: words('Job', 'Fonction'),
};

export const identityFields = (call: Call, user?: Identity) => [
  textField({ name: 'name', id: 'f_name', label: call.say(TITLES.name), value: user?.name, required: true }),
  textField({
    name: 'email',
    id: 'f_email',
    label: call.say(TITLES.email),
    value: user?.email,
    type: 'email',
    required: true,
  }),
  textField({ name: 'job', id: 'f_job', label: call.say(TITLES.job), value: user?.job }),
];

/** What those fields sent, or why it can't be kept. */
export function readIdentity(call: Call, user?: User): Identity | ReturnType<typeof refuse> {
  // A field that wasn't sent gives undefined, which the defaults turn into ''. A missing name and
  // one of blanks alone are thus refused alike, and a missing job is kept as ''.
  const [name = '', email = '', job = ''] = ['name', 'email', 'job'].map((field) =>
    call.asked.texts(field)[0]?.trim(),
  );
  // The person is left out by object identity, so `user` must be the table's own row. With a copy,
  // his unchanged address would count as taken. Without `user`, the address is compared with
  // everybody's.
  const isTaken = call.table('users').find((other) => other !== user && isSameAddress(other.email, email));
  const fault =
    (!/^[^@\s]+@[^@\s]+$/.test(email) &&
      words('Enter a valid e-mail address.', 'Saisissez une adresse e-mail valide.')) ||
    (isTaken && words('Somebody else has this e-mail address.', 'Quelqu’un d’autre a cette adresse e-mail.'));
  // An empty name is reported before a fault in the address, so when both are wrong the answer is
  // about the name.
  if (!name) return refuse(call, words('Enter a name.', 'Saisissez un nom.'), 'name');
  return fault ? refuse(call, fault, 'email') : { name, email, job };
}
