/*
 * Chooses the widgets, the introductory text and the contact card for an entity's page from the
 * sample world. The layout and the text both start from the dashboard's parentId, which has to be
 * the id of an entity in that world, while the contact card is built from a company record.
 * Nothing is stored and no dice are thrown, so the same world gives the same page.
 */
import { escapeHtml } from '../core/web';
import type { Language } from '../core/words';
import type { Dashboard } from './portal';
import type { Company } from './types';
import type { World } from './world';

/* What the sample pages of entities hold. */

/** The kinds of widgets on a page, column by column: only those that have something to show. */
export function entityLayout({ parentId, name }: Dashboard, world: World): string[][] {
  // The lookup comes before the test on the name, so even a News page needs a parentId that
  // exists; otherwise the destructuring throws.
  const { type } = world.entities.find(({ id }) => id === parentId)!;
  // Gives the kinds back when at least one published document mentions the entity, and an empty
  // list otherwise, so that spreading the result adds nothing to a column.
  const inTheNews = (...kinds: string[]) =>
    world.documents.some(({ entityIds, status }) => status === 'publie' && entityIds.includes(parentId!))
      ? kinds
      : [];
  // A News page has a single column and does not go through inTheNews.
  if (name === 'News') return [['nlyz.volume', 'diff.recent', 'diff.tags']];
  // The contact widget needs a company record, so an organization that is missing from companies
  // falls through to the general layout below.
  if (type === 'Organization' && world.companies.some(({ id }) => id === parentId)) {
    return [
      ['space.myfreetext', ...inTheNews('diff.recent')],
      ['onto.contact', 'onto.fields', 'onto.ont_inst'],
    ];
  }
  return [
    ['space.myfreetext', ...inTheNews('diff.recent')],
    [...(type === 'Product' ? ['onto.fields'] : []), 'onto.ont_inst', ...inTheNews('nlyz.volume')],
  ];
}

/** What the watch team says of an entity. */
export function entityText({ parentId }: Dashboard, { entities, companies }: World): string {
  const { name } = entities.find(({ id }) => id === parentId)!;
  // An entity that is not a company has no rivals, which leaves the sentence below without its
  // comparison.
  const rivals = companies.find(({ id }) => id === parentId)?.competitorIds ?? [];
  const names = companies.filter(({ id }) => rivals.includes(id)).map((rival) => rival.name);
  // Two names read "A and B", three "A, B, and C".
  const beside = names.length > 0 ? `, and compare it with ${new Intl.ListFormat('en').format(names)}` : '';
  // The sentence is escaped as a whole after the names are put in, so an ampersand in a name shows
  // as text.
  return (
    `<p>${escapeHtml(`We collect here what is published about ${name}${beside}.`)}</p>` +
    `<p>If you know more, <b>leave a comment</b>: the watch team reads them every morning.</p>`
  );
}

/** By country: the code for calls, how an address goes, and a postal code. */
const COUNTRIES: Record<string, [phone: string, street: string, postalCode: string]> = {
  AU: ['+61 2 5550', '# Harbour Street', 'NSW 2000'],
  BE: ['+32 2 555', 'Rue du Commerce #', '1000'],
  CA: ['+1 514 555', '# rue Wellington', 'H3C 1T4'],
  CH: ['+41 58 555', 'Bahnhofstrasse #', '8001'],
  CZ: ['+420 255 5', 'Nádražní #', '150 00'],
  DE: ['+49 32 555', 'Hafenstraße #', '20457'],
  DK: ['+45 3555', 'Havnegade #', '1058'],
  ES: ['+34 955 5', 'Calle Mayor #', '28013'],
  FI: ['+358 9 555', 'Satamakatu #', '00160'],
  FR: ['+33 1 99 00', '# rue de la République', '69002'],
  GB: ['+44 20 7946', '# Cannon Street', 'EC4N 6AP'],
  GR: ['+30 21 0555', 'Ermou #', '105 63'],
  IE: ['+353 1 555', '# Hanover Quay', 'D02 K5Y6'],
  IT: ['+39 02 555', 'Via Torino #', '20123'],
  JP: ['+81 3 5550', '1-#-2 Marunouchi', '100-0005'],
  KR: ['+82 2 555', '# Teheran-ro', '06236'],
  MA: ['+212 5 2255', '# boulevard d’Anfa', '20250'],
  NL: ['+31 85 555', 'Havenstraat #', '1075 PR'],
  NO: ['+47 2255', 'Strandgata #', '0152'],
  PL: ['+48 22 555', 'ul. Prosta #', '00-838'],
  PT: ['+351 21 555', 'Rua do Comércio #', '1100-150'],
  SE: ['+46 8 555', 'Hamngatan #', '111 47'],
  SG: ['+65 6555', '# Robinson Road', '068898'],
  SN: ['+221 33 555', '# avenue Faidherbe', '11000'],
  US: ['+1 617 555', '# Congress Street', '02210'],
};

/**
 * Derives the details from the founding year, so they stay the same on each call. For a British
 * company founded in 2005, 2005 % 90 + 1 gives 26 Cannon Street, and 2005 % 100, padded to two
 * digits, ends the phone number in 0105.
 */
export function contactOf(company: Company, { places }: World, language: Language) {
  const { names, country } = places.find(({ id }) => id === company.placeId)!;
  // A place in a country without a row in COUNTRIES throws here, so a new country needs its row
  // first.
  const [phone, street, postalCode] = COUNTRIES[country]!;
  return {
    address1: street.replace('#', String((company.founded % 90) + 1)),
    city: names[language],
    postalCode,
    country: new Intl.DisplayNames(language, { type: 'region' }).of(country),
    phones: [`${phone} 01${String(company.founded % 100).padStart(2, '0')}`],
    emails: [`press@${company.website.replace('https://www.', '')}`],
    websites: [company.website],
  };
}
