import App from '@/app';
import { whileLoading } from '@/corvex/helpers/while-loading';
import type Dashboard from '@/corvex/models/dashboard.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { View, type AnyModel } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';

const loadDialog = lazy(() => import('@/ui/Dialog/Dialog.view'));
const loadSnackBars = lazy(() => import('@/ui/SnackBar/SnackBar.module'));

interface ChoiceOptions {
  question: string;
  newsletters: AnyModel[];
}

/** Lets the user leave out some of the newsletters that a change would affect. */
class NewsletterChoiceView extends View<ChoiceOptions> {
  className() {
    return 'newsletter-choice';
  }

  template() {
    const { question, newsletters } = this.options;
    return html`<p>${question}</p>
      ${newsletters.map(
        (newsletter) =>
          html`<label
            ><input type="checkbox" value="${newsletter.id}" checked />
            ${newsletter.get('name') as string}</label
          >`,
      )}`;
  }

  getChosenIds(): string[] {
    return [...this.el.querySelectorAll<HTMLInputElement>('input:checked')].map(({ value }) => value);
  }
}

/** The ids of the newsletters that the user chose, joined by commas; nothing when he changed his mind. */
async function chooseNewsletters(
  title: string,
  confirmLabel: string,
  question: string,
  newsletters: AnyModel[],
): Promise<string | undefined> {
  const Dialog = await loadDialog();
  const choice = new NewsletterChoiceView({ question, newsletters });
  return new Promise((resolve) => {
    new Dialog({
      title,
      confirmLabel,
      childView: choice,
      onConfirm: () => resolve(choice.getChosenIds().join(',')),
      // After a confirmation this comes too late to change anything.
      onClose: () => resolve(undefined),
    });
  });
}

/**
 * Follows a topic or stops it, together with those of its newsletters that the user chooses. What is `held` can't be used
 * while the server is at work; the question in between is no time to wait.
 */
export async function toggleFollowDashboard(
  { id }: Dashboard,
  isWanted: boolean,
  held: HTMLElement[] = [],
): Promise<Dashboard | undefined> {
  const wait = <T>(request: PromiseLike<T>) => whileLoading(holdFor(request, held));
  // Only this answer holds the newsletters.
  const dashboard = await wait(
    mainChannel.request('store:dashboard:getItem', {
      id: id!,
      withWidgets: true,
      widgetWithContent: true,
      useCache: false,
    }),
  );
  const affected = dashboard.get('newsletters').filter((item) => item.get('isFollowed') !== isWanted);
  let newsletters: string | undefined;
  const kind = dashboard.isEntityArea() ? 'entity' : 'dashboard';
  if (affected.length > 0) {
    const deed = isWanted ? 'follow' : 'unfollow';
    const question = t(`harrowby:${kind}.topic-select-newsletters-to-${deed}`);
    const title = t(`main:dashboard.${deed}-title`, {
      name: dashboard.get('name'),
    });
    newsletters = await chooseNewsletters(title, t(`main:follow.actions.${deed}`), question, affected);
    if (newsletters === undefined) return undefined;
  }
  const updated = await wait(mainChannel.request('store:dashboard:setFollow', id!, isWanted, newsletters));
  // On a phone, the entity itself has told.
  if (kind === 'entity' && App.isMobileSize()) return updated;
  const SnackBarModule = await loadSnackBars();
  const outcome = updated.get('isFollowed') ? 'followActionCallback' : 'unfollowActionCallback';
  SnackBarModule().success(t(`main:${kind === 'entity' ? 'entity.actions' : 'dashboard'}.${outcome}`));
  return updated;
}
