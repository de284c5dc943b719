/*
 * Names the classes that an entry of the knowledge base can have and reads the wanted one from a
 * request.
 */
import type { Call } from '../../core/call';
import { words, type Words } from '../../core/words';
import { ENTITY_TYPES, type EntityType } from '../../data/types';
import { buttonBar } from '../pieces/page';
import { goTo } from '../pieces/script';

/** The stand-in has one ontology: its classes are the types of entities. */
export const ONTOLOGY = 'Entity';

/**
 * The `Record` type makes the compiler demand a title for each entity type. The key order is also
 * the order in which buttons and menus list the classes.
 */
export const CLASSES: Record<EntityType, Words> = {
  Organization: words('Organisation', 'Organisation'),
  Person: words('Person', 'Personne'),
  Product: words('Product', 'Produit'),
  Place: words('Place', 'Lieu'),
  Event: words('Event', 'Événement'),
  Concept: words('Concept', 'Concept'),
};

/**
 * An unknown or missing name gives Organization, so the result can index `CLASSES` without a
 * check.
 */
export const classOf = ({ asked }: Call): EntityType =>
  ENTITY_TYPES.find((type) => type === asked.text('classname')) ?? 'Organization';

export const ONTOLOGY_TITLE = words('Ontology', 'Ontologie');

export const linkToOntology = (call: Call) =>
  buttonBar([
    { label: call.say(ONTOLOGY_TITLE), icon: 'sitemap', onclick: goTo({ mod: 'onto', section: 'ont' }) },
  ]);
