/*
 * Connects the module's bulk actions to dialogs and commands of the front-end, passing on the
 * document ids it is given. The two exports wait for whenStarted before they touch the front-end,
 * while classify opens its component through the plugin bridge and reports the change itself.
 */
import { createComponentDialogFromPlugin } from '@classic/bridges/components';
import { whenStarted } from '@classic/bridges/front-end';
import { showChangedDocuments } from '@classic/document/list/follow-documents';
import { showSharepointFoldersTreeView } from '@classic/page/front-end-dialogs';
import { exportToPdf as exportDocuments, getSharepointLabel } from '@/corvex/commands/document-commands';
import { t } from '@/lib/i18n';
import { openLate } from '@/lib/navigation/leaving';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

/* The actions on several documents whose dialogs are the front-end's. */

export async function exportToSharepoint(docIds: string[]): Promise<void> {
  await openLate(whenStarted(), () => {
    const title = getSharepointLabel();
    showSharepointFoldersTreeView({ title, docIds, onSubmitAction: 'pushFilesAction', lang: 'default' });
  });
}

export async function exportToPdf(ids: string[]): Promise<void> {
  await openLate(whenStarted(), () => exportDocuments(ids, 'default'));
}

export function classify(documentsIds: string[]): Promise<void> {
  // Handed to the component as a property, so it runs on validation and not on opening. It uses
  // the same ids the dialog received.
  const onValidate = () => {
    showChangedDocuments(documentsIds);
    SnackBarModule().success(t('diff:diff_changed'));
  };
  return createComponentDialogFromPlugin({
    import: 'corvex/components/rubrique/multiple-rubrique-affectation/MultipleRubriqueAffectation',
    propValues: { documentsIds, onValidate },
  });
}
