/*
 * Describes a company and the dashboards joined to it. The addresses of its social network pages
 * lie together in `arguments`, and computed attributes let them be read like the company's other
 * attributes.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { many, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import Dashboard from './dashboard.model';

/**
 * Both the attribute types and the computed attributes are built from this list, so a name added
 * here appears in both.
 */
export const NETWORKS = ['facebook_url', 'twitter_url', 'linkedin_url', 'viadeo_url'] as const;
type NetworkAddresses = Record<(typeof NETWORKS)[number], string>;

export interface CompanyAttributes extends NetworkAddresses {
  id: Id;
  name: string;
  logo?: string;
  address1?: string;
  address2?: string;
  city?: string;
  postalCode?: string;
  country?: string;
  phones?: string[];
  emails?: string[];
  websites?: string[];
  /** Where the addresses of its pages in social networks are kept. */
  arguments?: Partial<NetworkAddresses>;
  /** Somebody has changed what the outside provider says of it. */
  isEdited?: boolean;
  /** What the edit form sends. */
  informations?: object;
  dashboards: Collection<Dashboard>;
}

export default class Company extends RelationalModel<CompanyAttributes> {
  static type = Consts.TYPE_COMPANY;
  static path = '/companies';

  static relations() {
    return { dashboards: many(Dashboard) };
  }

  static computed() {
    // Each getter looks up its own name in `arguments`; without an entry there it gives an empty
    // string, not undefined.
    return Object.fromEntries(
      NETWORKS.map((name) => [
        name,
        { get: (company: Company) => company.get('arguments')?.[name] ?? '', transient: true },
      ]),
    );
  }

  /**
   * Only `follow` lengthens the address; other actions get the usual one.
   */
  url(options: { action?: string } = {}) {
    return super.url() + (options.action === 'follow' ? '/follow' : '');
  }
}

App.setModels({ Company });
