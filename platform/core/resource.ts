import type { World } from '../data/world';
import type { Call } from './call';
import type { Field } from './fields';
import type { Query } from './query';
import type { Role } from './roles';
import type { Row } from './table';
import type { Words } from './words';

/** The rows of each resource, under its path below the REST root. Every resource adds its own beside its routes. */
// oxlint-disable-next-line typescript/no-empty-object-type
export interface Resources {}

export type ResourceName = keyof Resources;

/** Answers one request; a `Response` is sent as it is, everything else as JSON. */
export type Handler = (call: Call) => unknown;

export type Routes = Record<`${'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'} /${string}`, Handler>;

/** The resource whose ids the member of that name holds, or a function that makes the member's value. */
export type Relation<R> = ResourceName | ((row: R, call: Call) => unknown);

export interface Definition<R extends Row> {
  /** The "@type" of the items. */
  type: string | ((row: R) => string);
  /** The rows at the start. */
  rows(world: World): R[];
  /** Members that are other items. An item that stands inside another one comes without them. */
  relations?: Record<string, Relation<R>>;
  /** The same for members that only come when asked for by `with_<name>=true`. */
  includes?: Record<string, Relation<R>>;
  /** What differs from the row: computed members, and `undefined` for those that stay on the server. */
  show?(row: R, call: Call): object;

  /** The text that `q` looks into; the row's name, title or value when not given. */
  search?(row: R): string;
  /** Whether `q` finds an item, where it is more than a text to be found: a query with fields and hashtags. */
  fits?(row: R, query: string, call: Call): boolean;
  /** A test for each item of the query that restricts the list, by its whole name ("filter_group"). */
  filters?: Record<string, (row: R, values: string[], call: Call) => boolean>;
  /** What to sort by where a key of the client is no member of the row. */
  sorts?: Record<string, (row: R, call: Call) => string | number>;
  /** The size of a page when the client names none; without it, the whole list. */
  pageSize?: number;
  /** The member that orders a list which asks for no order. */
  order?(query: Query): string | false;
  /** Members of the list answer beside its items, made from all that the query found. */
  extra?(rows: R[], call: Call): object;

  /** Who sees an item. */
  read?(row: R, call: Call): boolean;
  /** Who may create, change and delete: from this role on, or by a test (without a row when one is created). */
  write?: Role | ((call: Call, row?: R, values?: unknown) => boolean);
  /** The members that the client may set. */
  accepts?: { [Member in keyof R]?: Field<R[Member]> };
  /** A new row before the client's values are in it. Without it, the client can't create items. */
  blank?(call: Call): Omit<R, 'id'>;
  /** What is wrong with a row before it is kept: a message for each member at fault. */
  check?(row: R, call: Call): { [Member in keyof R]?: Words | false };
  /** Runs after a row was created (then without `before`) or changed. */
  saved?(row: R, call: Call, before?: R): void;
  removed?(row: R, call: Call): void;

  /** Whatever else the resource answers, by paths below its own: "POST /:id/vote". */
  actions?: Routes;
}

/** What a file in `rest/` exports: a resource, or routes without one. */
export interface Endpoint {
  name?: ResourceName;
  definition?: object;
  routes: Routes;
}

/** A table of items with its list, its items and its changes under `/rest/<name>`. */
export function resource<Name extends ResourceName>(
  name: Name,
  definition: Definition<Resources[Name]>,
): Endpoint {
  const found = (call: Call) => call.find(name);
  const changes: Routes = {
    ...(definition.blank && {
      [`POST /${name}`]: (call: Call) => call.item(name, call.create(name)),
    }),
    [`PATCH /${name}/:id`]: (call: Call) => call.item(name, call.change(name, found(call))),
    [`PUT /${name}/:id`]: (call: Call) => call.item(name, call.change(name, found(call))),
    [`DELETE /${name}/:id`]: (call: Call) => call.remove(name, found(call)),
  };
  const actions = Object.entries(definition.actions ?? {}).map(([route, handler]) => [
    route.replace(' /', ` /${name}/`),
    handler,
  ]);
  return {
    name,
    definition,
    routes: {
      [`GET /${name}`]: (call: Call) => call.list(name),
      [`GET /${name}/:id`]: (call: Call) => call.item(name, found(call)),
      ...(definition.write && changes),
      ...Object.fromEntries(actions),
    },
  };
}

/** Routes below the REST root that belong to no table: "GET /inbox/get-count". */
export const routes = (answers: Routes): Endpoint => ({ routes: answers });
