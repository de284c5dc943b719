/*
 * Lists the discussion groups, builds the dialog that edits one, and saves, deletes, joins or
 * leaves them, all in the store behind `consultation(call)`. The id '0' stands for a group that is
 * yet to be made, both in the form and when it is saved; other ids go through `findGroup`, which
 * throws when there is no such group. The form, saving and deleting need an editor, while joining
 * and leaving are open to others as long as the group isn't private.
 */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { notFound } from '../../core/refusal';
import { words } from '../../core/words';
import type { DiscussionGroup } from '../../data/consultation';
import { refuseTakenName } from '../../domain/group-names';
import { refuse } from '../pieces/answers';
import { consultation, typed } from '../pieces/consultation';
import { checkBox, fieldGroup, form, textArea, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { keepOthersChanges, openedWith } from '../pieces/opening';

const POPULAR = 5;

/**
 * For a deleted group the refusal carries the name it had, so the person learns which one is gone.
 */
function findGroup(call: Call, id: string): DiscussionGroup {
  const { groups } = consultation(call);
  const group = groups.get(id);
  if (!group) throw notFound(groups.getDeleted(id)?.name);
  return group;
}

/**
 * Sorting by name comes first because `toSorted` is stable: among the popular ones, groups with
 * equally many members stay in name order, which also settles who gets the fifth place.
 */
function askedGroups(call: Call) {
  const all = consultation(call)
    .groups.all()
    .toSorted((one, other) => one.name.localeCompare(other.name));
  switch (call.asked.text('filter_type')) {
    case 'user':
      return all.filter(({ users }) => users.includes(call.asked.text('filter_value')));
    case 'popular':
      return all.toSorted((one, other) => other.users.length - one.users.length).slice(0, POPULAR);
    default:
      return all;
  }
}

function save(call: Call): ClassicAnswer {
  call.need('editor');
  const { groups } = consultation(call);
  const [id, name] = [call.asked.text('id'), typed(call, 'name')];
  if (!name) return refuse(call, words('A group needs a name.', 'Un groupe doit avoir un nom.'), 'name');
  const taken = refuseTakenName(groups, { id, name });
  if (taken) return refuse(call, taken, 'name');
  const values = {
    name,
    description: typed(call, 'description'),
    private: call.asked.flag('private'),
    users: call.asked.list('users'),
  };
  // A new group is stored at once and an existing one is looked up; both then take the same
  // assignment.
  const group = id === '0' ? groups.add(values) : findGroup(call, id);
  Object.assign(group, keepOthersChanges(call, group, values));
  return {};
}

export default {
  data: (call) => ({
    YUIParam: {
      groups: askedGroups(call).map((group) => ({
        ...group,
        name: html`${group.name}`,
        description: html`${group.description}`,
      })),
    },
  }),

  form(call) {
    call.need('editor');
    const id = call.asked.text('id');
    const group = id === '0' ? undefined : findGroup(call, id);
    const people = call
      .table('users')
      .all()
      .toSorted((one, other) => one.name.localeCompare(other.name));
    // Follows the order of `people` and drops ids that belong to nobody in the table. `openedWith`
    // gets this same list, so the recorded opening state matches the ticked boxes. A new group
    // starts with the person who asks.
    const chosen = people
      .map((user) => user.id)
      .filter((user) => (group?.users ?? [call.user.id]).includes(user));
    const members = people.map(({ id: value, name }) =>
      checkBox({ name: 'users[]', value, label: name, checked: chosen.includes(value) }),
    );
    const closed = words('Private: only its members read it', 'Privé : seuls ses membres le lisent');
    return {
      YUIParam: { title: label(call, group ? 'conso_edit_group' : 'conso_add_group') },
      html: form('group_form', { id, ...(group && openedWith({ ...group, users: chosen })) }, [
        textField({
          name: 'name',
          id: 'group_name',
          label: call.say(words('Name', 'Nom')),
          value: group?.name,
          required: true,
        }),
        textArea({
          name: 'description',
          id: 'group_description',
          label: 'Description',
          value: group?.description,
        }),
        html`<div class="classic-field">
          ${checkBox({ name: 'private', label: call.say(closed), checked: group?.private })}
        </div>`,
        fieldGroup(call.say(words('Members', 'Membres')), html`<div class="conso-members">${members}</div>`),
      ]),
    };
  },

  do(call) {
    const what = call.asked.text('what');
    if (what === 'save') return save(call);
    const { groups } = consultation(call);
    if (what === 'delete') {
      call.need('editor');
      groups.remove(call.asked.text('group_id'));
      return {};
    }
    const group = findGroup(call, call.asked.text('group_id'));
    if (group.private) return refuse(call, words('This group is private.', 'Ce groupe est privé.'));
    // Taking the id out first keeps it from standing there twice: with users 3 and 7, a second
    // subscription of 7 gives 3, then 3 and 7 again. Without 'subscribe' the person has simply
    // left.
    group.users = group.users.filter((id) => id !== call.user.id);
    if (what === 'subscribe') group.users.push(call.user.id);
    return {};
  },
} satisfies ClassicModule;
