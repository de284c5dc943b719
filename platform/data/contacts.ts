/*
 * Builds the address book: one contact for each user, then up to 60 persons from the companies of
 * the world. Both kinds are first brought to the same shape, and a last pass numbers them and
 * draws their groups. The dice have a fixed seed, so the order of these steps decides who gets
 * what.
 */
import { foldText } from '../core/fold-text';
import type { Role } from '../core/roles';
import { words, type Words } from '../core/words';
import { Dice } from './dice';
import type { World } from './world';

export interface Contact {
  id: string;
  name: string;
  mail: string;
  comment: string;
  /**
   * Ids from contactGroups; may be empty.
   */
  groups: string[];
  /** The user that the contact stands for. */
  userId: string | null;
}

export interface ContactGroup {
  id: string;
  name: string;
}

/** The groups that users belong to on the platform, by their role. */
export const USER_GROUPS: Record<Role, Words> = {
  reader: words('Readers', 'Lecteurs'),
  editor: words('Editors', 'Rédacteurs'),
  admin: words('Administrators', 'Administrateurs'),
};

/**
 * The position gives the id, so a name put in the middle renumbers those after it.
 */
const GROUPS = ['Board', 'Sales', 'Research partners', 'Press', 'Investors', 'Purchasing'];

export const contactGroups = (): ContactGroup[] =>
  GROUPS.map((name, index) => ({ id: String(index + 1), name }));

/** All users, then the people of other companies who get newsletters. */
export function createContacts(world: World): Contact[] {
  const dice = new Dice(51);
  const groupIds = contactGroups().map(({ id }) => id);
  // One contact in five has no group, three have one and one has two.
  const someGroups = () => dice.some(groupIds, dice.pick([0, 1, 1, 1, 2]));
  const users = world.users.map(({ id, name, email }) => ({
    name,
    mail: email,
    comment: '',
    userId: id as string | null,
  }));
  const others = world.persons.slice(0, 60).map(({ name, job, companyId }) => {
    const company = world.companies.find(({ id }) => id === companyId)!;
    // Each run of characters other than a to z becomes a single dot: "jean-luc petit" gives
    // "jean.luc.petit".
    const mailbox = foldText(name).replace(/[^a-z]+/g, '.');
    return {
      name,
      mail: `${mailbox}@${company.website.replace('https://www.', '')}`,
      comment: dice.chance(0.6) ? `${job.en}, ${company.name}` : '',
      userId: null,
    };
  });
  return [...users, ...others].map((contact, index) => ({
    ...contact,
    id: String(index + 1),
    groups: someGroups(),
  }));
}
