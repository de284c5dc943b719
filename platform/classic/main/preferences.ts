/*
 * Shows and saves the preferences of one person or of all members of a group, with the same
 * "Display" tab for both. The dialog carries the values it was opened with in the hidden field
 * "opened", and saving compares what was sent with them. Only what was really changed is then
 * written, which lets members of a group differ in the rest. A person's save first stores
 * identity, group and skills and leaves the display to saveDisplay, where a group's save goes
 * directly.
 */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import { docPropertiesOf } from '../../config';
import type { Call } from '../../core/call';
import { asText } from '../../core/form';
import { html } from '../../core/html';
import { LANGUAGES, words, type Words } from '../../core/words';
import type { User } from '../../data/types';
import { tabbedDialog, type DialogTab } from '../pieces/answers';
import { checkBox, fieldGroup, hiddenFields, selectField } from '../pieces/form';
import { label } from '../pieces/labels';
import { keepOthersChanges, openedWith } from '../pieces/opening';
import { button } from '../pieces/page';
import { groupField, groupIdOf, groupOf, isBuiltIn } from '../users/groups';
import { identityFields, readIdentity } from '../users/identity';

/**
 * The keys are what the stored text holds, and their order here is the order in which that text is
 * written again.
 */
const PROPERTIES: Record<string, Words> = {
  source: words('Source', 'Source'),
  date_article: words('Date', 'Date'),
  author: words('Author', 'Auteur'),
  language: words('Language', 'Langue'),
  truth: words('Reliability', 'Fiabilité'),
  relevance: words('Relevance', 'Pertinence'),
};

/** Writes the ticked properties into the field that the client and the server read. */
const COLLECT_PROPERTIES = `const ticked = (name) => [...this.form.querySelectorAll('[name="' + name + '"]:checked')].map((box) => box.value);
this.form._CF_doc_prop.value = ticked('basic[]') + '|' + ticked('advanced[]')`;

/**
 * A single skill and a list of them both come out as a list, since flat opens only what is an
 * array; blank ones are dropped.
 */
const skillsOf = ({ preferences }: User) => [preferences.classic?.skills].flat().map(asText).filter(Boolean);

/** What the tab "Display" shows, under the names of its fields. */
const displayOf = (user: User) => ({
  lang: user.lang,
  navigation: asText(user.preferences.classic?.navigation) || 'tabs',
  _CF_doc_prop: docPropertiesOf(user),
});

/**
 * The part before the bar lists what documents always show, the part after it what their details
 * show: "source,author|truth" gives source and author, then truth. Without a bar the second part
 * is empty. An empty part may hold one empty name, which matches no property.
 */
const ticksOf = (text: string) => [0, 1].map((part) => text.split('|')[part]?.split(',') ?? []);

/** What people have in common there. */
function commonDisplay(people: User[]) {
  // Needs at least one person, because the first one is what the others are compared with. Both
  // callers with a group see to that.
  const all = people.map(displayOf);
  // An empty text stands for "they differ"; displayTab then offers the choice that leaves each
  // member his own.
  const common = (name: 'lang' | 'navigation') =>
    all.every((display) => display[name] === all[0]![name]) ? all[0]![name] : '';
  const ticks = all.map(({ _CF_doc_prop: text }) => ticksOf(text));
  // A property counts as common only in the same part for everybody. From "source,author|truth"
  // and "source|truth,relevance" comes "source|truth".
  const ofAll = [0, 1].map((part) =>
    Object.keys(PROPERTIES).filter((name) => ticks.every((own) => own[part]!.includes(name))),
  );
  // Joining with the bar turns each inner list into text with commas by itself, which is the form
  // that ticksOf reads.
  return { lang: common('lang'), navigation: common('navigation'), _CF_doc_prop: ofAll.join('|') };
}

function skillsField(call: Call, user: User) {
  const name = call.say(words('Skills', 'Compétences'));
  // Called without a skill, it makes the blank item for the template. What is inside a template
  // element isn't sent with the form, so that blank never arrives as a skill.
  const item = (skill = '') =>
    html`<div class="f_skills_item">
      <input class="form-control" name="skills[]" value="${skill}" aria-label="${name}" />
    </div>`;
  const twice = call.say(words('A skill is listed twice.', 'Une compétence figure deux fois.'));
  return html`<fieldset class="classic-field">
    <legend>${name}</legend>
    <div>
      <div class="f_skills_list ht_dynlist" data-twice="${twice}">
        <template>${item()}</template>${skillsOf(user).map((skill) => item(skill))}
      </div>
      ${button({ label: call.say(words('Add a skill', 'Ajouter une compétence')), icon: 'plus', onclick: 'HT_DynamicList.add(this)' })}
    </div>
  </fieldset>`;
}

/** An administrator moves others to another group, and never himself. */
const mayMove = (call: Call, user: User) => user !== call.user && !isBuiltIn(user);

function identityTab(call: Call, user: User): DialogTab {
  const { name, email, job } = user;
  const group = groupIdOf(user);
  // Covers both tabs, since they are saved together: the identity's fields and skills for
  // save_user, the display for saveDisplay. A field added to either tab belongs here too.
  const opened = openedWith({ name, email, job, group, skills: skillsOf(user), ...displayOf(user) });
  return {
    idTab: 'identity',
    name: call.say(words('Identity', 'Identité')),
    html: html`${hiddenFields({ mod: 'main', action: 'save_user', id_user: user.id, _CF_f_hide_non_mandatory: 1, ...opened })}
      ${identityFields(call, user)} ${mayMove(call, user) && groupField(call, group)}
      <div class="non_mandatory_fields" style="display: none">${skillsField(call, user)}</div>
      <button type="button" class="toggle_non_mandatory mdc-button" aria-expanded="false">
        ${label(call, 'main_user_pref_more_fields')}
      </button>`,
  };
}

/**
 * For one person the common values are simply his own, and the extra choices and remarks for
 * groups don't come up.
 */
function displayTab(call: Call, people: User[], hidden = {}, note?: Words): DialogTab {
  const { lang, navigation, _CF_doc_prop: chosen } = commonDisplay(people);
  const each = { '': call.say(words('Each member’s own', 'Selon le membre')) };
  // Together with an unticked box, this tells "some have it" from "nobody has it".
  const isOfSome = (name: string, part: number) =>
    people.some((user) => ticksOf(displayOf(user)._CF_doc_prop)[part]!.includes(name));
  const group = (name: string, caption: Words, part: number) =>
    fieldGroup(
      call.say(caption),
      Object.entries(PROPERTIES).map(([value, text]) => {
        const checked = ticksOf(chosen)[part]!.includes(value);
        // If one of two members shows the reliability in the details, the box is unticked and its
        // label ends in "(each member’s own)". The fallback on the next line keeps the word
        // "false" out of the other labels.
        const note = !checked && isOfSome(value, part) && ` (${each[''].toLowerCase()})`;
        return checkBox({ name, value, label: `${call.say(text)}${note || ''}`, checked });
      }),
      html`onchange="${COLLECT_PROPERTIES}"`,
    );
  // The empty choice is added only where the members differ; once they agree, it can't be picked.
  // The hidden field starts with the common ticks, so it is right even if no box is touched.
  return {
    idTab: 'display',
    name: call.say(words('Display', 'Affichage')),
    html: html`${hiddenFields({ ...hidden, _CF_doc_prop: chosen })}
    ${note && html`<p class="help-block">${call.say(note)}</p>`}
    ${selectField({ name: 'lang', label: call.say(words('Language', 'Langue')), value: lang, choices: { ...(!lang && each), ...LANGUAGES } })}
    ${selectField({
      name: 'navigation',
      label: call.say(words('Way to the modules', 'Accès aux modules')),
      value: navigation,
      choices: {
        ...(!navigation && each),
        tabs: call.say(words('Tabs', 'Onglets')),
        map: label(call, 'main_sitemap'),
      },
    })}
    ${group('basic[]', words('Documents always show', 'Les documents affichent toujours'), 0)}
    ${group('advanced[]', words('Their details show', 'Leurs détails affichent'), 1)}`,
  };
}

/** Anybody's own preferences; an administrator may name somebody else. */
function personOf(call: Call): User {
  const id = call.asked.text('id_user') || call.user.id;
  // Naming oneself needs no special right, so the check is tied to the id being another's.
  if (id !== call.user.id) call.need('admin');
  return call.find('users', id);
}

/** Of the properties only those that were ticked or unticked change: each member of a group has his own. */
function keepOwnTicks({ asked }: Call, stored: string, sent: string): string {
  const [text] = asked.texts('opened');
  // Without the opened values there is nothing to compare with, and the sent ticks hold as they
  // are.
  if (!text) return sent;
  const { _CF_doc_prop: opened } = JSON.parse(text) as ReturnType<typeof displayOf>;
  const [own, before, now] = [stored, opened, sent].map(ticksOf);
  // If a tick is the same as at opening, the person's own counts, otherwise the sent one. With
  // "source,author|" stored, "source|" opened and "source,date_article|" sent, the date is new and
  // gets ticked, while author was untouched and stays: "source,date_article,author|".
  const isTicked = (name: string, part: number) =>
    (now![part]!.includes(name) === before![part]!.includes(name) ? own : now)![part]!.includes(name);
  return [0, 1].map((part) => Object.keys(PROPERTIES).filter((name) => isTicked(name, part))).join('|');
}

/** The page itself is drawn by language and way of navigation, so it loads anew when these change. */
function saveDisplay(call: Call, people: User[]): ClassicAnswer {
  // Looks at whoever is saving and not at the people being changed, for it is his page that may
  // have to load anew. It is a function because it is read before and after the loop.
  const frame = () => `${call.user.lang} ${asText(call.user.preferences.classic?.navigation) || 'tabs'}`;
  const before = frame();
  const { lang, navigation, _CF_doc_prop } = call.body;
  const sent = { lang, navigation };
  const [text] = call.asked.texts('opened');
  // Without "opened" every sent value differs from undefined, so all of them count as changed.
  const opened = text ? (JSON.parse(text) as typeof sent) : undefined;
  const changed = Object.fromEntries(
    Object.entries(sent).filter(([name, value]) => value !== opened?.[name as keyof typeof sent]),
  );
  // A group may have no members, and commonDisplay can't work on an empty list.
  if (people.length > 0) keepOthersChanges(call, commonDisplay(people), sent);
  for (const user of people) {
    // What a person has is spread first and only the changed values go over it, so an untouched
    // language or navigation stays different from member to member.
    const values = { ...displayOf(user), ...changed };
    call.change('users', user, { lang: values.lang });
    // Has to be worked out before the preferences are replaced below, as it starts from the
    // person's stored properties.
    const doc_prop = keepOwnTicks(call, docPropertiesOf(user), asText(_CF_doc_prop));
    const display = { navigation: values.navigation, doc_prop };
    // Spreading the old preferences keeps what this tab doesn't show, such as the account and the
    // skills.
    user.preferences.classic = { ...user.preferences.classic, ...display };
  }
  return frame() === before ? {} : { js: 'Qiv.getView().reloadPage();' };
}

const FOR_ALL = words(
  'What you change here is changed for all members. In the rest, each keeps his own.',
  'Ce que vous changez ici change pour tous les membres. Pour le reste, chacun garde ses réglages.',
);

export default {
  edit_user(call) {
    const user = personOf(call);
    // One's own dialog has a general title; somebody else's bears the name, so an administrator
    // sees whom he is changing.
    const title = user === call.user ? label(call, 'user_pref') : user.name;
    return {
      ...tabbedDialog(call, [identityTab(call, user), displayTab(call, [user])], title),
      jsFiles: ['server-scripts/dynamic-list.js'],
    };
  },

  save_user(call) {
    const user = personOf(call);
    const identity = readIdentity(call, user);
    // readIdentity gives either the values or a finished answer that refuses them, told apart by
    // "respType". Nothing has been stored at this point.
    if ('respType' in identity) return identity;
    const stored = { ...user, group: groupIdOf(user) };
    // The sent group counts only if mayMove allows it; otherwise, or when none was sent, the
    // person stays in the present one.
    const group = (mayMove(call, user) && call.asked.text('group')) || stored.group;
    const values = keepOthersChanges(call, stored, { ...identity, group });
    call.change('users', user, values);
    // The role isn't sent by the form but follows from the group, so it must be set again whenever
    // the group may have changed.
    user.role = groupOf(call, values.group).role;
    const sent = { skills: call.asked.texts('skills') };
    const { skills } = keepOthersChanges(call, { skills: skillsOf(user) }, sent);
    // Stored before saveDisplay runs, which spreads these preferences again and so carries the
    // skills along.
    user.preferences.classic = { ...user.preferences.classic, skills };
    return saveDisplay(call, [user]);
  },

  edit_group(call) {
    call.need('admin');
    const { id, name, members } = groupOf(call, call.asked.text('id_user'));
    // A group without members has no display to show, so the administrator's own fills the form.
    const people = members.length > 0 ? members : [call.user];
    // Each member keeps what isn't changed for all, which the form says.
    const hidden = { mod: 'main', action: 'save_group', id_user: id, ...openedWith(commonDisplay(people)) };
    return tabbedDialog(call, [displayTab(call, people, hidden, FOR_ALL)], name);
  },

  save_group(call) {
    call.need('admin');
    // The group's id arrives in the field "id_user", as in the dialog. With no members the loop
    // does nothing and the answer is empty.
    return saveDisplay(call, groupOf(call, call.asked.text('id_user')).members);
  },
} satisfies ClassicModule;
