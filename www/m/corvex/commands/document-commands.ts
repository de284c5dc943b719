import App from '@/app';
import { openForm } from '@/corvex/helpers/model-dialogs';
import { openLocalWindow, openSavedDocument } from '@/corvex/helpers/actions/pages';
import { createReportDialog } from '@/corvex/helpers/sources-report-helper';
import { onceAtATime, whileLoading } from '@/corvex/helpers/while-loading';
import { areTextsSaved, getClassicViewer } from '@/lib/classic';
import { getConfig, getFirstExportInstance } from '@/lib/helpers/helpers';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { keepDialog } from '@/lib/load-component';
import type { Id } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { tellSignedOut } from '@/lib/quietly';
import { ask, reasonOf } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import confirmed from '@/ui/Dialog/confirmed';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';

/*
 * What users do with documents. The toolbar of one document and the analysts' list of many run the same commands,
 * and say themselves how an entry is named and who may use it.
 */

const loadEditForm = lazy(
  () => import('@/corvex/components/document-viewer-generic/views/document-form.view'),
);
const loadFolderTree = lazy(() => import('@/corvex/components/treeview/views/treeviewSharepoint.view'));
const openPdfDialog = keepDialog(
  lazy(() => import('@/corvex/components/metasearch/dialog-forms/ExportPdfOptionsDialog.vue')),
);
const openWordDialog = keepDialog(
  lazy(() => import('@/corvex/components/metasearch/dialog-forms/ExportOfficeOptionsDialog.vue')),
);

const PRINT_WINDOW = 'width=100,location=0,menubar=0,status=0,titlebar=0,toolbar=0';

export async function edit(document: CapitalizedDocument): Promise<void> {
  const isTranslated = document.getSelectedLang() !== document.getLanguages()[0];
  const { newsletterHistoryId } = document.options;
  const readOwnTexts = () =>
    mainChannel.request('store:capitalized-document:getItem', {
      id: document.id!,
      // It still holds what was sent: the next try has to read, too.
      error: () => Object.assign(document.options, { newsletterHistoryId }),
    });
  // The page of a newsletter shows the texts that were sent, and what is corrected is the document.
  await openForm(newsletterHistoryId ? readOwnTexts().then(() => loadEditForm) : loadEditForm, {
    title: t(`main:document-viewer.edit.${isTranslated ? 'original-title' : 'title'}`),
    childViewOptions: { document },
    waitOnConfirm: true,
    maxWidth: 640,
  });
}

export function openOriginal(document: Document): void {
  openLocalWindow(safeUrl(document.get('url')), '_blank', 'noopener');
}

export async function print(document: CapitalizedDocument): Promise<void> {
  if (!(await areTextsSaved([document.id!]))) return;
  const address = `${document.get('permalink')}&print=1`;
  await openSavedDocument(address, t('main:document-viewer.toolbar.print'), PRINT_WINDOW);
}

let pdfExports = 0;

/** Saves documents as one PDF file, which begins with the header that the platform suggests. */
export async function exportToPdf(ids: readonly Id[], lang: string): Promise<void> {
  if (!(await areTextsSaved(ids))) return;
  const url = getQivRestUrl('/newsletters/getPdfExport');
  const turn = ++pdfExports;
  const reading = SnackBarModule().attempt(
    () => ask<{ presentation: object }>(url, { isNamed: true }),
    t('main:articleReader.pdf-export-fail'),
  );
  await openLate(Promise.all([reading, openPdfDialog()]), ([header, dialog]) => {
    // Who has asked again meanwhile gets the dialog once: what he chooses there stays.
    if (!header || turn !== pdfExports) return;
    dialog.configure(ids, lang, header.presentation);
    dialog.show();
  });
}

export async function exportToWord(ids: readonly Id[], lang: string): Promise<void> {
  if (!(await areTextsSaved(ids))) return;
  await openLate(openWordDialog(), (dialog) => {
    dialog.configure(ids, lang);
    dialog.show();
  });
}

/** Names the server that documents can be sent to. */
export function getSharepointLabel(): string {
  const { basename = '' } = getFirstExportInstance('sharepoint_servers') ?? {};
  const server = getConfig(`sharepoint_servers.${basename}.label`, 'SharePoint');
  return t('diff:diff_article_sharepoint').replace('%s', () => server);
}

export async function exportToSharepoint(ids: Id | readonly Id[], lang: string): Promise<void> {
  if (!(await areTextsSaved([ids].flat()))) return;
  const title = getSharepointLabel();
  await openForm(loadFolderTree, {
    title,
    confirmLabel: t('main:button.send'),
    childViewOptions: { title, docIds: ids, onSubmitAction: 'pushFilesAction', lang },
  });
}

/** Lets the user report a problem with the source of a document. */
export async function reportSource(document: Document): Promise<void> {
  const now = new Date();
  await createReportDialog({
    documentPermalink: (document as CapitalizedDocument).get('permalink'),
    ticketDate: now,
    ticketDateModification: now,
    sourceKey: document.get('sourceKey'),
    sourceName: document.get('sourceLabel'),
    sourceMode: '',
  });
}

/** Puts a document in the trash, after a question. */
export const remove = onceAtATime(async (document: Document) => {
  const classicViewer = App.isInKORVANEContext() && getClassicViewer(document.id!);
  if (classicViewer) {
    classicViewer.deleteCurrentArticle();
    return;
  }
  const question = {
    title: t('main:document-viewer.delete-confirm'),
    message: document.getDeleteDialogMsg(),
    confirmLabel: t('main:button.delete'),
  };
  if (!(await confirmed(question))) return;
  const deleting = mainChannel.request('store:capitalized-document:delete', {
    id: document.id!,
    error: (_document, response, event) => {
      event.preventDefault();
      if (!tellSignedOut(response))
        SnackBarModule().error(reasonOf(response) || t('main:alertGeneric.alert-subtitle'));
    },
  });
  await whileLoading(deleting).catch(() => {});
});
