/*
 * Describes the chips of the search's filters by the type of filter: the icon, whether a type
 * holds one value or several, and where a press leads for editing. DiffChipsSelector reads these
 * tables when it adds a chip and when one is pressed.
 */
import type { Model } from '@/lib/mvc';
import type { ChipDetail } from '@/ui/mdc-chips/mdc-chip.view';
import type { Filter } from '@/fenwold/korvane/components/diff-controller/filters';

export type ChipEvent = CustomEvent<ChipDetail | undefined>;

export interface ChipFields extends Filter {
  icon?: string;
  onChipInteraction?(event: ChipEvent): void;
}

export type Chip = Model<ChipFields>;

const ICONS: Record<string, string> = {
  bookmark: 'bookmark',
  docType: 'doc-text',
  domain: 'globe-1',
  hashtagQuery: 'tag',
  pertinence: 'star',
  scenario: 'movie-open',
  section: 'folder',
  source: 'globe-1',
  searchMode: 'cog-alt',
  sfield: 'cog-alt',
  freetext: 'cog-alt',
  ty_all: 'cog-alt',
  expand_but: 'cog-alt',
  lang: 'language',
  status: 'circle',
  query: 'search',
  _CF_preuve: 'marker-check',
};

const SYNTHESES = '1';

/**
 * A docType with the string '1' gets 'lightbulb', another docType 'doc-text', and a type without
 * an entry in ICONS the fallback.
 */
export const getIcon = ({ type, value }: Filter) =>
  type === 'docType' && value === SYNTHESES ? 'lightbulb' : (ICONS[type] ?? '');

/**
 * Adding a chip of these types first removes the others of its type, unless the filter itself sets
 * monoSelection to false.
 */
const MONO = [
  'domain',
  'hashtagQuery',
  'pertinence',
  'section',
  'lang',
  'sfield',
  '_CF_preuve',
  'chk_mood',
  'chk_truth',
];

export const isMonoSelection = (type: string) => MONO.includes(type);

/** The types of filters by the place where they are changed. */
export const EDITED_IN = {
  advancedSearch: [
    'domain',
    'lang',
    'sfield',
    'freetext',
    'ty_all',
    'expand_but',
    'bookmark',
    'pertinence',
    '_CF_preuve',
    '_CF_mood',
  ],
  tree: ['section', 'scenario', 'source'],
  statusDialog: ['status', 'docType'],
  place: ['query', 'hashtagQuery'],
};
