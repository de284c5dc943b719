/*
 * Takes in what people write: new publications, and contributions below them that can be added,
 * changed or removed. Text is checked before anything is stored, and a refusal leaves the store as
 * it was. After a contribution is changed the whole thread is rendered again through `threadPage`.
 * The remaining actions supply the choices of the upload form and search the people.
 */
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { words } from '../../core/words';
import { AREAS, COUNTRIES, type Answer } from '../../data/consultation';
import { refuse } from '../pieces/answers';
import { consultation, groupNames, mayChange, now, paged, postOf, typed } from '../pieces/consultation';
import { keepOthersChanges } from '../pieces/opening';
import { threadPage } from '../pieces/thread';

const NO_TEXT = words('Write something first.', 'Écrivez d’abord quelque chose.');
const NO_ADDRESS = words(
  'Give your name and a valid e-mail address.',
  'Indiquez votre nom et une adresse e-mail valide.',
);
const TITLE_LENGTH = 80;

const askedPost = (call: Call) => postOf(call, call.asked.text('conversation_id'));
const showConversation = (call: Call) => ({ html: threadPage(call, askedPost(call)) });

/**
 * Runs `change` only once the contribution is known to belong to the asked conversation and to be
 * one this person may change. Updating and removing both rely on these checks and make none of
 * their own.
 */
function changeAnswer(call: Call, change: (answer: Answer) => void): ClassicAnswer {
  const answer = consultation(call).answers.get(call.asked.text('comment_id'));
  // A contribution that is gone gives undefined here, which differs from any post id, so it gets
  // the same refusal as one that sits under another post.
  if (answer?.post !== askedPost(call).id)
    return refuse(
      call,
      words('This contribution doesn’t exist any more.', 'Cette contribution n’existe plus.'),
    );
  if (!mayChange(call, answer))
    return refuse(call, words('This contribution isn’t yours.', 'Cette contribution n’est pas la vôtre.'));
  change(answer);
  return showConversation(call);
}

/** A message is named by its beginning. */
function titleOf(text: string): string {
  // Cuts at a line break, or at white space after a full stop, exclamation or question mark; the
  // lookbehind leaves that mark in the title. "It works. See below" is named "It works."
  const [first = ''] = text.split(/(?<=[.!?])\s|\n/);
  return first.length > TITLE_LENGTH ? `${first.slice(0, TITLE_LENGTH)}…` : first;
}

export default {
  showConversation,

  addContribution(call) {
    const text = typed(call, 'content');
    if (!text) return refuse(call, NO_TEXT, 'content');
    const isVisitor = call.asked.text('id_user') === '0';
    // The address only has to have something without spaces on both sides of the @. It is checked
    // but not stored with the answer.
    if (isVisitor && !(typed(call, 'name') && /^\S+@\S+$/.test(typed(call, 'mail'))))
      return refuse(call, NO_ADDRESS);
    const by = isVisitor ? { user: '', visitor: typed(call, 'name') } : { user: call.user.id };
    const post = askedPost(call);
    const added = consultation(call).answers.add({ ...by, post: post.id, time: now(), text });
    return { html: threadPage(call, post, added) };
  },

  updateContribution(call) {
    const text = typed(call, 'content');
    return text
      ? changeAnswer(call, (answer) => Object.assign(answer, keepOthersChanges(call, answer, { text })))
      : refuse(call, NO_TEXT, 'content');
  },

  removeContribution: (call) => changeAnswer(call, ({ id }) => consultation(call).answers.remove(id)),

  publish(call) {
    const [text, group] = [typed(call, 'content'), call.asked.text('groups')];
    if (!text) return refuse(call, NO_TEXT, 'content');
    // `hasOwn` keeps inherited keys such as "constructor" from passing as a group.
    if (!Object.hasOwn(groupNames(call), group))
      return refuse(
        call,
        words('You can’t publish in this group.', 'Vous ne pouvez pas publier dans ce groupe.'),
      );
    const title = titleOf(text);
    // A question has its whole text as its title. A document keeps a separate text only if the
    // title doesn't already say it all.
    const said =
      call.asked.text('type') === 'question'
        ? ({ type: 'question', title: text, text: '' } as const)
        : ({ type: 'document', title, text: text === title ? '' : text } as const);
    consultation(call).posts.add({ ...said, group, user: call.user.id, time: now() });
    return {};
  },

  kmdocuploaderformular: (call) => ({
    YUIParam: {
      formularsParam: {
        category: groupNames(call),
        area: call.sayAll(AREAS),
        country: call.sayAll(COUNTRIES),
      },
    },
  }),

  user_search(call) {
    const passes = (name: string, id: string) => !call.asked.flag(name) || call.asked.text(name) === id;
    const members = consultation(call).groups.get(call.asked.text('category'))?.users;
    // An unknown category leaves `members` undefined, and then nobody is filtered out. Area and
    // country are derived from the id: user 7 gets area 1 + 7 % 5 = 3 and country 1 + 3 % 5 = 4.
    const people = call
      .table('users')
      .filter(({ id }) => members?.includes(id) ?? true)
      // The sample people have no such fields.
      .map((user) => ({
        user,
        area: String(1 + (Number(user.id) % 5)),
        country: String(1 + (Math.floor(Number(user.id) / 2) % 5)),
      }))
      .filter(({ area, country }) => passes('area', area) && passes('country', country))
      .toSorted((one, other) => one.user.name.localeCompare(other.user.name));
    return paged(call, people, ({ user: { name, email, avatar }, area, country }) => ({
      name,
      email,
      avatar,
      description: `${call.say(AREAS[area]!)} · ${call.say(COUNTRIES[country]!)}`,
    }));
  },
} satisfies ClassicModule;
