/* Pages of companies that the platform captures again and again. */
import { html, type Html } from '../core/html';
import type { Seconds } from './types';
import type { World } from './world';

/** What a capture found changed: a sentence took the place of another; either may be empty. */
type Change = [before: string, after: string];

const PAGES: [path: string, title: string, text: string, ...changes: Change[]][] = [
  [
    'prices',
    'Prices and terms',
    'All prices are without tax and hold for orders of ten units or more.',
    ['Delivery takes twelve weeks.', 'Delivery takes eight weeks.'],
    [
      'The yearly service costs 1,900 euros.',
      'The yearly service costs 2,150 euros, and includes remote monitoring.',
    ],
  ],
  [
    'careers',
    'Open positions',
    'We employ people of thirty nations on four sites.',
    ['', 'We are looking for a plant manager and twenty technicians for our new site in Valencia.'],
  ],
  [
    'board',
    'Management board',
    'The board meets every month and reports to the shareholders twice a year.',
    ['The finances are led by Imke Voss.', 'The finances are led by Tomas Lindqvist.'],
    ['A director for Asia will be named this year.', ''],
  ],
  ['legal', 'Legal notice', 'This site is published by the company’s head office.'],
];

export interface WatchedPage {
  id: string;
  source: string;
  bouquet: string;
  url: string;
  title: string;
  text: string;
  changes: Change[];
  /** One more than it has changes, the oldest first. */
  captures: Seconds[];
}

export const watchedPages = ({ companies, now }: World): WatchedPage[] =>
  PAGES.map(([path, title, text, ...changes], index) => ({
    id: String(index + 1),
    source: companies[index]!.name,
    bouquet: String(1 + (index % 2)),
    url: `${companies[index]!.website}/${path}`,
    title,
    text,
    changes,
    captures: [text, ...changes].map(
      (_, step) => now - ((changes.length - step) * 9 + index * 2) * 86_400 - 7000,
    ),
  }));

export const difference = ([before, after]: Change): Html =>
  html`${before && html`<del>${before}</del>`} ${after && html`<ins>${after}</ins>`}`;

/** The page at one of its captures, with what that capture found marked; without one, as it is now. */
export function version({ title, text, changes }: WatchedPage, capture = Infinity): Html {
  const paragraph = (change: Change, index: number) =>
    index + 1 === capture ? difference(change) : change[index < capture ? 1 : 0];
  return html`<h2>${title}</h2>
    <p>${text}</p>
    ${changes.map((change, index) => html`<p>${paragraph(change, index)}</p>`)}
    <p><a href="/contact">Contact us</a></p>`;
}
