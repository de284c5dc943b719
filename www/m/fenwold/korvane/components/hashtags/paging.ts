import type { PageState } from '@/lib/mvc';

/** The page to show once so many rows have left the list: the same one, or the last that is left. */
export function getNewPageNumber(
  { currentPage, pageSize, totalRecords }: Pick<PageState, 'currentPage' | 'pageSize' | 'totalRecords'>,
  modifiedModelsCount = 1,
): number {
  if (!pageSize || totalRecords === null) return 1;
  const pagesLeft = Math.ceil((totalRecords - modifiedModelsCount) / pageSize);
  return Math.min(currentPage, Math.max(1, pagesLeft));
}
