import { whileLoading } from '@/corvex/helpers/while-loading';
import Dashboard from '@/corvex/models/dashboard.model';
import Group from '@/corvex/models/group.model';
import type Widget from '@/corvex/models/widget/widget.model';
import { step } from '@/corvex/stores/store';
import { t, type TextValues } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type { Drop } from './drop-targets';

const tell = (key: string, values: TextValues) =>
  void SnackBarModule().success(t(`harrowby:sidebar.${key}`, values));

const refuse = (key: string, values: TextValues) =>
  void SnackBarModule().warning(t(`harrowby:sidebar.${key}`, values));

/** Deletes the copy of a widget that couldn't leave its own page. */
async function takeBack(id: Id, copy: Widget, dashboard: Dashboard): Promise<void> {
  try {
    // It may have gone, and only the answer was lost: the copy is the last one then.
    await step((asked) => mainChannel.request('store:widget:getItem', { ...asked, id, useCache: false }));
    await step((asked) => mainChannel.request('store:widget:delete', { ...asked, id: copy.id }));
  } catch {
    refuse('widget-on-both', { name: dashboard.get('name') });
  }
}

/** Puts a widget on another topic. It leaves its own page only when the other one has it. */
async function moveWidget(id: Id, dashboard: Dashboard, isCopy: boolean): Promise<void> {
  if (dashboard.get('widgets').get(id))
    return refuse('widget-there-already', { name: dashboard.get('name') });
  const collection = dashboard.get('widgets');
  const copy = await mainChannel.request('store:widget:duplicate', {
    id,
    toDashboard: dashboard.id,
    collection,
  });
  if (!isCopy) {
    try {
      await mainChannel.request('store:widget:delete', { id });
    } catch (failure) {
      await takeBack(id, copy!, dashboard);
      throw failure;
    }
  }
  tell(isCopy ? 'widget-copied' : 'widget-moved', { name: dashboard.get('name') });
}

/** Lets somebody else change a topic too, or gives him one of his own that is like it. */
async function giveToUser(
  dashboard: Dashboard,
  userId: string,
  user: string,
  isCopy: boolean,
): Promise<void> {
  const data = { fromDashboard: dashboard.id!, user_ids: userId };
  const values = { name: dashboard.get('name'), user };
  if (isCopy) {
    const positions = String(dashboard.get('position') ?? 0);
    await mainChannel.request('store:dashboard:duplicate', { data: { ...data, positions } });
    tell('topic-copied', values);
  } else if (dashboard.isAnOwner(userId)) refuse('shared-already', values);
  else {
    await mainChannel.request('store:dashboard:share', { data });
    tell('topic-shared', values);
  }
}

async function publish(dashboard: Dashboard, group: Group): Promise<void> {
  const name = group.get('name');
  if (dashboard.isInGroup(group)) refuse('published-already', { name });
  else await group.publishAction(dashboard.id!);
}

/** Does what a drop asks for. Requests that fail are reported by their stores. */
export async function performDrop({ dragged, target, isCopy }: Drop): Promise<void> {
  const id = dragged.dataset.id!;
  const { type, id: targetId = '', name = '' } = target.dataset;
  const dashboard = Dashboard.find(dragged.dataset.type === 'widget' ? targetId : id);
  if (!dashboard) return;
  if (dragged.dataset.type === 'widget') await whileLoading(moveWidget(id, dashboard, isCopy));
  else if (type === 'user') await whileLoading(giveToUser(dashboard, targetId, name, isCopy));
  else await whileLoading(publish(dashboard, Group.findOrCreate({ id: targetId })));
}
