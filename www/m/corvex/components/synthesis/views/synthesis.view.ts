/*
 * Lists the annexes of a document as a grid or as previews, opens one of them over the list, and
 * lets the user link or unlink. The annexes field is the source for all of these views: they are
 * built from it anew and numbered each time. With a model, a change of its annexes refreshes the
 * field and draws the grid again; without one, the options supply the data. The child views only
 * report what the user wants, and this view does the work.
 */
import { openLocalWindow } from '@/corvex/helpers/actions/pages';
import { isWrittenOn } from '@/corvex/helpers/written-on';
import CapitalizedDocument, { type Annex } from '@/corvex/models/documents/capitalized-document.model';
import { getClassicController } from '@/lib/classic';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, Model, View, type Id } from '@/lib/mvc';
import { tellSignedOut } from '@/lib/quietly';
import { change, reasonOf } from '@/lib/server';
import { isPhoneApp } from '@/lib/phone-bridge';
import { getDynamicQivUrl } from '@/lib/helpers-urls';
import { coverPage } from '@/lib/navigation/steps';
import { docToolbarChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { holdFor } from '@/ui/core/hold';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { iconButton } from '@/ui/core/icon-button';
import { numberAnnexes, type NumberedAnnex } from '@/corvex/components/synthesis/annexes';
import AnnexesGrid from './annexes-grid.view';
import SynthesisFullview from './fullview.view';
import SynthesisSlide from './slide.view';

/** The document view of a classic page, which attaches documents in a dialog of its own. */
interface ClassicViewer {
  rubrique?: string;
  addSynthese(documentId: Id, section: string | undefined, title: string): void;
}

interface SynthesisOptions {
  annexes?: readonly Annex[];
  docType?: string;
  /** Of the document, where a classic page gives no model. */
  idArticle?: Id;
  /** The same holds for its title. */
  docTitle?: string;
  /**
   * Its presence changes three things: the view starts hidden, adding goes through the viewer's
   * own dialog, and an unlinking may reload the page.
   */
  documentViewer?: ClassicViewer;
}

/**
 * The types of document that can be put into a synthesis from here.
 */
const WRITTEN = ['article', 'tweet'];

/** The syntheses that hold a document or, of a synthesis, the documents that it holds. */
export default class AnnexeList extends View<SynthesisOptions, CapitalizedDocument> {
  /**
   * The current list, without numbers. It is replaced as a whole, by the listener on the model or
   * by unlink, and never changed in place.
   */
  declare private annexes: readonly Annex[];

  initialize({ annexes = [] }: SynthesisOptions) {
    this.annexes = annexes;
    if (this.options.model) {
      // Drawing the grid also closes an open slide and leaves the previews, since showContent
      // replaces whatever stood there.
      this.listenTo(this.model, 'change:annexes change:nbAnnexes', () => {
        this.annexes = this.model.get('annexes') ?? [];
        this.createGrid();
      });
    }
  }

  className() {
    return 'synthesis-view';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { content: '.js-content', slide: '.js-slide' };
  }

  childViewEvents() {
    return { openSlideView: 'openSlideView', closeSlideView: 'closeSlideView' };
  }

  template() {
    const button = (action: string, icon: string) =>
      iconButton(`icon-${icon}`, t(`main:synthesis.${action}`), {
        'mdc-icon-button': true,
        'on-click': action,
      });
    return html`<div class="synthesis-view__bar">
        <span class="js-attach"></span>
        <p class="synthesis-view__none">${t('main:synthesis.none')}</p>
        <span class="synthesis-view__spacer"></span>
        ${button('createPreview', 'th-large')} ${button('createGrid', 'th-list')}
      </div>
      <div class="js-content"></div>
      <div class="js-slide hidden" tabindex="-1"></div>`;
  }

  onRender() {
    if (WRITTEN.includes(this.getDocType()) && !isPhoneApp()) this.displayAttachSynthesisButton();
    this.createGrid();
    this.updateTotalSynthesisCount();
    // The classic viewer shows it when it is asked for.
    if (this.options.documentViewer) this.el.classList.add('hidden');
  }

  displayAttachSynthesisButton(): void {
    const place = this.el.querySelector<HTMLElement>('.js-attach');
    // The place stays empty for those who can't edit the document.
    if (!place || !this.canEditDocument()) return;
    place.innerHTML = html`<button type="button" class="mdc-button">
      <i class="icon-lightbulb"></i> ${t('main:synthesis.add_synthesis')}
    </button>`.text;
    // The button is put in after the template has been rendered, so its click is bound here by
    // hand.
    place.firstElementChild!.addEventListener('click', () => this.addSynthesis());
  }

  canEditDocument(): boolean {
    const { idArticle, model } = this.options;
    // The model comes first, then a document looked up by idArticle; with neither of them, nothing
    // can be edited.
    const document = model ?? (idArticle ? CapitalizedDocument.find(idArticle) : undefined);
    return document?.canBeEdited() ?? false;
  }

  updateTotalSynthesisCount(): void {
    // Without annexes in the options the number isn't known, and reporting 0 would mislead the
    // parent. An empty list that was given does report 0.
    if (this.options.annexes) this.triggerMethod('totalSynthesisCount', this.annexes.length);
  }

  /** Adds the document to a synthesis. */
  addSynthesis(): void {
    const { documentViewer, docTitle = '', model } = this.options;
    const id = this.getId();
    if (documentViewer) {
      // The model's title may have been corrected since the page was made, so docTitle only fills
      // in for a missing one.
      documentViewer.addSynthese(id, documentViewer.rubrique, model?.attributes.title ?? docTitle);
      return;
    }
    docToolbarChannel.trigger('sidepopup:close');
    docToolbarChannel.trigger('synthesis:addSynthesis', id);
    ventChannel.trigger('synthesisChange', id);
  }

  // Ways to look at them

  createPreview(): void {
    this.showContent('th-large', new SynthesisFullview({ annexes: this.getNumbered() }));
  }

  createGrid(): void {
    // Each annex becomes a model because the cells trigger their events on the row's model; one
    // listener on the collection then hears all rows.
    const collection = new Collection(this.getNumbered().map((annex) => new Model<NumberedAnnex>(annex)));
    this.listenTo(collection, {
      'annex:delete': (row: Model<NumberedAnnex>) => void this.unlink(row.attributes).catch(console.error),
      'annex:edit': (row: Model<NumberedAnnex>) => this.openEditView(row),
    });
    // The right to edit is asked again for each new grid, and decides whether the row buttons are
    // permitted.
    this.showContent('th-list', new AnnexesGrid({ collection, canEdit: this.canEditDocument() }));
  }

  openEditView({ attributes: { id } }: Model<NumberedAnnex>): void {
    openLocalWindow(getDynamicQivUrl('/mod.php', `pid=${encodeURIComponent(id)}&edit=1`));
  }

  openSlideView(index = 0): void {
    const annex = this.getNumbered()[index];
    // An index outside the list does nothing, so a slide's step beyond either end leaves the
    // current one open.
    if (!annex) return;
    const goBack = () => {
      this.closeSlideView();
      return true;
    };
    // The cover is held under the name "slide", and closeSlideView gives it up by setting that
    // name to undefined. Going back then closes the slide.
    this.own(coverPage({ goBack, element: this.el }), 'slide');
    this.showChildView('slide', new SynthesisSlide({ annex }));
    this.toggleSlide(true);
    // The slide has a tabindex of -1 so that it can take the focus by script; closeSlideView later
    // checks whether the focus is still inside.
    this.el.querySelector<HTMLElement>('.js-slide')!.focus({ preventScroll: true });
  }

  closeSlideView(): void {
    // Both must be read before the region is emptied, as that removes the slide and whatever had
    // the focus in it.
    const slide = this.getChildView('slide') as SynthesisSlide | undefined;
    const hasFocus = this.el.querySelector('.js-slide')!.contains(document.activeElement);
    this.own(undefined, 'slide');
    this.toggleSlide(false);
    this.getRegion('slide').empty();
    if (!slide || !hasFocus) return;
    const { numAnnexId } = slide.options.annex;
    // Gives the focus back to the button of the annex last shown, which after some steps needn't
    // be the one that was clicked. This comes after toggleSlide, because the content was hidden
    // until then.
    this.el.querySelector<HTMLElement>(`[data-annex="${numAnnexId}"]`)?.focus();
  }

  private toggleSlide(isShown: boolean): void {
    this.$('.js-slide').toggleClass('hidden', !isShown);
    this.$('.js-content').toggleClass('hidden', isShown);
  }

  private showContent(icon: 'th-large' | 'th-list', view: SynthesisFullview | AnnexesGrid): void {
    // An open slide hides the content, so it has to go before another view is shown there.
    this.closeSlideView();
    this.el.classList.toggle('synthesis-view--empty', this.annexes.length === 0);
    this.showChildView('content', view);
    // Marks the button of the current view: the selector finds both the th-large and the th-list
    // one, and only the one that matches the icon becomes primary.
    for (const element of this.el.querySelectorAll('.synthesis-view__bar [class*="icon-th"]')) {
      element.classList.toggle('primary', element.matches(`.icon-${icon}`));
    }
  }

  // The document

  private getNumbered(): NumberedAnnex[] {
    // Numbers follow the present list: once the second of three annexes is gone, the third gets
    // index 1 and the number 2.
    return numberAnnexes(this.annexes, this.getDocType());
  }

  private getDocType(): string {
    return this.options.docType ?? this.options.model?.get('docType') ?? '';
  }

  private getId(): Id {
    // Either a model or idArticle must be given; the assertion hides the case where both are
    // missing.
    return this.options.model?.id ?? this.options.idArticle!;
  }

  /** Parts the document and an annex. */
  private async unlink({ id }: NumberedAnnex): Promise<void> {
    const data = {
      mod: 'diff',
      action: 'delete_synthesis_link',
      type: this.getDocType(),
      id_parent: this.getId(),
      id_child: id,
    };
    try {
      await holdFor(change(getDynamicQivUrl('ajax.php'), { data }), [this.el]);
    } catch (failure) {
      // Somebody who was signed out has been told already, so no second message appears. After a
      // failure the list and the model stay as they were.
      if (!tellSignedOut(failure))
        SnackBarModule().error(reasonOf(failure) || t('main:synthesis.unlink-failed'));
      return;
    }
    // Filtering makes a new array and leaves the one that the caller handed in untouched.
    const annexes = this.annexes.filter((annex) => annex.id !== id);
    this.annexes = annexes;
    // This sets off the listener from initialize, which draws the grid without the row. The count
    // is set along with the list so that the two agree.
    if (this.options.model) this.model.set({ annexes, nbAnnexes: annexes.length });
    ventChannel.trigger('synthesisChange', this.getId());
    // What somebody is writing there would be lost with the page; this view is up to date.
    if (this.options.documentViewer && !isWrittenOn()) reloadClassicPage();
  }
}

function reloadClassicPage(): void {
  const page = getClassicController()?.getView();
  // In a split page only the right part is loaded again, otherwise the whole page. Without a
  // classic controller or a view nothing happens.
  if (page?.getCurrentContext()?.splitted) page.reload({ pos: 'right' });
  else page?.reloadPage();
}

declare module '@/events' {
  interface EventPayloads {
    /** A document has joined a synthesis or left one. */
    synthesisChange(documentId: Id): void;
  }
}
