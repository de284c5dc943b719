/*
 * Carries out what the user asks for on the hashtag administration screen: forms and questions
 * open in dialogs that the screen owns, and requests go to the stores over mainChannel. The screen
 * is the shared state: its permissions, selection, rows and active group are read when an action
 * starts, and some of them again once requests have answered. Deleting hashtags and assigning a
 * group go through changeAndRefresh, which sends by way of changeEach, has failures told in one
 * message and triggers at most one HASHTAG_GRID_REFRESH; its callers then tell the successes.
 * Merging and deleting a group refresh from their own success callbacks.
 */
import HashtagGroup from '@/corvex/models/hashtag-group.model';
import Hashtag from '@/corvex/models/hashtag.model';
import type { StorePromise, StoreRequest } from '@/corvex/stores/store';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { Collection, type AnyView, type Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import confirmed from '@/ui/Dialog/confirmed';
import Dialog, { type DialogOptions } from '@/ui/Dialog/Dialog.view';
import { onRefusal, someNames } from '@/fenwold/korvane/components/grouped-list/refusals';
import { displaySnackbar, hashtagText } from './messages';
import { getNewPageNumber } from './paging';
import AdminHashtagDeleteDialog, { type DeleteDialogOptions } from './views/admin-hashtag-delete-dialog.view';
import AdminHashtagEditView from './views/admin-hashtag-edit.view';
import AdminHashtagGroupEditView from './views/admin-hashtag-group-edit.view';
import AdminHashtagMergeView from './views/admin-hashtag-merge.view';
import type AdminHashtagsView from './views/admin-hashtags.view';

/** Messages show one after the other: more hashtags than these share one. */
const MOST_TOLD_SINGLY = 3;

const valueOf = (hashtag: Hashtag) => hashtag.get('value');

/** Sends a request for each hashtag, names those that fail in one message, and answers the others. */
async function changeEach(
  hashtags: readonly Hashtag[],
  failureText: 'deleteError' | 'assignError',
  send: (hashtag: Hashtag, asking: Pick<StoreRequest, 'error'>) => StorePromise<unknown>,
): Promise<Hashtag[]> {
  let reason = '';
  // Several refusals share one message, so the first reason that is not empty is kept and later
  // ones are dropped.
  const error = onRefusal(([violation]) => (reason ||= violation!.message));
  // allSettled waits for all answers and does not reject itself, so one refused request does not
  // keep the others from being counted.
  const results = await Promise.allSettled(hashtags.map((hashtag) => send(hashtag, { error })));
  const failed = hashtags.filter((_, index) => results[index]!.status === 'rejected');
  if (failed.length > 0) {
    const values = { count: failed.length, names: someNames(failed.map(valueOf)), reason };
    displaySnackbar(hashtagText(failureText, values), 'error');
  }
  return hashtags.filter((hashtag) => !failed.includes(hashtag));
}

/** What can be done in the administration of hashtags. */
export default class HashtagActions {
  constructor(private readonly screen: AdminHashtagsView) {}

  addHashtagAction(): void {
    this.openForm('addTitle', 'confirmAdd', this.hashtagForm(new Hashtag()));
  }

  editHashtagAction(hashtag: Hashtag): void {
    if (this.screen.permissions.edit) this.openForm('editTitle', 'confirmEdit', this.hashtagForm(hashtag));
  }

  addHashtagGroupAction(): void {
    this.openForm('hashtagsGroupsAdd', 'confirmAdd', this.groupForm(new HashtagGroup()));
  }

  editHashtagGroupAction(): void {
    const { activeGroup, permissions } = this.screen;
    if (!activeGroup || !permissions.edit) return;
    this.openForm('hashtagsGroupsEdit', 'confirmEdit', this.groupForm(activeGroup));
  }

  deleteHashtagAction(hashtag: Hashtag): void {
    if (!this.screen.permissions.delete) return;
    const name = valueOf(hashtag);
    void mainChannel.request('store:hashtag:usage', {
      id: hashtag.id!,
      context: this.screen,
      // The question opens only once the usage is known; if that request fails, nothing is asked
      // and nothing deleted. Newsletters that do not come as an array count as none.
      success: ({ hashtagDocsSources, newsletters }) =>
        this.confirmDeletion([hashtag], {
          message: hashtagText('confirmDeleteMessage', { name }),
          hashtagDocsSources,
          newsletters: Array.isArray(newsletters) ? newsletters.map((letter) => letter.name).sort() : [],
        }),
      error: onRefusal(([reason]) =>
        displaySnackbar(hashtagText('usageError', { name, reason: reason!.message }), 'error'),
      ),
    });
  }

  deleteHashtagsAction(): void {
    const hashtags = this.screen.selection.models;
    if (!this.screen.permissions.delete || hashtags.length === 0) return;
    const name = hashtags.map(valueOf).join(', ');
    // The counts come from the models, without a usage request, and a missing one adds 0: a
    // hashtag with 2 documents and 1 source and another with no document count and 4 sources give
    // 7. Newsletters are not looked up here, so the question does not mention them.
    const uses = hashtags.flatMap((hashtag) => [hashtag.get('countDocuments'), hashtag.get('countSources')]);
    this.confirmDeletion(hashtags, {
      message: hashtagText('confirmDeleteMultipleMessage', { name }),
      hashtagDocsSources: uses.reduce<number>((sum, count) => sum + Number(count ?? 0), 0),
      newsletters: [],
    });
  }

  mergeHashtagsAction(): void {
    const { screen } = this;
    if (!screen.permissions.admin || screen.selection.length < 2) return;
    const success = () => {
      displaySnackbar(hashtagText('mergeWarning'), 'warning', t('main:snackbar.open-task-manager'));
      screen.disableSelectMode();
      ventChannel.trigger(Events.HASHTAG_GRID_REFRESH, screen.activeGroup);
    };
    // The form gets a collection of its own, so that adding to it or removing from it leaves the
    // screen's selection alone.
    const selectedModels = new Collection<Hashtag>(screen.selection.models);
    this.open({
      title: hashtagText('mergeTitle'),
      confirmLabel: hashtagText('merge'),
      childView: new AdminHashtagMergeView({ selectedModels, success }),
      maxWidth: 640,
    });
  }

  async deleteHashtagGroupAction(): Promise<void> {
    // Read before the question is asked: the user may go to another group while waiting, and the
    // group named in the question must be the one that is deleted.
    const { activeGroup: group, permissions } = this.screen;
    if (!group || !permissions.delete) return;
    const success = () => {
      // Whoever has gone on to another group stays there.
      if ([group, null].includes(this.screen.activeGroup)) ventChannel.trigger(Events.HASHTAG_GRID_REFRESH);
      displaySnackbar(hashtagText('deleteHashtagGroupMessage'), 'success');
    };
    const question = {
      title: hashtagText('hashtagsGroupsDelete'),
      message: hashtagText('hashtagsGroupsConfirmDeleteMessage', { name: group.get('name') }),
      confirmLabel: t('main:common.delete'),
    };
    if (!(await confirmed(question))) return;
    const deleting = mainChannel.request('store:hashtag-group:delete', { id: group.id, success });
    // A rejection ends here, so a caller that does not await this method gets no unhandled
    // rejection.
    await holdFor(deleting, this.screen.$('.hideOnAllHashtags')).catch(() => {});
  }

  /**
   * An empty group takes the hashtags out of theirs. Each update sends the value along unchanged.
   * A hashtag is deselected once its own request succeeds, so those that failed stay selected for
   * another try.
   */
  async setGroupForSelectedHashtags(group: Id): Promise<void> {
    const { selection } = this.screen;
    const changed = await this.changeAndRefresh(selection.models, 'assignError', (hashtag, asking) =>
      mainChannel
        .request('store:hashtag:update', {
          ...asking,
          model: hashtag,
          data: { value: valueOf(hashtag), group },
        })
        .done(() => selection.deselect(hashtag)),
    );
    // Read from the updated model, as the argument is only an id. Null means that the group was
    // removed or that nothing changed; in the latter case the list of messages is empty and
    // nothing shows.
    const groupName = changed[0]?.get('group')?.get('name') ?? null;
    const text = groupName === null ? 'removeHashtagGroup' : 'assignHashtagGroup';
    // Three changed hashtags give three messages, four give one summary with the count 4.
    const messages =
      changed.length > MOST_TOLD_SINGLY
        ? [hashtagText(`${text}Summary`, { count: changed.length, groupName })]
        : changed.map((hashtag) => hashtagText(`${text}Message`, { hashtag: valueOf(hashtag), groupName }));
    for (const message of messages) displaySnackbar(message, 'success');
  }

  private confirmDeletion(hashtags: readonly Hashtag[], question: DeleteDialogOptions): void {
    this.open({
      title: hashtagText(hashtags.length > 1 ? 'confirmDeleteMultipleTitle' : 'confirmDeleteTitle'),
      confirmLabel: t('main:common.delete'),
      childView: new AdminHashtagDeleteDialog(question),
      // Once the dialog has closed, the focus is back in the list.
      onConfirm: () => queueMicrotask(() => void this.deleteHashtags(hashtags)),
    });
  }

  private async deleteHashtags(hashtags: readonly Hashtag[]): Promise<void> {
    // Failures have already been told by changeEach, so the count covers only what was deleted; at
    // 0 there is no success to tell.
    const { length: count } = await this.changeAndRefresh(hashtags, 'deleteError', ({ id }, asking) =>
      mainChannel.request('store:hashtag:delete', { ...asking, id }),
    );
    if (count > 0) displaySnackbar(hashtagText('deleteHashtagMessage', { count }), 'success');
  }

  /** The list is read again once, when all have answered, on the page that is left. */
  private async changeAndRefresh(...[hashtags, ...how]: Parameters<typeof changeEach>): Promise<Hashtag[]> {
    const { screen } = this;
    // Noted before the requests go out, because the user may open another group before they have
    // answered.
    const { activeGroup } = screen;
    // Without an active group every hashtag counts as listed. Otherwise groups are compared as
    // objects, not by id, so a hashtag must hold the very model that the screen has as its active
    // group.
    const isListed = (hashtag: Hashtag) => !activeGroup || hashtag.get('group') === activeGroup;
    const countListed = () => screen.fullCollection.filter(isListed).length;
    // Copied before anything is sent. The difference to the later count is how many left this
    // list, whether deleted or moved to another group; assigning a group while all hashtags show
    // gives 0 and keeps the page.
    const [state, before] = [{ ...screen.rows.state }, countListed()];
    // Table lines are matched to rows by their index, so the table must have one line per row, in
    // the order of the collection.
    const lines = screen.$('tbody tr').filter((index) => hashtags.includes(screen.rows.at(index)!));
    const changed = await holdFor(changeEach(hashtags, ...how), [...lines, ...screen.$('.showOnSelection')]);
    if (changed.length > 0 && !screen.isDestroyed()) {
      // With 20 a page, 45 rows of which 5 are gone leave 40, so page 3 becomes page 2. The noted
      // state says nothing about another group, so whoever has switched starts there at page 1.
      const page = screen.activeGroup === activeGroup ? getNewPageNumber(state, before - countListed()) : 1;
      ventChannel.trigger(Events.HASHTAG_GRID_REFRESH, screen.activeGroup, null, page);
    }
    return changed;
  }

  private hashtagForm(model: Hashtag): AnyView {
    const { rows: collection, groups, activeGroup } = this.screen;
    return new AdminHashtagEditView({ model, collection, groups, activeGroup });
  }

  private groupForm(model: HashtagGroup): AnyView {
    return new AdminHashtagGroupEditView({ model, collection: this.screen.groups });
  }

  private openForm(title: string, confirmLabel: string, childView: AnyView): void {
    this.open({ title: hashtagText(title), confirmLabel: hashtagText(confirmLabel), childView });
  }

  private open(options: DialogOptions): void {
    // The defaults come before the options so that an action can override them: the merge form
    // gets a width of 640 instead of 480.
    this.screen.own(new Dialog({ confirmAutofocus: false, maxWidth: 480, ...options }), 'dialog');
  }
}
