/*
 * Serves the activity log as a resource and adds two routes that give the history of one document
 * or one entity. Both routes come from historyOf, which narrows the shared table before call.list
 * answers it.
 */
import type { Call } from '../core/call';
import { isoDate } from '../core/dates';
import { resource, type Endpoint } from '../core/resource';
import { createActivity, type Activity } from '../data/activity';
import { personItem } from '../domain/people';

declare module '../core/resource' {
  interface Resources {
    'activity-logs': Activity;
  }
}

const name = 'activity-logs';

const logs = resource(name, {
  type: 'ActivityLog',
  rows: createActivity,
  relations: { user: ({ user }, call) => personItem(user, call) },
  // Fields set to undefined drop out of the JSON. A date is cut to its seconds:
  // “2025-03-04T05:06:07.000Z” becomes “2025-03-04 05:06:07”.
  show: ({ date }) => ({
    subject: undefined,
    date: undefined,
    // As the database writes it.
    time: isoDate(date).slice(0, 19).replace('T', ' '),
  }),
  sorts: { date: ({ date }) => date },
});

/**
 * A subject is kept as kind and id, such as “entities/12”, so equal ids of different kinds don’t
 * mix.
 */
const historyOf = (subjects: string) => (call: Call) =>
  call.list(
    name,
    call.table(name).filter(({ subject }) => subject === `${subjects}/${call.params.id}`),
    call.query.with({ sort: '-date' }),
  );

const endpoint: Endpoint = {
  ...logs,
  routes: {
    'GET /capitalized-documents/:id/activity': historyOf('capitalized-documents'),
    'GET /entities/:id/activity': historyOf('entities'),
  },
};

export default endpoint;
