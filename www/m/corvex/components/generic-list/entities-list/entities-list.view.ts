/*
 * Fits the generic list to entities: it names the row's view, hands each row its options and opens
 * an entity by a navigation on `ventChannel`. The base class calls `openElement` when it opens an
 * element by itself; a click is answered by the row.
 */
import { Consts, type TypeName } from '@/consts';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import GenericListView, { type GenericListOptions } from '@/corvex/components/generic-list/generic-list.view';
import EntityView, { type EntityItemOptions } from './entity.view';

export type EntitiesListOptions = GenericListOptions<Entity> & Pick<EntityItemOptions, 'clickFn'>;

/** Entities of the knowledge base, one row for each. */
export default class EntitiesListView<O extends object = object> extends GenericListView<
  O & EntitiesListOptions,
  Entity,
  EntityView
> {
  static childView = EntityView;

  className() {
    return `generic-list entities-list ${this.options.componentContext ? '' : 'scrollable'}`;
  }

  /**
   * The base template cuts off the first character to get a class name, so this must stay a single
   * class selector.
   */
  childViewContainer() {
    return '.js-entities-list-container';
  }

  childViewOptions(): EntityItemOptions {
    const { clickFn, componentContext, contextIds, cfg, selectableItems, termsToHighLight } = this.options;
    // Not taken from the options: for an endless list, `initialize` has put the full collection in
    // its place.
    const { collection } = this;
    return { clickFn, collection, componentContext, contextIds, cfg, selectableItems, termsToHighLight };
  }

  itemTypes(): readonly TypeName[] {
    return [Consts.TYPE_ENTITY];
  }

  openElement(model: Entity): void {
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [Consts.TYPE_ENTITY],
      ids: { [Consts.TYPE_ENTITY]: model.id },
      cfg: this.options.cfg,
    });
  }
}
