import type { Consts } from '@/consts';

/** What becomes a document. */
export type DocumentKind =
  typeof Consts.CONTRIBUTE_TYPE_NOTE | typeof Consts.CONTRIBUTE_TYPE_FILE | typeof Consts.CONTRIBUTE_TYPE_URL;

export type ContributeType = DocumentKind | 'entity';

/** The page that a contribution is made from; the contribution application has none. */
export interface ContributionContext {
  dashboardId?: number;
  entityId?: number;
  /** Otherwise the page's owner has chosen the section. */
  useDefaultRubrique?: boolean;
  /** Otherwise what comes from this page is only proposed. */
  useDefaultStatus?: boolean;
}
