/*
 * Defines the module that lists the diff sections and carries out what is asked for the ticked
 * documents. A choice in the selector goes from actionSelected through the ACTIONS table to a
 * method, which reads the ticked ids from the page and leads to a dialog or command whose code is
 * imported on demand. Some actions pass through sendOut first, and run takes the failures of the
 * promises it is given. The module also keeps, per context, the list state that lives on window:
 * setAside stores a function that puts it back, and resume calls that function once.
 */
import { showAdvancedRecommendationDialog } from '@classic/page/front-end-dialogs';
import { tellBridgeFailure } from '@classic/bridges/place';
import { createViewMDCDialog } from '@classic/bridges/views';
import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { openEditor } from '@classic/document/lines/lines';
import { stringifyRequest, type Fields } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { Module } from '@classic/page/modules/module';
import { isBasket, type NavigationRequest } from '@classic/page/sections';
import { all, byId, one } from '@classic/shell/nodes';
import { pageView } from '@classic/page/page-view';
import { getFeatureRight, getModuleRight, isOn, settings, type Flag } from '@classic/shell/settings';
import { Events } from '@/events';
import { areTextsSaved } from '@/lib/classic';
import { keepUserPrefs, type UserPreference } from '@/lib/helpers/helpers';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { openBasket } from './basket';
import type { DialogAction, showActionDialog } from './bulk-dialogs';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    QIV_FEATURE_IMPORT_EXPORT_DATA?: Flag;
  }
}

declare global {
  interface Window {
    /** Comes with the form of a new document, and saves it. Answers its id, or whether it was saved. */
    createArticle?(): Id | boolean | Promise<Id | boolean>;
  }
}

/** A message that leads on stays long enough to be followed. */
const TIME_TO_OPEN = 8000;

/**
 * Each import sits inside a function given to lazy, so none of these chunks is a static dependency
 * of the module. Only loadList is asked for ahead of its use, by display.
 */
const loadList = lazy(() => import('@classic/units/qivDocumentList'));
const loadDialogs = lazy(() => import('./bulk-dialogs'));
const loadActions = lazy(() => import('./front-end-actions'));
const loadNewsletters = lazy(() => import('./newsletters/launch'));
const loadCreation = lazy(() => import('@classic/units/qivDiffCreateNewDoc'));

/**
 * The menu and selector handlers return nothing to wait for, so a rejection has to be caught here
 * or it would go unhandled.
 */
const run = (action: Promise<unknown>) => void action.catch(tellBridgeFailure);

/**
 * showActionDialog is imported as a type only: its parameters are checked here without pulling
 * bulk-dialogs into the first load.
 */
const openActionDialog = (...given: Parameters<typeof showActionDialog>) =>
  openLate(loadDialogs(), (dialogs) => dialogs.showActionDialog(...given));

/** What these do takes the documents as they are saved. */
const SENDING: ReadonlySet<DialogAction> = new Set(['ag_export', 'ag_export_office', 'print_dialog']);

/**
 * When areTextsSaved answers false, the action is dropped without an error, so run has nothing to
 * report.
 */
async function sendOut(ids: string[], action: () => unknown): Promise<void> {
  if (await areTextsSaved(ids)) await action();
}

const createFromSource = () =>
  run(openLate(loadCreation(), ({ NewDocCreateDialog }) => new NewDocCreateDialog()));

function createEmptyDocument(): void {
  // The answer goes back to showQIVDialog: false when nothing was saved, true once the message has
  // been shown.
  const create = async () => {
    // Without createArticle on the window the answer is undefined, which the next check treats
    // like a document that was not saved.
    const id = await window.createArticle?.();
    if (!id) return false;
    // Elsewhere than in diff the page is left as it is, and only the message tells of the new
    // document.
    if (settings.CURRENT_MODULE === 'diff') pageView.refresh();
    // The list may be on another page, or show another section.
    const open = id === true ? undefined : () => openEditor(id);
    // With an id such as 12 the message has a link and lasts 8000 ms. With a bare true there is
    // nothing to open, so the label stays undefined and the default duration applies.
    SnackBarModule().open(T('diff_document_created'), open && T('diff_open_document'), {
      type: 'success',
      ...(open && { onClickAction: open, duration: TIME_TO_OPEN }),
    });
    return true;
  };
  showQIVDialog(
    'mod.php?mod=diff&section=validate&action=ag_new_doc',
    create,
    'diag_diff_myspace_new_empty_doc',
    null,
    { modal: true, validateLabel: htmlLabel('main_create') },
  );
}

function createEntity(): void {
  void createViewMDCDialog({
    title: T('diff_section_create_entity'),
    viewPath: 'corvex/components/entity/entity-configuration-dialog/entity-configuration-dialog.view',
    dialogOptions: { createAcceptCancelActions: true },
  });
}

/** The values of the list's selector, and what the module does for each. */
const ACTIONS = {
  ag_sharepoint_export: 'exportToSharepoint',
  ag_import: 'importDocuments',
  ag_export: 'exportToXMLSelectedDocs',
  ag_pdf_export: 'exportToPDFSelectedDocs',
  ag_im_alert: 'sendMailSelectedDocs',
  ag_analyse: 'triggerAnalysisOnSelectedDocs',
  ag_attach: 'attachSynteseSelectedDocs',
  ag_status: 'changeStatusSelectedDocs',
  ag_classify: 'classifySelectedDocs',
  ag_detail: 'changeDetailsOfSelectedDocs',
  ag_affect: 'affectSelectedDocs',
  ag_set_tag: 'addTagsToSelectedDocs',
  ag_advanced_recommendation: 'advancedRecommendationAction',
} as const;

/** Dissemination: the list of documents to validate, their creation, filters and newsletters. */
export class DiffModule extends Module {
  static readonly NAME = 'DiffModule';

  /** Bring the search of a context back that has given way to another one. */
  private readonly waiting = new Map<string, () => void>();

  /**
   * Rights are read once, while the sections are built. A missing right makes its spread operand
   * false, which adds no key, so the order of the remaining entries is unaffected.
   */
  constructor() {
    super({
      key: 'diff',
      sections: {
        validate_document: { key: 'validate', text: T('diff_section_validate'), separator: true },
        diff_myspace_new_empty_doc: {
          text: T('diff_myspace_new_empty_doc'),
          onclick: createEmptyDocument,
          isCommand: true,
        },
        diff_section_create_sync_doc: {
          text: T('diff_section_create_sync_doc'),
          onclick: createFromSource,
          isCommand: true,
        },
        ...((getModuleRight('onto', 'add') || getModuleRight('onto', 'admin')) && {
          diff_section_create_entity: {
            text: T('diff_section_create_entity'),
            separator: true,
            onclick: createEntity,
            isCommand: true,
          },
        }),
        ...(getFeatureRight('diff_manage_filters') && { filter: { text: T('diff_filter') } }),
        newsletters: { text: T('diff_section_newsletters'), separator: true },
        ...(getModuleRight('diff', 'admin') && { admin_documents: { text: T('diff_section_admin') } }),
      },
    });
    this.currentSection = 'main';
  }

  display(request: NavigationRequest = {}, initial = false): void {
    // Only a basket request that has no url gets one, made from its own fields. In the other cases
    // this is false, and spreading it below changes nothing.
    const url = isBasket(request) && !request.url && { url: escape(stringifyRequest(request)) };
    super.display({ ...request, ...url }, initial);
    // The list is going to ask for its scripts: they come while the server draws it.
    if (['validate', 'init_validate'].includes(request.section ?? 'validate')) loadList.preload();
  }

  /** The search is the current one again, with its chips and the marked section. */
  recall(preferences: UserPreference[]): void {
    // Must come before readPreferences, which would otherwise run before the given preferences are
    // kept.
    keepUserPrefs(preferences);
    window.QivDiffController?.readPreferences();
  }

  /** What the list shows, as every dialog about its documents is told. */
  getBaseQueryParams(): Fields {
    // A field that the form lacks is left out instead of being sent empty. With only a sort field
    // of "title", the result is mod, section and sort=title.
    const fields = ['id_rubrique', 'sort', 'nb_docs'].flatMap((name) => {
      const field = one<HTMLInputElement>(`form[name="validation"] [name="${name}"]`);
      return field ? [[name, field.value] as const] : [];
    });
    return { mod: 'diff', section: 'validate', ...Object.fromEntries(fields) };
  }

  getSelectedDocsId(): string[] {
    // Takes the id attribute of the ticked boxes, not their value, so both must name the document.
    // Ids stay strings.
    return all('[name="f_doc[]"]:checked').map(({ id }) => id);
  }

  setAside(contextId: string): void {
    // These references are taken now, because by the time the stored function runs the window may
    // hold those of another context.
    const { archiveView, DocumentView, filterListCreatingView, mailerView, QivDiffController } = window;
    // The tree of each context filters the rules beside it.
    const resumeRules = () => (window.filterListCreatingView = filterListCreatingView);
    // With no DocumentView there is no list state to keep, so only the rules are brought back
    // later.
    if (!DocumentView) return void this.waiting.set(contextId, resumeRules);
    // Copies the four values, since the DocumentView object itself can be changed while the other
    // context is shown. They are later written back into this same object.
    const { BasketID, BasketNewsletterID, dropDownFilterDocType, dropDownFilterStatus } = DocumentView;
    const resumeList = mailerView?.setAside();
    // The front-end may still be starting.
    const resumeSearch = QivDiffController?.setAside();
    // Called again for the same context, this replaces the earlier function.
    this.waiting.set(contextId, () => {
      resumeRules();
      resumeList?.();
      window.archiveView = archiveView;
      Object.assign(DocumentView, {
        BasketID,
        BasketNewsletterID,
        dropDownFilterDocType,
        dropDownFilterStatus,
      });
      // Comes after the assignment, so that listeners which read DocumentView find the basket the
      // event names.
      ventChannel.trigger(Events.BASKET_SHOWN, BasketID);
      resumeSearch?.();
    });
  }

  /** Each context goes on with its own search. A list that was left before it had its chips is shown anew. */
  resume({ action }: NavigationRequest): void {
    // Needs the returning context to be the current one already, as its id selects the stored
    // function.
    const contextId = pageView.getCurrentContext()!.id;
    this.waiting.get(contextId)?.();
    // Removed after use, so a second resume without a new setAside cannot bring old state back.
    this.waiting.delete(contextId);
    const [chips, own] = [window.QivDiffController?.chipsView?.el, one('.chipsSelector')];
    // Chips in the page that belong to the current controller need nothing more. If the page has
    // no chips, only one with the validation form goes on; foreign chips go on as well.
    if (own ? own === chips : !one('form[name="validation"]')) return;
    const list = { mod: 'diff', section: 'validate', id_art_old: window.mailerView?.aticleMailerView };
    if (action === 'basket') pageView.reload();
    else pageView.requestContent(stringifyRequest(list));
  }

  removeModule(): void {
    super.removeModule();
    window.ArticleList?.listener?.detach();
    window.documentViewer?.listener?.detach();
    window.mailerView?.selectAllListener?.detach();
  }

  /** Runs what has been chosen in the list's selector, which is neutral again at once. */
  actionSelected(): false | void {
    const selector = byId<HTMLSelectElement>('actions_list');
    if (!selector) return;
    // Read before the reset on the next line, which would otherwise leave "default" as the action.
    const { value } = selector;
    selector.value = 'default';
    // Import and export depend on a setting. With it off, the choice is refused with false before
    // the table is consulted.
    if (['ag_import', 'ag_export'].includes(value) && !isOn(settings.QIV_FEATURE_IMPORT_EXPORT_DATA))
      return false;
    // hasOwn keeps inherited names such as "toString" from counting as actions. For example,
    // "ag_status" gives changeStatusSelectedDocs, while "default" only logs.
    if (Object.hasOwn(ACTIONS, value)) this[ACTIONS[value as keyof typeof ACTIONS]]();
    else console.log('Warning: selected unknown action.');
  }

  removeSelectedDocs(): void {
    this.showDialog('ag_remove');
  }

  changeStatusSelectedDocs(): void {
    this.showDialog('ag_status');
  }

  affectSelectedDocs(): void {
    this.showDialog('ag_affect');
  }

  changeDetailsOfSelectedDocs(): void {
    this.showDialog('ag_detail');
  }

  addTagsToSelectedDocs(): void {
    this.showDialog('ag_set_tag');
  }

  exportToXMLSelectedDocs(): void {
    this.showDialog('ag_export');
  }

  exportOfficeSelectedDocs(): void {
    this.showDialog('ag_export_office');
  }

  attachSynteseSelectedDocs(): void {
    this.showDialog('ag_attach');
  }

  printSelectedDocs(listUrl: string): void {
    this.showDialog('print_dialog', { f_list_url: listUrl });
  }

  triggerAnalysisOnSelectedDocs(): void {
    const basket = openBasket();
    // Without an open basket the second argument is falsy, and the dialog's request simply has no
    // id_basket.
    this.showDialog('ag_analyse', basket && { id_basket: basket.id });
  }

  importDocuments(): void {
    // Import works on no selection, so it bypasses showDialog. The later section key replaces
    // "validate", while the sort and the other list fields stay.
    const base = { ...this.getBaseQueryParams(), section: 'import' };
    run(openActionDialog('a_importxml', base, {}));
  }

  removeSelectedDocsFromBasket(): void {
    this.withSelection((ids) =>
      openLate(loadDialogs(), (dialogs) => dialogs.removeFromBasket(this.getBaseQueryParams(), ids)),
    );
  }

  exportToSharepoint(): void {
    // Read once, so the documents checked by sendOut are the ones exported, even if ticks change
    // while the check or the import is pending.
    const ids = this.getSelectedDocsId();
    run(sendOut(ids, () => openLate(loadActions(), (actions) => actions.exportToSharepoint(ids))));
  }

  exportToPDFSelectedDocs(): void {
    this.withSelection((ids) => openLate(loadActions(), (actions) => actions.exportToPdf(ids)));
  }

  classifySelectedDocs(): void {
    this.withSelection((ids) => openLate(loadActions(), (actions) => actions.classify(ids)));
  }

  advancedRecommendationAction(): void {
    const docIds = this.getSelectedDocsId();
    run(sendOut(docIds, () => showAdvancedRecommendationDialog({ docIds })));
  }

  sendMailSelectedDocs(): void {
    this.withSelection((ids) =>
      sendOut(ids, () =>
        openLate(loadNewsletters(), (newsletters) =>
          newsletters.displayNewsletterWizard({ docList: ids.join(',') }),
        ),
      ),
    );
  }

  /**
   * An empty selection ends here with a log line: the action isn't called, so no chunk is
   * requested and no dialog opens.
   */
  private withSelection(action: (ids: string[]) => Promise<unknown>): void {
    const ids = this.getSelectedDocsId();
    if (ids.length > 0) run(action(ids));
    else console.log('no articles selected');
  }

  private showDialog(action: DialogAction, more?: Fields): void {
    const base = this.getBaseQueryParams();
    this.withSelection((ids) => {
      // For ticks on 12 and 15, f_doc is "12,15". The fields in more come last and would win over
      // one of the same name.
      const open = () => openActionDialog(action, base, { f_doc: ids.join(','), ...more });
      // Opening is deferred in a function so that sendOut can hold it back until it knows the
      // texts are saved.
      return SENDING.has(action) ? sendOut(ids, open) : open();
    });
  }
}
