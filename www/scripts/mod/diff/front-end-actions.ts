import { createComponent, createComponentDialogFromPlugin } from '@classic/bridges/components';
import { whenStarted } from '@classic/bridges/front-end';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { showSharepointFoldersTreeView } from '@classic/page/front-end-dialogs';
import { pageView } from '@classic/page/page-view';
import { htmlLabel, TF } from '@classic/shell/labels';
import { getFirstExportInstance } from '@/lib/helpers/helpers';
import { $ } from '@/lib/mvc';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { diffChannel } from '@/message-channels';

/* The actions on several documents whose dialogs are the front-end's. */

interface PdfDialog {
  configure(ids: string[], lang: string, presentation: object): void;
  show(): void;
}

export async function exportToSharepoint(docIds: string[]): Promise<void> {
  await whenStarted();
  const title = TF(
    'diff_article_sharepoint',
    getFirstExportInstance('sharepoint_servers')?.label ?? 'SharePoint',
  );
  showSharepointFoldersTreeView({ title, docIds, onSubmitAction: 'pushFilesAction', lang: 'default' });
}

export async function exportToPdf(ids: string[]): Promise<void> {
  await whenStarted();
  let presentation: object;
  try {
    const url = getQivRestUrl('/newsletters/getPdfExport');
    ({ presentation } = (await $.ajax({ url, headers: { mode: APP_NAME }, global: false })) as {
      presentation: object;
    });
  } catch (error) {
    return tellFailure(error, htmlLabel('diff_pdf_export_failed'));
  }
  const mounting = createComponent<PdfDialog>({
    target: 'layout-doc',
    where: 'over',
    module: 'corvex',
    component: 'metasearch/dialog-forms',
    componentName: 'ExportPdfOptionsDialog',
  });
  // The bridge has told of a failure.
  const host = mounting && (await mounting.catch(() => undefined));
  const dialog = host ? host.$children[0] : undefined;
  dialog?.configure(ids, 'default', presentation);
  dialog?.show();
}

export function classify(documentsIds: string[]): Promise<void> {
  const onValidate = () => {
    pageView.reload({ pos: 'right' });
    diffChannel.trigger('controller:refreshTreeStats', { clearCaches: true });
  };
  return createComponentDialogFromPlugin({
    import: 'corvex/components/rubrique/multiple-rubrique-affectation/MultipleRubriqueAffectation',
    propValues: { documentsIds, onValidate },
  });
}
