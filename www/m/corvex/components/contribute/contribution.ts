import type { Consts } from '@/consts';

/** What becomes a document. */
export type DocumentKind =
  typeof Consts.CONTRIBUTE_TYPE_NOTE | typeof Consts.CONTRIBUTE_TYPE_FILE | typeof Consts.CONTRIBUTE_TYPE_URL;

export type ContributeType = DocumentKind | 'entity';

/** A starter or a preview, which ask before the window takes them away. */
export interface ContributionStep {
  /** Whether something would be lost. */
  holdsInput(): boolean;
}

/** The page that a contribution is made from; the contribution application has none. */
export interface ContributionContext {
  dashboardId?: number;
  entityId?: number;
  /** Otherwise the page's owner has chosen the section. */
  useDefaultRubrique?: boolean;
  /** Otherwise what comes from this page is only proposed. */
  useDefaultStatus?: boolean;
}
