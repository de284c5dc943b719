import { T, TF } from '@classic/shell/labels';
import { pageView } from './page-view';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { whenStarted } from '@classic/bridges/front-end';
import { tellBridgeFailure } from '@classic/bridges/place';
import { createViewDialog, createViewMDCDialog } from '@classic/bridges/views';

/* The dialogs of the front-end that the controller opens. */

/** For titles out of the front-end's texts, which come with its start. */
const withTexts = (open: () => void) => void whenStarted().then(open, tellBridgeFailure);

/** For another language the profile has the page loaded anew. */
function showChanges(hasOtherLanguage: unknown): void {
  if (hasOtherLanguage !== true) pageView.refresh();
}

/** The user's own profile, or with an id that of somebody else. */
export function showUserProfile(
  userId?: Id | null,
  userLogin?: string,
  onSuccess?: (changed: unknown) => void,
) {
  const isOther = Number(userId) > 0;
  withTexts(() => {
    void createViewMDCDialog({
      title: isOther
        ? TF('users_edit_preferences_long', userLogin || userId!)
        : t('main:user-preferences.dialog-title'),
      regionId: 'user_profile',
      module: 'corvex',
      viewPath: 'user-preferences/user-preferences.view',
      viewOptions: { title: T('edit_profile'), ...(isOther && { userId }) },
      dialogOptions: {
        success: typeof onSuccess === 'function' ? onSuccess : showChanges,
        className: 'user-pref-dialog row no-wrap',
      },
    });
  });
}

export function showSharepointFoldersTreeView(viewOptions: object): void {
  void createViewDialog({
    module: 'corvex',
    component: 'treeview',
    view: 'treeviewSharepoint',
    viewOptions,
    dialogOptions: { confirmLabel: T('main_send') },
    // Not the whole page: the message with the way to the task must stay.
    onSuccess: () => pageView.refresh(),
  });
}

export function showAdvancedRecommendationDialog({ docIds }: { docIds: readonly Id[] }): void {
  withTexts(() => {
    const title = t('main:document-viewer:advanced-recommendation.header-title', {
      documentsCount: docIds.length,
    });
    void createViewDialog({
      component: 'document-viewer',
      view: 'advanced-recommendation-dialog',
      regionId: 'advanced_recommendation_dialog',
      viewOptions: { documentsIds: docIds, title },
      dialogOptions: { confirmLabel: T('main_send') },
    });
  });
}
