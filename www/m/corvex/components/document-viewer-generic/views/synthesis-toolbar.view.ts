/*
 * Attaches the toolbar's document to a synthesis, either a new one or one chosen in a dialog.
 * Notifications on the toolbar channel lead to openSynWindow, which fetches the list and the
 * chooser side by side before it builds the dialog. Confirming, or creating from within the
 * dialog, opens a classic page in another window with the document's id in its query. A flag keeps
 * a second dialog from opening meanwhile. When this window gets the focus again, the document is
 * read afresh and the change is announced.
 */
import { openLocalWindow } from '@/corvex/helpers/actions/pages';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { getConfig } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { $, parseId, type Id } from '@/lib/mvc';
import { addUrlParams, getDynamicQivUrl, getQivRestUrl } from '@/lib/helpers-urls';
import { docToolbarChannel, mainChannel, ventChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import ActionToolbar from './action-toolbar.view';
import type AddSynthesisView from './add-synthesis.view';

const loadChooser = lazy(() => import('./add-synthesis.view'));

export interface SynthesisToolbarOptions {
  /** The sections chosen for a new synthesis, joined by commas. */
  id_rubrique?: string;
}

/** What the dialog offers. */
export interface OfferedSynthesis {
  id: Id;
  title: string;
}

/**
 * Drops the first character of what addUrlParams returns, because the query is handed on here as
 * an argument of its own, apart from the path.
 */
const queryOf = (fields: object) => addUrlParams(fields).slice(1);

/**
 * Asks for 500 entries on one page; offerSyntheses doesn't read a further one.
 */
const LIST = queryOf({
  status: 'all',
  'filter.doctype': 'syn',
  perPage: 500,
  filter_noarchivemode: 'true',
});
const NEW_WINDOW = 'width=670,height=800,menubar=1,resizable=1,scrollbars=1';
const EDIT_WINDOW = 'width=750,height=750,resizable=1,scrollbars=1,titlebar=1,location=0';

/** The part of a document's toolbar that leads to the syntheses of it, which classic pages write. */
export default abstract class SynthesisToolbar<O extends SynthesisToolbarOptions> extends ActionToolbar<
  O,
  Document
> {
  /** The dialog that offers the syntheses is open, or about to be. */
  declare private _isSynWindowOpened: boolean;
  declare private synthesisDialog?: Dialog;

  /**
   * The fields are only declared, which creates nothing at run time. Setting the flag here gives
   * it a value before initialize adds the listeners that lead to its test.
   */
  preinitialize(options?: O) {
    super.preinitialize(options);
    this._isSynWindowOpened = false;
  }

  initialize() {
    // Several toolbars may listen to the same channel, so each reacts only to its own document.
    // The ids are compared as text, so that 12 and '12' count as the same.
    this.listenTo(docToolbarChannel, 'synthesis:addSynthesis', (id: Id) => {
      if (String(id) === String(this.model.id)) this.openSynWindow();
    });
    this.listenTo(docToolbarChannel, 'synthesis:update_sections', ({ rubriques }: { rubriques: string }) => {
      // Stored before the dialog is opened, because offerSyntheses takes the sections from the
      // options and falls back on those of the document.
      this.options.id_rubrique = rubriques;
      this.openSynWindow();
    });
    super.initialize();
  }

  /** Begins a synthesis of the document; answers whether it could. */
  newSynthese(): boolean {
    const title = this.getSynthesisTitle();
    // Sections 4 and 9 give '4:9' as the fallback, whereas the dialog gets its sections joined by
    // commas. A document that isn't a CapitalizedDocument has no sections, so without a configured
    // default the reader sees the warning and no window opens.
    const section = getConfig('synthesis.default_section', this.getSectionIds().join(':'));
    if (!title || !section) {
      SnackBarModule().warning(t('main:synthesis.no-section'));
      return false;
    }
    const status = getConfig('synthesis.default_status', 'prepa');
    this.createSyntheseAndOpenWindow(title, section, 'syn', status);
    return true;
  }

  createSyntheseAndOpenWindow(title: string, section: string, docType: string, status: string): void {
    const query = queryOf({
      mod: 'diff',
      section: 'view',
      attach: 1,
      action: 'a_edit_new',
      title,
      rubs: section,
      id_rubrique: 0,
      type: docType,
      edit: 1,
      status,
      f_attached_doc: { 0: this.model.id },
    });
    this.openEditor('/mod.php', query, NEW_WINDOW);
  }

  /** Lets the reader choose a synthesis to which the document is added. */
  openSynWindow(): void {
    if (this._isSynWindowOpened) return;
    // Set before anything is awaited, so that a second request during loading is dropped. Setting
    // it only once the dialog exists would let two dialogs open.
    this._isSynWindowOpened = true;
    this.offerSyntheses().catch((error: unknown) => {
      console.warn(error);
      // No dialog exists whose destruction could clear the flag, so it is cleared here; otherwise
      // the reader couldn't try again.
      this._isSynWindowOpened = false;
      SnackBarModule().error(t('main:synthesis.failed'));
    });
  }

  /**
   * Runs when the dialog is confirmed and asks the chooser inside it for the selection. Without
   * one, no window is opened.
   */
  ValidForm(): void {
    const id = (this.synthesisDialog?.childView as AddSynthesisView | undefined)?.getSelected();
    if (!id) return;
    const query = queryOf({
      mod: 'diff',
      section: 'view',
      edit: 1,
      action: 'a_edit_mod',
      id_art: id,
      f_attached_doc: { 0: this.model.id },
    });
    this.openEditor('mod.php', query, EDIT_WINDOW);
  }

  private async offerSyntheses(): Promise<void> {
    const [answer, Chooser] = await Promise.all([
      $.ajax(getQivRestUrl('/capitalized-documents', LIST)) as PromiseLike<{
        'hydra:member': { '@id': string; title: string }[];
      }>,
      loadChooser(),
    ]);
    // The toolbar may have gone while the list was loading; a dialog built now would belong to a
    // destroyed view.
    if (this.isDestroyed()) return;
    const { model } = this;
    // Their ids go to the chooser as the syntheses to leave out. Other kinds of document pass an
    // empty list.
    const annexes = model instanceof CapitalizedDocument ? (model.get('annexes') ?? []) : [];
    this.synthesisDialog = new Dialog({
      title: t('main:synthesis.attach'),
      maxWidth: 700,
      confirmLabel: t('main:synthesis.validate'),
      childView: new Chooser({
        f_doc: model.id!,
        id_rubrique: this.options.id_rubrique ?? this.getSectionIds().join(','),
        title_article: this.getSynthesisTitle(),
        synthese: answer['hydra:member'].map((item) => ({ id: parseId(item['@id']), title: item.title })),
        excludeMySynthesis: annexes.map(({ id }) => id),
        create: () => this.newSynthese(),
      }),
      onConfirm: () => this.ValidForm(),
    });
    // Tied to the destruction of the dialog rather than to its confirmation, so that cancelling
    // also allows it to be opened again.
    this.listenTo(this.synthesisDialog, 'destroy', () => (this._isSynWindowOpened = false));
  }

  /** Who comes back from the other window finds what has been done there. */
  private openEditor(page: string, query: string, features: string): void {
    openLocalWindow(getDynamicQivUrl(page, query), null, features);
    const { id } = this.model;
    // The editing happens on another page, so a cached copy could be outdated. The change is
    // announced only after the fresh document has arrived, so listeners don't act too early.
    const refresh = () => {
      mainChannel
        .request('store:capitalized-document:getItem', { id: id!, useCache: false, context: this })
        .done(() => ventChannel.trigger('synthesisChange', id!));
    };
    // With `once`, an opened editor leads to a single reload, at the first return of the focus,
    // even if the editor is still open then.
    window.addEventListener('focus', refresh, { once: true });
  }

  protected getSynthesisTitle(): string {
    return `${t('main:synthesis.viewon')}“${this.model.get('title')}“`;
  }

  protected getSectionIds(): Id[] {
    const { model } = this;
    return model instanceof CapitalizedDocument ? model.get('rubriques').map(({ id }) => id!) : [];
  }
}

declare module '@/message-channels' {
  interface DocToolbarNotifications {
    /** The document is to be added to a synthesis. */
    'synthesis:addSynthesis'(documentId: Id): void;
    /** The sections of a synthesis, joined by commas. */
    'synthesis:update_sections'(choice: { rubriques: string }): void;
    'sidepopup:close'(): void;
  }
}
