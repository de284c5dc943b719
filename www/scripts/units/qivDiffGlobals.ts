/*
 * Publishes plain functions for document lists: confirming dialogs, checking a status change,
 * dragging, filling list cells and opening windows. It imports no other unit, so units such as the
 * rate bars can load it first without a cycle.
 */
import { checkBeforeStatusChange } from '@classic/document/lines/status-check';
import { checkDialogConfirmParams, onDialogConfirm } from '@classic/mod/diff/confirm';
import { onDocDragStart } from '@classic/mod/diff/drag';
import {
  mountAuthorSelector,
  mountDuplicateSummary,
  setFakeLevelItem,
  setRelevanceVoteItem,
  updateCommentCount,
} from '@classic/mod/diff/list-cells';
import {
  openCapitalizedDocumentInSidebar,
  openDocInNewWindow,
  openQivArticleInWindow,
  sendAlert,
} from '@classic/mod/diff/windows';
import { publish } from '@classic/shell/publish';

/**
 * These keys are the published names, so renaming an import changes them too.
 */
export default publish({
  onDialogConfirm,
  checkDialogConfirmParams,
  checkBeforeStatusChange,
  openDocInNewWindow,
  mountDuplicateSummary,
  mountAuthorSelector,
  setRelevanceVoteItem,
  setFakeLevelItem,
  onDocDragStart,
  updateCommentCount,
  openCapitalizedDocumentInSidebar,
  openQivArticleInWindow,
  sendAlert,
});
