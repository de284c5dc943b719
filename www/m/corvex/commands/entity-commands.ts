import App from '@/app';
import { mayDelete } from '@/corvex/helpers/model-dialogs';
import { onceAtATime, whileLoading } from '@/corvex/helpers/while-loading';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { leaveForGood } from '@/lib/navigation/address';
import { openLate } from '@/lib/navigation/leaving';
import { mainChannel, ventChannel } from '@/message-channels';
import { holdPressed } from '@/ui/core/hold';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { whenAreaFollows } from '@/corvex/stores/entity.store';
import type Entity from '@/corvex/models/entity.model';

/* What users do with an entity. Requests that fail are reported by their stores, and end the command. */

const loadHelper = lazy(() => import('@/corvex/components/entity/entity-helper'));

export const edit = (entity: Entity) => openLate(loadHelper(), (helper) => helper.displayEditWizard(entity));

export const editPages = (entity: Entity) =>
  openLate(loadHelper(), (helper) => helper.displayEditPages(entity));

/** Deletes an entity after a question, and leaves its page. The list that held it hears "realRemove". */
export const remove = onceAtATime(async (entity: Entity) => {
  const { id, collection } = entity;
  const [title, message] = ['main:entity.actions.deleteTitle', 'main:entity.actions.deleteMessage'];
  if (!(await mayDelete(title, message, { name: entity.get('title') }))) return;
  const findShown = () => mainChannel.request('states:getCurrentContext')?.data;
  const shown = findShown();
  ventChannel.trigger(Events.SHOW_LOADER);
  await mainChannel
    .request('store:entity:delete', { id, collection })
    .always(() => void ventChannel.trigger(Events.HIDE_LOADER))
    .done(() => {
      // Whoever has gone on meanwhile stays where he is.
      if (findShown() === shown) leaveForGood();
      SnackBarModule().success(t('main:entity.admin.flash.delete-entity-success'));
      collection?.trigger('realRemove');
    });
});

/** Shows that the user's choice is under way and, where no button would tell it, what came of it. */
export async function tellFollowing(entity: Entity, changing: PromiseLike<Entity>): Promise<void> {
  await whileLoading(holdPressed(changing));
  if (!App.isMobileSize()) return;
  const isFollowed = entity.get('isFollowed');
  await whenAreaFollows();
  // The user has been told that it failed, or has changed his mind.
  if (entity.get('isFollowed') !== isFollowed) return;
  const outcome = isFollowed ? 'followActionCallback' : 'unfollowActionCallback';
  SnackBarModule().success(t(`main:entity.actions.${outcome}`, { name: entity.get('title') }));
}
