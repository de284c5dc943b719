import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { AnyView } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { mainChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';

const loadPageTranslation = lazy(() => import('./views/page-translation-dialog.view'));
const loadDialogManager = lazy(() => import('@/ui/mdc-dialog/mdc-dialog.manager'));

/** Asks for the languages of a translation, and starts it when its dialog is confirmed. */
export type LanguageSelector = new (options: { model: CapitalizedDocument }) => AnyView;

/** How the platform translates documents. */
export interface TranslationSettings {
  /** "BASIC" has the browser's page translated, by an outside service, and keeps nothing. */
  I18nMode?: string;
  preferredLanguage?: string;
  /** The languages between which the platform translates. */
  langCouples?: { source: string; target: string }[];
  /** The outside service: its script, and the name under which this makes the service's element available. */
  pageTranslator?: { script: string; element: string };
}

export const getTranslationSettings = () => getQivConfigValue('documentsI18n') || undefined;

/** A translation in the browser is open to every reader; the others change the document. */
export function isTranslationOffered(canEdit: boolean): boolean {
  const settings = getTranslationSettings();
  return Boolean(settings) && (settings!.I18nMode === 'BASIC' || canEdit);
}

export async function translateInBrowser(document: Document): Promise<void> {
  await openLate(
    Promise.all([loadPageTranslation(), loadDialogManager()]),
    ([TranslationDialog, DialogManager]) => {
      const { title, body } = document.attributes;
      const dialog = new TranslationDialog({ title, body, isFullScreenPage: true });
      DialogManager().addDialog(dialog);
      dialog.open();
    },
  );
}

/** Asks from which language into which one; the view in the dialog then translates. */
export function chooseLanguages(model: CapitalizedDocument, Selector: LanguageSelector): void {
  new Dialog({
    title: t('main:document-viewer:translation.choose-languages'),
    confirmLabel: t('main:document-viewer:translation.translate'),
    childView: new Selector({ model }),
    waitOnConfirm: true,
    waitLabel: t('main:document-viewer:translation.in-progress'),
    onClose: () => void mainChannel.trigger('store:capitalized-document:translate-abort'),
  });
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    documentsI18n: TranslationSettings;
    'documentsI18n.preferredLanguage': string;
  }
}
