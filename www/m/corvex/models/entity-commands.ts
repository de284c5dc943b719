import { askFirst } from '@/corvex/helpers/model-dialogs';
import { loadScreen } from '@/corvex/helpers/screens';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { mainChannel, ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type Entity from './entity.model';

/* What users do with an entity. Requests that fail are reported by their stores, and end the command. */

const ENTITY_HELPER = 'harrowby/components/entity/entity-viewer/entity-helper';

export async function edit(entity: Entity): Promise<void> {
  const helper = await loadScreen<{ displayEditWizard(entity: Entity): void }>(ENTITY_HELPER);
  helper?.displayEditWizard(entity);
}

/** Deletes an entity after a question, and leaves its page. The list that held it hears "realRemove". */
export function remove(entity: Entity): void {
  const { id, collection } = entity;
  const texts = { title: 'main:entity.actions.deleteTitle', message: 'main:entity.actions.deleteMessage' };
  askFirst(texts, { name: entity.get('title') }, () => {
    ventChannel.trigger(Events.SHOW_LOADER);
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

export function tellFollowed(entity: Entity): void {
  const outcome = entity.get('isFollowed') ? 'followActionCallback' : 'unfollowActionCallback';
  SnackBarModule().success(t(`main:entity.actions.${outcome}`));
}
