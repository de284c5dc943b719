import type { FastifyReply, FastifyRequest } from 'fastify';
import { type User } from '../data/types';
import type { Data } from './data';
import { Fault } from './fields';
import { foldText } from './fold-text';
import { isRecord, type FormValues } from './form';
import { Query } from './query';
import { forbidden, invalid, notFound, type Violation } from './refusal';
import type { Relation, ResourceName, Resources } from './resource';
import { ROLES, type Role } from './roles';
import type { Sessions } from './sessions';
import { titleOf, type Row } from './table';
import { spoken, type Language, type Words } from './words';

/** An item of a resource, or the id of one. */
type RowOrId<Name extends ResourceName> = Resources[Name] | string | null | undefined;

const collator = new Intl.Collator('en', { numeric: true, sensitivity: 'base' });

/** One request to the REST API by a signed-in person, with all that it takes to answer it. */
export class Call {
  readonly query: Query;
  readonly params: Record<string, string>;

  constructor(
    readonly data: Data,
    readonly user: User,
    private readonly sessions: Sessions,
    readonly request: FastifyRequest,
    readonly reply: FastifyReply,
  ) {
    this.query = Query.fromUrl(request.url);
    this.params = request.params as Record<string, string>;
  }

  get world() {
    return this.data.world;
  }

  /** The members of the body; a body that is a list has none (read `request.body`). */
  get body(): FormValues {
    return isRecord(this.request.body) ? this.request.body : {};
  }

  /** Query and body together, for requests whose values may come in either. */
  get asked(): Query {
    return this.query.with(this.body);
  }

  get language(): Language {
    return spoken(this.user.lang);
  }

  /** The text in the person's language. */
  say(text: Words): string {
    return text[this.language];
  }

  /** The same for the choices of a form, by their keys. */
  sayAll(texts: Record<string, Words>): Record<string, string> {
    return Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, this.say(text)]));
  }

  readonly table = <Name extends ResourceName>(name: Name) => this.data.table(name);

  /** True when the person has that role or a higher one. */
  may(role: Role): boolean {
    return ROLES.indexOf(this.user.role) >= ROLES.indexOf(role);
  }

  signOut(): void {
    this.sessions.close(this.request, this.reply, this.language);
  }

  /** Refuses the request of a person below that role. */
  need(role: Role): void {
    if (!this.may(role)) throw forbidden();
  }

  follows(name: ResourceName, { id }: Row): boolean {
    return this.user.follows.includes(`${name}/${id}`);
  }

  /** Makes the person follow an item, or stop. */
  setFollowed(name: ResourceName, { id }: Row, followed: boolean): void {
    const others = this.user.follows.filter((item) => item !== `${name}/${id}`);
    this.user.follows = followed ? [...others, `${name}/${id}`] : others;
  }

  /** The row of an id, by default the one in the address; refuses the request when there is none to be seen. */
  find<Name extends ResourceName>(name: Name, id = this.params.id): Resources[Name] {
    const table = this.data.table(name);
    const row = table.get(id) ?? table.getDeleted(id!);
    if (!row || this.data.definition(name).read?.(row, this) === false) throw notFound();
    if (!table.get(id)) throw notFound(titleOf(row));
    return row;
  }

  /** The whole JSON-LD form of an item. */
  item<Name extends ResourceName>(name: Name, item: RowOrId<Name>): object | null {
    const row = typeof item === 'string' ? this.data.table(name).get(item) : item;
    if (!row) return null;
    const { relations = {}, includes = {} } = this.data.definition(name);
    const wanted = Object.entries(includes).filter(([member]) => this.query.flag(`with_${member}`));
    const related = [...Object.entries(relations), ...wanted].map(([member, relation]) => [
      member,
      this.relation(row, member, relation),
    ]);
    return { ...this.nested(name, row), ...Object.fromEntries(related) };
  }

  /** The form of an item that stands inside another one: without its own relations. */
  nested<Name extends ResourceName>(name: Name, item: RowOrId<Name>): object | null {
    const row = typeof item === 'string' ? this.data.table(name).get(item) : item;
    if (!row) return null;
    const { type, relations, includes, show } = this.data.definition(name);
    const { id, ...members } = row;
    const own = Object.entries(members).filter(([member]) => !relations?.[member] && !includes?.[member]);
    return {
      '@id': `/rest/${name}/${id}`,
      '@type': typeof type === 'string' ? type : type(row),
      ...Object.fromEntries(own),
      ...show?.(row, this),
    };
  }

  /** The answer to a list request: what the query leaves of the rows, sorted, and one page of it. */
  list<Name extends ResourceName>(name: Name, rows?: Resources[Name][], query = this.query): object {
    const { pageSize, extra } = this.data.definition(name);
    const found = this.sorted(name, this.matching(name, rows ?? this.data.table(name).all(), query), query);
    const perPage = query.has('perPage') ? query.number('perPage') : pageSize;
    const page = Math.max(1, query.number('page') ?? 1);
    const shown = perPage ? found.slice((page - 1) * perPage, page * perPage) : found;
    const form = query.flag('short') ? 'nested' : 'item';
    return {
      '@context': `/rest/contexts/${name}`,
      '@id': `/rest/${name}`,
      '@type': perPage ? 'hydra:PagedCollection' : 'hydra:Collection',
      'hydra:totalItems': found.length,
      ...(perPage && { 'hydra:itemsPerPage': perPage }),
      'hydra:member': shown.map((row) => this[form](name, row)),
      ...extra?.(found, this),
    };
  }

  /** The rows that the person may see and that pass the query's `q`, `id`, `limit` and filters. */
  matching<Name extends ResourceName>(
    name: Name,
    rows: Resources[Name][],
    query = this.query,
  ): Resources[Name][] {
    const { read, search, fits, filters = {} } = this.data.definition(name);
    const finds = (row: Resources[Name], text: string) =>
      fits?.(row, text, this) ?? foldText(search ? search(row) : titleOf(row)).includes(foldText(text));
    const texts = query.texts('q');
    const ids = query.list('id');
    const tests = Object.entries(filters).filter(([item]) => query.list(item).length > 0);
    return rows
      .filter(
        (row) =>
          read?.(row, this) !== false &&
          (ids.length === 0 || ids.includes(row.id)) &&
          texts.every((text) => finds(row, text)) &&
          tests.every(([item, test]) => test(row, query.list(item), this)),
      )
      .slice(0, query.number('limit') || undefined);
  }

  /** Keeps a new row made from the body, or refuses it. */
  create<Name extends ResourceName>(name: Name, values: unknown = this.body): Resources[Name] {
    const { blank, saved } = this.data.definition(name);
    if (!blank) throw forbidden();
    this.needWrite(name);
    const draft = { ...blank(this), id: '' } as Resources[Name];
    const { id: _, ...row } = this.checked(name, draft, values, true);
    const added = this.data.table(name).add(row as Omit<Resources[Name], 'id'>);
    saved?.(added, this);
    return added;
  }

  /** Changes those members of a row that the body holds, or refuses and leaves it as it was. */
  change<Name extends ResourceName>(
    name: Name,
    row: Resources[Name],
    values: unknown = this.body,
  ): Resources[Name] {
    this.needWrite(name, row, values);
    const before = { ...row };
    Object.assign(row, this.checked(name, row, values, false));
    this.data.definition(name).saved?.(row, this, before);
    return row;
  }

  /** Deletes a row; the answer has no content. */
  remove<Name extends ResourceName>(name: Name, row: Resources[Name]): void {
    this.needWrite(name, row);
    this.data.table(name).remove(row.id);
    for (const user of this.data.table('users').all())
      user.follows = user.follows.filter((item) => item !== `${name}/${row.id}`);
    this.data.definition(name).removed?.(row, this);
  }

  /** Deletes by an id. What somebody else has deleted meanwhile is gone, as was wished. */
  removeById(name: ResourceName, id: string): void {
    if (this.data.table(name).get(id)) this.remove(name, this.find(name, id));
  }

  private needWrite<Name extends ResourceName>(name: Name, row?: Resources[Name], values?: unknown): void {
    const { write } = this.data.definition(name);
    if (!write || !(typeof write === 'string' ? this.may(write) : write(this, row, values)))
      throw forbidden();
  }

  /** A copy of the row with the values that the client may set; a new row is checked as a whole. */
  private checked<Name extends ResourceName>(
    name: Name,
    row: Resources[Name],
    values: unknown,
    isNew: boolean,
  ): Resources[Name] {
    const { accepts = {}, check } = this.data.definition(name);
    const sent = isRecord(values) ? values : {};
    const next = { ...row } as Resources[Name] & Record<string, unknown>;
    const violations: Violation[] = [];
    for (const [member, field] of Object.entries<(value: unknown, data: Data) => unknown>(accepts)) {
      if (!(member in sent) && !isNew) continue;
      try {
        const value = member in sent ? sent[member] : next[member];
        Object.assign(next, { [member]: field(value, this.data) });
      } catch (error) {
        if (!(error instanceof Fault)) throw error;
        violations.push({ propertyPath: member + error.path, message: error.words });
      }
    }
    if (violations.length === 0) {
      for (const [member, message] of Object.entries<Words | false | undefined>(check?.(next, this) ?? {})) {
        if (message) violations.push({ propertyPath: member, message });
      }
    }
    if (violations.length > 0) throw invalid(violations);
    return next;
  }

  private relation<Name extends ResourceName>(
    row: Resources[Name],
    member: string,
    relation: Relation<Resources[Name]>,
  ): unknown {
    if (typeof relation === 'function') return relation(row, this);
    const ids = memberOf(row, member) as string | string[] | null;
    return Array.isArray(ids)
      ? ids.map((id) => this.nested(relation, id)).filter((item) => item !== null)
      : this.nested(relation, ids);
  }

  /** Sorted by "order[key]=asc" or by "sort=key", where "-key" turns the order round. */
  private sorted<Name extends ResourceName>(
    name: Name,
    rows: Resources[Name][],
    query: Query,
  ): Resources[Name][] {
    const { sorts = {}, order: usualOrder } = this.data.definition(name);
    const order = [
      ...Object.entries(query.record('order')).map(([key, way]) => ({
        key,
        down: way.toLowerCase() === 'desc',
      })),
      ...query.list('sort').map((key) => ({ key: key.replace(/^-/, ''), down: key.startsWith('-') })),
    ];
    const usual = usualOrder?.(query);
    if (usual) order.push({ key: usual, down: false });
    const value = (row: Resources[Name], key: string) =>
      Object.hasOwn(sorts, key) ? sorts[key]!(row, this) : (memberOf(row, key) ?? '');
    return rows.toSorted((one, other) => {
      for (const { key, down } of order) {
        const difference = compare(value(one, key), value(other, key));
        if (difference) return down ? -difference : difference;
      }
      return 0;
    });
  }
}

/** Names come from requests: what all objects share is no member. */
const memberOf = (row: object, name: string): unknown =>
  Object.hasOwn(row, name) ? Reflect.get(row, name) : undefined;

const compare = (one: unknown, other: unknown): number =>
  typeof one === 'number' && typeof other === 'number'
    ? one - other
    : collator.compare(String(one), String(other));
