/*
 * Builds a whole sample world in memory: sectors and themes, the entities around them, users,
 * sources, groups, topics and finally documents. Each step reads the lists made before it, and
 * rows point at each other by id, most often an id that equals a place in a list plus one. One
 * dice serves all steps and is then handed to createDocuments. The order of the steps is therefore
 * part of the data: a draw that is added, dropped or moved changes everything drawn later.
 */
import { foldText } from '../core/fold-text';
import { ROLES } from '../core/roles';
import { words, type Language } from '../core/words';
import { Dice } from './dice';
import { createDocuments } from './documents';
import { de, heading, upper } from './language';
import {
  type Company,
  type Entity,
  type EntityType,
  type Group,
  type Happening,
  type Hashtag,
  type HashtagGroup,
  type Person,
  type Place,
  type Product,
  type Rubrique,
  type Section,
  type Sector,
  type Source,
  type Theme,
  type Topic,
  type User,
} from './types';
import * as vocabulary from './vocabulary';

/**
 * In seconds, like the dates here; only what goes into a Date object is in milliseconds.
 */
const DAY = 86_400;
/**
 * At most two letters, from the first words: Nora Sandoval gives NS, and a third word adds
 * nothing.
 */
const initials = (name: string) =>
  name
    .split(' ')
    .map((part) => part.charAt(0))
    .join('')
    .slice(0, 2);
/**
 * Each run of characters other than a to z becomes a single hyphen, digits and spaces included,
 * which makes the result fit for host names and logins.
 */
const plainName = (name: string) => foldText(name).replace(/[^a-z]+/g, '-');

/** Rows get their ids by their place in the list. */
const numbered = <T extends object>(rows: T[]): (T & { id: string })[] =>
  rows.map((row, index) => ({ ...row, id: String(index + 1) }));

/**
 * Taken from what createWorld returns, so a list added there is known to all users of the type at
 * once.
 */
export type World = ReturnType<typeof createWorld>;

/**
 * The sample data that every resource takes its rows from. It is the same at every start; its dates count back from
 * the given moment.
 */
export function createWorld(now = Date.now()) {
  // The fixed seed makes every draw repeatable. Draws come from one sequence, so even a new draw
  // for a company changes the persons and documents after it.
  const dice = new Dice(20);
  // The current moment in whole seconds, not midnight; taking off today % DAY gives midnight in
  // UTC. The limit in daysAgo matters for day 0, when an hour drawn up to 19:00 may still lie
  // ahead: the result is then five minutes ago.
  const today = Math.floor(now / 1000);
  /** A moment some days before today's midnight, at office hours. */
  const daysAgo = (days: number) =>
    Math.min(today - 300, today - (today % DAY) - days * DAY + dice.between(7 * 3600, 19 * 3600));

  // The general group comes first and gets id 1, so the sector at index 0 has group 2. The
  // hashtags below count on this shift of two.
  const hashtagGroups: HashtagGroup[] = numbered([
    { name: 'Kind of news' },
    ...vocabulary.sectors.map(({ name }) => ({ name: name.en })),
  ]);
  // The set removes values that several themes of one sector share. About 8 in 100 sector hashtags
  // are left without a group, so readers of this list have to expect null.
  const hashtags: Hashtag[] = numbered([
    ...vocabulary.generalHashtags.split(' ').map((value) => ({ value, group: '1' as string | null })),
    ...vocabulary.sectors.flatMap(({ themes }, index) =>
      [...new Set(themes.flatMap((theme) => theme.hashtags))].map((value) => ({
        value,
        group: dice.chance(0.92) ? String(index + 2) : null,
      })),
    ),
  ]);
  // Throws for a value that is not in the list. Themes are within this rule, as their hashtags
  // come from the same vocabulary as the list.
  const hashtagId = (value: string) => hashtags.find((hashtag) => hashtag.value === value)!.id;

  // Flattened in the same order as themes, so the words of a theme are at its id minus one: theme
  // 5 has themeWords[4]. Sorting or filtering either list alone would break these lookups.
  const themeWords = vocabulary.sectors.flatMap((sector) => sector.themes);
  const themes: Theme[] = numbered(
    vocabulary.sectors.flatMap((sector, index) =>
      sector.themes.map(({ subject, hashtags: values }) => ({
        sectorId: String(index + 1),
        name: words(upper(subject.en), heading(subject.fr)),
        hashtagIds: values.map(hashtagId),
      })),
    ),
  );
  // Made after the themes to collect their ids; the themes could already name their sector because
  // its id is just its index plus one.
  const sectors: Sector[] = numbered(
    vocabulary.sectors.map(({ key, name, color }, index) => ({
      key,
      name,
      color,
      themeIds: themes.filter(({ sectorId }) => sectorId === String(index + 1)).map(({ id }) => id),
    })),
  );
  const themesOf = (sectorId: string) => themes.filter((theme) => theme.sectorId === sectorId);

  // One count for all entities, so that an id says which one is meant whatever its type.
  let lastEntity = 0;
  // The count goes up first and the avatar then uses the new value, so entity 1 has an avatar
  // ending in -1. What is given in rest comes last and replaces the defaults, such as the empty
  // list of relations.
  const entity = (type: EntityType, name: string, avatar: string, rest: Partial<Entity>): Entity => ({
    id: String(++lastEntity),
    type,
    name,
    summary: words('', ''),
    sectorId: null,
    relations: [],
    hashtagIds: [],
    avatar: `${avatar}-${lastEntity}`,
    ...rest,
  });

  // These come first since companies and events each pick one. The entity's name is the English
  // one, while names keeps both languages for the French summaries.
  const places: Place[] = vocabulary.places.map(({ name, country, lat, lng }) => ({
    ...entity('Place', name.en, 'section-buildings', {
      summary: words(
        `${name.en} is one of the cities that we follow.`,
        `${name.fr} est une des villes que nous suivons.`,
      ),
    }),
    names: name,
    country,
    lat,
    lng,
  }));

  const companies: Company[] = vocabulary.companies.flatMap((names, index) =>
    names.map((name) => {
      // The vocabulary holds one list of company names per sector, in the order of the sectors;
      // the index of the list is what ties a company to its sector.
      const sector = sectors[index]!;
      const place = dice.pick(places);
      const theme = dice.pick(themesOf(sector.id));
      const founded = dice.between(1921, 2021);
      // Multiplying by 10, 100 or 400 mixes small firms with large ones, from 40 up to 36,000 at
      // most. The revenue follows from it: 40 employees and a factor of 12 give 4.8, rounded to 5,
      // plus 1 makes 6, so it never falls to zero.
      const employees = dice.between(4, 90) * dice.pick([10, 100, 400]);
      const subject = themeWords[Number(theme.id) - 1]!.subject;
      // Competitors stay empty here because companies further down the list do not exist yet; the
      // loop below fills them in.
      return {
        ...entity('Organization', name, `logo-${name.charAt(0)}`, {
          summary: words(
            `${name}, founded in ${founded} in ${place.names.en}, is known for its work in ${subject.en}.`,
            `${name}, entreprise fondée en ${founded} à ${place.names.fr}, est reconnue dans ${subject.fr}.`,
          ),
          relations: [{ to: place.id, label: words('is based in', 'est basée à') }],
          hashtagIds: theme.hashtagIds.slice(0, 2),
        }),
        sectorId: sector.id,
        placeId: place.id,
        website: `https://www.${plainName(name)}.example`,
        founded,
        employees,
        revenue: Math.round((employees * dice.between(12, 48)) / 100) + 1,
        competitorIds: [],
      };
    }),
  );
  const companiesOf = (sectorId: string) => companies.filter((company) => company.sectorId === sectorId);
  // Runs once all companies are there, and changes them in place. The choice goes one way: a
  // company may name a rival that does not name it back.
  for (const company of companies) {
    // Without this filter a company could compete with itself.
    const rivals = companiesOf(company.sectorId).filter((other) => other !== company);
    company.competitorIds = dice.some(rivals, 3).map(({ id }) => id);
    // Only the first competitor becomes a relation, after the one to the place. This needs a
    // second company in each sector, or there would be no id to point to.
    company.relations.push({
      to: company.competitorIds[0]!,
      label: words('competes with', 'est en concurrence avec'),
    });
  }

  const usedNames = new Set<string>();
  // Draws again until the name is new, so a repeated name uses up extra draws. The lists of names
  // must allow well over the 117 needed, 96 for persons and 21 for users, or the calls would not
  // end.
  const personName = (): string => {
    const name = `${dice.pick(vocabulary.firstNames.split(' '))} ${dice.pick(vocabulary.lastNames.split(' '))}`;
    if (usedNames.has(name)) return personName();
    usedNames.add(name);
    return name;
  };
  const persons: Person[] = Array.from({ length: 96 }, (_, index) => {
    // Deals persons out in turn, so that staff is spread evenly over the companies.
    const company = companies[index % companies.length]!;
    // The first round gives each company one person with the first job of the vocabulary; later
    // rounds pick from the other jobs only, so no company has two of the first.
    const job = index < companies.length ? vocabulary.jobs[0]! : dice.pick(vocabulary.jobs.slice(1));
    const name = personName();
    return {
      ...entity('Person', name, `avatar-${initials(name)}`, {
        summary: words(`${upper(job.en)} at ${company.name}.`, `${upper(job.fr)} chez ${company.name}.`),
        sectorId: company.sectorId,
        relations: [{ to: company.id, label: words('works for', 'travaille pour') }],
      }),
      job,
      companyId: company.id,
    };
  });

  const products: Product[] = Array.from({ length: 48 }, () => {
    const company = dice.pick(companies);
    const theme = dice.pick(themesOf(company.sectorId));
    const { object } = themeWords[Number(theme.id) - 1]!;
    // Takes just the first word of the company's name. Two products may end up with the same name,
    // so tell them apart by id.
    const name = `${company.name.split(' ')[0]} ${dice.pick(['One', 'Nova', 'Line', 'Pro', 'Terra', 'Flow'])} ${dice.between(2, 9)}`;
    const launched = new Date(now).getUTCFullYear() - dice.between(0, 6);
    return {
      ...entity('Product', name, `logo-${name.charAt(0)}`, {
        summary: words(`${upper(object.en)} by ${company.name}.`, `${upper(object.fr)} ${de(company.name)}.`),
        sectorId: company.sectorId,
        relations: [{ to: company.id, label: words('is made by', 'est fabriqué par') }],
        hashtagIds: theme.hashtagIds,
      }),
      companyId: company.id,
      launched,
    };
  });

  const events: Happening[] = sectors.flatMap((sector) =>
    [words('Forum', 'Forum'), words('Awards', 'Trophées')].map((kind) => {
      const place = dice.pick(places);
      // Midnight in UTC on a day from 200 before to 160 after today, so there are both past and
      // coming events.
      const starts = today - (today % DAY) + dice.between(-200, 160) * DAY;
      // The year is that of the event itself, which near the turn of a year may differ from the
      // current one.
      const name = `${sector.name.en} ${kind.en} ${new Date(starts * 1000).getUTCFullYear()}`;
      return {
        ...entity('Event', name, `section-${sector.key}`, {
          summary: words(`Three days in ${place.names.en}.`, `Trois jours à ${place.names.fr}.`),
          sectorId: sector.id,
          relations: [{ to: place.id, label: words('takes place in', 'se tient à') }],
        }),
        placeId: place.id,
        starts,
      };
    }),
  );

  // One concept for each theme and in the same order, but with an id from the count of entities,
  // so it differs from the theme's id.
  const concepts: Entity[] = themes.map((theme) => {
    const { object } = themeWords[Number(theme.id) - 1]!;
    return entity('Concept', theme.name.en, `section-${sectors[Number(theme.sectorId) - 1]!.key}`, {
      summary: words(`For example ${object.en}.`, `Par exemple ${object.fr}.`),
      sectorId: theme.sectorId,
      relations: dice
        .some(companiesOf(theme.sectorId), 2)
        .map(({ id }) => ({ to: id, label: words('is developed by', 'est développé par') })),
      hashtagIds: theme.hashtagIds,
    });
  });
  // Joined in the order in which the entities were made, so ids rise through the list and the
  // entity with id n is at index n - 1.
  const entities: Entity[] = [...places, ...companies, ...persons, ...products, ...events, ...concepts];

  const users: User[] = numbered(
    Array.from({ length: 24 }, (_, index) => {
      // The three fixed names draw nothing from the dice; personName is called only from the
      // fourth user on.
      const name = ['Nora Sandoval', 'Hugo Lambrecht', 'Clara Whitlock'][index] ?? personName();
      // The first users take the roles in order, one each, so every role up to 24 has a user. The
      // rest are readers in about 7 of 10 cases, otherwise editors.
      const role = ROLES[index] ?? (dice.chance(0.7) ? 'reader' : 'editor');
      // Users who stand for a role sign in with the role's name. For the others only the first
      // hyphen becomes a point: a-b-c turns into a.b-c.
      const login = ROLES[index] ?? plainName(name).replace('-', '.');
      // Followed themes are written as dashboards because topics take over the ids of themes. The
      // slice gives each user six neighbouring companies and moves one back each time: the first
      // skips the last company, the second skips the last two.
      return {
        login,
        name,
        role,
        email: `${plainName(name).replace('-', '.')}@korvane.example`,
        // The three who can sign in begin in English, whatever their names.
        lang: (index > 2 && dice.chance(0.4) ? 'fr' : 'en') as Language,
        avatar: `avatar-${initials(name)}-${index + 1}`,
        job: dice.pick([
          'Market analyst',
          'Strategy',
          'Research and development',
          'Purchasing',
          'Legal affairs',
          'Sales',
        ]),
        preferences: {},
        follows: [
          ...dice.some(themes, dice.between(4, 12)).map(({ id }) => `dashboards/${id}`),
          ...companies.slice(-7 - index, -1 - index).map(({ id }) => `entities/${id}`),
        ],
      };
    }),
  );

  // Ids are given before the addresses and the active flag are added. General sources come first
  // and have no sector; then each sector brings four, two in English and two in French.
  const sources: Source[] = numbered([
    ...vocabulary.generalSources.map(([name, type, lang, country]) => ({
      name,
      type: type as Source['type'],
      lang: lang as Language,
      country,
      sectorId: null as string | null,
    })),
    ...sectors.flatMap(({ id, name }) => [
      { name: `${name.en} Weekly`, type: 'press' as const, lang: 'en' as const, country: 'GB', sectorId: id },
      { name: `${name.en} Notes`, type: 'blog' as const, lang: 'en' as const, country: 'US', sectorId: id },
      { name: `${name.fr} Hebdo`, type: 'press' as const, lang: 'fr' as const, country: 'FR', sectorId: id },
      { name: `${name.fr} Infos`, type: 'web' as const, lang: 'fr' as const, country: 'CH', sectorId: id },
    ]),
  ]).map((source) => ({
    ...source,
    url: `https://${plainName(source.name)}.example`,
    active: dice.chance(0.94),
  }));

  // The filing tree: a branch for each sector, and under it one for each theme.
  const rubriques: Rubrique[] = [
    ...sectors.map(({ id, name }) => ({ id, name: name.en, parentId: null })),
    ...themes.map(({ id, name, sectorId }) => ({
      id: String(100 + Number(id)),
      name: name.en,
      parentId: sectorId,
    })),
  ];

  // Sections take over the sector's id, which is why groups and topics can compare a sectionId
  // with a sectorId directly.
  const sections: Section[] = sectors.map(({ id, name }) => ({ id, name: name.en, sectorId: id }));
  // The number in the picture counts two groups per sector: the second group of the sector at
  // index 3 gets 3 * 2 + 1 = 7. A third group would repeat a number of the next sector, though
  // under another sector key.
  const groups: Group[] = numbered(
    vocabulary.sectors.flatMap((sector, index) =>
      sector.groups.map((name) => ({
        name,
        summary: `What moves in ${name.toLowerCase()}: companies, projects and rules.`,
        sectionId: String(index + 1),
        picture: `section-${sector.key}-${index * 2 + sector.groups.indexOf(name)}`,
      })),
    ),
  );
  // A topic has the same id as its theme, and what users follow relies on that.
  const topics: Topic[] = themes.map(({ id, name, sectorId }) => {
    const [first, second] = groups.filter((group) => group.sectionId === sectorId);
    // The first three themes of a sector, at positions 0 to 2, go to its first group and the rest
    // to the second, so a sector with more than three themes needs two groups.
    const position = sectors[Number(sectorId) - 1]!.themeIds.indexOf(id);
    return {
      id,
      name: name.en,
      summary: `The news, the players and the figures of ${name.en.toLowerCase()}.`,
      themeId: id,
      groupId: (position < 3 ? first! : second!).id,
      ownerIds: dice
        .some(
          users.filter(({ role }) => role !== 'reader'),
          dice.between(1, 2),
        )
        .map((user) => user.id),
      color: sectors[Number(sectorId) - 1]!.color,
    };
  });

  // The moment given back is in seconds, whereas the argument is in milliseconds. Documents are
  // made last, with the dice as all the draws above have left it, and their lists are spread into
  // the same object, so their keys must differ from those before them.
  return {
    /** The moment that the dates count back from. */
    now: today,
    sectors,
    themes,
    hashtagGroups,
    hashtags,
    places,
    companies,
    persons,
    products,
    events,
    concepts,
    /** All of the six kinds above. */
    entities,
    users,
    sources,
    rubriques,
    sections,
    groups,
    topics,
    ...createDocuments(
      {
        sectors,
        themes,
        themeWords,
        hashtags,
        places,
        companies,
        persons,
        concepts,
        sources,
        users,
        daysAgo,
      },
      dice,
    ),
  };
}
