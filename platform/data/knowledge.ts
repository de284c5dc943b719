/*
 * Builds what the knowledge base shows of the world: entities with their custom fields, the
 * relations between them, and the types of those relations. The details of companies, persons,
 * products, events and places are gathered by id first and then merged into the common list of
 * entities, with defaults where there are none. Link types are derived from the relations
 * themselves, so a type exists only if some relation uses it. Ids of relations and link types are
 * positions, and change when the world's order does.
 */
import { words, type Words } from '../core/words';
import { Dice } from './dice';
import { upper } from './language';
import type { EntityType, Seconds } from './types';
import type { World } from './world';

/** One value of a custom field; a text field has texts alone. */
export interface FieldValue {
  /**
   * A year is kept as text with its format beside it, while amounts and head counts are numbers.
   */
  val: string | number;
  desc?: string;
  /**
   * The scale of the amount: 250 with "Million" stands for 250 million.
   */
  multi?: 'Thousand' | 'Million' | 'Billion';
  /** How a date is written. */
  format?: string;
}

export interface KnownEntity {
  id: string;
  title: string;
  entityType: EntityType;
  category: string | null;
  postIt: Words;
  /** HTML. */
  summary: Words;
  alias: { value: string }[];
  hashtags: string[];
  avatar: string;
  lastModif: Seconds;
  /** What it has for the custom fields of its type, by their ids. */
  fields: Record<string, { data: FieldValue[] | string; desc?: string }>;
  /** How its widgets show them; `null`: all of them. */
  fieldDisplay: object | null;
}

export interface EntityRelation {
  id: string;
  sourceEntity: string;
  linkedEntity: string;
  label: string;
  /**
   * Seen from sourceEntity; "both" marks a relation that holds equally the other way.
   */
  direction: 'to' | 'from' | 'both';
}

export interface EntityLinkType {
  id: string;
  title: string;
  fromType: EntityType;
  toType: EntityType;
}

export const FIELD_KINDS = ['customText', 'number', 'currency', 'date'] as const;

export interface CustomField {
  id: string;
  label: string;
  customFieldType: (typeof FIELD_KINDS)[number];
  unit: string;
  entityType: EntityType;
}

/**
 * detailsOf refers to these ids as bare keys: 1, 2 and 3 for companies, 5 for products.
 * Renumbering here without changing it there would put values under the wrong label.
 */
export const customFields: CustomField[] = [
  { id: '1', label: 'Employees', customFieldType: 'number', unit: 'integer', entityType: 'Organization' },
  { id: '2', label: 'Revenue', customFieldType: 'currency', unit: 'euros', entityType: 'Organization' },
  { id: '3', label: 'Founded', customFieldType: 'date', unit: '', entityType: 'Organization' },
  { id: '4', label: 'Market position', customFieldType: 'customText', unit: '', entityType: 'Organization' },
  { id: '5', label: 'Launched', customFieldType: 'date', unit: '', entityType: 'Product' },
  { id: '6', label: 'Market share', customFieldType: 'number', unit: 'percent', entityType: 'Product' },
  { id: '7', label: 'Career', customFieldType: 'customText', unit: '', entityType: 'Person' },
  { id: '8', label: 'Visitors', customFieldType: 'number', unit: 'integer', entityType: 'Event' },
];

/** The world's entities with all that the knowledge base keeps of them. */
export function createEntities(world: World): KnownEntity[] {
  // One Dice serves all entities, with three rolls each in this order: category, days, seconds. A
  // roll added in between would shift those that follow.
  const dice = new Dice(61);
  const details = detailsOf(world);
  return world.entities.map((entity) => {
    // Entities without details, such as an organization that is no company, get the defaults.
    const { category = null, summary, fields = {}, alias = [] } = details.get(entity.id) ?? {};
    // Stands in as the category for companies and products, whose details name none.
    const sector = world.sectors.find(({ id }) => id === entity.sectorId)?.name.en ?? null;
    return {
      id: entity.id,
      title: entity.name,
      entityType: entity.type,
      category: dice.chance(0.9) ? (category ?? sector) : null,
      postIt: entity.summary,
      summary: summary ?? words('', ''),
      alias: alias.map((value) => ({ value })),
      hashtags: entity.hashtagIds,
      avatar: entity.avatar,
      lastModif: world.now - dice.between(1, 300) * 86_400 - dice.between(0, 80_000),
      fields,
      fieldDisplay: null,
    };
  });
}

type Details = Partial<{
  category: string;
  summary: Words;
  fields: KnownEntity['fields'];
  alias: string[];
}>;

/**
 * Collects by entity id what only the specialised lists know. Ids must differ between the lists,
 * since a later entry replaces an earlier one.
 */
function detailsOf({ companies, persons, products, events, places, now }: World): Map<string, Details> {
  // The world's clock counts seconds and Date wants milliseconds. If now falls in 2025, the head
  // counts are labelled 2022, 2023 and 2024, and 1000 employees give 860, 940 and 1000.
  const year = new Date(now * 1000).getUTCFullYear();
  const dated = (value: number) => ({ data: [{ val: `${value}`, format: 'YYYY' }] });
  const details: [string, Details][] = [
    ...companies.map(({ id, name, employees, revenue, founded, website }): [string, Details] => [
      id,
      {
        summary: words(
          `<p>${name} employs <b>${employees.toLocaleString('en')} people</b> and sold for ${revenue.toLocaleString('en')} million euros in ${year - 1}.</p><p>More on <a href="${website}">its website</a>.</p>`,
          `<p>${name} emploie <b>${employees.toLocaleString('fr')} personnes</b> et a réalisé un chiffre d’affaires de ${revenue.toLocaleString('fr')} millions d’euros en ${year - 1}.</p><p>Pour en savoir plus : <a href="${website}">son site</a>.</p>`,
        ),
        alias: name.includes(' ') ? [name.split(' ')[0]!] : [],
        fields: {
          1: {
            data: [0.86, 0.94, 1].map((share, index) => ({
              val: Math.round(employees * share),
              desc: `${year - 3 + index}`,
            })),
          },
          2: { data: [{ val: revenue, multi: 'Million', desc: `${year - 1}` }] },
          3: dated(founded),
        },
      },
    ]),
    ...persons.map(({ id, job }): [string, Details] => [id, { category: upper(job.en) }]),
    ...products.map(({ id, launched }): [string, Details] => [id, { fields: { 5: dated(launched) } }]),
    ...events.map(({ id, name }): [string, Details] => [
      id,
      { category: name.includes('Awards') ? 'Awards' : 'Forum' },
    ]),
    ...places.map(({ id, names }): [string, Details] => [
      id,
      { category: 'City', alias: names.fr === names.en ? [] : [names.fr] },
    ]),
  ];
  return new Map(details);
}

/**
 * Flattens first and numbers afterwards, so that ids run on across entities instead of starting
 * again at 1 for each.
 */
export const createRelations = ({ entities }: World): EntityRelation[] =>
  entities
    .flatMap(({ id, relations }) =>
      relations.map(({ to, label }) => ({
        sourceEntity: id,
        linkedEntity: to,
        label: label.en,
        direction: label.en === 'competes with' ? ('both' as const) : ('to' as const),
      })),
    )
    .map((relation, index) => ({ ...relation, id: String(index + 1) }));

/** A type for each way in which entities of two types are related. */
export function createLinkTypes(world: World): EntityLinkType[] {
  const typeOf = new Map(world.entities.map(({ id, type }) => [id, type]));
  // Relations with the same label and the same pair of types share a key, so the map keeps one of
  // them, at the place where the key first came up.
  const types = new Map(
    createRelations(world).map(({ label, sourceEntity, linkedEntity }) => {
      const type = {
        title: label,
        fromType: typeOf.get(sourceEntity)!,
        toType: typeOf.get(linkedEntity)!,
      };
      // The key joins the values with commas, as in "competes with,Organization,Organization". The
      // direction is part of it: the same label from Product to Organization is another type.
      return [Object.values(type).join(), type];
    }),
  );
  return [...types.values()].map((type, index) => ({ ...type, id: String(index + 1) }));
}
