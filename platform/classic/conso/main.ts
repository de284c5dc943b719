/*
 * Answers the client's lists of publications in two shapes: a history with one entry per event, or
 * conversations with one entry per post. Both start from `askedPosts`, which applies the filters
 * of the request, and both leave the cutting into pages to `paged`.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import type { Post } from '../../data/consultation';
import {
  answersTo,
  authorOf,
  groupLink,
  groupOf,
  iconOf,
  isMember,
  lines,
  nameOf,
  openPosts,
  paged,
  postLink,
} from '../pieces/consultation';
import { dateTime } from '../pieces/page';

/**
 * A type that isn't listed here gives undefined, and `askedPosts` then doesn't filter by type.
 */
const TYPES: Partial<Record<string, Post['type']>> = { 3: 'kmdocument', 4: 'question' };

const DEEDS = {
  document: words('Wrote:', 'A écrit :'),
  question: words('Asked:', 'A demandé :'),
  kmdocument: words('Shared an experience:', 'A partagé une expérience :'),
  answer: words('Replied to:', 'A répondu à :'),
};

/** Without a filter: those of the person's groups, and his own. The group 0 stands for all that he may read. */
function askedPosts(call: Call): Post[] {
  const { asked, user } = call;
  const type = TYPES[asked.text('type')];
  const group = asked.text('filter_type') === 'group' && asked.text('filter_value');
  const isWanted = (post: Post) =>
    group
      ? group === '0' || post.group === group
      : post.user === user.id || isMember(call, groupOf(call, post));
  // The filters only narrow what `openPosts` returns, so asking for a group by its id can't bring
  // in a post from outside that list.
  return openPosts(call)
    .filter((post) => isWanted(post) && (!type || post.type === type))
    .filter((post) => !asked.flag('only_not_commented') || answersTo(call, post).length === 0);
}

function history(call: Call) {
  // A post with three answers gives four events. In an answer `post` is first an id; the whole
  // post must come after the spread to replace it, since the access and the link are made from it.
  const events = askedPosts(call).flatMap((post) => [
    ...answersTo(call, post).map((answer) => ({ ...answer, post, deed: DEEDS.answer })),
    { ...post, post, deed: DEEDS[post.type] },
  ]);
  // Sorted before paging, so that the newest events of all posts together fill the first page.
  // What is left in `by` tells `authorOf` who wrote the entry.
  return paged(
    call,
    events.toSorted((one, other) => other.time - one.time),
    ({ time, text, post, deed, ...by }) => ({
      user: html`${authorOf(call, by)}`,
      date: dateTime(call, time),
      access: groupLink(groupOf(call, post)),
      content: html`${call.say(deed)}
      ${postLink(post)}${text && html`<blockquote>${lines(text)}</blockquote>`}`,
    }),
  );
}

const conversations = (call: Call) =>
  paged(call, askedPosts(call), (post) => ({
    id: Number(post.id),
    user_name: html`${nameOf(call, post.user)}`,
    date: dateTime(call, post.time),
    access: groupLink(groupOf(call, post)),
    contributions_count: answersTo(call, post).length,
    publication: { title: postLink(post), icon: iconOf(post), description: html`${post.text}` },
  }));

export default {
  data: (call) => (call.asked.text('view').startsWith('histor') ? history(call) : conversations(call)),
} satisfies ClassicModule;
