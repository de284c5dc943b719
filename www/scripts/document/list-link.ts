import { TMP } from '@classic/shell/page-state';
import type { Id } from '@/lib/mvc';

/* What the viewer tells the list beside it. A document in a window of its own has none. */

function call(path: string, ...values: unknown[]): unknown {
  let [holder, found]: unknown[] = [undefined, window];
  for (const name of path.split('.')) [holder, found] = [found, found && Reflect.get(found, name)];
  return typeof found === 'function' ? Reflect.apply(found, holder, values) : undefined;
}

export const refreshLine = (id: Id, column: string) =>
  void call('mailerView.updateMailerViewLine', id, [column]);
export const showTitleInList = (id: Id, title: string) =>
  void call('mailerView.updateArticleTitle', id, title);
export const showSummaryInList = (id: Id, text: string) => void call('ArticleList.updateTooltip', id, text);
export const showCommentCount = (id: Id, count: number) => void call('updateCommentCount', id, count);
export const displayArticle = (id: Id) => void call('article_list.displayArticle', id);
export const saveStatus = (id: Id, code: string) => void call('changeStatut', id, code);
export const removeSelectedDocs = () => void call('Qiv.modules.diff.removeSelectedDocs');
export const submitAttachDialog = () => call('ValidForm');
export const armLeaveGuard = () => void (TMP.openingOriginalFrame = 1);

export function confirmAction(this: unknown): unknown {
  return call('onDialogConfirm', this);
}

export function noteFirstTab(id: Id): void {
  const tab: unknown = window.mailerView && Reflect.get(window, 'tab_manager')?.tabarray[0];
  if (tab) Object.assign(tab, { articleid: id });
}
