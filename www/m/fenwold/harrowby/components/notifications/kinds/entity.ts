/*
 * Draws news about an entity with its name, its labels and its avatar, and opens the entity on a
 * click.
 */
import { Consts } from '@/consts';
import type { NotificationKind } from '@/fenwold/harrowby/components/notifications/kinds';
import NotificationItemView from '@/fenwold/harrowby/components/notifications/notifications-list-item.view';

interface EntityData {
  entity: object;
  label: readonly string[];
}

/** There is news about an entity. */
class EntityItemView extends NotificationItemView<EntityData> {
  protected getLabel() {
    return this.textOf('entity', 'name') || this.textOf('entity', 'title');
  }

  protected getMessage() {
    // The labels may be missing, as the base hands out the data as Partial; the empty string then
    // leaves out the paragraph. Two labels give "New plant, New chief".
    return this.data.label?.join(', ') ?? '';
  }

  protected getPicture() {
    return this.showEntityAvatar(this.related('entity'));
  }

  protected getTarget() {
    return this.targetOf(Consts.TYPE_ENTITY, this.related('entity'));
  }
}

export default { notificationType: 'entity', view: EntityItemView } satisfies NotificationKind;
