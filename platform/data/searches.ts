import { isoDate } from '../core/dates';
import { Dice } from './dice';
import type { World } from './world';

/** A search that somebody made, with what its runs found. */
export interface SavedSearch {
  id: string;
  userId: string;
  name: string;
  /** The outside index that it looks into; "" for the platform's own documents. */
  datasource: string;
  filters: Record<string, unknown>;
  config: { portal_route: string };
  isFavorite: boolean;
  isAlert: boolean;
  isGroupedMail: boolean;
  newDocsMode: boolean;
  newDocumentsCount: number;
  /** The runs by their moment, in seconds. */
  results: Record<string, { date: string; resultCount: number }>;
}

/** A saved layout of statistics, and the tables and charts in it. */
export interface AnalyticsLayout {
  id: string;
  userId: string;
  name: string;
}
export interface AnalyticsView {
  id: string;
  analytic: string | null;
  config: Record<string, unknown>;
}

export const run = (moment: number, resultCount: number): SavedSearch['results'] => ({
  [moment]: { date: isoDate(moment), resultCount },
});

export const blankSearch = {
  datasource: '',
  isFavorite: false,
  isAlert: false,
  isGroupedMail: true,
  newDocsMode: false,
  newDocumentsCount: 0,
};

/** A few searches for each person; the first are pinned, and the very first is an alert. */
export function createSearches(world: World): SavedSearch[] {
  const dice = new Dice(53);
  return world.users
    .flatMap(({ id: userId }) =>
      dice.some(world.hashtags, 5).map(({ id, value }, index) => {
        const carriers = world.documents.filter(({ hashtagIds }) => hashtagIds.includes(id));
        const previous = world.now - dice.between(2, 20) * 86_400;
        const before = carriers.filter(({ captured }) => captured <= previous).length;
        const route = `filters[hashtag]=${encodeURIComponent(`#${value}`)}&filters[type]=CapitalizedDocument`;
        return {
          ...blankSearch,
          userId,
          name: `#${value}`,
          filters: { 'filter.hashtag': [`#${value}`], archiveConf: { sliderValue: 'all' } },
          config: { portal_route: `${route}&filters[idx]=CapitalizedDocument&archiveConf[sliderValue]=all` },
          isFavorite: index < 2,
          isAlert: index === 0,
          newDocumentsCount: carriers.length - before,
          results: {
            ...(index < 4 && run(previous, before)),
            ...run(world.now - dice.between(1, 30) * 3600, carriers.length),
          },
        };
      }),
    )
    .map((search, index) => ({ ...search, id: String(index + 1) }));
}

const LAYOUTS: [name: string, ...rows: string[]][] = [
  ['Who is in the news', 'source', 'hashtag'],
  ['Month by month', 'date_article'],
];

/** Everybody has layouts of his own, so that nobody loses a table to somebody else. */
export const analyticsLayouts = ({ users }: World): AnalyticsLayout[] =>
  users
    .flatMap(({ id: userId }) => LAYOUTS.map(([name]) => ({ userId, name })))
    .map((layout, index) => ({ id: String(index + 1), ...layout }));

export const analyticsViews = ({ users }: World): AnalyticsView[] =>
  users
    .flatMap(() => LAYOUTS)
    .flatMap(([, ...rows], index) => rows.map((row) => ({ row, analytic: String(index + 1) })))
    .map(({ row, analytic }, index) => ({
      id: String(index + 1),
      analytic,
      config: { pivotOptions: { showUI: false, rows: [row] }, options: { subQuery: [] } },
    }));
