/* What comes and goes with somebody's account, and what others see of him when it is gone. */
import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { words } from '../core/words';
import type { User } from '../data/types';
import { dropFromRules, replaceInRules } from './rule-uses';

const GONE = words('Former colleague', 'Ancien collègue');

/** What somebody wrote stays when his account goes. */
export const nameOfPerson = (id: string, call: Call) =>
  id && (call.table('users').get(id)?.name ?? call.say(GONE));

/** The same as an item of the REST API. */
export const personItem = (id: string, call: Call) =>
  call.nested('users', id) ??
  (id ? { '@id': `/rest/users/${id}`, '@type': 'User', name: call.say(GONE) } : null);

export const inboxOf = (userId: string, { table }: Call) =>
  table('baskets').find(
    ({ basketType, owners }) => basketType === Consts.BASKET_TYPE_INBOX && owners.includes(userId),
  );

const recommendsTo = (email: string) => (key: string, value: string) =>
  key === 'recommend' && value === email;

/** Mail programs don't mind capitals. */
export const isSameAddress = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

/** A spreadsheet's first line may tell what its columns hold. */
export const isHeadOfPeople = ([name = '', mail = '']: string[]) =>
  /^(name|nom)$/i.test(name) && /mail( address)?$/i.test(mail);

/**
 * Everybody with an account stands in the address book under his name of today, and has an inbox. Whoever stood there before
 * he got his account stays in his groups.
 */
export function keepReachable(user: User, call: Call, before: Partial<User> = {}): void {
  const { id, name, email } = user;
  const contacts = call.table('addressbook-contacts');
  const contact =
    contacts.find(({ userId }) => userId === id) ??
    contacts.find(({ mail, userId }) => userId === null && email !== '' && isSameAddress(mail, email));
  if (!contact) contacts.add({ name, mail: email, comment: '', groups: [], userId: id });
  else {
    contact.userId = id;
    if (before.name !== name) contact.name = name;
    if (before.email !== email) contact.mail = email;
  }
  if (before.email && before.email !== email) replaceInRules(call, recommendsTo(before.email), email);
  if (!inboxOf(id, call))
    call.table('baskets').add({
      name: 'Inbox',
      basketType: Consts.BASKET_TYPE_INBOX,
      owners: [id],
      newsletter: null,
    });
}

/** What a deleted person alone has looked after passes to whoever deletes him: it goes on, so somebody has to see it. */
export function handOver({ id, email }: User, call: Call): void {
  const { table, user: heir } = call;
  const inbox = inboxOf(id, call);
  for (const article of table('basket-articles').all())
    if (article.basket === inbox?.id) table('basket-articles').remove(article.id);
  if (inbox) table('baskets').remove(inbox.id);
  for (const contact of table('addressbook-contacts').all())
    if (contact.userId === id) table('addressbook-contacts').remove(contact.id);

  const without = (people: string[]) => people.filter((person) => person !== id);
  for (const owned of [
    ...table('dashboards').all(),
    ...table('newsletters').all(),
    ...table('baskets').all(),
  ]) {
    if (!owned.owners.includes(id)) continue;
    const others = without(owned.owners);
    owned.owners = others.length > 0 ? others : [heir.id];
  }
  for (const newsletter of table('newsletters').all())
    newsletter.subscribers = without(newsletter.subscribers);
  for (const analysis of table('analyze').all()) {
    analysis.shared = without(analysis.shared);
    if (analysis.owner === id) analysis.owner = heir.id;
  }
  for (const subject of table('subjects').all()) if (subject.subscriber === id) subject.subscriber = heir.id;
  for (const rule of table('rules').all()) if (rule.userId === id) rule.userId = heir.id;
  dropFromRules(call, recommendsTo(email));
}
