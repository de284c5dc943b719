/*
 * Opens the entities of a list as states and marks the row of the open one. A click, unless it has
 * a handler already, and openElement both end in navigate, which only triggers an event. The mark
 * is set later, from the result that comes back on the same channel, so it follows what was opened
 * and not what was clicked.
 */
import { Consts, type TypeName } from '@/consts';
import EntitiesListGeneric from '@/corvex/components/generic-list/entities-list/entities-list.view';
import type { EntityItemOptions } from '@/corvex/components/generic-list/entities-list/entity.view';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { address } from '@/lib/navigation/address';
import type { NavigationResult } from '@/lib/navigation/requests';
import { ventChannel } from '@/message-channels';

export interface PortalEntitiesOptions {
  /** The state that holds the list, under which its entities open. `cfg` wins over these. */
  context?: TypeName;
  contextId?: Id;
}

/** The portal's list of entities. */
export default class EntitiesListView extends EntitiesListGeneric<PortalEntitiesOptions> {
  initialize() {
    super.initialize();
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, this.markOpened);
  }

  childViewOptions(): EntityItemOptions {
    const options = super.childViewOptions();
    return { ...options, clickFn: options.clickFn ?? ((entity) => this.navigate(entity)) };
  }

  openElement(model: Entity): void {
    address.goOn();
    this.navigate(model);
  }

  /** The entity that stands beside the list. */
  private markOpened(result?: NavigationResult): void {
    // A result of another type leaves the marks as they are.
    if (result?.type !== Consts.TYPE_ENTITY) return;
    const opened = result.currentContext.data as Entity | undefined;
    for (const { el, model } of this.children.toArray()) {
      const isOpened = model.id === opened?.id;
      el.classList.toggle('selected', isOpened);
      el.querySelector('.entity-item__title')!.ariaCurrent = isOpened ? 'true' : null;
    }
  }

  private navigate({ id }: Entity): void {
    const { cfg } = this.options;
    // Both values come from one source and are never mixed: if cfg has a context but no contextId,
    // the id is null even when the options hold one.
    const { context, contextId = null } = cfg?.context ? cfg : this.options;
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [...(context ? [context] : []), Consts.TYPE_ENTITY],
      ids: { ...(context && { [context]: contextId }), [Consts.TYPE_ENTITY]: id },
    });
  }
}
