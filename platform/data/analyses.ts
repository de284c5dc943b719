import type { Seconds } from './types';
import type { World } from './world';

/** Which documents an analysis is of. What is empty doesn't restrict. */
export interface AnalysisSearch {
  query: string;
  rubrique: string;
  bouquet: string;
  language: string;
  /** In days; or two dates as "dd/mm/yyyy". */
  age: string;
  from: string;
  to: string;
  /** Documents that were picked by hand. */
  among?: string[];
}

/** What its analysts have changed about the concepts that were found. */
export interface Curation {
  blocked: string[];
  /** The concept that each alias counts for. */
  aliases: Record<string, string>;
  categories: Record<string, string>;
  /** Terms that count as concepts wherever a text holds them. */
  terms: string[];
}

/** A computation under way. Its times are in milliseconds. */
export interface Run {
  /** Clients know a recomputation by an id of its own. */
  id: string;
  search: AnalysisSearch;
  starts: number;
  ends: number;
}

export interface Analysis {
  id: string;
  name: string;
  owner: string;
  shared: string[];
  search: AnalysisSearch;
  /** What its last computation found. A sample has none until it is first looked at. */
  documents?: string[];
  /** Of that computation; 0 while none has come to its end. */
  date: Seconds;
  run?: Run;
  /** The ids of its recomputations, by which a client may still ask. */
  runIds: string[];
  curation: Curation;
}

export const blankSearch: AnalysisSearch = {
  query: '',
  rubrique: '',
  bouquet: '',
  language: '',
  age: '',
  from: '',
  to: '',
};

export const blankCuration = (): Curation => ({ blocked: [], aliases: {}, categories: {}, terms: [] });

export function createAnalyses({ users, rubriques, companies, now }: World): Analysis[] {
  const [reader = '', editor = '', admin = '', colleague = ''] = users.map(({ id }) => id);
  const [first, second] = rubriques;
  const company = companies[0]!.name;
  const samples: [name: string, search: Partial<AnalysisSearch>, owner: string, shared: string[]][] = [
    [`${first!.name}: who is doing what`, { rubrique: first!.id }, editor, [reader, admin]],
    ['The news of the quarter', { age: '90' }, editor, [colleague]],
    [`${company} in the press`, { query: `"${company}"` }, admin, [editor, reader]],
    [`${second!.name} over a year`, { rubrique: second!.id, age: '365' }, editor, []],
    ['What the French press says', { language: 'fr', age: '180' }, admin, [editor]],
  ];
  return samples.map(([name, search, owner, shared], index) => ({
    id: String(index + 1),
    name,
    owner,
    shared,
    search: { ...blankSearch, ...search },
    date: now - (index * 3 + 1) * 70_000,
    runIds: [],
    curation: blankCuration(),
  }));
}
