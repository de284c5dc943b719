import App from '@/app';
import { whileLoading } from '@/corvex/helpers/while-loading';
import type Dashboard from '@/corvex/models/dashboard.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { View, type AnyModel } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import { sendGuarded } from '@/ui/core/input-guard';
import type Dialog from '@/ui/Dialog/Dialog.view';

const loadDialog = lazy(() => import('@/ui/Dialog/Dialog.view'));
const loadSnackBars = lazy(() => import('@/ui/SnackBar/SnackBar.module'));

interface ChoiceOptions {
  question: string;
  newsletters: AnyModel[];
  /** Saves the choice: the ids, joined by commas. */
  save(newsletters: string): Promise<Dashboard>;
  onSaved(dashboard: Dashboard): void;
}

/** Lets the user leave out some of the newsletters that a change would affect. */
class NewsletterChoiceView extends View<ChoiceOptions> {
  declare parentDialog?: Dialog;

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

  /** The dialog stays with its choice until that is saved. */
  async onSubmit(): Promise<boolean> {
    const { save, onSaved } = this.options;
    const chosen = [...this.el.querySelectorAll<HTMLInputElement>('input:checked')];
    try {
      onSaved(await save(chosen.map(({ value }) => value).join(',')));
    } catch {
      // The store has told why.
      return false;
    }
    this.parentDialog?.close();
    return true;
  }
}

/** The dashboard as it was saved with the user's choice; nothing when he changed his mind. */
async function saveWithNewsletters(
  title: string,
  confirmLabel: string,
  choice: Omit<ChoiceOptions, 'onSaved'>,
): Promise<Dashboard | undefined> {
  const DialogView = await loadDialog();
  return new Promise((resolve) => {
    new DialogView({
      title,
      confirmLabel,
      childView: new NewsletterChoiceView({ ...choice, onSaved: resolve }),
      // After a save this comes too late to change anything.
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
  const kind = dashboard.isEntityArea() ? 'entity' : 'dashboard';
  const save = (newsletters?: string) =>
    sendGuarded(mainChannel.request('store:dashboard:setFollow', id!, isWanted, newsletters));
  let updated: Dashboard | undefined;
  if (affected.length > 0) {
    const deed = isWanted ? 'follow' : 'unfollow';
    const title = t(`main:dashboard.${deed}-title`, { name: dashboard.get('name') });
    updated = await saveWithNewsletters(title, t(`main:follow.actions.${deed}`), {
      question: t(`harrowby:${kind}.topic-select-newsletters-to-${deed}`),
      newsletters: affected,
      save: (newsletters) => holdFor(save(newsletters), held),
    });
    if (!updated) return undefined;
  } else updated = await wait(save());
  // On a phone, the entity itself has told.
  if (kind === 'entity' && App.isMobileSize()) return updated;
  const SnackBarModule = await loadSnackBars();
  const outcome = updated.get('isFollowed') ? 'followActionCallback' : 'unfollowActionCallback';
  const key = `main:${kind === 'entity' ? 'entity.actions' : 'dashboard'}.${outcome}`;
  // The user may be looking at another one by now.
  SnackBarModule().success(t(key, { name: dashboard.get('name') }));
  return updated;
}
