/** What searches ask for besides the results themselves, each kind under the names of its own. */
export const RESULT_DETAILS = {
  includes: { with_stats: true, dashboard: true, groups: true, sections: true },
  // Topics of everybody, and not only the user's own
  owners: 'all',
  withDashboards: true,
  with_dashboards: true,
};
