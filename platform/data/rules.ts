/*
 * Holds the vocabulary of the rules for documents and a set of sample rules written in it. A rule
 * stores plain strings: its conditions use keys of conditionTargets and of the operators listed
 * there, its actions use keys of actionKinds, and the entries under those keys give the labels in
 * two languages and say what can be chosen. createRules writes most samples in a short notation
 * that its inner `rule` function takes apart, then numbers them. Renaming a key therefore means
 * changing the rules that use it as well.
 */
import { words, type Words } from '../core/words';
import { createBaskets } from './baskets';
import { scenarios } from './sources';

import type { World } from './world';

/**
 * `target` is a key of conditionTargets and `operator` one of that entry's operators. `value` is
 * text even for ids and levels, and empty for PRESENT and NOT_PRESENT.
 */
export interface RuleCondition {
  target: string;
  operator: string;
  value: string;
}
/**
 * `action` is a key of actionKinds. What `parameter` holds depends on it: an id for hashtag_add, a
 * level for change_relevance, a path for sharepoint_export, nothing for trash.
 */
export interface RuleAction {
  action: string;
  parameter: string;
}

export interface Rule {
  id: string;
  name: string;
  comment: string;
  enabled: boolean;
  /** 1: always; 2: all conditions; 3: one of them. */
  operator: number;
  /** From 1, among the rules for documents or among those of the scenario. */
  orderIndex: number;
  /**
   * The user to whom the rule belongs.
   */
  userId: string;
  /**
   * This and the next three flags name the events on which the rule acts; more than one can be
   * set.
   */
  eventCreatedOrCollected: boolean;
  eventStatusChanged: boolean;
  eventHashtagChanged: boolean;
  eventSectionChanged: boolean;
  conditions: RuleCondition[];
  actions: RuleAction[];
  /**
   * Ids of the sections that the rule is for; empty in the samples that aren't tied to a sector.
   */
  rubriques: string[];
  /**
   * Null for a rule for documents. It also decides which rules are numbered together.
   */
  scenario: string | null;
}

/**
 * The keys are the values of Rule.operator.
 */
export const OPERATORS = {
  1: words('Always', 'Toujours'),
  2: words('If all conditions are met', 'Si toutes les conditions sont remplies'),
  3: words('If one of the conditions is met', 'Si l’une des conditions est remplie'),
};

const is = words('is', 'est');
const isNot = words('is not', 'n’est pas');
/**
 * EQUALS means "contains" for text, although the same key means "is" for choices and dates. So
 * 'article_title EQUALS tender' is about titles with "tender" somewhere in them.
 */
const textOperators: Record<string, Words> = {
  EQUALS: words('contains', 'contient'),
  NOT_EQUALS: words('doesn’t contain', 'ne contient pas'),
  PRESENT: words('is there', 'est renseigné'),
  NOT_PRESENT: words('is missing', 'est absent'),
};
const choiceOperators: Record<string, Words> = { EQUALS: is, NOT_EQUALS: isNot };
/**
 * Takes two labels from textOperators, which therefore has to be defined first.
 */
const dateOperators: Record<string, Words> = {
  EQUALS: is,
  BEFORE: words('is before', 'est avant'),
  AFTER: words('is after', 'est après'),
  PRESENT: textOperators.PRESENT!,
  NOT_PRESENT: textOperators.NOT_PRESENT!,
};

/** Where the options of a choice come from. */
export type Choices = 'statuses' | 'languages' | 'hashtags' | 'baskets' | 'sources' | 'people';

/** An action or what a condition looks at, with what can be chosen for it. */
export interface Entry {
  name: Words;
  /**
   * The kind of value that is expected, beyond what `choices` and `options` say: relevance and
   * truth have neither of the two.
   */
  type: string;
  /**
   * Set for what a condition looks at, absent for actions.
   */
  operators?: Record<string, Words>;
  /**
   * Names a list that is kept elsewhere, whereas `options` holds the choices themselves, keyed by
   * the value to store.
   */
  choices?: Choices;
  options?: Record<string, Words>;
}

/**
 * The keys are stored in RuleCondition.target. Each entry brings the operators that suit its type:
 * only text and dates can be tested for being there or missing.
 */
export const conditionTargets: Record<string, Entry> = {
  article_title: { name: words('Title', 'Titre'), type: 'text', operators: textOperators },
  article_summary: { name: words('Summary', 'Résumé'), type: 'text', operators: textOperators },
  article_dm: { name: words('Whole text', 'Texte entier'), type: 'DM', operators: textOperators },
  article_author: { name: words('Author', 'Auteur'), type: 'text', operators: textOperators },
  article_status: {
    name: words('Status', 'Statut'),
    type: 'select',
    choices: 'statuses',
    operators: choiceOperators,
  },
  article_language: {
    name: words('Language', 'Langue'),
    type: 'select',
    choices: 'languages',
    operators: choiceOperators,
  },
  article_hashtag: {
    name: words('Hashtag', 'Hashtag'),
    type: 'select',
    choices: 'hashtags',
    operators: choiceOperators,
  },
  article_source: {
    name: words('Source', 'Source'),
    type: 'select',
    choices: 'sources',
    operators: choiceOperators,
  },
  article_relevance: {
    name: words('Relevance', 'Pertinence'),
    type: 'relevance',
    operators: choiceOperators,
  },
  article_truth: { name: words('Reliability', 'Fiabilité'), type: 'truth', operators: choiceOperators },
  article_mood: {
    name: words('Tone', 'Tonalité'),
    type: 'mood',
    options: {
      1: words('Positive', 'Positive'),
      2: words('Neutral', 'Neutre'),
      3: words('Negative', 'Négative'),
    },
    operators: choiceOperators,
  },
  article_date_publi: {
    name: words('Date of publication', 'Date de publication'),
    type: 'date',
    operators: dateOperators,
  },
  article_date_collect: {
    name: words('Date of collection', 'Date de collecte'),
    type: 'date',
    operators: dateOperators,
  },
  article_date_limitval: {
    name: words('Valid until', 'Valable jusqu’au'),
    type: 'date',
    operators: dateOperators,
  },
  article_date_expire: { name: words('Expires on', 'Expire le'), type: 'date', operators: dateOperators },
};

/**
 * The keys are stored in RuleAction.action. For set_expiry the options give just the part of the
 * parameter before the colon, as in 'collect:18m'.
 */
export const actionKinds: Record<string, Entry> = {
  change_status: { name: words('Give the status', 'Donner le statut'), type: 'select', choices: 'statuses' },
  section_add: {
    name: words('Also file in the sections', 'Classer aussi dans les rubriques'),
    type: 'treeview',
  },
  section_change: {
    name: words('File only in the sections', 'Classer uniquement dans les rubriques'),
    type: 'treeview',
  },
  document_copy: {
    name: words('File a copy in the sections', 'Classer une copie dans les rubriques'),
    type: 'treeview',
  },
  hashtag_add: { name: words('Add the hashtag', 'Ajouter le hashtag'), type: 'select', choices: 'hashtags' },
  basket_add: {
    name: words('Put into the basket', 'Mettre dans le panier'),
    type: 'select',
    choices: 'baskets',
  },
  change_relevance: { name: words('Give the relevance', 'Donner la pertinence'), type: 'relevance' },
  change_truth: { name: words('Give the reliability', 'Donner la fiabilité'), type: 'truth' },
  set_expiry: {
    name: words('Set the date of expiry', 'Fixer la date d’expiration'),
    type: 'date',
    options: {
      collect: words('Date of collection', 'Date de collecte'),
      publi: words('Date of publication', 'Date de publication'),
      run: words('Day on which the rule acts', 'Jour où la règle agit'),
    },
  },
  recommend: {
    name: words('Recommend to', 'Recommander à'),
    type: 'direct_recommendation',
    choices: 'people',
  },
  sharepoint_export: {
    name: words('Send to SharePoint', 'Envoyer vers SharePoint'),
    type: 'sharepoint_export',
  },
  trash: { name: words('Put into the trash', 'Mettre à la corbeille'), type: 'hidden' },
};

/**
 * Gives a new object with arrays of its own at each call. The id is left to the caller, and
 * createRules replaces the orderIndex when it numbers the rows.
 */
export const blankRule = (): Omit<Rule, 'id'> => ({
  name: '',
  comment: '',
  enabled: true,
  operator: 2,
  orderIndex: 1,
  userId: '',
  eventCreatedOrCollected: true,
  eventStatusChanged: false,
  eventHashtagChanged: false,
  eventSectionChanged: false,
  conditions: [],
  actions: [],
  rubriques: [],
  scenario: null,
});

export function createRules(world: World): Rule[] {
  // The first editor owns the samples unless a rule says otherwise. A world without an editor
  // would throw here.
  const owner = world.users.find(({ role }) => role === 'editor')!.id;
  // Rules refer to a hashtag by id, so the name is looked up; one that the world lacks would
  // throw.
  const hashtag = (name: string) => world.hashtags.find(({ value }) => value === name)!.id;
  // A colleague's, which the vocabulary doesn't offer to the sample editor.
  const basket = createBaskets(world).findLast(({ owners }) => !owners.includes(owner))!;
  // Splits the short notation at spaces. 'article_title EQUALS we are hiring' gives a target, an
  // operator and the rest joined again as "we are hiring"; 'article_author NOT_PRESENT' gives an
  // empty value. An action keeps a single word as its parameter, so one with spaces, like
  // '/sites/watch/Weekly review', has to come through `rest`. That is spread last and replaces
  // whole lists: conditions given there take the place of the one in the notation and aren't added
  // to it.
  const rule = (name: string, condition: string, action: string, rest: Partial<Rule> = {}) => {
    const [target, operator, ...value] = condition.split(' ');
    const [kind, parameter = ''] = action.split(' ');
    return {
      ...blankRule(),
      name,
      userId: owner,
      conditions: [{ target: target!, operator: operator!, value: value.join(' ') }],
      actions: [{ action: kind!, parameter }],
      ...rest,
    };
  };
  // The order here becomes the orderIndex of the rules for documents.
  const forDocuments = [
    rule('Tenders go to the sales team', 'article_title EQUALS tender', `hashtag_add ${hashtag('tender')}`),
    rule('Old news expires', 'article_date_collect PRESENT', 'set_expiry collect:18m', { operator: 1 }),
    rule('Job advertisements are left out', 'article_title EQUALS we are hiring', 'trash'),
    rule(
      'Acquisitions are worth reading',
      `article_hashtag EQUALS ${hashtag('acquisition')}`,
      'change_relevance 3',
      {
        eventHashtagChanged: true,
      },
    ),
    rule('Documents without an author wait', 'article_author NOT_PRESENT', 'change_status prop', {
      enabled: false,
      conditions: [
        { target: 'article_author', operator: 'NOT_PRESENT', value: '' },
        { target: 'article_dm', operator: 'NOT_EQUALS', value: 'press release' },
      ],
      actions: [
        { action: 'change_status', parameter: 'prop' },
        { action: 'sharepoint_export', parameter: '/sites/watch/Weekly review' },
      ],
    }),
    // A rule for the section of each sector files what its first subject names.
    ...world.sectors.map(({ id, name, themeIds }) => {
      // The first id in themeIds decides; a sector needs at least one theme that exists.
      const theme = world.themes.find((candidate) => candidate.id === themeIds[0])!;
      // Sections of themes are numbered from 100: theme '7' has section '107'.
      const section = String(100 + Number(theme.id));
      // The rule is tied to the sector's section and files in the theme's section as well, since
      // section_add leaves the document where it is too. The name is put in lower case for the
      // condition, and may hold spaces because the value is joined again.
      return rule(
        `${theme.name.en} has a section of its own`,
        `article_title EQUALS ${theme.name.en.toLowerCase()}`,
        `section_add ${section}`,
        {
          rubriques: [id],
          comment: `Asked for by the ${name.en.toLowerCase()} desk.`,
        },
      );
    }),
    rule(
      'Reliable news of acquisitions is passed on',
      `article_hashtag EQUALS ${hashtag('acquisition')}`,
      `basket_add ${basket.id}`,
      {
        userId: basket.owners[0]!,
        eventCreatedOrCollected: false,
        eventStatusChanged: true,
        enabled: false,
        conditions: [
          { target: 'article_hashtag', operator: 'EQUALS', value: hashtag('acquisition') },
          { target: 'article_status', operator: 'EQUALS', value: 'publie' },
          { target: 'article_truth', operator: 'EQUALS', value: '4' },
        ],
      },
    ),
  ];
  // Two rules for each of the first three scenarios, side by side, so they become numbers 1 and 2
  // of their scenario.
  const forScenarios = scenarios
    .slice(0, 3)
    .flatMap(({ id, name }) => [
      rule(`${name}: keep what is new`, 'article_title PRESENT', 'change_status collect', { scenario: id }),
      rule(`${name}: leave out short notes`, 'article_summary NOT_PRESENT', 'trash', { scenario: id }),
    ]);
  // The ids run through both lists, while orderIndex counts the rows up to and including this one
  // that have the same scenario. The rules for documents share null and so form one series from 1;
  // the first rule of a scenario starts again at 1 whatever its id.
  return [...forDocuments, ...forScenarios].map((row, index, all) => ({
    ...row,
    id: String(index + 1),
    orderIndex: all.slice(0, index + 1).filter(({ scenario }) => scenario === row.scenario).length,
  }));
}
