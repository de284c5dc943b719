/*
 * Derives lists of terms from the sectors, their companies and their themes, and supplies two
 * small fixed vocabularies beside them. Ids are given last, by position in the flattened result.
 */
import { Dice } from './dice';
import type { World } from './world';

/** A list of terms of the knowledge base. */
export interface TermList {
  id: string;
  value: string;
  termsList: string[];
  hashtags: string[];
  /** 0: titles and summaries; 1: the text too. */
  detectionLevel: 0 | 1;
  /**
   * True only for a list that has a hashtag to set.
   */
  activeAutoHashtags: boolean;
}

export function createTermLists(world: World): TermList[] {
  // Two rolls for a list with hashtags, but one for a list without, because the second stands
  // behind the &&.
  const dice = new Dice(81);
  return world.sectors
    .flatMap(({ id, name, themeIds }) => {
      const companies = world.companies.filter(({ sectorId }) => sectorId === id);
      const themes = world.themes.filter((theme) => themeIds.includes(theme.id));
      // A sector with three themes gives four lists: companies, one for each of the first two
      // themes, and subjects with all three. The Set drops the French name where it equals the
      // English one.
      return [
        { value: `${name.en}: companies`, termsList: companies.map((company) => company.name), hashtags: [] },
        ...themes.slice(0, 2).map((theme) => ({
          value: `${name.en}: ${theme.name.en.toLowerCase()}`,
          termsList: [...new Set([theme.name.en, theme.name.fr])],
          hashtags: theme.hashtagIds.slice(0, 1),
        })),
        {
          value: `${name.en}: subjects`,
          termsList: themes.flatMap((theme) => [theme.name.en, theme.name.fr]),
          hashtags: [],
        },
      ];
    })
    .map((list, index) => ({
      ...list,
      id: String(index + 1),
      detectionLevel: dice.chance(0.4) ? 1 : 0,
      activeAutoHashtags: list.hashtags.length > 0 && dice.chance(0.8),
    }));
}

/** One name for several terms. */
export const aliases = [
  'Artificial intelligence',
  'Biodiversity',
  'Carbon dioxide',
  'Central banks',
  'Cyberattack',
  'Electric vehicles',
  'European Commission',
  'Fossil fuels',
  'Hydrogen',
  'Merger or acquisition',
  'Renewable energy',
  'Research and development',
  'Strike',
  'Supply chain',
].map((value, index) => ({ id: String(index + 1), value }));

/** The older vocabulary: definitions with their values. */
const TAGS = {
  Priority: ['High', 'Medium', 'Low'],
  Region: ['Europe', 'North America', 'Asia', 'Africa', 'South America', 'Oceania'],
  Audience: ['Management', 'Sales', 'Research', 'Purchasing'],
};

export interface TagValue {
  id: string;
  value: string;
  tag: { id: string; name: string };
}

/**
 * Value ids run on across the definitions: Priority has 1 to 3, Region 4 to 9, Audience 10 to 13.
 * So "Sales" is value 11 of tag 3.
 */
export const tagValues: TagValue[] = Object.entries(TAGS)
  .flatMap(([name, values], index) =>
    values.map((value) => ({ value, tag: { id: String(index + 1), name } })),
  )
  .map((value, index) => ({ ...value, id: String(index + 1) }));
