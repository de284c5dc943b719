/*
 * Turns the state of a source profile into the request fields for its document list, concept cloud
 * and chart, and types the answer that fills its header. The builders only read the widget, so
 * view, order, page, query and period must be set on it before one is called. Each spreads in the
 * shared pieces and adds what its own pane needs.
 */
import { isArticlePropertyVisible } from '@classic/shell/settings';
import type { Id } from '@/lib/mvc';
import type { qivSourceProfile } from './source-profile';

/* What the profile of a source asks for its header and its three panes. */

export interface SourceInfo {
  name?: string;
  /** Markup. */
  description?: string;
  /** "script" for a source that is asked at each search, and so has no index. */
  mode?: string;
  /** The key figures, by their labels. */
  tags?: Record<string, string | number> | null;
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'sources.getSourceInfo': { fields: { source_id: Id }; payload: SourceInfo };
  }
}

const common = ({ id, sourceId }: qivSourceProfile) => ({ parent_id: id, _CF_select_source: sourceId });
/**
 * The offset is 0 for the first page, or else the ids of a page joined by commas: [20] goes out as
 * "20".
 */
const order = ({ sort, offset }: qivSourceProfile) => ({
  _CF_default_sort: sort,
  _CF_sort_by: sort,
  _CF_offset: offset,
});
const analysis = ({ dateRange, query }: qivSourceProfile) => ({
  module: 'nlyz',
  _CF_dt_rg: dateRange,
  _CF_req: query,
});

const PUBLISHED = {
  module: 'diff',
  identifier: 'mydiffsrc',
  advanced: true,
  _CF_rubrique: 0,
  _CF_display_limit: '20',
  _CF_subsections: 1,
};

const INDEXED = {
  module: 'coll',
  identifier: 'mysrcread',
  _CF_display_limit: '10',
  _CF_max_documents: 100,
  _CF_follow_coms: false,
  _CF_select_bouquet: false,
  _CF_dedouble_title: false,
  _CF_dedouble_url: false,
  _CF_display_section: true,
  _CF_hyp: false,
};

/**
 * The choice goes by isPublishedView(), not by the view's name: with view "indexed" and no right
 * to see the index, PUBLISHED is sent.
 */
export const documentFields = (widget: qivSourceProfile) => ({
  ...common(widget),
  ...(widget.isPublishedView() ? PUBLISHED : INDEXED),
  ...order(widget),
  _CF_age: widget.dateRange,
  _CF_query: widget.query,
  _CF_status: 'all',
  _CF_display_author: isArticlePropertyVisible('author'),
});

/**
 * Has no branch for the view, because updateCloud asks for concepts in the published view only.
 */
export const cloudFields = (widget: qivSourceProfile) => ({
  ...common(widget),
  ...analysis(widget),
  ...order(widget),
  identifier: 'myconcepts',
  _CF_setup_allowed: false,
  _CF_my_cpt_pres: 3,
  _CF_age: widget.dateRange,
  _CF_statut: 'all',
  _CF_is_source_id: true,
});

export const chartFields = (widget: qivSourceProfile) => ({
  ...common(widget),
  ...analysis(widget),
  _CF_dt_unit: 0,
  ...(widget.isPublishedView()
    ? { identifier: 'mygraph_3', _CF_n_crit: 'date_article', _CF_statut: 'all' }
    : { identifier: 'mygraph_5', _CF_n_crit: 'DATE', _CF_n_max_dsp: 10, _CF_n_normdata: false }),
});
