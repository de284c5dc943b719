/*
 * Opens the edit screens of an entity, deletes it, and confirms a change of following. Both edit
 * commands load the same helper on demand, then wait for its screen. Deletion runs in callbacks
 * instead: the store gets its request over mainChannel, ventChannel carries loader and navigation,
 * and the caller gets nothing to wait for.
 */
import { askFirst } from '@/corvex/helpers/model-dialogs';
import { loadScreen } from '@/corvex/helpers/screens';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { mainChannel, ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type Entity from './entity.model';

/* What users do with an entity. Requests that fail are reported by their stores, and end the command. */

const ENTITY_HELPER = 'corvex/components/entity/entity-helper';

interface EntityHelper {
  displayEditWizard(entity: Entity): Promise<unknown>;
  displayEditPages(entity: Entity): Promise<unknown>;
}

export async function edit(entity: Entity): Promise<void> {
  // Without a helper, the command ends quietly and opens nothing.
  const helper = await loadScreen<EntityHelper>(ENTITY_HELPER);
  await helper?.displayEditWizard(entity);
}

export async function editPages(entity: Entity): Promise<void> {
  const helper = await loadScreen<EntityHelper>(ENTITY_HELPER);
  await helper?.displayEditPages(entity);
}

/** Deletes an entity after a question, and leaves its page. The list that held it hears "realRemove". */
export function remove(entity: Entity): void {
  // Read before the question, so that the callbacks keep the list the entity was in when the
  // command began.
  const { id, collection } = entity;
  const texts = { title: 'main:entity.actions.deleteTitle', message: 'main:entity.actions.deleteMessage' };
  askFirst(texts, { name: entity.get('title') }, () => {
    ventChannel.trigger(Events.SHOW_LOADER);
    // The loader goes on failure too; leaving the page needs a successful delete.
    mainChannel
      .request('store:entity:delete', { id, collection })
      .always(() => void ventChannel.trigger(Events.HIDE_LOADER))
      .done(() => {
        ventChannel.trigger(Events.STATES_GO_BACK);
        SnackBarModule().success(t('main:entity.admin.flash.delete-entity-success'));
        collection?.trigger('realRemove');
      });
  });
}

/**
 * Call it once isFollowed holds its new value: true picks followActionCallback.
 */
export function tellFollowed(entity: Entity): void {
  const outcome = entity.get('isFollowed') ? 'followActionCallback' : 'unfollowActionCallback';
  SnackBarModule().success(t(`main:entity.actions.${outcome}`));
}
