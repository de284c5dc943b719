import { Consts } from '@/consts';
import { toggleFollowDashboard } from '@/corvex/helpers/actions/following';
import { mayDelete, openDialog, openForm } from '@/corvex/helpers/model-dialogs';
import { onceAtATime, whileLoading } from '@/corvex/helpers/while-loading';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { leaveForGood } from '@/lib/navigation/address';
import { mainChannel, ventChannel } from '@/message-channels';
import { pressedControls } from '@/ui/core/hold';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type Dashboard from '@/corvex/models/dashboard.model';

/* What users do with a dashboard. Requests that fail are reported by their stores, and end the command. */

const loadUserListForm = lazy(() => import('@/corvex/components/user/user-list-form.view'));

export function tell(key: string): void {
  SnackBarModule().success(t(key));
}

/** Leaves the page of a dashboard that has gone. */
function leave(dashboard: Dashboard): void {
  const shown = mainChannel.request('states:getContextFromType', Consts.TYPE_DASHBOARD);
  if (shown?.data === dashboard) leaveForGood();
}

/** Follows a dashboard or stops it. What users follow comes by e-mail, so they need an address. */
export const toggleFollow = onceAtATime(async (dashboard: Dashboard) => {
  const isWanted = !dashboard.get('isFollowed');
  const user = await mainChannel.request('store:user:getCurrent');
  if (isWanted && !user.get('hasValidEmail')) {
    const text = t('main:user-profile.missing-email') + t('main:user-profile.to-follow-topic');
    openDialog({ message: text, cancelButton: false, confirmLabel: t('main:dialog.close') });
    return;
  }
  if (dashboard.isEntityArea()) return dashboard.get('entity')?.toggleFollow();
  await toggleFollowDashboard(dashboard, isWanted, pressedControls());
});

export const duplicate = onceAtATime(async (dashboard: Dashboard) => {
  const user = await mainChannel.request('store:user:getCurrent');
  const siblings = (dashboard.collection?.models ?? [dashboard]) as Dashboard[];
  const positions = siblings.map((sibling) => sibling.get('position')).sort((a, b) => a - b);
  const data = { user_ids: user.id, fromDashboard: dashboard.id, positions: positions.join(',') };
  const copying = mainChannel.request('store:dashboard:duplicate', {
    data,
    properties: { user_ids: true, fromDashboard: true, positions: true },
  });
  await whileLoading(copying);
  tell('harrowby:dashboard.duplicate-success');
});

export function share(dashboard: Dashboard): Promise<void> {
  const fromDashboard = dashboard.id!;
  return openForm(loadUserListForm, {
    title: t('harrowby:dashboard.share-form-title'),
    confirmLabel: null,
    waitOnConfirm: true,
    childViewOptions: {
      /** Answers whether the form may close: a choice that wasn't saved stays for another try. */
      async onFormSubmitted(userIds?: readonly Id[]): Promise<boolean> {
        if (!userIds?.length) return true;
        const data = { fromDashboard, user_ids: userIds.join(',') };
        try {
          await mainChannel.request('store:dashboard:share', { data });
        } catch {
          return false;
        }
        ventChannel.trigger(Events.DASHBOARD_SHARE_SUCCESS, fromDashboard);
        return true;
      },
    },
  });
}

/** Takes a dashboard out of the group that the user looks at. */
export async function removeFromGroup(dashboard: Dashboard): Promise<void> {
  const group = mainChannel.request('states:getContextFromType', Consts.TYPE_GROUP)?.data as
    { id: Id } | undefined;
  const topic = group && dashboard.get('publishedTopics').find((item) => item.get('group')?.id === group.id);
  if (!topic) return;
  await whileLoading(mainChannel.request('store:published-topic:delete', { id: topic.id }));
  // Lists that mark what is published hear of it from the dashboard.
  dashboard.set({ published: dashboard.get('publishedTopics').length > 0 });
  tell('harrowby:dashboard.remove-from-group-success');
  leave(dashboard);
}

/** Deletes a dashboard, or the entity whose area it is, after a question that names the risk for other owners. */
export const remove = onceAtATime(async (dashboard: Dashboard) => {
  const user = await mainChannel.request('store:user:getCurrent');
  const isShared = dashboard.get('owners').some((owner) => String(owner.id) !== String(user.id));
  const kind = dashboard.isEntityArea() ? 'entity' : 'dashboard';
  const id = kind === 'entity' ? dashboard.get('entity')?.id : dashboard.id;
  const text = `harrowby:${kind}.delete-confirm`;
  const message = isShared ? `${text}-check-owner` : text;
  if (!(await mayDelete(`${text}-title`, message, { name: dashboard.get('name') }))) return;
  // The groups that show the dashboard hear of its end from the model itself.
  const deleting = mainChannel.request(`store:${kind}:delete`, { id }).done(() => {
    tell(`harrowby:${kind}.delete-success`);
    leave(dashboard);
  });
  await whileLoading(deleting);
});
