import { words, type Words } from '../core/words';
import { Dice } from './dice';
import type { Seconds } from './types';
import type { World } from './world';

/** Which pages of a site are read, and how. */
export interface Reading {
  rules: [pattern: string, topology: string][];
  tests: [url: string, topology: string][];
  options: [name: string, value: string][];
}

export interface CollectedSource {
  id: string;
  name: string;
  url: string;
  /** The key of its type. */
  mode: string;
  serverId: number;
  /** The settings of its type. */
  x_options: Record<string, unknown>;
  tags: string[];
  creation: Seconds;
  modification: Seconds;
  status: 0 | 1;
  /** It was switched off before today, after the last document that came from it. */
  dormant?: boolean;
  /** It is read into the test index only. */
  testing?: boolean;
  /** It belongs to its server: nobody here may change it. */
  readOnly?: boolean;
  description?: string;
  reading?: Reading;
  /** When its documents were last thrown away, to be read anew. */
  resetAt?: Seconds;
}

export interface SourceServer {
  id: number;
  name: string;
  /** "OB" for a server of the media search, which has no catalogue. */
  type: '' | 'OB';
  /** A server of the catalogue's cloud service. */
  saas: boolean;
  /** It answers queries by scripts, and indexes nothing. */
  script: boolean;
}

/** The platform's own server, which both indexes and runs scripts. */
export const OWN_SERVER = -1;

/** Its sources are its own business: the platform may only look at them. */
export const READ_ONLY_SERVER = 3;

const server = (id: number, name: string, kind?: Partial<SourceServer>): SourceServer => ({
  id,
  name,
  type: '',
  saas: false,
  script: false,
  ...kind,
});

/** Who collects the sources. */
export const servers = [
  server(OWN_SERVER, 'Korvane'),
  server(2, 'Partner library', { saas: true }),
  server(READ_ONLY_SERVER, 'Cairnel Europe', { saas: true }),
  server(4, 'Head office index'),
  server(5, 'Research index'),
  server(6, 'Search connectors', { script: true }),
  server(7, 'Registry connectors', { script: true }),
  server(8, 'Media library', { type: 'OB' }),
];

export const serverOf = (id: number | string) => servers.find((one) => String(one.id) === String(id));

export const sourceCategories = {
  general: words('Web pages and feeds', 'Pages web et flux'),
  media: words('Press and blogs', 'Presse et blogs'),
  research: words('Patents', 'Brevets'),
  social: words('Social networks', 'Réseaux sociaux'),
  other: words('Other sources', 'Autres sources'),
};

export interface SourceType {
  category: keyof typeof sourceCategories;
  label: Words;
  icon: string;
  /** Whether new sources can have it. */
  enabled: boolean;
}

export const sourceTypes: Record<string, SourceType> = {
  rss: { category: 'general', label: words('Feed', 'Flux'), icon: 'rss', enabled: true },
  web: { category: 'general', label: words('Web page', 'Page web'), icon: 'earth', enabled: true },
  newsletter: {
    category: 'general',
    label: words('Newsletter', 'Newsletter'),
    icon: 'mail',
    enabled: true,
  },
  press: { category: 'media', label: words('Newspaper', 'Journal'), icon: 'newspaper', enabled: true },
  blog: { category: 'media', label: words('Blog', 'Blog'), icon: 'pencil', enabled: true },
  patents: { category: 'research', label: words('Patents', 'Brevets'), icon: 'lightbulb', enabled: true },
  social: {
    category: 'social',
    label: words('Social network', 'Réseau social'),
    icon: 'users',
    enabled: true,
  },
  qiv_news: {
    category: 'media',
    label: words('News search', 'Recherche d’actualités'),
    icon: 'search',
    enabled: false,
  },
  custom: { category: 'other', label: words('Custom feed', 'Flux sur mesure'), icon: 'rss', enabled: false },
  script: { category: 'other', label: words('Script', 'Script'), icon: 'code-tags', enabled: false },
};

/** Of each twenty sources with documents, the servers that read them. */
const SHARES = [-1, 2, -1, 4, -1, 3, -1, 2, 5, -1, -1, 4, 2, -1, 3, -1, 5, -1, 8, -1];

/** They are asked when somebody searches, and so bring no documents of their own. */
const SCRIPTS: [name: string, host: string, serverId: number][] = [
  ['Tender search', 'tenders', OWN_SERVER],
  ['Standards search', 'standards', OWN_SERVER],
  ['Scholar search', 'scholar', 2],
  ['Market reports search', 'reports', 2],
  ['Clinical trials search', 'trials', 3],
  ['General web search', 'websearch', 6],
  ['News search', 'newssearch', 6],
  ['Video search', 'videosearch', 6],
  ['Job offers search', 'jobs', 6],
  ['Company register', 'companies', 7],
  ['Trade mark register', 'trademarks', 7],
  ['Court decisions', 'courts', 7],
];

function createScripts({ now, sources }: World): CollectedSource[] {
  const dice = new Dice(72);
  const lastId = Math.max(...sources.map(({ id }) => Number(id)));
  return SCRIPTS.map(([name, host, serverId], index) => {
    const url = `https://${host}.example/search`;
    const creation = now - dice.between(200, 900) * 86_400;
    return {
      id: String(lastId + index + 1),
      name,
      url,
      mode: 'script',
      serverId,
      x_options: { URL: url },
      tags: [],
      creation,
      modification: creation + dice.between(0, 190) * 86_400,
      status: 1,
      readOnly: serverId === READ_ONLY_SERVER,
    };
  });
}

export const createSources = (world: World) => [...createIndexed(world), ...createScripts(world)];

function createIndexed(world: World): CollectedSource[] {
  const dice = new Dice(71);
  return world.sources.map(({ id, name, url, type, sectorId, active }, index) => {
    const creation = world.now - dice.between(60, 1500) * 86_400;
    const themes = world.themes.filter((theme) => theme.sectorId === sectorId);
    return {
      id,
      name,
      url,
      mode: type === 'web' && dice.chance(0.5) ? 'rss' : type,
      serverId: SHARES[index % SHARES.length]!,
      x_options: { URL: url, Frequency: dice.pick([15, 60, 1440]), FullText: dice.chance(0.6) },
      tags: themes.length ? dice.pick(themes).hashtagIds.slice(0, 1) : [],
      creation,
      modification: Math.min(world.now, creation + dice.between(0, 400) * 86_400),
      status: active ? 1 : 0,
      dormant: !active,
      testing: index % 11 === 10,
      readOnly: SHARES[index % SHARES.length] === READ_ONLY_SERVER,
    };
  });
}

/** Named selections of sources. */
export const createBouquets = ({ sources, sectors }: World) =>
  [
    { name: 'French press', sources: sources.filter(({ lang, type }) => lang === 'fr' && type === 'press') },
    { name: 'English press', sources: sources.filter(({ lang, type }) => lang === 'en' && type === 'press') },
    { name: 'Patent offices', sources: sources.filter(({ type }) => type === 'patents') },
    ...sectors.map(({ id, name }) => ({
      name: `All about ${name.en.toLowerCase()}`,
      sources: sources.filter(({ sectorId }) => sectorId === id),
    })),
  ].map((bouquet, index) => ({
    id: String(index + 1),
    name: bouquet.name,
    sources: bouquet.sources.map(({ id }) => id),
  }));

/** What the platform collects by: a search of its own for each of these. */
export const scenarios = [
  'Daily press review',
  'Competitors in Europe',
  'Patent watch',
  'Tenders and contracts',
  'Rules in preparation',
  'Start-ups and funding',
  'What customers say',
].map((name, index) => ({ id: String(index + 1), name }));
