/*
 * Serves the discussions below documents and entities. One function builds the same five routes
 * for both kinds, and a subject such as "entity/12" ties each comment to its place. Text is
 * escaped when it is stored, and the mentions in it get their current names each time it is shown.
 * Writing or changing a comment also tells the people it newly mentions.
 */
import type { Call } from '../core/call';
import { asText } from '../core/form';
import { badRequest, forbidden, invalid, notFound } from '../core/refusal';
import { resource, type Endpoint, type Handler, type Routes } from '../core/resource';
import { words } from '../core/words';
import { createComments, type Comment } from '../data/discussions';
import { pictureAddress } from '../core/picture';
import { IN_TRASH } from '../domain/documents';
import { notify } from '../domain/notices';
import { nameOfPerson } from '../domain/people';

declare module '../core/resource' {
  interface Resources {
    comments: Comment;
  }
}

const name = 'comments';

/**
 * Only direct replies are found, not the replies to those.
 */
const repliesTo = ({ id }: Comment, { table }: Call) => table(name).filter(({ parentId }) => parentId === id);

/**
 * The characters are replaced in a single pass, so the "&" of a new entity isn't escaped again:
 * "<" becomes "&lt;" and not "&amp;lt;".
 */
const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#x27;',
  '`': '&#x60;',
};

/** Comments are shown in pages. */
const escaped = (text: string) => text.replace(/[&<>"'`]/g, (character) => ENTITIES[character]!);

const MENTION = /@@(\d+)\b[^@]*@@/g;

/** Mentions bear the names of today; the client tells who has left by "del". */
const withMentionsOfToday = (content: string, { table }: Call) =>
  content.replace(MENTION, (_mention, id: string) => {
    const user = table('users').get(id);
    // An "@" in a name would end the mark too early, so it becomes a space. The name is escaped
    // here because it is put into content that was escaped when it was stored.
    return user ? `@@${id}:${escaped(user.name.replaceAll('@', ' '))}@@` : `@@del:${id}@@`;
  });

const comments = resource(name, {
  type: 'Comment',
  rows: createComments,
  includes: { replies: (comment, call) => repliesTo(comment, call).map((reply) => call.nested(name, reply)) },
  // A writer who is no longer among the users still gets a name from nameOfPerson, and an empty
  // text stands for his picture.
  show(comment, call) {
    const user = call.table('users').get(comment.user);
    const name = nameOfPerson(comment.user, call);
    return {
      subject: undefined,
      content: withMentionsOfToday(comment.content, call),
      username: name,
      user: { id: comment.user, name, avatar: pictureAddress(user?.avatar ?? '') },
      repliesNumber: repliesTo(comment, call).length,
    };
  },
  search: ({ content }) => content,
});

function contentOf({ body }: Call): string {
  const content = asText(body.content).trim();
  // Blanks alone count as nothing. The refusal is thrown before the callers store anything, so a
  // failed edit leaves the old text in place.
  if (!content) {
    const message = words('Write something first.', 'Écrivez quelque chose.');
    throw invalid([{ propertyPath: 'content', message }]);
  }
  return escaped(content);
}

/** Tells whoever is named by "@" in a comment, and wasn't before. */
function notifyMentioned({ subject, user, content }: Comment, call: Call, before = ''): void {
  // A Set, so that somebody named twice is told once. If the old text names 4 and the new one
  // names 4, 9 and 9, only 9 is told.
  const mentioned = (text: string) => new Set([...text.matchAll(MENTION)].map(([, id]) => id!));
  const known = mentioned(before);
  // The subject "entity/12" gives the member entity with "12"; any other kind is passed on as
  // document.
  const [kind, id] = subject.split('/');
  const data = { [kind === 'entity' ? 'entity' : 'document']: id, poster: user, commentType: 'ping' };
  for (const userId of mentioned(content))
    if (!known.has(userId)) notify(userId, user, 'comment', data, call);
}

/** Comments are read and written below what they are about. */
function discussion(path: 'capitalized-documents' | 'entity'): Routes {
  const subjectOf = ({ params }: Call) => `${path}/${params.id}`;
  const find = (call: Call): Comment => {
    const comment = call.find(name, call.params.comment);
    // A comment is found only below its own subject; its id under the address of another document
    // counts as unknown.
    if (comment.subject !== subjectOf(call)) throw notFound();
    return comment;
  };
  const findOwn = (call: Call): Comment => {
    // The place is checked before the owner, so a wrong address ends in "not found" and not in
    // "forbidden".
    const comment = find(call);
    if (comment.user !== call.user.id && !call.may('admin')) throw forbidden();
    return comment;
  };
  const answers: Record<string, Handler> = {
    [`GET /${path}/:id/comments`](call) {
      const subject = subjectOf(call);
      // Replies are left out by default, since each comment tells their number and can include
      // them. With "all" they are listed beside the others.
      const isForAll = call.query.text('parent_comment') === 'all';
      return call.list(
        name,
        call.table(name).filter((comment) => comment.subject === subject && (isForAll || !comment.parentId)),
      );
    },
    [`POST /${path}/:id/comments`](call) {
      const { id = '' } = call.params;
      // Nobody would read it there.
      if (path === 'entity') call.find('entities', id);
      else if (call.find(path, id).status === 'trash') throw badRequest(IN_TRASH);
      // An empty or missing parent makes a comment of its own, with null as parentId.
      const parent = asText(call.body.parentId);
      const comment = call.table(name).add({
        subject: subjectOf(call),
        user: call.user.id,
        date: Math.floor(Date.now() / 1000),
        content: contentOf(call),
        parentId: parent ? call.find(name, parent).id : null,
      });
      notifyMentioned(comment, call);
      return call.item(name, comment);
    },
    [`GET /${path}/:id/comments/:comment`]: (call) => call.item(name, find(call)),
    [`PUT /${path}/:id/comments/:comment`](call) {
      const comment = findOwn(call);
      // Has to be read before the next line overwrites it; otherwise everybody named would seem to
      // be known already and nobody would be told.
      const before = comment.content;
      comment.content = contentOf(call);
      notifyMentioned(comment, call, before);
      return call.item(name, comment);
    },
    [`DELETE /${path}/:id/comments/:comment`](call) {
      const comment = findOwn(call);
      // The list is complete before the first removal. The direct replies go with the comment, as
      // they would point to a parent that is gone.
      for (const { id } of [comment, ...repliesTo(comment, call)]) call.table(name).remove(id);
    },
  };
  return answers;
}

const endpoint: Endpoint = {
  ...comments,
  routes: { ...discussion('capitalized-documents'), ...discussion('entity') },
};

export default endpoint;
