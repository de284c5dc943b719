/*
 * Sorts people into one group per role and gives the other screens ways to list, find and choose
 * such a group. Nothing about a group is stored: groupsOf builds the groups from ROLES and the
 * users table at every call, and groupOf and groupField work on its result. An id travels to the
 * browser in links and form values and comes back through groupOf, which turns it into a role
 * again. The default export shows the groups as a table.
 */
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { notFound } from '../../core/refusal';
import { ROLES } from '../../core/roles';
import { words } from '../../core/words';
import { USER_GROUPS } from '../../data/contacts';
import type { User } from '../../data/types';
import type { ClassicModule } from '../../core/classic-module';
import { selectField } from '../pieces/form';
import { label } from '../pieces/labels';
import { buttonBar, editButton, header } from '../pieces/page';
import { goTo, js } from '../pieces/script';
import { table } from '../pieces/table';
import { TITLES } from './identity';

export const GROUP = words('Group', 'Groupe');

/** People are grouped by their role. The ids of groups are below 0. */
export const groupIdOf = ({ role }: Pick<User, 'role'>) => String(-1 - ROLES.indexOf(role));

/**
 * The groups stand in the order of ROLES, and a role that nobody has still gives a group, with an
 * empty `members`. The first role gets the id "-1" and the second "-2", so a new order of ROLES
 * gives the groups other ids.
 */
export const groupsOf = (call: Call) =>
  ROLES.map((role) => ({
    id: groupIdOf({ role }),
    role,
    name: call.say(USER_GROUPS[role]),
    members: call.table('users').filter((user) => user.role === role),
  }));

export function groupOf(call: Call, id: string) {
  // Ids are compared as text, so an empty id matches no group and is refused like an unknown one.
  // Callers for whom an empty id means everybody must test for it first.
  const group = groupsOf(call).find((other) => other.id === id);
  if (!group) throw notFound();
  return group;
}

/** The people whom "/sign-in" offers, each by his group, and who own the sample data. */
export const isBuiltIn = ({ login }: User) => ROLES.some((role) => role === login);

export function groupField(call: Call, value: string) {
  // Keys such as "-1" keep the order in which they were added. Whole numbers from 0 up would be
  // put in rising order by JavaScript, whatever the order of the groups.
  const choices = Object.fromEntries(groupsOf(call).map(({ id, name }) => [id, name]));
  return selectField({ name: 'group', id: 'f_group', label: call.say(GROUP), value, choices });
}

export default {
  // The name leads to the list of the group's people, while the edit button hands the group's id
  // to `Qiv.showPreferences`, in the place where index.ts passes a person's id.
  page: (call) => ({
    right: html`${header(label(call, 'users_section_groups'))}
    ${table(groupsOf(call), [
      {
        title: call.say(TITLES.name),
        cell: ({ id, name }) =>
          html`<a href="#" onclick="${goTo({ mod: 'users', section: 'users', group: id })}">${name}</a>`,
      },
      { title: call.say(words('Members', 'Membres')), cell: ({ members }) => members.length, atEnd: true },
      {
        title: label(call, 'main_actions'),
        atEnd: true,
        cell: ({ id, name }) =>
          buttonBar([editButton(call, name, js`Qiv.showPreferences(null, null, ${id})`)]),
      },
    ])}`,
  }),
} satisfies ClassicModule;
