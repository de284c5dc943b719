import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { t } from '@/lib/i18n';
import { loadModule } from '@/lib/modules';
import type { ViewClass } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';

/** How the platform translates documents; its `documentsI18n` settings. */
export interface TranslationSettings {
  /** "BASIC" has the browser's page translated, by an outside service, and keeps nothing. */
  I18nMode?: string;
  preferredLanguage?: string;
  /** The languages between which the platform translates. */
  langCouples?: { source: string; target: string }[];
  /** The outside service: its script, and the name under which this makes the service's element available. */
  pageTranslator?: { script: string; element: string };
}

export const getTranslationSettings = () =>
  getQivConfigValue<TranslationSettings | undefined>('documentsI18n') || undefined;

/** A translation in the browser is open to every reader; the others change the document. */
export function isTranslationOffered(canEdit: boolean): boolean {
  const settings = getTranslationSettings();
  return Boolean(settings) && (settings!.I18nMode === 'BASIC' || canEdit);
}

export async function translateInBrowser(document: Document): Promise<void> {
  const [{ default: TranslationDialog }, { default: DialogManager }] = await Promise.all([
    import('./views/page-translation-dialog.view'),
    import('@/ui/mdc-dialog/mdc-dialog.manager'),
  ]);
  const { title, body } = document.attributes;
  const dialog = new TranslationDialog({ title, body, isFullScreenPage: true });
  DialogManager().addDialog(dialog);
  dialog.open();
}

/** Asks from which language into which one; the view in the dialog then translates. */
export async function chooseLanguages(model: Document, selectorId: string): Promise<void> {
  const childView = await loadModule<ViewClass>(selectorId);
  new Dialog({
    title: t('main:document-viewer:translation.choose-languages'),
    confirmLabel: t('main:document-viewer:translation.translate'),
    childView,
    childViewOptions: { model: model as CapitalizedDocument },
    waitOnConfirm: true,
    waitLabel: t('main:document-viewer:translation.in-progress'),
    onClose: () => void mainChannel.trigger('store:capitalized-document:translate-abort'),
  });
}
