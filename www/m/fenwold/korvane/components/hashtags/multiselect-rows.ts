import type Hashtag from '@/corvex/models/hashtag.model';

/** The key of the hashtags without a group: it comes before any name. */
export const NO_GROUP = ' !';

/** A line of the multi-select's list: one hashtag, or the label of a group, which stands for all that it lists. */
export interface MultiselectRow {
  group?: string;
  hashtags: Hashtag[];
}

/** The groups in the order of their names, each followed by its hashtags. */
export function groupedRows(hashtags: readonly Hashtag[]): MultiselectRow[] {
  const groups = new Map<string, Hashtag[]>();
  for (const hashtag of hashtags) {
    const key = hashtag.get('group')?.get('name') ?? NO_GROUP;
    groups.set(key, [...(groups.get(key) ?? []), hashtag]);
  }
  return [...groups]
    .sort(([one], [other]) => one.localeCompare(other))
    .flatMap(([group, members]) => [
      { group, hashtags: members },
      ...members.map((hashtag) => ({ hashtags: [hashtag] })),
    ]);
}
