import App from '@/app';
import { Consts } from '@/consts';
import { getClassicController } from '@/lib/classic';
import type { PageState } from '@/lib/mvc';
import { addStep, noteStep } from '@/lib/navigation/steps';

/** What the views of the portal's page have noted, which its entry of the browser's history holds. */
const notedInPortal = () => (window.history.state as { view?: string } | null)?.view;

/** The query of what a classic page shows, with the fields that views in it have noted; in the portal only those. */
export const readPlace = () =>
  new URLSearchParams(
    (App.isInKORVANEContext()
      ? getClassicController()?.getView().getCurrentContext()?.params
      : notedInPortal()) ?? '',
  );

/**
 * Notes how a view shows its content: the browser's "back" and a reload lead to it again. As a step, "back" leads to what
 * showed before, too, which the portal can't do. A field without a value goes.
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
  if (place.toString() === before) return;
  if (App.isInKORVANEContext()) getClassicController()?.getView().setContextParams(place.toString(), isStep);
  else (isStep && APP_NAME === Consts.APP_KORVANE ? addStep : noteStep)({ view: place.toString() });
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
