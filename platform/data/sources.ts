import { words, type Words } from '../core/words';
import { Dice } from './dice';
import type { Seconds } from './types';
import type { World } from './world';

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
}

/** Who collects the sources: the platform itself, and a partner whose catalogue it shares. */
export const servers = [
  { id: -1, name: 'Korvane', type: '' },
  { id: 2, name: 'Partner library', type: '' },
];

export interface SourceType {
  category: 'general' | 'media' | 'research' | 'social' | 'other';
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
    label: words('Newsletter', 'Lettre d’information'),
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
  script: { category: 'other', label: words('Script', 'Script'), icon: 'code-tags', enabled: false },
};

export function createSources(world: World): CollectedSource[] {
  const dice = new Dice(71);
  return world.sources.map(({ id, name, url, type, sectorId, active }) => {
    const creation = world.now - dice.between(60, 1500) * 86_400;
    const themes = world.themes.filter((theme) => theme.sectorId === sectorId);
    return {
      id,
      name,
      url,
      mode: type === 'web' && dice.chance(0.5) ? 'rss' : type,
      serverId: dice.chance(0.85) ? -1 : 2,
      x_options: { URL: url, Frequency: dice.pick([15, 60, 1440]), FullText: dice.chance(0.6) },
      tags: themes.length ? dice.pick(themes).hashtagIds.slice(0, 1) : [],
      creation,
      modification: Math.min(world.now, creation + dice.between(0, 400) * 86_400),
      status: active ? 1 : 0,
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
