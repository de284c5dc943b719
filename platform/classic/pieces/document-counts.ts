/* Counts of the platform's documents, for the graphics of the statistics. Each leads to the documents that it counts. */
import type { Call } from '../../core/call';
import { words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { findDocuments } from '../../domain/documents';
import type { Figure, Figures } from './graphics';
import { js } from './script';

export const WEEK = 7 * 86_400;
export const WEEKS = 12;

const sectorOf = ({ entities }: CapturedDocument, { world }: Call) =>
  world.companies.filter(({ id }) => entities.includes(id)).map(({ sectorId }) => sectorId ?? '');

/** The values that a document has for each criterion. Weeks count back from now. */
const CRITERIA = {
  sector: sectorOf,
  week: ({ timestamp }, { world }) => [String(Math.floor((world.now - timestamp) / WEEK))],
  lang: ({ lang }) => [lang],
  mood: ({ mood }) => [String(mood)],
  hashtag: ({ hashtags }) => hashtags,
  entity: ({ entities }) => entities,
} satisfies Record<string, (document: CapturedDocument, call: Call) => string[]>;

type Criterion = keyof typeof CRITERIA;
export type Filter = Partial<Record<Criterion, string>>;

export interface Value {
  name: string;
  filter: Filter;
}

export class Counts {
  private readonly documents: CapturedDocument[];
  private readonly index = new Map<string, Set<CapturedDocument>>();

  constructor(private readonly call: Call) {
    this.documents = findDocuments('', call);
    for (const document of this.documents)
      for (const [criterion, valuesOf] of Object.entries(CRITERIA))
        for (const value of valuesOf(document, call)) {
          const key = `${criterion}=${value}`;
          this.index.set(key, (this.index.get(key) ?? new Set()).add(document));
        }
  }

  of(filter: Filter): CapturedDocument[] {
    const [first, ...others] = Object.entries(filter).map(
      (pair) => this.index.get(pair.join('=')) ?? new Set<CapturedDocument>(),
    );
    return [...(first ?? this.documents)].filter((document) => others.every((set) => set.has(document)));
  }

  /** Those that the request names. */
  asked(): CapturedDocument[] {
    const { asked } = this.call;
    return this.of(
      Object.fromEntries(
        Object.keys(CRITERIA)
          .filter((key) => asked.has(key))
          .map((key) => [key, asked.text(key)]),
      ),
    );
  }

  /** The script that lists them. */
  show(filter: Filter): string {
    const query = new URLSearchParams({ mod: 'stats', action: 'counted_documents', ...filter });
    return js`showQIVDialog(${`ajax.php?${String(query)}`}, null, 'counted_documents', null, { editable: false, modal: true })`;
  }

  figure(filter: Filter): Figure & { value: number } {
    return { value: this.of(filter).length, onclick: this.show(filter) };
  }

  /** One series, or one for each of the second values. */
  crossed(categories: Value[], series: Value[] = [{ name: '', filter: {} }]): Figures {
    return {
      categories: categories.map(({ name }) => name),
      series: series.map(({ name, filter }) => ({
        name,
        values: categories.map((category) => this.figure({ ...category.filter, ...filter })),
      })),
    };
  }

  sectors = (): Value[] =>
    this.call.world.sectors.map(({ id, name }) => ({ name: this.call.say(name), filter: { sector: id } }));

  languages = (): Value[] => [
    { name: this.call.say(words('English', 'Anglais')), filter: { lang: 'en' } },
    { name: this.call.say(words('French', 'Français')), filter: { lang: 'fr' } },
  ];

  /** The oldest first, each named after its first day. */
  weeks(): (Value & { start: number })[] {
    return Array.from({ length: WEEKS }, (_, index) => {
      const start = this.call.world.now - (WEEKS - index) * WEEK;
      const name = new Date(start * 1000).toLocaleDateString(this.call.language, {
        day: 'numeric',
        month: 'short',
      });
      return { name, start, filter: { week: String(WEEKS - 1 - index) } };
    });
  }

  /** The values with the most documents, within a filter. */
  top<Item extends { id: string }>(criterion: Criterion, items: Item[], most: number, within: Filter = {}) {
    return items
      .map((item) => {
        const filter = { ...within, [criterion]: item.id };
        return { ...item, filter, documents: this.of(filter), onclick: this.show(filter) };
      })
      .filter(({ documents }) => documents.length > 0)
      .toSorted((one, other) => other.documents.length - one.documents.length)
      .slice(0, most);
  }
}
