import type { Seconds } from './types';
import { Dice } from './dice';
import { sectors } from './vocabulary';
import type { World } from './world';

export interface Dashboard {
  id: string;
  name: string;
  summary: string;
  /** "area": a topic; "area_entity": the area of the entity `parentId`. */
  identifier: 'area' | 'area_entity' | 'page_entity';
  parentId: string | null;
  /** The theme whose news it shows. */
  themeId: string | null;
  owners: string[];
  position: number;
  picture: string;
  /** Six digits without "#". */
  color: string;
  areasNumber: number;
  areasDisposition: number;
  graphTemplate: string;
  contributeAllow: boolean;
  contributeUseDefaultRubrique: 0 | 1;
  contributeUseDefaultStatus: 0 | 1;
  contributeRubrique: string | null;
  rubriques: string[];
  companies: string[];
  updated: Seconds;
}

export interface Publication {
  id: string;
  dashboard: string | null;
  group: string | null;
  orderIndex: number;
}

/** What each group is about, in the order of the sectors; the groups without a text count their topics instead. */
const GROUP_SUMMARIES = `
Wind, sun and hydrogen: who builds what, where and at what price
Keeping the lights on when the wind drops
From the battery cell to the robotaxi
Moving goods and people with less fuel
New treatments, from the first trial to the pharmacy

What grows in vats, towers and ponds

How money moves, and who earns on the way
Who insures and finances the transition
Models, threats and the people who handle both
Chips and qubits: the race for computing power
Steel, batteries and magnets without new mines

Building with less cement and more wood
Cities that stay livable in summer
Every drop twice: reuse, desalination, treatment
What captures carbon and what protects species
Eyes and ears in orbit
Getting up there, coming back, cleaning up
How people buy, and what they bring back
The names that customers remember
What the law asks from companies this year

`
  .slice(1, -1)
  .split('\n');

/** Topics that also stand in a group of another sector. */
const SECOND_GROUPS: Record<string, string> = {
  'Battery recycling': 'Cars and driving',
  Bioplastics: 'Brands',
  'Carbon pricing': 'Climate and nature',
  'Data protection': 'Software and security',
  'Digital health': 'Software and security',
  Drones: 'Freight and aviation',
  'Earth observation': 'Climate and nature',
  'Green hydrogen': 'Freight and aviation',
  'Grid storage': 'Renewables',
  'Home renovation': 'Living in cities',
  Semiconductors: 'Cars and driving',
  'Sustainable finance': 'Rules',
};

/** What a topic page says of itself; at most 100 characters. */
const TOPIC_SUMMARIES: ((subject: string, object: string) => string)[] = [
  (subject) => `The projects, players and prices of ${subject}, week by week`,
  (_subject, object) => `Who plans ${object}, who pays for it and who objects`,
  (subject) => `What changed in ${subject}, and what it means for our offer`,
  (subject) => `Competitors, patents and funding rounds in ${subject}`,
  (_subject, object) => `From the idea to ${object}: what works and what doesn’t`,
  (subject) => `Rules, tenders and studies that shape ${subject}`,
];

const blank: Omit<Dashboard, 'id' | 'name'> = {
  summary: '',
  identifier: 'area',
  parentId: null,
  themeId: null,
  owners: [],
  position: 0,
  picture: '',
  color: '',
  areasNumber: 2,
  areasDisposition: 1,
  graphTemplate: 'korvane',
  contributeAllow: false,
  contributeUseDefaultRubrique: 1,
  contributeUseDefaultStatus: 1,
  contributeRubrique: null,
  rubriques: [],
  companies: [],
  updated: 0,
};

export const blankDashboard = (): Omit<Dashboard, 'id'> => structuredClone({ ...blank, name: '' });

/** The groups of the portal with their place in their section. */
export function createGroups(world: World) {
  return world.groups.map((group, index) => ({
    id: group.id,
    name: group.name,
    summary: GROUP_SUMMARIES[index] ?? '',
    section: group.sectionId as string | null,
    picture: group.picture,
    orderIndex: world.groups.filter(({ sectionId }) => sectionId === group.sectionId).indexOf(group) * 2,
  }));
}

/** A page for each theme, then those of the entities. */
export function createDashboards(world: World): Dashboard[] {
  const dice = new Dice(41);
  const words = sectors.flatMap((sector) => sector.themes);
  const dashboards = world.topics.map((topic, index): Dashboard => {
    const theme = world.themes[index]!;
    const sector = world.sectors.find(({ id }) => id === theme.sectorId)!;
    const { subject, object } = words[index]!;
    const areasNumber = dice.pick([2, 2, 2, 3, 1]);
    const texts = TOPIC_SUMMARIES.map((write) => write(subject.en, object.en));
    return {
      ...blank,
      id: topic.id,
      name: topic.name,
      summary: dice.chance(0.9) ? texts[index % texts.length]! : '',
      themeId: theme.id,
      owners: topic.ownerIds,
      position: index,
      // One in six takes a picture from stock.
      picture: dice.chance(0.84) ? `article-${sector.key}-${900 + index}` : '',
      color: topic.color.slice(1),
      areasNumber,
      areasDisposition: areasNumber === 1 ? 1 : dice.between(1, 3),
      contributeAllow: dice.chance(0.5) || index < 4,
      // Every other topic files what it is given in its own section, to be reviewed.
      ...(index % 2 === 0 && {
        contributeUseDefaultRubrique: 0 as const,
        contributeUseDefaultStatus: 0 as const,
        contributeRubrique: String(100 + Number(theme.id)),
      }),
      rubriques: [String(100 + Number(theme.id))],
      companies: world.companies
        .filter(({ sectorId }) =>
          world.sectors.find(({ id }) => id === sectorId)?.themeIds.includes(theme.id),
        )
        .slice(0, 3)
        .map(({ id }) => id),
      updated: world.documents.find(({ themeId }) => themeId === theme.id)?.captured ?? world.now,
    };
  });
  const editors = world.users.filter(({ role }) => role !== 'reader');
  // The companies that the platform follows most closely have an area and two pages.
  const pages = world.sectors.flatMap((sector) => {
    const companies = world.companies.filter(({ sectorId }) => sectorId === sector.id).slice(0, 2);
    return companies.flatMap(({ id, name }) => {
      const common = {
        ...blank,
        parentId: id,
        owners: [dice.pick(editors).id],
        color: sector.color.slice(1),
        updated: world.now - dice.between(1, 40) * 86_400,
      };
      return [
        { ...common, name, identifier: 'area_entity' as const, contributeAllow: true },
        { ...common, name: 'Overview', identifier: 'page_entity' as const, position: 0 },
        { ...common, name: 'News', identifier: 'page_entity' as const, position: 1, areasNumber: 1 },
      ];
    });
  });
  // Every other entity has one page.
  const overviews = world.entities
    .filter(({ id }) => !pages.some(({ parentId }) => parentId === id))
    .map(({ id }) => ({
      ...blank,
      name: 'Overview',
      identifier: 'page_entity' as const,
      parentId: id,
      owners: [dice.pick(editors).id],
      updated: world.now - dice.between(1, 200) * 86_400,
    }));
  return [
    ...dashboards,
    ...[...pages, ...overviews].map((page, index) => ({
      ...page,
      id: String(dashboards.length + index + 1),
    })),
  ];
}

/** Where the pages are shown. Some topics stand in two groups, and some wait for their publication. */
export function createPublications(world: World): Publication[] {
  const dice = new Dice(42);
  const groupsOf = (sectorId: string | null) =>
    world.groups.filter(({ sectionId }) => sectionId === sectorId);
  const places = createDashboards(world).flatMap(({ id, parentId, identifier }): [string, string][] => {
    if (identifier === 'page_entity') return [];
    const topic = world.topics.find((candidate) => candidate.id === id);
    if (!topic) {
      const { sectorId } = world.companies.find((company) => company.id === parentId)!;
      return dice.chance(0.7) ? [[id, dice.pick(groupsOf(sectorId)).id]] : [];
    }
    if (dice.chance(0.08)) return [];
    const second = world.groups.find(({ name }) => name === SECOND_GROUPS[topic.name]);
    return [topic.groupId, ...(second ? [second.id] : [])].map((group) => [id, group]);
  });
  return places.map(([dashboard, group], index) => ({
    id: String(index + 1),
    dashboard,
    group,
    orderIndex: places.slice(0, index).filter(([, other]) => other === group).length + 1,
  }));
}

interface Ordered {
  name: string;
  orderIndex: number;
}

/** Gives even places, so that the client can move an item between two others by an odd one. */
export function renumber(rows: Ordered[]): void {
  rows
    .toSorted((one, other) => one.orderIndex - other.orderIndex || (one.name < other.name ? -1 : 1))
    .forEach((row, index) => (row.orderIndex = index * 2));
}

/** The place after all others. */
export const lastIndex = (rows: Ordered[]) => rows.length * 2;
