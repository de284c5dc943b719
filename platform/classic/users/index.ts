/*
 * Lists people by group and answers the requests that add or delete one. The group id in the
 * request steers the page: it picks the rows, the marked menu entry and the group handed to the
 * button for adding. `new_user` returns a form whose hidden values name `create_user`, which
 * checks everything before it adds a row. The import page borrows groupMenu and IMPORT from here.
 */
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { labelled, words } from '../../core/words';
import { type User } from '../../data/types';
import { handOver, keepReachable } from '../../domain/people';
import type { ClassicModule } from '../../core/classic-module';
import { refuse } from '../pieces/answers';
import { form } from '../pieces/form';
import { label } from '../pieces/labels';
import { buttonBar, editButton, header, sideMenu } from '../pieces/page';
import { goTo, js } from '../pieces/script';
import { table } from '../pieces/table';
import { GROUP, groupField, groupOf, groupsOf, isBuiltIn } from './groups';
import { identityFields, readIdentity, TITLES } from './identity';

const EVERYBODY = words('Everybody', 'Tout le monde');

export const IMPORT = words('Import people', 'Importer des personnes');

export function groupMenu(call: Call, chosen: string) {
  // "Everybody" isn't a role, so it has no id in groupsOf and gets '' here. That is also what
  // `page` reads when the request names no group.
  const entries = [
    { id: '', name: call.say(EVERYBODY), members: call.table('users').all() },
    ...groupsOf(call),
  ];
  // For "Everybody", `id && …` gives '', and spreading that adds nothing, so its link carries no
  // `group` at all. An id such as "-1" is a text that isn't empty and is passed on.
  return sideMenu(
    'groups',
    label(call, 'users_section_groups'),
    entries.map(({ id, name, members }) => ({
      label: name,
      count: members.length,
      selected: id === chosen,
      onclick: goTo({ mod: 'users', section: 'users', ...(id && { group: id }) }),
    })),
  );
}

/**
 * For a built-in person `false` stands in place of the delete button. `delete_user` makes the same
 * test again, so the two must keep using the same rule.
 */
const actionsOf = (call: Call, user: User) =>
  buttonBar([
    editButton(call, user.name, js`Qiv.showPreferences(null, null, ${user.id})`),
    !isBuiltIn(user) && {
      label: labelled(call, label(call, 'main_delete'), user.name),
      icon: 'trash',
      look: 'icon',
      onclick: js`Qiv.moduleInAdmin.users.deleteUser(${user.id}, ${user.name})`,
    },
  ]);

export default {
  page(call) {
    const chosen = call.asked.text('group');
    // An empty id means everybody, whereas an id that fits no group ends the request as not found.
    const group = chosen ? groupOf(call, chosen) : undefined;
    // `toSorted` works on a copy, so the list that came from the table or the group keeps its
    // order.
    const people = (group?.members ?? call.table('users').all()).toSorted((one, other) =>
      one.name.localeCompare(other.name),
    );
    // Built once for the whole table, because the group cell below looks into it for every person
    // and groupsOf filters all users for each role.
    const groups = groupsOf(call);
    const add = buttonBar([
      { label: call.say(IMPORT), icon: 'upload', onclick: goTo({ mod: 'users', section: 'import' }) },
      {
        label: label(call, 'users_add'),
        icon: 'plus',
        look: 'main',
        onclick: js`Qiv.moduleInAdmin.users.addUser(${chosen})`,
      },
    ]);
    return {
      left: groupMenu(call, chosen),
      right: html`${header(label(call, 'users_section_users'), group?.name ?? call.say(EVERYBODY), add)}
      ${table(
        people,
        [
          {
            title: call.say(TITLES.name),
            cell: ({ name, job }) =>
              html`${name}
                <div class="help-block">${job}</div>`,
          },
          { title: call.say(TITLES.email), cell: ({ email }) => email },
          { title: call.say(GROUP), cell: (user) => groups.find(({ role }) => role === user.role)?.name },
          { title: label(call, 'main_actions'), cell: (user) => actionsOf(call, user), atEnd: true },
        ],
        call.say(words('Nobody is in this group.', 'Personne n’est dans ce groupe.')),
      )}`,
    };
  },

  // The group chosen on the page is preselected if the request brings it as `group`. When
  // everybody is shown it is '', which is no group's id.
  new_user(call) {
    return {
      html: form('new_user_form', { mod: 'users', action: 'create_user' }, [
        identityFields(call),
        groupField(call, call.asked.text('group')),
      ]),
    };
  },

  create_user(call) {
    const identity = readIdentity(call);
    // A refusal is recognised by its `respType` and goes back as the answer, before anything is
    // stored.
    if ('respType' in identity) return identity;
    // The form sends a group and the row keeps a role: "-1" gives the first of ROLES. An empty or
    // unknown id throws here, so no person is added without a role.
    const { role } = groupOf(call, call.asked.text('group'));
    // `import_users` fills in the same members for its readers, so a new member of User needs a
    // value in both places. The login is the address, and with its "@" it can't equal a role such
    // as "reader", the sign by which isBuiltIn knows its people.
    const user = call.table('users').add({
      ...identity,
      role,
      login: identity.email,
      lang: call.language,
      avatar: '',
      preferences: {},
      follows: [],
    });
    keepReachable(user, call);
    return { YUIParam: { id: user.id } };
  },

  delete_user(call) {
    const user = call.table('users').get(call.asked.text('id_user'));
    // Somebody who is already gone counts as deleted, so sending the request twice does no harm.
    if (!user) return {};
    if (isBuiltIn(user))
      return refuse(
        call,
        words("This person can't be deleted.", 'Cette personne ne peut pas être supprimée.'),
      );
    // This must come before the removal, so that `handOver` runs while the person is still in the
    // table.
    handOver(user, call);
    call.table('users').remove(user.id);
    return {};
  },
} satisfies ClassicModule;
