/*
 * Keeps saved searches, readable by their owner, with switches for favourites and alerts. Most
 * actions are handlers made by `set`, which finds the search, overwrites a few fields and answers
 * the item. An alert needs a mail address, so both the action and the form's check ask for one.
 */
import type { Call } from '../../core/call';
import { flag, text } from '../../core/fields';
import { resource } from '../../core/resource';
import { needAddress, NO_ADDRESS } from '../../domain/recipients';
import { createSearches, type SavedSearch } from '../../data/searches';

declare module '../../core/resource' {
  interface Resources {
    'search/requests': SavedSearch;
  }
}

const name = 'search/requests';

/** What a search finds goes to whoever has saved it. */
function mail(call: Call): void {
  // The result is not used: the call is there to refuse a search that cannot be found before the
  // address is looked at.
  call.find(name);
  needAddress(call);
}

const set = (values: Partial<SavedSearch>) => (call: Call) =>
  call.item(name, Object.assign(call.find(name), values));

export default resource(name, {
  type: 'UserRequest',
  rows: createSearches,
  show: () => ({ userId: undefined, datasource: undefined }),
  read: ({ userId }, { user }) => userId === user.id,
  write: (_call, search) => search !== undefined,
  accepts: { name: text({ required: true }), isAlert: flag(), isGroupedMail: flag() },
  // An address is asked for when an alert is switched on. A search that is already an alert in the
  // table can still be saved by somebody without an address.
  check: ({ id, isAlert }, { table, user }) => ({
    isAlert: isAlert && !table(name).get(id)?.isAlert && !user.email && NO_ADDRESS,
  }),
  actions: {
    'PATCH /:id/favorite': set({ isFavorite: true }),
    'PATCH /:id/unfavorite': set({ isFavorite: false, isAlert: false }),
    'PATCH /:id/alert'(call) {
      // Comes first, so that a refusal leaves the search unchanged.
      needAddress(call);
      return set({ isAlert: true, isFavorite: true })(call);
    },
    'PATCH /:id/unalert': set({ isAlert: false }),
    'POST /:id/sendByEmail': mail,
    'POST /:id/demoSendMail': mail,
    'POST /:id/demoRemoveOldResults'(call) {
      // Sets the count of the last run to zero and keeps the others: counts of 5 and 3 become 5
      // and 0. Without runs nothing changes.
      const search = call.find(name);
      const runs = Object.entries(search.results);
      const [last] = runs.slice(-1);
      if (last)
        search.results = Object.fromEntries([
          ...runs.slice(0, -1),
          [last[0], { ...last[1], resultCount: 0 }],
        ]);
      return call.item(name, search);
    },
  },
});
