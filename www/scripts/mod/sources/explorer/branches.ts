/*
 * Turns the source tree and the hashtags into nested branches that can be drawn. Each branch
 * carries the filter that choosing it applies, so whoever draws the tree needs no knowledge of
 * servers, categories or tags. Both builders return a single root with the same name and label;
 * its filter differs, being of type "mode" in one and "all" in the other.
 */
import { T } from '@classic/shell/labels';
import type { FilterInput } from '@/corvex/helpers/source-catalogue';
import type Hashtag from '@/corvex/models/hashtag.model';
import type { SourceServer, SourceTree } from '@/corvex/stores/source.store';

/** A node of the explorer's tree, before it is drawn. */
export interface Branch {
  name: string;
  label: string;
  /**
   * Left out where the number isn't known, as for the sources without a hashtag.
   */
  count?: number;
  /** The address of a picture. */
  icon?: string;
  filter: FilterInput;
  children?: Branch[];
}

function serverBranch({ id, type, name, count, categories }: SourceServer): Branch {
  // Filters carry just these two fields of the server, not its whole tree of categories.
  const server = { id, type };
  // Gives a category or a type its name and filter. For server 7 and the value "news" the name is
  // "7-news".
  const at = (subtype: 'category' | 'type', value: string) => ({
    name: `${id}-${value}`,
    filter: { type: 'mode', value, subtype, server } as const,
  });
  return {
    name: `${id}-root`,
    label: name ?? String(id),
    count,
    filter: { type: 'mode', server },
    children: Object.entries(categories).map(([key, category]) => ({
      ...at('category', key),
      label: category.label ?? key,
      count: category.count,
      children: Object.entries(category.types).map(([mode, details]) => ({
        ...details,
        ...at('type', mode),
      })),
    })),
  };
}

/** All sources, by server, category and type. */
export const modeBranches = ({ count, servers }: SourceTree): Branch => ({
  name: 'root',
  label: T('all_bms'),
  count,
  filter: { type: 'mode' },
  children: Object.values(servers).map(serverBranch),
});

/** The hashtags that sources have. A source may have several, so their counts don't tell how many have none. */
export function hashtagBranches(hashtags: readonly Hashtag[], count: number, sign: string): Branch {
  // Hashtags that no source has are dropped, so a tag's node disappears once its count falls to 0.
  // The rest are sorted by their text, without the sign.
  const used = hashtags
    .filter((hashtag) => Number(hashtag.get('countSources')) > 0)
    .toSorted((one, other) => one.get('value').localeCompare(other.get('value')));
  return {
    name: 'root',
    label: T('all_bms'),
    count,
    filter: { type: 'all' },
    children: [
      ...used.map((hashtag): Branch => ({
        name: `tag-${hashtag.id}`,
        label: sign + hashtag.get('value'),
        count: Number(hashtag.get('countSources')),
        filter: { type: 'tag', value: hashtag.id },
      })),
      { name: 'tag-none', label: T('no_hashtag'), filter: { type: 'tag', value: 'none' } },
    ],
  };
}
