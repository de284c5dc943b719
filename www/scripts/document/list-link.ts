import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { tellFailure } from '@classic/dialogs/tell-failure';
import type { DiffModule } from '@classic/mod/diff/diff.module';
import { modules } from '@classic/shell/modules/sections';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';

/* What the viewer tells the list beside it. A document in a window of its own has none. */

export { armLeaveGuard } from './list/leave-guard';
export { updateTooltip as showSummaryInList } from './list/lines';
export { changeStatut as saveStatus } from './list/status';

const loadGlobals = lazy(() => import('@classic/units/qivDiffGlobals'));

export const refreshLine = (id: Id, column: string) =>
  void window.mailerView?.updateMailerViewLine(id, [column]);
export const showTitleInList = (id: Id, title: string) => window.mailerView?.updateArticleTitle(id, title);
export const showCommentCount = (id: Id, count: number) =>
  void loadGlobals().then(({ updateCommentCount }) => updateCommentCount(id, count), tellFailure);
export const displayArticle = (id: Id) => window.article_list?.displayArticle(id);
export const removeSelectedDocs = () => (modules.diff as DiffModule | undefined)?.removeSelectedDocs();
export const submitAttachDialog = () => window.ValidForm?.();

export async function confirmAction(this: DialogPanel): Promise<void> {
  await (await loadGlobals()).onDialogConfirm(this);
}

export function noteFirstTab(id: Id): void {
  const tab = window.mailerView && window.tab_manager?.tabarray[0];
  if (tab) tab.articleid = id;
}
