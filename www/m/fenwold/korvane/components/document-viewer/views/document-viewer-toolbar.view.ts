/*
 * Adapts the inherited toolbar to a classic page by changing the entries of its action table: some
 * are switched off, others call the page's global viewer. The conditions and callbacks are
 * functions that run later, and without a global viewer the callbacks that use it do nothing. A
 * finished translation ends in a reload of the article.
 */
import { Consts } from '@/consts';
import DocumentViewerToolbar from '@/corvex/components/document-viewer-generic/views/document-viewer-toolbar.view';
import { getSectionIds, getSynthesisTitle } from '@/corvex/components/document-viewer-generic/syntheses';
import type { LanguageSelector } from '@/corvex/components/document-viewer-generic/translation';
import { reloadKorvaneArticle } from '@/corvex/helpers/actions/pages';
import { getClassicViewer } from '@/lib/classic';
import { getConfig } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { lazy } from '@/lib/lazy';
import { findPopup } from '@/lib/popups';

/**
 * The import sits inside a function, so loading the toolbar doesn't load the dialog with it.
 */
const loadLanguageSelector = lazy(() => import('./i18n-choose-dialog.view'));

const WHO_READ = 'ajax.php?mod=diff&section=tools&action=who_read&articleId=';

/** The toolbar inside a classic page, whose own viewer edits the document and shows its files and terms. */
export default class ClassicDocumentToolbar extends DocumentViewerToolbar {
  _buildActionObject(): void {
    // The inherited method has to run first: the lines below change entries of the table and would
    // fail on a missing one.
    super._buildActionObject();
    const { actions, model } = this;
    const id = model.id!;
    const place = model.get('geoInfos');
    for (const key of [Consts.DOC_TOOLBAR_EDIT, Consts.DOC_TOOLBAR_ATTACH, Consts.DOC_TOOLBAR_HIGHLIGHT])
      actions[key].condition = () => false;
    Object.assign(actions[Consts.DOC_TOOLBAR_GEOLOC], {
      // Both coordinates are needed, and 0 is a valid one: a latitude of 0 becomes "0" and passes,
      // while null or an empty text hides the action.
      condition: () => [place?.lat, place?.lng].every((value) => String(value ?? '') !== ''),
      callback: () => window.documentViewer?.showGeoMap([place!]),
    });
    Object.assign(actions[Consts.DOC_TOOLBAR_READ], {
      condition: () => checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_ADMIN),
      // The address gets the leading digits of the id as a number; the second argument is the id
      // unchanged.
      callback: () => window.documentViewer?.whoRead(`${WHO_READ}${Number.parseInt(String(id), 10)}`, id),
    });
    Object.assign(actions[Consts.DOC_TOOLBAR_EXPERT], {
      condition: () => this.canEditDocument() && model.get('docType') !== 'synthesis',
      callback: () => this.writeExpertOpinion(),
    });
    for (const key of [Consts.DOC_TOOLBAR_SYNTHESIS, Consts.DOC_TOOLBAR_ADD_TO_BASKET])
      actions[key].isPrimary = true;
    actions[Consts.DOC_TOOLBAR_SYNTHESIS].callback = () => window.documentViewer?.toggleSynthesis(id);
    actions[Consts.DOC_TOOLBAR_COMMENTS].callback = () => window.documentViewer?.go_to_discussion(id);
  }

  getLanguageSelectorView(): Promise<LanguageSelector> {
    return loadLanguageSelector();
  }

  /**
   * An open popup spares the editor, but the article is reloaded in either case.
   */
  onTranslationSuccess(): void {
    // In a dialog that he has opened since, he may be choosing a picture for his text.
    if (!findPopup()) getClassicViewer(this.model.id)?.closeUnchangedEditor();
    reloadKorvaneArticle(this.model.id!);
  }

  /** Begins a synthesis that holds this document alone. */
  private writeExpertOpinion(): void {
    // Sections 3 and 8 are passed as the text "3,8".
    const [sections, title] = [getSectionIds(this.model).join(','), getSynthesisTitle(this.model)];
    const status = getConfig('synthesis.default_status', 'prepa');
    window.documentViewer?.addSynthese(this.model.id!, sections, title, true, '', status);
  }
}
