/*
 * Makes fourteen notifications for each user by stepping back in time from world.now. For each
 * step a kind is chosen, and its function in `kinds` turns the time and the user into data that
 * points to comments, basket articles, companies, sendings or themes of the same world. The
 * functions rely on those lists holding something suitable, since most lookups have no fallback.
 */
import { Consts } from '@/consts';
import { createBasketArticles } from './baskets';
import { Dice } from './dice';
import { createComments } from './discussions';
import { createSendings } from './newsletters';
import { groupBy } from './source-work';
import type { Seconds } from './types';
import type { World } from './world';

export interface Notification {
  id: string;
  userId: string;
  notificationType: 'comment' | 'document' | 'entity' | 'newsletter' | 'user_request';
  time: Seconds;
  isRead: boolean;
  /** Plain values, and the ids of items under the name of what they are. */
  data: Record<string, unknown>;
}

const HOUR = 3600;

/** What happened lately, for each person: the newest first, and only the newest unread. */
export function createNotifications(world: World): Notification[] {
  const dice = new Dice(50);
  const writers = world.users.filter(({ role }) => role !== 'reader');
  const comments = createComments(world)
    .filter(({ parentId }) => !parentId)
    .toSorted((one, other) => other.date - one.date);
  /** What somebody else had written by then: the comment that names him, or the latest. */
  const commentFor = (userId: string, time: Seconds) => {
    // The comments are sorted newest first, so both the match by name and found[0] give the
    // latest. Somebody else must have written one by `time`, or there is nothing to return.
    const found = comments.filter(({ user, date }) => user !== userId && date <= time);
    return found.find(({ content }) => content.startsWith(`@@${userId}:`)) ?? found[0]!;
  };
  const untreated = createBasketArticles(world).filter(
    ({ userState }) => userState === Consts.BASKET_ARTICLE_UNPROCESSED,
  );
  /** An inbox has the number of its owner. */
  const received = groupBy(untreated, ({ basket }) => basket);
  const sendings = createSendings(world).toSorted((one, other) => other.date - one.date);
  type Describe = (time: Seconds, userId: string) => Record<string, unknown>;
  const kinds: Record<Notification['notificationType'], Describe> = {
    comment(time, userId) {
      const { subject, user: poster, content } = commentFor(userId, time);
      // A subject is a kind and an id: 'entity/12' becomes { entity: '12' }, and any kind but
      // "entity" goes under "document".
      const [kind, id] = subject.split('/');
      const commentType = content.startsWith(`@@${userId}:`) ? 'ping' : 'comment';
      return { [kind === 'entity' ? 'entity' : 'document']: id, poster, commentType };
    },
    document(time, userId) {
      const inbox = received.get(userId)!;
      // Prefers what was in the inbox by then, and falls back on the whole inbox when nothing was.
      const known = inbox.filter(({ added }) => added <= time);
      const others = writers.filter(({ id }) => id !== userId);
      return { document: dice.pick(known.length > 0 ? known : inbox).article, sender: dice.pick(others).id };
    },
    entity: () => {
      const company = dice.pick(world.companies);
      const { title } = world.documents.find(({ entityIds }) => entityIds.includes(company.id))!;
      return { entity: company.id, label: [title] };
    },
    newsletter(time) {
      // These ids need a sending at or before `time`; the search runs from the newest back.
      const newsletter = String(dice.between(1, 12));
      if (dice.chance(0.3)) return { newsletter, dashboard: dice.pick(world.topics).id };
      const sent = sendings.find((sending) => sending.newsletter === newsletter && sending.date <= time);
      return { newsletter, newsletterHistoryId: sent!.id, articlesCount: sent!.articles.length };
    },
    user_request: () => {
      const theme = dice.pick(world.themes);
      const found = world.documents.filter(({ themeId }) => themeId === theme.id);
      return {
        userRequestName: theme.name.en,
        docIds: found.slice(0, dice.between(1, 9)).map(({ id }) => id),
      };
    },
  };
  // Keys keep the order in which they are written, so indexes 0 to 4 take the five kinds in turn.
  // Those are also the unread ones; a sixth kind would first appear as read.
  const types = Object.keys(kinds) as Notification['notificationType'][];
  return world.users
    .flatMap(({ id: userId }) => {
      let time = world.now;
      return Array.from({ length: 14 }, (_, index) => {
        // The steps can grow with the index, from at most 3 hours at first to at most 107 at the
        // last.
        time -= dice.between(1, 3 + index * 8) * HOUR;
        // Every kind comes once before any comes again.
        const notificationType = types[index] ?? dice.pick(types);
        // Moves the time back to the comment's own date. The call below then finds the same
        // comment again, and the next steps go on from there, which keeps the list in order.
        if (notificationType === 'comment') time = commentFor(userId, time).date;
        const data = kinds[notificationType](time, userId);
        return { userId, notificationType, time, isRead: index > 4, data };
      });
    })
    .map((notification, index) => ({ ...notification, id: String(index + 1) }));
}
