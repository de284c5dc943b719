import { getClassicController } from '@/lib/classic';
import type { PageState } from '@/lib/mvc';

/** The query of what a classic page shows, with the fields that views in it have noted; empty in the portal. */
export const readPlace = () =>
  new URLSearchParams(getClassicController()?.getView().getCurrentContext()?.params ?? '');

/**
 * Notes how a view in a classic page shows its content: the browser's "back" and a reload lead to it again. As a step,
 * "back" leads to what showed before, too. A field without a value goes.
 */
export function noteInPlace(
  fields: Record<string, string | number | null | undefined>,
  isStep = false,
): void {
  const place = readPlace();
  const before = place.toString();
  for (const [name, value] of Object.entries(fields)) {
    if (value === undefined || value === null || value === '') place.delete(name);
    else place.set(name, String(value));
  }
  if (place.toString() !== before)
    getClassicController()?.getView().setContextParams(place.toString(), isStep);
}

/** Where a paged list stands, for `noteInPlace`. */
export const pagingFields = ({ currentPage, firstPage, pageSize, sortKey, order }: PageState) => ({
  sort: sortKey,
  order: sortKey && order,
  page: currentPage === firstPage ? undefined : currentPage,
  size: pageSize,
});

/** Where the user has left a paged list; only what was noted. */
export function readPaging(): Partial<PageState> {
  const place = readPlace();
  const [sortKey, page, size] = ['sort', 'page', 'size'].map((name) => place.get(name));
  return {
    ...(sortKey && { sortKey, order: place.get('order') === 'desc' ? 'desc' : 'asc' }),
    ...(Number(page) > 0 && { currentPage: Number(page) }),
    ...(Number(size) > 0 && { pageSize: Number(size) }),
  };
}
