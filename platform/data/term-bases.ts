import { aliases } from './lists';
import type { World } from './world';

/** An entry of a knowledge base: a term, a pair of synonyms, an alias, a list or a place. */
export interface BaseEntry {
  id: string;
  value: string;
  /** The other term of a pair; the members of a list; the other names of an alias or a place. */
  termsList: string[];
  lang?: string;
  category?: string;
  /** From 0 to 1: how much a match counts. */
  coefficient?: number;
  /** Of a pair: each stands for the other. */
  isSymmetric?: boolean;
  lat?: number;
  lng?: number;
  hashtags?: string[];
}

const numbered = (entries: Omit<BaseEntry, 'id'>[]): BaseEntry[] =>
  entries.map((entry, index) => ({ ...entry, id: String(index + 1) }));

export const createTerms = ({ themes, sectors }: World) =>
  numbered(
    themes.flatMap(({ id, name }) => {
      const category = sectors.find(({ themeIds }) => themeIds.includes(id))?.name.en;
      return Object.entries(name).map(([lang, value]) => ({ value, termsList: [], lang, category }));
    }),
  );

export const createSynonyms = () =>
  numbered(
    `takeover|acquisition|en|1|both, layoffs|job cuts|en|1|both, plant|factory|en|0.8|both, R&D|research|en|0.9, EV|electric car|en|0.7,
    tender|call for bids|en|1|both, start-up|young company|en|0.6, rachat|acquisition|fr|1|both, usine|site de production|fr|0.8|both,
    levée de fonds|financement|fr|0.7, appel d’offres|marché public|fr|0.9|both`
      .split(/,\s*/)
      .map((line) => {
        const [value = '', other = '', lang, coefficient, both] = line.split('|');
        return {
          value,
          termsList: [other],
          lang,
          coefficient: Number(coefficient),
          isSymmetric: Boolean(both),
        };
      }),
  );

const OTHER_NAMES: Partial<Record<string, string[]>> = {
  'Artificial intelligence': ['AI', 'machine learning', 'intelligence artificielle'],
  Biodiversity: ['biodiversité', 'wildlife'],
  'Carbon dioxide': ['CO2', 'dioxyde de carbone'],
  'Central banks': ['banques centrales', 'monetary authorities'],
  Cyberattack: ['ransomware', 'data breach', 'cyberattaque'],
  'Electric vehicles': ['EV', 'electric cars', 'véhicules électriques'],
  'European Commission': ['Commission européenne'],
  'Fossil fuels': ['coal', 'oil', 'natural gas'],
  Hydrogen: ['H2', 'hydrogène'],
  'Merger or acquisition': ['M&A', 'takeover', 'rachat'],
  'Renewable energy': ['renewables', 'énergies renouvelables'],
  'Research and development': ['R&D'],
  Strike: ['walkout', 'grève'],
  'Supply chain': ['logistics', 'chaîne logistique'],
};

export const createAliases = (): BaseEntry[] =>
  aliases.map((alias) => ({
    ...alias,
    termsList: OTHER_NAMES[alias.value] ?? [],
    lang: 'en',
    coefficient: 1,
  }));

export const createPlaces = ({ places }: World) =>
  numbered(
    places.map(({ names, lat, lng }) => ({
      value: names.en,
      termsList: names.fr === names.en ? [] : [names.fr],
      lat,
      lng,
    })),
  );

/** The scenarios whose queries name a term. */
export const SCENARIO_TERMS: Partial<Record<string, string[]>> = {
  'Artificial intelligence': ['Start-ups and funding', 'Patent watch'],
  Hydrogen: ['Patent watch'],
  'Merger or acquisition': ['Competitors in Europe', 'Daily press review'],
  'European Commission': ['Rules in preparation'],
};
