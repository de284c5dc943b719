import { Dice } from './dice';
import { contactOf } from './entity-pages';
import type { World } from './world';

/** A company as the outside provider describes it. */
export interface CompanyRecord {
  id: string;
  name: string;
  logo: string;
  address1: string;
  address2: string;
  city: string;
  postalCode: string;
  country: string;
  phones: string[];
  emails: string[];
  websites: string[];
  arguments: Record<string, string>;
  /** Somebody here has changed it. */
  isEdited: boolean;
  employees: number;
  /** In millions of euros. */
  revenue: number;
  /** What the knowledge base knows it as. */
  entityId: string | null;
  /** The platform has no record of its own. */
  isProviders: boolean;
}

/** The companies of the knowledge base, and branches of them that only the provider knows. */
export function createCompanies(world: World): CompanyRecord[] {
  const dice = new Dice(91);
  const companies = world.companies.map((company): CompanyRecord => {
    const place = world.places.find(({ id }) => id === company.placeId)!;
    const domain = company.website.replace('https://www.', '');
    const { address1, postalCode, phones } = contactOf(company, world, 'en');
    const short = domain.split('.')[0]!;
    return {
      id: company.id,
      name: company.name,
      logo: company.avatar,
      address1,
      address2: '',
      city: place.names.en,
      postalCode,
      country: place.country,
      phones,
      emails: [`contact@${domain}`],
      websites: [company.website],
      arguments: dice.chance(0.7) ? { linkedin_url: `https://network.example/${short}` } : {},
      isEdited: dice.chance(0.15),
      employees: company.employees,
      revenue: company.revenue,
      entityId: company.id,
      isProviders: false,
    };
  });
  const branches = dice.some(companies, 30).map((company, index) => ({
    ...company,
    id: String(5000 + index),
    name: `${company.name} ${dice.pick(['Services', 'International', 'Benelux', 'Iberia'])}`,
    isEdited: false,
    entityId: null,
    isProviders: true,
  }));
  return [...companies, ...branches];
}
