import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { notFound } from '../../core/refusal';
import { ROLES, type Role } from '../../core/roles';
import { words, type Words } from '../../core/words';
import type { ClassicModule } from '../../pages/classic-pages';
import { label } from '../pieces/labels';
import { buttonBar, editButton, header } from '../pieces/page';
import { goTo, js } from '../pieces/script';
import { table } from '../pieces/table';
import { TITLES } from './identity';

const NAMES: Record<Role, Words> = {
  reader: words('Readers', 'Lecteurs'),
  editor: words('Editors', 'Rédacteurs'),
  admin: words('Administrators', 'Administrateurs'),
};

/** People are grouped by their role. The ids of groups are below 0. */
export const groupsOf = (call: Call) =>
  ROLES.map((role, index) => ({
    id: String(-1 - index),
    role,
    name: call.say(NAMES[role]),
    members: call.table('users').filter((user) => user.role === role),
  }));

export function groupOf(call: Call, id: string) {
  const group = groupsOf(call).find((other) => other.id === id);
  if (!group) throw notFound();
  return group;
}

export default {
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
