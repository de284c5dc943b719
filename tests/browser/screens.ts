import type { Page } from './fixtures';

export interface Screen {
  name: string;
  /** From the root of the platform. */
  address: string;
  /** The editor, unless another one is named. */
  as?: 'reader' | 'editor' | 'admin';
  /** A selector that shows once the screen has its content. */
  shows: string;
  /** Leads from the address to a screen that has none of its own, such as a dialog. */
  open?: (page: Page) => Promise<void>;
  /** Screens for analysts are made for tablets and wider; some others exist on phones alone. */
  on?: ('desk' | 'tablet' | 'phone')[];
}

/** Every screen of the product. Each is opened on a desk and as a touch phone by `screens.spec.ts`. */
export const screens: Screen[] = [
  // The portal
  { name: 'home', address: '/m/', shows: '.inner-layout__main > *' },
  { name: 'group', address: '/m/#groups/1', shows: '.inner-layout__main > *' },
  { name: 'my topics', address: '/m/#mytopics', shows: '.inner-layout__main > *' },

  // Topics and entities
  { name: 'topic', address: '/m/#dashboards/3', shows: '.inner-layout__main > *' },
  { name: 'entity', address: '/m/#entities/41', shows: '.inner-layout__main > *' },

  // Documents
  { name: 'document', address: '/m/#capitalized-documents/1498', shows: '.inner-layout__main > *' },

  // Search
  { name: 'search', address: '/m/#search?filters[query]=solar', shows: '.doclist-item' },

  // Newsletters

  // Contributions

  // Administration

  // Classic pages

  // The news feed

  // The UI kit's site
];
