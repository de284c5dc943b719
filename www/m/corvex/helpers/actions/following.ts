import type Dashboard from '@/corvex/models/dashboard.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

interface ChoiceOptions {
  question: string;
  newsletters: AnyModel[];
}

/** Lets the user leave out some of the newsletters that a change would affect. */
class NewsletterChoiceView extends View<ChoiceOptions> {
  template() {
    const { question, newsletters } = this.options;
    return html`<p class="bottom-buffer">${question}</p>
      ${newsletters.map(
        (newsletter) =>
          html`<p>
            <label
              ><input type="checkbox" value="${newsletter.id}" checked />
              ${newsletter.get('name') as string}</label
            >
          </p>`,
      )}`;
  }

  getChosenIds(): string[] {
    return [...this.el.querySelectorAll<HTMLInputElement>('input:checked')].map(({ value }) => value);
  }
}

/** The ids of the newsletters that the user chose, joined by commas; nothing when he changed his mind. */
async function chooseNewsletters(question: string, newsletters: AnyModel[]): Promise<string | undefined> {
  const { default: Dialog } = await import('@/ui/Dialog/Dialog.view');
  const choice = new NewsletterChoiceView({ question, newsletters });
  return new Promise((resolve) => {
    new Dialog({
      title: t('harrowby:explorer.confirm-dialog-default-title'),
      childView: choice,
      onConfirm: () => resolve(choice.getChosenIds().join(',')),
      // After a confirmation this comes too late to change anything.
      onClose: () => resolve(undefined),
    });
  });
}

/** Follows a topic or stops it, together with those of its newsletters that the user chooses. */
export async function toggleFollowDashboard(
  { id }: Dashboard,
  isWanted: boolean,
): Promise<Dashboard | undefined> {
  // Only this answer holds the newsletters.
  const dashboard = await mainChannel.request('store:dashboard:getItem', {
    id: id!,
    withWidgets: true,
    widgetWithContent: true,
    useCache: false,
  });
  const affected = dashboard.get('newsletters').filter((item) => item.get('isFollowed') !== isWanted);
  let newsletters: string | undefined;
  if (affected.length > 0) {
    const kind = dashboard.isEntityArea() ? 'entity' : 'dashboard';
    const question = t(`harrowby:${kind}.topic-select-newsletters-to-${isWanted ? 'follow' : 'unfollow'}`);
    newsletters = await chooseNewsletters(question, affected);
    if (newsletters === undefined) return undefined;
  }
  const updated = await mainChannel.request('store:dashboard:setFollow', id!, isWanted, newsletters);
  const { default: SnackBarModule } = await import('@/ui/SnackBar/SnackBar.module');
  const outcome = updated.get('isFollowed') ? 'followActionCallback' : 'unfollowActionCallback';
  SnackBarModule().success(t(`main:dashboard.${outcome}`));
  return updated;
}
