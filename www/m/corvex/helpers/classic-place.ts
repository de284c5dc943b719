import App from '@/app';
import { Consts } from '@/consts';
import { getClassicController } from '@/lib/classic';
import { isDeleted, type AnyModel, type Collection, type Model, type PageState } from '@/lib/mvc';
import { addStep, noteLook, noteStep, readLook } from '@/lib/navigation/steps';

/** What the views of the portal's page have noted, which its entry of the browser's history holds. */
const notedInPortal = () => (window.history.state as { view?: string } | null)?.view;

/** The query of what a classic page shows, with the fields that views in it have noted; in the portal only those. */
export const readPlace = () =>
  new URLSearchParams(
    (App.isInKORVANEContext()
      ? getClassicController()?.getView().getCurrentContext()?.params
      : notedInPortal()) ?? '',
  );

/** Under this name a place keeps whose ticks it shows: the groups of a list are places of their own, and share them. */
const LIST = 'ticked list';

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
  const list = readLook(LIST);
  if (App.isInKORVANEContext()) getClassicController()?.getView().setContextParams(place.toString(), isStep);
  else (isStep && APP_NAME === Consts.APP_KORVANE ? addStep : noteStep)({ view: place.toString() });
  if (list) noteLook(LIST, list);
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

/** By the names of the lists that the user has left. */
const ticksLeft = new Map<string, readonly AnyModel[]>();

/**
 * What is ticked in a list outlasts its groups and pages, but "back" from one group to another draws the whole list anew:
 * the ticks come back with it. Whoever opens the list by a press begins without any. Call the answer once the list has ended.
 */
export function bringTicksBack<M extends AnyModel>(collection: Collection<M>, label: string): () => void {
  const selection = collection.selection(label);
  const isGone = ({ constructor, id }: AnyModel) => isDeleted((constructor as typeof Model).type ?? '', id);
  const noted = readLook<string>(LIST);
  const name = noted?.startsWith(`${label} `) ? noted : `${label} ${Date.now()}`;
  noteLook(LIST, name);
  const ticked = (ticksLeft.get(name) ?? []).filter((model) => !isGone(model)) as M[];
  collection.add(ticked);
  selection.select(ticked);
  return () => {
    ticksLeft.set(name, selection.models);
    selection.deselectAll();
    // Models live as long as the page, and would keep the list.
    collection.reset();
  };
}
