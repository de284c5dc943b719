/*
 * Serves companies with their dashboards, news and yearly figures, and lets users follow them and
 * editors change them. A company is tied to the rest by two ids: its own, which dashboards list,
 * and that of its entity, by which dashboards and news are also found. What the edit form sends is
 * copied in after the save, by the edit function.
 */
import type { Call } from '../core/call';
import { json, text } from '../core/fields';
import { isRecord } from '../core/form';
import { pictureAddress } from '../core/picture';
import { resource } from '../core/resource';
import { createCompanies, type CompanyRecord } from '../data/companies';
import { worldToday } from '../domain/world-today';

declare module '../core/resource' {
  interface Resources {
    companies: CompanyRecord;
  }
}

/**
 * A dashboard belongs if it lists the company or hangs below its entity. The test for null keeps a
 * company without an entity from matching the dashboards without a parent.
 */
const dashboardsOf = ({ id, entityId }: CompanyRecord, { table }: Call) =>
  table('dashboards').filter(
    ({ companies, parentId }) => companies.includes(id) || (parentId !== null && parentId === entityId),
  );

const DETAILS = 'name address1 address2 city postalCode country phones emails websites'.split(' ');
const NETWORKS = ['facebook_url', 'twitter_url', 'linkedin_url', 'viadeo_url'];

/** Keeps what the edit form holds; the addresses in social networks are kept apart. */
function edit(company: CompanyRecord, { body }: Call): void {
  const { informations } = body;
  // A save without this member leaves the company's details alone and doesn't mark it as edited.
  if (!isRecord(informations)) return;
  // Only names that are present are copied. A city sent as an empty text clears the city, while
  // one left out keeps its value.
  const given = (names: string[]) =>
    Object.fromEntries(
      names.filter((name) => name in informations).map((name) => [name, informations[name]]),
    );
  Object.assign(company, given(DETAILS), { isEdited: true });
  // Merged into the existing arguments, so entries other than these four stay.
  Object.assign(company.arguments, given(NETWORKS));
}

export default resource('companies', {
  type: 'Company',
  rows: createCompanies,
  relations: {
    // The "dashboard-ids" filter uses the same dashboardsOf, so a company is found by the very
    // dashboards that are shown here.
    dashboards: (company, call) =>
      dashboardsOf(company, call).map((dashboard) => call.nested('dashboards', dashboard)),
  },
  show: (company, call) => ({
    logo: pictureAddress(company.logo),
    isFollowed: call.follows('companies', company),
    entityId: undefined,
    isProviders: undefined,
  }),
  filters: {
    'dashboard-ids': (company, ids, call) => dashboardsOf(company, call).some(({ id }) => ids.includes(id)),
  },
  // The outside provider knows more companies, but answers only when it is asked.
  read: ({ isProviders }, { query, params }) => !isProviders || 'id' in params || query.flag('force_fetch'),
  pageSize: 25,
  write: 'editor',
  accepts: { name: text({ required: true }), arguments: json() },
  saved: edit,
  actions: {
    'PATCH /:id/follow'(call) {
      const company = call.find('companies');
      // The same request follows and stops following: it sets the opposite of the present state.
      call.setFollowed('companies', company, !call.follows('companies', company));
      return call.item('companies', company);
    },
    'GET /:id/news'(call) {
      const { entityId } = call.find('companies');
      // A company without an entity searches for the empty id. At most ten of the documents found
      // are sent.
      const news = worldToday(call).documents.filter(({ entityIds }) => entityIds.includes(entityId ?? ''));
      return {
        '@type': 'hydra:Collection',
        'hydra:member': news.slice(0, 10).map(({ id, title, url, date }) => ({
          '@id': `/rest/companies/${call.params.id}/news/${id}`,
          '@type': 'CompanyMarketNews',
          title,
          url,
          date,
        })),
      };
    },
    'GET /:id/statistics'(call) {
      const { id, employees, revenue } = call.find('companies');
      // The clock of the world counts seconds, a Date milliseconds.
      const thisYear = new Date(call.world.now * 1000).getUTCFullYear();
      return {
        '@type': 'hydra:Collection',
        'hydra:member': [0.82, 0.9, 0.97, 1].map((share, index) => ({
          '@id': `/rest/companies/${id}/statistics/${id}-${index + 1}`,
          '@type': 'CompanyStatistics',
          year: thisYear - 4 + index,
          employees: Math.round(employees * share),
          revenue: Math.round(revenue * share),
        })),
      };
    },
  },
});
