/*
 * Exercises relational models end to end: they are built, linked, saved and read against a faked
 * server, and the tests check instances, lists, JSON and the requests sent. Team and Player point
 * at each other, and Keeper inherits from Player. Instances and registered classes outlive the
 * single test, so a player that must start out unknown needs an id not used before. Order matters
 * in places: one test looks up a team that an earlier one made, and another needs Sponsor and
 * Badge to be unregistered until it registers them.
 */
import { describe, expect, it, vi } from 'vitest';
import { modelFactory, many, one, Collection, RelationalModel, type Id } from '@/lib/mvc';
import { fakeServer } from './fake-server';
import { modelRegistry } from './registry';

interface TeamAttributes {
  id: Id;
  name: string;
  players: Collection<Player>;
  coach: Player | null;
}
class Players extends Collection<Player> {}
class Team extends RelationalModel<TeamAttributes> {
  static type = 'Team';
  static path = '/teams';
  static relations() {
    return {
      players: many('Player', { reverse: 'team', json: ['id', 'name'], list: Players }),
      coach: one('Player', { json: 'id', jsonKey: 'coachId' }),
    };
  }
}

interface PlayerAttributes {
  id: Id;
  name: string;
  label: string;
  team: Team | null;
  sponsors: Collection<RelationalModel>;
  badge: RelationalModel | null;
}
class Player extends RelationalModel<PlayerAttributes> {
  static type = 'Player';
  static path = '/players';
  /**
   * Each `reverse` must name a relation that the other class declares, since `join` throws
   * otherwise. Sponsor and Badge have no class at first, so these two relations start by holding
   * raw ids and records.
   */
  static relations() {
    return {
      team: one('Team', { reverse: 'players' }),
      sponsors: many('Sponsor', { json: 'id' }),
      badge: one('Badge'),
    };
  }
  static computed() {
    return {
      label: {
        // Joins the current name to the stored text, so the value read differs from the one
        // stored: the name "Eve" and a label set to "x" read as "Eve X".
        get: (player: Player, stored?: string) => `${player.get('name')} ${stored ?? '?'}`,
        set: (value: string) => ({ label: value.toUpperCase() }),
        transient: true,
      },
    };
  }
}
class Keeper extends Player {
  static type = 'Keeper';
}
modelRegistry.register({ Team, Player, Keeper });
// Assigned here because Player doesn't exist yet where Players is declared. The relation makes its
// list without passing a model, so the list class has to bring its own.
Players.model = Player;

const names = (list: Collection<Player>) => list.map((player) => player.get('name'));

describe('one instance for each class and id', () => {
  it('is found by number or text, merged into, and refused a second time', () => {
    const player = Player.findOrCreate({ id: 1, name: 'Ada' });
    // The text "1" stands for the number 1, and the record has no name, so merging it leaves "Ada"
    // alone.
    expect(Player.findOrCreate({ id: '1', label: 'x' })).toBe(player);
    expect(player.get('name')).toBe('Ada');
    expect(Player.find('1')).toBe(player);
    // An id alone only finds; a record creates unless `create` is false.
    expect(Player.findOrCreate(99)).toBeUndefined();
    expect(Player.findOrCreate({ id: 99 }, { create: false })).toBeUndefined();
    expect(Team.find(1)).toBeUndefined();
    // The constructor can't hand back another instance, so it refuses an id that is taken.
    expect(() => new Player({ id: 1 })).toThrow('findOrCreate');
    expect(Player.findOrCreate({ name: 'new' })).not.toBe(Player.findOrCreate({ name: 'new' }));
  });

  it('counts for the classes above it, whichever was met first', () => {
    const keeper = Keeper.findOrCreate({ id: 'k1' });
    expect(Player.find('k1')).toBe(keeper);
    // Made as a plain Player first, it is what Keeper finds too: a second instance with the id
    // would split the state, so the result need not be a Keeper.
    const unspecific = Player.findOrCreate({ id: 'k2' });
    expect(Keeper.findOrCreate({ id: 'k2' })).toBe(unspecific);
  });

  it('begins when a new model gets its id and ends when it is destroyed', async () => {
    fakeServer(({ method }) => (method === 'POST' ? { '@id': '/players/7', '@type': 'Player' } : null));
    const player = new Player({ name: 'Lin' });
    await player.save();
    expect(Player.find(7)).toBe(player);
    // With `wait` the model goes only after the server's answer; from then on its id finds
    // nothing.
    await player.destroy({ wait: true });
    expect(Player.find(7)).toBeUndefined();
  });
});

describe('relations', () => {
  it('follow each other in both directions', () => {
    const red = Team.findOrCreate({
      id: 'red',
      players: [
        { id: 'r1', name: 'Ann' },
        { id: 'r2', name: 'Bo' },
      ],
    });
    const ann = Player.find('r1')!;
    expect(red.get('players')).toBeInstanceOf(Players);
    // The nested record names no team: joining the list of `red` is what sets it.
    expect(ann.get('team')).toBe(red);

    const blue = Team.findOrCreate({ id: 'blue' });
    // Setting the single side makes the old team part with the player and the new one join her.
    ann.set('team', blue);
    expect(names(red.get('players'))).toEqual(['Bo']);
    expect(names(blue.get('players'))).toEqual(['Ann']);

    // The same move from the list side: `blue` joins the player, whose changed team in turn takes
    // him out of the list of `red`.
    blue.get('players').add(Player.find('r2')!);
    expect(Player.find('r2')!.get('team')).toBe(blue);
    expect(red.get('players')).toHaveLength(0);

    const list = blue.get('players');
    // Silence holds back events, not the linking. The list object stays, r2 is renamed in place,
    // and r1, which the new records lack, loses her team.
    blue.set({ players: [{ id: 'r2', name: 'Bob' }] }, { silent: true });
    expect(blue.get('players')).toBe(list);
    expect(names(list)).toEqual(['Bob']);
    expect(ann.get('team')).toBeNull();
    ann.set({ team: 'blue' });
    list.reset();
    expect(ann.get('team')).toBeNull();
  });

  it('show a new model to others once it is saved', async () => {
    fakeServer(() => ({ '@id': '/players/n1', '@type': 'Player' }));
    const team = Team.findOrCreate({ id: 'n' });
    const player = new Player({ name: 'Joy', team });
    // A model without an id is not shown to the other side, as it may never be saved; the write
    // that brings the id catches up on the joining.
    expect(team.get('players')).toHaveLength(0);
    await player.save();
    expect(names(team.get('players'))).toEqual(['Joy']);
  });

  it('take a nested answer that leads back to its owner', () => {
    // The outer team enters the identity store before its players are written, so the inner record
    // with the same id finds it and adds the name instead of making a second team.
    const team = Team.findOrCreate(
      {
        '@id': '/teams/t9',
        '@type': 'Team',
        players: [{ '@id': '/players/p9', team: { '@id': '/teams/t9', '@type': 'Team', name: 'Nine' } }],
      },
      { parse: true },
    );
    expect(team.get('name')).toBe('Nine');
    expect(team.get('players').at(0)!.get('team')).toBe(team);
    expect(team.toJSON().players).toEqual([{ id: 'p9', name: undefined }]);
    expect(team.get('players').at(0)!.toJSON().team).toMatchObject({ id: 't9', name: 'Nine' });
  });

  it('keep ids and records until there is a model for them', () => {
    const team = Team.findOrCreate({ id: 'u', players: ['u1', 'u2'], coach: 'u3' });
    expect(team.get('players')).toHaveLength(0);
    // The id that waits for its model is still written out, so saving the team early doesn't lose
    // the coach.
    expect(team.toJSON()).toMatchObject({ coachId: 'u3' });
    // Reads the name during the event: waiting owners are told only after the constructor has
    // written the attributes, so a listener sees a filled model.
    const added = vi.fn((player: Player) => player.get('name'));
    team.get('players').on('add', added);
    Player.findOrCreate({ id: 'u2', name: 'Late' });
    expect(added).toHaveReturnedWith('Late');
    const coach = Player.findOrCreate({ id: 'u3' });
    expect(team.get('coach')).toBe(coach);

    // No class is registered for either relation yet, so both the records and the bare id 2 are
    // kept as given, and the JSON is built from them.
    coach.set({ sponsors: [{ id: 1, name: 'Soap' }, 2], badge: { id: 'b', colour: 'red' } });
    expect(coach.toJSON()).toMatchObject({ sponsors: [1, 2], badge: { id: 'b', colour: 'red' } });
    class Sponsor extends RelationalModel<{ name: string }> {}
    class Badge extends RelationalModel<{ colour: string }> {}
    // Registering makes the waiting coach resolve: the record of sponsor 1 becomes a model, while
    // id 2 has no record and goes on waiting, now for an instance.
    modelRegistry.register({ Sponsor, Badge });
    expect(coach.get('sponsors').map((sponsor) => sponsor.get('name'))).toEqual(['Soap']);
    expect(coach.get('badge')).toBe(Badge.find('b'));
    Sponsor.findOrCreate({ id: 2, name: 'Shoes' });
    expect(coach.toJSON().sponsors).toEqual([1, 2]);
    expect(coach.get('sponsors').at(0)).toBeInstanceOf(Sponsor);
  });
});

describe('what is sent', () => {
  it('leaves out the type and computed values, and names the application', async () => {
    const requests = fakeServer(({ method }) =>
      method === 'GET' ? { '@id': '/players/s1', '@type': 'Player', name: 'Eve' } : {},
    );
    const player = Player.findOrCreate({ id: 's1' });
    await player.fetch();
    player.set('label', 'x');
    expect(player.get('label')).toBe('Eve X');
    // `toJSON` shows the type and the computed label, but the PUT below carries no type and only
    // the stored "X".
    expect(player.toJSON()).toMatchObject({ type: 'Player', label: 'Eve X' });
    await player.save();
    await player.save({ name: 'Eva' }, { patch: true, wait: true });
    expect(requests.map(({ method, url, body }) => [method, url, body])).toEqual([
      ['GET', '/rest/players/s1', undefined],
      [
        'PUT',
        '/rest/players/s1',
        { id: 's1', name: 'Eve', label: 'X', team: null, sponsors: [], badge: null },
      ],
      ['PATCH', '/rest/players/s1', { name: 'Eva' }],
    ]);
    expect(requests[1]!.headers.mode).toBe(APP_NAME);
    expect(player.get('type' as never)).toBe('Player');
  });

  it('holds what the caller gave while a save waits for its answer', async () => {
    const requests = fakeServer(() => ({}));
    const player = Player.findOrCreate({ id: 's2' });
    // Until the answer comes, the attributes hold the raw list and the raw id, which go into the
    // body unchanged. Afterwards "red" becomes the team that an earlier test created.
    await player.save({ sponsors: [5], team: 'red' }, { wait: true });
    expect(requests[0]!.body).toMatchObject({ sponsors: [5], team: 'red' });
    expect(player.get('team')).toBe(Team.find('red'));
  });

  it('goes to the address and by the method of a custom action', async () => {
    class Club extends RelationalModel {
      static path = '/clubs';
      actions() {
        return {
          copy: '/clubs/copy',
          count: { path: `${this.path()}/count`, query: { of: 'a&b' }, method: 'read' as const },
        };
      }
    }
    const requests = fakeServer(() => ({}));
    // The slash in the id and the "&" in the query must be escaped, or they would split the
    // address: they go out as "%2F" and "%26".
    const club = new Club({ id: 'a/b' });
    await club.save({ x: 1 }, { action: 'copy', patch: true });
    await club.save(null, { action: 'count' });
    // An action that the class doesn't declare changes nothing: a model with an id is sent by PUT,
    // and the given address is used without the "/rest" prefix.
    await club.save(null, { action: 'unknown', url: '/elsewhere' });
    expect(requests.map(({ method, url }) => `${method} ${url}`)).toEqual([
      'PATCH /rest/clubs/copy',
      'GET /rest/clubs/a%2Fb/count?of=a%26b',
      'PUT /elsewhere',
    ]);
  });
});

// Neither answer brings an id, so the model stays new and the caller hears an error, though the
// request itself went through.
it.each([null, {}])('a creation that is answered with %j has failed', async (answer) => {
  fakeServer(() => answer);
  const model = new Player({ name: 'Nobody' });
  const [success, error] = [vi.fn(), vi.fn()];
  // Settles by `always`, because awaiting the failed request directly would throw before the
  // checks.
  await new Promise<void>((resolve) => {
    (model.save({}, { success, error }) as JQuery.jqXHR).always(() => resolve());
  });
  expect([success.mock.calls.length, error.mock.calls.length, model.isNew()]).toEqual([0, 1, true]);
});

describe('reading by another key', () => {
  it('answers the model that is in memory, and reports a failure', async () => {
    const known = Player.findOrCreate({ id: 'o1' });
    const success = vi.fn();
    fakeServer(() => ({ '@id': '/players/o1', '@type': 'Player', name: 'Olga' }));
    // The empty player learns the id from the answer, finds that `known` holds it, and passes the
    // values and the callback on to that instance.
    await new Player().fetchWithOtherKey({ url: '/rest/players/by-name/Olga', success });
    expect(success.mock.calls[0]![0]).toBe(known);
    expect(known.get('name')).toBe('Olga');

    fakeServer(() => {
      throw { status: 404 };
    });
    const error = vi.fn();
    const model = new Player();
    const heard = vi.fn();
    model.on('error', heard);
    await new Promise<void>((resolve) =>
      model.fetchWithOtherKey({ url: '/x', error }).always(() => resolve()),
    );
    expect(error).toHaveBeenCalledOnce();
    // The callback and the event each come once; a second report would show the user the same
    // failure twice.
    expect(heard).toHaveBeenCalledOnce();
  });
});

describe('answers', () => {
  it('give the instances of the registered types, in lists of any class', () => {
    const player = Player.findOrCreate({ id: 'l1', name: 'old' });
    // Parsing alone already updates the known player, before the records join a list. The
    // unregistered type stays a plain record.
    const records = new Collection().parse({
      '@type': 'hydra:PagedCollection',
      'hydra:member': [
        { '@id': '/players/l1', '@type': 'Player', name: 'new' },
        { '@id': 12, '@type': 'Unknown' },
      ],
    });
    expect(records).toEqual([
      { id: 'l1', type: 'Player', name: 'new' },
      { id: 12, type: 'Unknown' },
    ]);
    expect(player.get('name')).toBe('new');
    expect(modelFactory.findOrCreate({ '@type': 'Unknown' })).toBeUndefined();
  });

  it('map nested items in place', () => {
    const answer = {
      '@id': '/teams/m1',
      '@type': 'Team',
      '@context': '/contexts/Team',
      players: { a: { '@id': '/players/m2' }, b: { '@id': '/players/m3' } },
      home: { '@id': '/places/1', '@type': 'Place' },
      plain: { '@id': '/kept' },
      tags: [{ '@id': null }, 'text', null],
    };
    // The answer itself is changed, not copied. The keyed `players` become a list, addresses
    // shrink to their last part, a null address gives the id 0, and `plain`, which has no type,
    // keeps its address.
    expect(new Team().parse(answer)).toBe(answer);
    expect(answer).toEqual({
      id: 'm1',
      type: 'Team',
      '@context': '/contexts/Team',
      players: [{ id: 'm2' }, { id: 'm3' }],
      home: { id: '1', type: 'Place' },
      plain: { '@id': '/kept' },
      tags: [{ id: 0 }, 'text', null],
    });
  });
});
