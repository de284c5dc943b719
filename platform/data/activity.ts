/*
 * Makes up a history for the documents and entities of a world. Entries are pushed kind by kind,
 * documents first, and get their order and ids only at the end, when all are known.
 */
import { Dice } from './dice';
import { createEntities } from './knowledge';
import type { Seconds } from './types';
import type { World } from './world';

/** One thing that somebody did, with what its sentence tells of it. */
export interface ActivityEntry {
  action: string;
  /**
   * Its type is `unknown`, so whoever reads a value has to check it first.
   */
  [value: string]: unknown;
}

export interface Activity {
  id: string;
  /** "capitalized-documents/12" or "entities/4". */
  subject: string;
  user: string;
  date: Seconds;
  /** What was done together stands in a list of its own. */
  data: (ActivityEntry | ActivityEntry[])[];
}

/** How the documents came in and were published, and what became of the entities. */
export function createActivity(world: World): Activity[] {
  const { documents, entities, sources, topics, users, now } = world;
  const dice = new Dice(91);
  const editors = users.filter(({ role }) => role !== 'reader');
  const sourceLabels = new Map(sources.map(({ id, name }) => [id, name]));
  const activity: Omit<Activity, 'id'>[] = [];
  for (const { id, userId, sourceId, captured, status } of documents) {
    const subject = `capitalized-documents/${id}`;
    const sourceLabel = sourceLabels.get(sourceId);
    activity.push({ subject, user: userId, date: captured, data: [{ action: 'capitalize', sourceLabel }] });
    // Such a document has only its capture to tell of.
    if (status === 'prop') continue;
    const user = dice.pick(editors).id;
    const changed: ActivityEntry = { action: 'status', status };
    // The change follows the capture by some hours but never passes `now`: captured two hours ago
    // with a draw of 5, it is dated `now`. The inner list joins the status and the hashtags into
    // one step.
    activity.push({
      subject,
      user,
      date: Math.min(now, captured + dice.between(1, 30) * 3600),
      data: dice.chance(0.3) ? [[changed, { action: 'hashtags' }]] : [changed],
    });
  }
  for (const { id, sectorId } of entities) {
    const subject = `entities/${id}`;
    // Even the latest creation lies 310 days back, so an addition to a topic up to 25 days later
    // is still in the past.
    const date = now - dice.between(310, 600) * 86_400;
    activity.push({ subject, user: dice.pick(editors).id, date, data: [{ action: 'create' }] });
    const topic = topics.find(({ groupId }) => groupId === sectorId);
    if (topic && dice.chance(0.3)) {
      activity.push({
        subject,
        user: dice.pick(editors).id,
        date: date + dice.between(1, 25) * 86_400,
        data: [{ action: 'addToTopic', topicName: topic.name, 'topicName-id': topic.id }],
      });
    }
  }
  for (const { id, lastModif: date } of createEntities(world)) {
    activity.push({
      subject: `entities/${id}`,
      user: dice.pick(editors).id,
      date,
      data: [{ action: 'edit' }],
    });
  }
  // Newest first, so id 1 is the latest entry. Equal dates keep the order in which they were
  // pushed.
  return activity
    .toSorted((one, other) => other.date - one.date)
    .map((entry, index) => ({ ...entry, id: String(index + 1) }));
}
