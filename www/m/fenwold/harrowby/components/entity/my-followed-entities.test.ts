/*
 * Checks which navigation the list of followed entities asks for, and which row it marks
 * afterwards. The channels answer from stubs and the navigation is only recorded, so the test
 * itself then sends the event that reports a finished one.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Consts } from '@/consts';
import Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { PageableCollection } from '@/lib/mvc';
import type { ContextEntry } from '@/lib/navigation/context';
import type { NavigationResult } from '@/lib/navigation/requests';
import { mainChannel, ventChannel } from '@/message-channels';
import MyFollowedEntitiesView from './my-followed-entities.view';

// The channels are shared, so handlers left on them would answer in a later test.
afterEach(() => {
  ventChannel.off();
  mainChannel.stopReplying();
});

it('followed entities open beside their list, the first one by itself', async () => {
  await i18next.init({ lng: 'en', ns: ['main'] });
  window.innerWidth = 1500;
  mainChannel.reply('states:getCurrentContext', () => ({ type: Consts.TYPE_MY_ENTITIES }) as never);
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({}));
  mainChannel.reply('controller:getUrlTo', () => '/');
  const navigated = vi.fn();
  ventChannel.on(Events.STATES_NAVIGATE, navigated);
  const entities = [4, 5].map((id) => Entity.findOrCreate({ id, title: `Entity ${id}` }));
  const view = new MyFollowedEntitiesView({ collection: new PageableCollection<Entity>(entities) });
  view.render();

  view.selectFirstElementOnList();
  view.el.querySelectorAll<HTMLElement>('.entity-item')[1]!.click();
  // The list's state has no id of its own, hence the null, which navigate fills in when no
  // contextId is given.
  const opened = (id: number) => ({
    route: [Consts.TYPE_MY_ENTITIES, Consts.TYPE_ENTITY],
    ids: { [Consts.TYPE_MY_ENTITIES]: null, [Consts.TYPE_ENTITY]: id },
  });
  // Entity 4 comes from the selection of the first element, entity 5 from the click on the second
  // row.
  expect(navigated.mock.calls).toEqual([[opened(4)], [opened(5)]]);

  const currentContext = { data: entities[1], node: { entityId: 5 } } as ContextEntry;
  ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, {
    type: Consts.TYPE_ENTITY,
    currentContext,
  } as NavigationResult);
  expect(view.el.querySelector('.selected')!.textContent).toContain('Entity 5');
  view.destroy();
});
