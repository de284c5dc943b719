/*
 * Offers the people of the sample world, with their profile, preferences and sample keys. Profiles
 * are saved through `saveProfile`, whichever route is used, and it can end the session as well.
 * Preferences are stored in two levels, category and then name, and both actions that change them
 * write through `preference`. Answers leave out the stored preferences, except for the highlighted
 * terms when these are asked for.
 */
import { createHash } from 'node:crypto';
import type { Call } from '../core/call';
import { choice, text } from '../core/fields';
import { asText, isRecord } from '../core/form';
import { resource } from '../core/resource';
import { LANGUAGES } from '../core/words';
import type { User } from '../data/types';
import { keepReachable } from '../domain/people';
import { rightsOf } from '../rights';

declare module '../core/resource' {
  interface Resources {
    users: User;
  }
}

/**
 * Makes a list of the rights that a role has, with one entry for each module.
 */
const permissions = ({ role }: User) =>
  Object.entries(rightsOf(role)).map(([module, rights]) => ({
    '@id': `/rest/module-permissions/${module}`,
    '@type': 'ModulePermission',
    module,
    ...rights,
  }));

/**
 * Copies the category before setting the value, so its other names stay. A category that does not
 * exist yet is created, since spreading `undefined` adds nothing.
 */
const preference = (user: User, category: string, name: string, value: unknown) => {
  user.preferences[category] = { ...user.preferences[category], [name]: value };
};

/** The client signs out by saving the person with `logout` set. */
function saveProfile(call: Call): object | null {
  // `POST /profile` has no id in its path and so means the caller.
  const user = call.params.id ? call.find('users') : call.user;
  const saved = call.item('users', call.change('users', user));
  // Comes after the answer is built, and applies to the caller's own profile: an administrator who
  // sends `logout` while saving somebody else stays signed in.
  if (call.body.logout && user === call.user) call.signOut();
  return saved;
}

/** A key that opens nothing, yet is always the same for a person. */
const sampleKey = ({ login }: User, use: string) =>
  createHash('sha256').update(`${use} ${login}`).digest('hex');

const managers = ({ table }: Call) =>
  table('users')
    .filter(({ role }) => role !== 'reader')
    .map(({ id, name }) => ({ id, name }));

export default resource('users', {
  type: 'User',
  rows: (world) => world.users,
  // The `undefined` entries hide fields of the stored person. A flag that is not set spreads
  // `false`, which adds nothing.
  show: (user, { query }) => ({
    hasValidEmail: user.email !== '',
    nbFollowedItems: user.follows.length,
    preferences: undefined,
    follows: undefined,
    phone: undefined,
    pushTokens: undefined,
    ...(query.flag('with_permissions') && { modulePermissions: permissions(user) }),
    ...(query.flag('with_highlighted_terms') && { highlightedTerms: user.preferences.highlight ?? {} }),
  }),
  search: ({ name, login, email }) => `${name} ${login} ${email}`,
  filters: { filter_admin: ({ role }) => role === 'admin' },
  // Where no person is given the comparison fails, so that case takes an administrator.
  write: (call, user) => user === call.user || call.may('admin'),
  accepts: {
    name: text({ required: true }),
    email: text({ pattern: /^[^@\s]+@[^@\s]+$/ }),
    lang: choice(...Object.keys(LANGUAGES)),
    avatar: text(),
    job: text(),
  },
  saved: (user, call, before) => keepReachable(user, call, before),
  actions: {
    'GET /profile': (call) => call.item('users', call.user),
    'POST /profile': saveProfile,
    'PUT /:id': saveProfile,
    'GET /api_keys': ({ user }) => ({
      apiKey: sampleKey(user, 'system'),
      ...(user.phone?.device && { apiKeyMobile: sampleKey(user, 'mobile') }),
    }),
    'POST /set-preference'({ user, request }) {
      // The raw body is read because a list is expected. Any other body counts as an empty list,
      // entries that are no records are skipped, and an entry without a category goes to `global`.
      for (const entry of Array.isArray(request.body) ? request.body : []) {
        if (!isRecord(entry)) continue;
        preference(user, asText(entry.category) || 'global', asText(entry.name), entry.value);
      }
    },
    'PATCH /update-highlight'(call) {
      preference(call.user, 'highlight', asText(call.body.preference), call.body.value);
      // `show` hides the preferences, so the new highlights are added here, without the client
      // having to set a flag.
      return { ...call.item('users', call.user), highlightedTerms: call.user.preferences.highlight };
    },
    'GET /rules_managers': managers,
    'GET /baskets_managers': managers,
    'GET /newsletters_managers': managers,
  },
});
