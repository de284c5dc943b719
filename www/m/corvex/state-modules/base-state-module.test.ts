/*
 * Checks how the base module turns a context entry into views, using two small states. TopicState
 * offers a main view, an extra option and a button; SearchState inherits these but opts out of the
 * check for emptiness. The same empty collection therefore leads to the empty view in one and to
 * TopicView in the other.
 */
import { expect, it, vi } from 'vitest';
import { Consts } from '@/consts';
import type EmptyView from '@/corvex/components/empty-view/empty-view.view';
import { Collection, Model, View } from '@/lib/mvc';
import type { ContextEntry } from '@/lib/navigation/context';
import BaseStateModule from './base-state-module';

class TopicView extends View<{ fullScreen: boolean; withHistory: boolean }> {}

const createTopic = vi.fn();

class TopicState extends BaseStateModule {
  getMainView() {
    return TopicView;
  }

  getAdditionalCfg(fullScreen: boolean) {
    return { fullScreen };
  }

  emptyViewButtonCallback() {
    createTopic();
  }
}

class SearchState extends TopicState {
  checkIfEmpty() {
    return false;
  }
}

/**
 * The cast allows an entry with just the fields that the module reads. The `id` in `cfg` is there
 * on purpose: the element's id must still be empty.
 */
const open = (State: typeof TopicState, data: object) =>
  new State({
    type: Consts.TYPE_DASHBOARD,
    data,
    cfg: { id: 12, withHistory: true },
  } as unknown as ContextEntry);

it('creates the views of a state with its data and options, or tells why there is nothing', async () => {
  const model = new Model({ id: 12 });
  const view = (await open(TopicState, model).loadMainView(true)) as TopicView;
  expect([view.model, view.el.id, view.options]).toEqual([
    model,
    '',
    expect.objectContaining({ fullScreen: true, withHistory: true }),
  ]);
  // TopicState doesn't override getLeftView, so the base's undefined gives no view.
  expect(await open(TopicState, model).loadLeftView()).toBeUndefined();

  const empty = (await open(TopicState, new Collection()).loadMainView(false)) as EmptyView;
  expect(empty.options).toMatchObject({ type: Consts.TYPE_DASHBOARD, hasRights: true });
  empty.options.buttonCallback!();
  expect(createTopic).toHaveBeenCalled();
  expect(await open(SearchState, new Collection()).loadMainView(false)).toBeInstanceOf(TopicView);
});
