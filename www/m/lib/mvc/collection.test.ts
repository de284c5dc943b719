/*
 * Drives lists and their selections through whole sequences of calls, mostly against a fake server
 * that holds five cities. The server cuts its answer from the query it receives, so the names in a
 * list show which page was really asked for. The paging tests cover server, client and infinite
 * mode, and later steps build on the page and order that earlier ones left. The selection tests
 * need no server, as they work on models made in place.
 */
import { describe, expect, it, vi } from 'vitest';
import {
  Collection,
  Model,
  PageableCollection,
  RelationalModel,
  type Id,
  type PageableOptions,
} from '@/lib/mvc';
import { fakeServer, type SentRequest } from './fake-server';
import { modelRegistry } from './registry';

interface CityAttributes {
  id: Id;
  name: string;
}
class City extends RelationalModel<CityAttributes> {
  static type = 'City';
}
modelRegistry.register({ City });

class Cities extends PageableCollection<City, { query: string }> {
  static model = City;
  static path = '/cities';
  firstState() {
    // Tests that pass no state of their own page by this size, which is why perPage=2 turns up in
    // their requests.
    return { pageSize: 2 };
  }
  query() {
    return { q: this.options.query };
  }
}

const NAMES = ['Bern', 'Aarau', 'Chur', 'Genf', 'Davos'];
/**
 * A POST carries its query in the body, a GET behind the question mark of the address.
 */
const queryOf = ({ url, body }: SentRequest) =>
  Object.fromEntries(new URLSearchParams((body as string | undefined) ?? url.split('?')[1]));

function serveCities({ withTotal = true } = {}) {
  return fakeServer((request) => {
    const { page = '1', perPage } = queryOf(request);
    // The text "null" gets all the names at once. Otherwise page 2 of size 2 starts at index 2 and
    // holds Chur and Genf, and page 3 holds Davos alone.
    const size = perPage === 'null' ? NAMES.length : Number(perPage);
    const start = (Number(page) - 1) * size;
    return {
      '@type': 'hydra:PagedCollection',
      'hydra:member': NAMES.slice(start, start + size).map((name) => ({
        '@id': `/cities/${name}`,
        '@type': 'City',
        name,
      })),
      ...(withTotal && { 'hydra:totalItems': NAMES.length }),
    };
  });
}
const names = (list: Collection<City>) => list.map((city) => city.get('name'));
const make = (options?: Partial<PageableOptions & { query: string }>) => new Cities([], options);

describe('a paged list', () => {
  it('asks the server for each page and keeps its place when a request fails', async () => {
    const requests = serveCities();
    const cities = make({ query: 'R&D a/b 100%', state: { pageSize: 2, sortKey: '-name' } });
    const heard = vi.fn();
    cities.on('pageable:state:change', heard);
    await cities.fetch();
    // The minus before the sort key turns into "desc". The query comes back whole only if its "&",
    // "/" and "%" were encoded on the way.
    expect(queryOf(requests[0]!)).toEqual({
      q: 'R&D a/b 100%',
      page: '1',
      perPage: '2',
      'order[name]': 'desc',
    });
    // Five cities at two a page make three pages.
    expect(cities.state).toMatchObject({ currentPage: 1, totalRecords: 5, totalPages: 3, lastPage: 3 });
    expect(heard).toHaveBeenCalled();
    expect([cities.hasPreviousPage(), cities.hasNextPage()]).toEqual([false, true]);
    await cities.getLastPage();
    expect(names(cities)).toEqual(['Davos']);
    expect(cities.hasNextPage()).toBe(false);
    await cities.getPreviousPage();
    expect(names(cities)).toEqual(['Chur', 'Genf']);

    fakeServer(() => {
      throw { status: 500 };
    });
    // Awaiting the request itself would throw on the status 500, while always() runs after a
    // failure too.
    await new Promise<void>((resolve) => cities.getNextPage().always(() => resolve()));
    // The move to page 3 failed, so both the number and the members must still be those of page 2.
    expect(cities.state.currentPage).toBe(2);
    expect(names(cities)).toEqual(['Chur', 'Genf']);
  });

  it('sends its query as a form when it is asked for by POST', async () => {
    const requests = serveCities();
    const cities = new Cities([], { query: 'a&b', httpFetchMethod: 'POST' });
    await cities.getPage(2);
    // The "&" inside the value is sent as %26, or the server would read it as the start of another
    // field. The address stays without a query.
    expect(requests[0]).toMatchObject({
      method: 'POST',
      url: '/rest/cities',
      body: 'q=a%26b&page=2&perPage=2',
    });
    expect(names(cities)).toEqual(['Chur', 'Genf']);
  });

  it('goes on while pages are full when the server tells no total', async () => {
    serveCities({ withTotal: false });
    const cities = make();
    await cities.fetch();
    expect(cities.state).toMatchObject({ totalRecords: null, totalPages: null, lastPage: null });
    // Two of two places are filled, so more may follow. Page 3 brings one city for two places and
    // must therefore be the last.
    expect(cities.hasNextPage()).toBe(true);
    await cities.getPage(3);
    expect(cities.hasNextPage()).toBe(false);
  });

  it('pages and sorts here what was fetched once', async () => {
    const requests = serveCities();
    const cities = make({ mode: 'client' });
    await cities.fetch();
    expect(names(cities)).toEqual(['Bern', 'Aarau']);
    await cities.setSorting('name');
    await cities.getNextPage();
    // Sorting covers all five, not just the visible page: Aarau and Bern, then Chur and Davos,
    // then Genf.
    expect(names(cities)).toEqual(['Chur', 'Davos']);
    expect(requests).toHaveLength(1);

    // Removing Chur from the page takes it out of the full collection as well, and Genf moves up
    // to fill the gap.
    cities.remove(cities.at(0)!);
    expect(cities.fullCollection).toHaveLength(4);
    expect(names(cities)).toEqual(['Davos', 'Genf']);
    // One record leaves no second page, so the list has to fall back to page 1.
    cities.fullCollection!.reset([City.find('Bern')!]);
    expect(names(cities)).toEqual(['Bern']);
    expect(cities.state).toMatchObject({ currentPage: 1, totalRecords: 1 });
    cities.add({ id: 'Zug', name: 'Zug' });
    expect(names(cities.fullCollection!)).toEqual(['Bern', 'Zug']);
  });

  it('collects the pages in infinite mode', async () => {
    serveCities();
    const cities = make({ mode: 'infinite' });
    await cities.fetch();
    await cities.getNextPage();
    expect(names(cities.fullCollection!)).toEqual(['Bern', 'Aarau', 'Chur', 'Genf']);
    // Going back to the first page starts the collecting anew: four cities shrink to the two of
    // that page.
    await cities.getFirstPage();
    expect(names(cities.fullCollection!)).toEqual(['Bern', 'Aarau']);
  });
});

describe('a list', () => {
  it('holds items of the class that it chooses for each, and sorts what an answer changed', async () => {
    class Village extends RelationalModel<CityAttributes> {}
    class Places extends Collection<City | Village> {
      static path = '/places';
      comparator(a: City | Village, b: City | Village) {
        return a.get('name').localeCompare(b.get('name'));
      }
      modelFor(item: { size?: string }) {
        return item.size === 'small' ? Village : City;
      }
    }
    const places = new Places([
      { id: 'p1', name: 'B' },
      { id: 'p2', name: 'C', size: 'small' },
    ]);
    expect(places.map((place) => place.constructor)).toEqual([City, Village]);
    const sorted = vi.fn();
    places.on('sort', sorted);
    // The ids are the last parts of these addresses, so the answer updates the two members instead
    // of adding others.
    fakeServer(() => [
      { '@id': '/x/p1', name: 'Z' },
      { '@id': '/x/p2', name: 'C', size: 'small' },
    ]);
    await places.fetch();
    expect(places.map((place) => place.get('name'))).toEqual(['C', 'Z']);
    // B became Z and now belongs behind C. The list sorts silently, compares the places and
    // announces a changed order once.
    expect(sorted).toHaveBeenCalledOnce();
  });
});

describe('a selection', () => {
  const make = () => new Collection<Model>([{ id: 1 }, { id: 2 }, { id: 3 }], { model: Model });

  it('is announced by the models and, once for each change, by the lists that share them', () => {
    const page = make();
    // This list shares the three models of the page and has a fourth, so what is "all" for the
    // page is only "some" here.
    const all = new Collection<Model>([...page.models, new Model({ id: 4 })]);
    const events: unknown[] = [];
    for (const [name, list] of Object.entries({ page, all })) {
      // A list makes its selection when first asked for it, so both get theirs before anything is
      // selected.
      list.selection('a');
      list.on('all', (event: string, change: { selected?: unknown[]; deselected?: unknown[] }) => {
        if (event.startsWith('select:'))
          events.push([name, event, change.selected!.length, change.deselected!.length]);
      });
    }
    page.selection('a').selectAll();
    page.at(0)!.toggleSelected('a');
    page.selection('a').deselectAll();
    // The numbers count what changed, not what is selected: after the toggle two of three remain,
    // and deselectAll then reports those two.
    expect(events).toEqual([
      ['page', 'select:all:a', 3, 0],
      ['all', 'select:some:a', 3, 0],
      ['page', 'select:some:a', 0, 1],
      ['all', 'select:some:a', 0, 1],
      ['page', 'select:none:a', 0, 2],
      ['all', 'select:none:a', 0, 2],
    ]);
  });

  it('ends when a model leaves its last list, unless it is kept over a change of page', () => {
    const page = make();
    const [first, second] = page.models as [Model, Model];
    const selection = page.selection();
    selection.select([first, second]);
    // Taken before the reset, which ends the selection; the array must still hold both models
    // afterwards.
    const kept = selection.models;
    page.reset([{ id: 9 }]);
    expect([selection.length, first.isSelected()]).toEqual([0, false]);
    // Neither model is in the list any more, yet the selection takes them back. This is how one
    // outlasts a change of page.
    selection.select(kept);
    expect([selection.length, first.isSelected(), second.isSelected('other')]).toEqual([2, true, false]);
    first.deselect();
    expect(selection.models).toEqual([second]);
  });

  it('of one model passes from one to the next', () => {
    const list = make();
    const selection = list.selection('active', { single: true });
    const left = vi.fn();
    list.at(0)!.on('deselected:active', left);
    list.at(0)!.select('active');
    // Selecting the second model deselects the first, which hears of it under the label's own
    // event.
    list.at(1)!.select('active');
    expect(selection.model).toBe(list.at(1));
    expect(left).toHaveBeenCalledOnce();
  });
});
