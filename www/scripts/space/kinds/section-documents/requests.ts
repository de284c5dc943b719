/* What the panes of the widget ask the server for. The same setting has another name in each kind of pane. */
import type { Fields } from '@classic/shell/io/query';
import type { Flag } from '@classic/shell/settings';
import type { Id } from '@/lib/mvc';

/** Documents of all types. */
const DOC_TYPE = 2;

/** The widget's saved settings. Those whose names begin with "display_" go to the list as they are. */
export interface Saved {
  /**
   * Either a list of ids or a string. `applyConfig` hands both forms to `setRubrique`, and takes a
   * missing value for an empty list.
   */
  rubrique?: Id[] | string;
  rub_names?: string[];
  subsections?: Flag;
  status?: string;
  query?: string;
  /**
   * Age, from and to, with commas between them. When it is missing the widget uses ",,", which is
   * three empty parts.
   */
  meta_age?: string;
  dt_unit?: Id;
  my_cpt_pres?: Id;
  use_only_extern_url?: Flag;
  display_limit?: Id;
  [display: `display_${string}`]: Flag | undefined;
}

/**
 * The widget passes itself where a `Search` is wanted, so these names must match its fields. They
 * hold the current search, while `Saved` holds the settings as they were configured.
 */
export interface Search {
  rubrique: Id[];
  subsections: boolean;
  status?: string;
  dateRange: string;
  query: string;
}

/**
 * `satisfies` checks the entries yet keeps their keys as literal types, so asking for a chart that
 * is not listed here does not compile.
 */
export const CHARTS = {
  volume: { prefixAnchor: 'chart_date', _CF_n_crit: 'date_article' },
  source: { prefixAnchor: 'chart_source', _CF_n_crit: 'qiv:server', _CF_n_graph: 'HBar' },
  kind: {
    prefixAnchor: 'chart_kind',
    _CF_n_crit: 'tt:arg_website_type',
    _CF_n_graph: 'Doughnut2D',
    _CF_n_normdata: false,
  },
} satisfies Record<string, Fields>;

/**
 * No section is sent from here: the caller adds `_CF_rubrique`, because the list may show one
 * chosen in the tree. A saved `display_author: 1` goes out as `_CF_display_author: 1`.
 */
export function documentFields({ subsections, status, dateRange, query }: Search, saved: Saved) {
  const display = Object.entries(saved).filter(([name]) => name.startsWith('display_'));
  return {
    module: 'diff',
    identifier: 'mydiffsrc',
    advanced: true,
    _CF_subsections: subsections,
    _CF_status: status,
    _CF_age: dateRange,
    _CF_query: query,
    _CF_doc_type: DOC_TYPE,
    _CF_display_limit: saved.display_limit,
    _CF_use_only_extern_url: saved.use_only_extern_url,
    ...Object.fromEntries(display.map(([name, value]) => [`_CF_${name}`, value])),
  };
}

const analysisFields = ({ rubrique, status, dateRange, query }: Search, saved: Saved) => ({
  module: 'nlyz',
  _CF_rubs: rubrique.join(','),
  _CF_sub_rubs: saved.subsections,
  _CF_statut: status,
  _CF_dt_rg: dateRange,
  _CF_req: query,
  _CF_doc_type: DOC_TYPE,
});

export const cloudFields = (search: Search, saved: Saved) => ({
  ...analysisFields(search, saved),
  identifier: 'myconcepts',
  _CF_my_cpt_pres: saved.my_cpt_pres,
  _CF_setup_allowed: false,
});

/**
 * The chart's entries are spread last, so they would win over a shared field of the same name.
 * `volume` sets no `_CF_n_graph`, and its request goes without one.
 */
export const chartFields = (search: Search, saved: Saved, chart: keyof typeof CHARTS) => ({
  ...analysisFields(search, saved),
  identifier: 'mygraph_3',
  _CF_dt_unit: saved.dt_unit,
  _CF_only_selrubs: true,
  ...CHARTS[chart],
});

export const treeFields = ({ rubrique, subsections }: Search): Fields => ({
  mod: 'main',
  rub_select: 'no',
  action: 'get_json_tree',
  only_view_rubs: rubrique.join(','),
  only_view_with_sub: subsections,
  count: 0,
  count_type: 'rub',
  allow_read_only: 0,
  cx_status: 'all',
  doc_type: DOC_TYPE,
  includeJS: 1,
  returnJSON: 1,
});
