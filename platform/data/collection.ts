import { foldText } from '../core/fold-text';
import { textQuery } from '../core/text-query';
import type { CapturedDocument } from './captured';
import { scenarios } from './sources';
import type { World } from './world';

/** Active, paused, or deleted: what it has brought is still counted then. */
export type Activity = 1 | 0 | -1;

/** What somebody watches, and the section that gets its documents. */
export interface Subject {
  id: string;
  name: string;
  description: string;
  /** The person whose subscription holds it. */
  subscriber: string;
  section: string;
  active: Activity;
}

/** A search that the platform runs on some sources. */
export interface Scenario {
  id: string;
  name: string;
  subject: string;
  active: Activity;
  /** It takes all that its sources publish. */
  exhaustive: boolean;
  containing: string;
  /** Terms that raise and lower a document's score. */
  strong: string;
  weak: string;
  threshold: number;
  maxDocuments: number;
  deduplication: boolean;
  /** None stands for all. */
  sources: string[];
  /** For how many days it has run at night. */
  nights: number;
  /** How often somebody has started it. */
  runsByHand: number;
}

export const subscribersAmong = <Person extends { role: string }>(users: Person[]) =>
  users.filter(({ role }) => role !== 'reader').slice(0, 3);

const SUBJECTS: [name: string, description: string, subscriber: number, active: Activity][] = [
  ['Markets and competitors', 'Who does what, where, and for which customers.', 0, 1],
  ['Innovation', 'Patents, young companies and their funding.', 1, 1],
  ['Regulation', 'Texts in preparation, and public contracts.', 1, 1],
  ['Reputation', 'What is said of us and of our products.', 2, 1],
  ['Trade fairs', 'Switched on for the weeks around a fair.', 0, 0],
  ['Last year’s tender', '', 2, -1],
];

export const createSubjects = ({ users, rubriques }: World): Subject[] =>
  SUBJECTS.map(([name, description, subscriber, active], index) => ({
    id: String(index + 1),
    name,
    description,
    subscriber: subscribersAmong(users)[subscriber]!.id,
    section: active > 0 ? rubriques[index * 3]!.id : '',
    active,
  }));

/** Subject and query of each scenario that has brought documents. Those without a query take all. */
const QUERIES: [subject: number, query: string][] = [
  [1, ''],
  [1, '"Merger or acquisition" OR buys OR rachète OR ((plant OR usine) NOT rumour)'],
  [2, '(patent OR brevet OR Hydrogen OR "Artificial intelligence") NOT title:rumour'],
  [3, 'tender OR contract OR contrat'],
  [3, '"European Commission" OR regulation OR règlement OR rules'],
  [2, 'funding OR raises OR lève OR start-up OR "Artificial intelligence"'],
  [4, ''],
];

const [PRESS_REVIEW, POSTS] = [scenarios[0]!.id, scenarios.at(-1)!.id];
const tests = QUERIES.map(([, query]) => query && textQuery(query));
const finders = new WeakMap<object, string>();

/** Which scenario has found a sample document. That stays so when somebody edits it. */
function finderOf(document: Pick<CapturedDocument, 'title' | 'summary' | 'docType'>): string {
  if (!finders.has(document)) {
    const text = {
      title: foldText(document.title),
      summary: foldText(document.summary),
      body: '',
      hashtags: [],
    };
    const byQuery = scenarios[tests.findIndex((test) => test && test(text))]?.id;
    finders.set(document, document.docType === 'tweet' ? POSTS : (byQuery ?? PRESS_REVIEW));
  }
  return finders.get(document)!;
}

/** The scenario that brought a document; none has brought what people wrote or captured. */
export const scenarioOf = (document: CapturedDocument) =>
  document.broughtBy ?? (document.source && !document.origin ? finderOf(document) : '');

export const blankScenario = (subject: string): Omit<Scenario, 'id'> => ({
  name: '',
  subject,
  active: 1,
  exhaustive: false,
  containing: '',
  strong: '',
  weak: '',
  threshold: 30,
  maxDocuments: 20,
  deduplication: true,
  sources: [],
  nights: 0,
  runsByHand: 0,
});

export function createScenarios({ documents }: World): Scenario[] {
  const running = scenarios.map(({ id, name }, index) => {
    const [subject, containing] = QUERIES[index]!;
    return {
      ...blankScenario(String(subject)),
      id,
      name,
      containing,
      exhaustive: !containing,
      sources: [
        ...new Set(documents.filter((found) => finderOf(found) === id).map(({ sourceId }) => sourceId)),
      ],
      nights: 730 + index * 41,
    };
  });
  const idle = [
    {
      ...blankScenario('5'),
      name: 'Exhibitors’ announcements',
      containing: 'fair OR salon',
      active: 0 as const,
    },
    { ...blankScenario('1'), name: 'Prices in Asia', containing: 'price AND Asia', active: -1 as const },
    { ...blankScenario('6'), name: 'Bidders', containing: 'bid OR tender', active: -1 as const },
  ];
  return [
    ...running,
    ...idle.map((scenario, index) => ({ ...scenario, id: String(running.length + index + 1) })),
  ];
}
