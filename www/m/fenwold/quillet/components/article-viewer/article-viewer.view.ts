import { Consts } from '@/consts';
import type DocumentViewerHeader from '@/corvex/components/document-viewer-generic/views/document-viewer-header.view';
import DocumentViewerGeneric, {
  type DocumentViewerOptions,
} from '@/corvex/components/document-viewer-generic/views/document-viewer-generic.view';
import type { MenuItem } from '@/corvex/helpers/actions/menus';
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import type { Collection } from '@/lib/mvc';
import type { StateIds } from '@/lib/navigation/graph';
import { ventChannel } from '@/message-channels';
import routes from '@/fenwold/quillet/constants/routes';
import type { DisplayMode, Processed, Referrer } from '@/fenwold/quillet/notifications';
import { actionsOf, stateOf, type Action, type DecisionAnswer, type Side } from '@/fenwold/quillet/triage';
import ArticleEditor from '@/fenwold/quillet/components/article-editor/article-editor.view';
import FooterEditMode from '@/fenwold/quillet/components/article-editor/footer-edit-mode.view';
import ArticleViewerFooter from './article-viewer-footer.view';
import FooterMetadata from './footer-metadata.view';

interface ArticleViewerOptions extends DocumentViewerOptions {
  contextIds: StateIds;
  /** The list that it is read from. */
  collection?: Collection<Document>;
  docListDisplayMode: DisplayMode;
}

/** In milliseconds: the second of two taps comes sooner. */
const DOUBLE_TAP = 500;

/** A document of the feed: it is read, decided on, or has blocks cut out of its text. */
export default class ArticleViewerView extends DocumentViewerGeneric<ArticleViewerOptions> {
  declare private editor?: ArticleEditor;
  /** What the reader has cut out is on its way with it. */
  declare private saving?: Referrer;

  initialize(options: ArticleViewerOptions) {
    super.initialize(options);
    this.listenTo(ventChannel, {
      [Events.ARTICLE_EDIT]: this.startEditing,
      [Events.ARTICLE_EDITED]: () => void (this.saving = this.act(Events.ARTICLE_VALIDATE)),
      [Events.ARTICLE_EDITION_CANCELED]: this.leaveEditor,
      [Events.DOCUMENT_PROCESS_ERROR]: this.onProcessError,
    });
  }

  className() {
    return `${super.className()} feed-viewer`;
  }

  regions() {
    return {
      ...super.regions(),
      editor: '.js-editor',
      actions: '.feed-viewer__actions',
    };
  }

  template() {
    return html`<div class="feed-viewer__reading">${super.template()}</div>
      <div class="js-editor"></div>
      <div class="feed-viewer__actions"></div>`;
  }

  onBeforeDestroy() {
    // What was cut out and not saved must not go with a later validation.
    this.stopListening(ventChannel);
    if (this.editor) ventChannel.trigger(Events.ARTICLE_EDITION_CANCELED, { model: this.model });
    super.onBeforeDestroy();
  }

  /** The side of the footer on which a reader who works by keyboard is. */
  getFocusedAction(): Side | undefined {
    return (['left', 'right'] as const).find((side) => this.findAction(side) === document.activeElement);
  }

  focusAction(side: Side): void {
    (this.findAction(side) ?? this.el.parentElement)?.focus({ preventScroll: true });
  }

  /** The second of two taps on the decision about the document before isn't meant for this one. */
  ignoreSecondTap(): void {
    const { classList } = this.getRegion('actions').el;
    classList.add('feed-viewer__actions--fresh');
    setTimeout(() => classList.remove('feed-viewer__actions--fresh'), DOUBLE_TAP);
  }

  /**
   * The list is about to decide on this document. What was cut out of its text goes with a validation; any other decision
   * loses it, and the reader may stay.
   */
  async prepareDecision(decision: Action['evt']): Promise<DecisionAnswer> {
    const { editor, model } = this;
    if (decision === Events.ARTICLE_VALIDATE && editor?.canSave()) {
      ventChannel.trigger(Events.ARTICLE_PROCESS);
      ventChannel.trigger(Events.ARTICLE_EDITED, { model });
      return 'taken over';
    }
    return !editor || (await editor.leave()) ? 'go on' : 'stay';
  }

  /** What the bar above the text has no room for. */
  getMoreActions(): MenuItem[] {
    const header = this.getChildView('header') as DocumentViewerHeader | undefined;
    return header?.getMoreActions() ?? [];
  }

  /** A text that is saved stays in sight: for good, or until the next one has come. */
  onProcessed({ article, referrer }: Processed): void {
    if (referrer !== this.saving) return;
    this.saving = undefined;
    if (this.editor) {
      this.stopEditing();
      this.displayContent();
    } else if (article === this.model) this.displayFooter();
  }

  displayFooterMetadata(): void {
    const { controller, model } = this;
    this.showChildView(
      'footerMetadata',
      new FooterMetadata({ model, controller, displayPreference: 1, hasByline: true }),
    );
  }

  displayFooter(): void {
    if (this.editor) return;
    const { model } = this;
    const actions = actionsOf(model, this.options.docListDisplayMode);
    const act = ({ evt }: Action) => {
      ventChannel.trigger(Events.ARTICLE_PROCESS);
      this.act(evt);
    };
    this.showChildView('actions', new ArticleViewerFooter({ model, actions, act }));
  }

  private findAction(side: Side): HTMLElement | null {
    return this.el.querySelector(`.feed-footer .js-${side} button`);
  }

  private act(notification: Action['evt']): Referrer {
    const { model } = this;
    const { collection, contextIds, docListDisplayMode } = this.options;
    const referrer = { ...contextIds, state: stateOf(model, docListDisplayMode), view: routes.DOCUMENT };
    ventChannel.trigger(notification, { model, collection, referrer, editor: this.editor?.el });
    return referrer;
  }

  private startEditing(): void {
    if (this.editor) return;
    const { model } = this;
    const editor = (this.editor = new ArticleEditor({ model }));
    const isValidated = stateOf(model, Consts.TYPE_DASHBOARD) === Consts.ARTICLE_VALIDATED;
    this.el.classList.add('feed-viewer--editing');
    this.showChildView('editor', editor);
    this.showChildView(
      'actions',
      new FooterEditMode({
        model,
        isValidated,
        clean: () => editor.removeSelected(),
        leave: () => void editor.leave(),
      }),
    );
  }

  /** A reader who doesn't wait for what he saves sees it as it was sent. */
  private leaveEditor(): void {
    this.stopEditing();
    if (!this.saving) return;
    this.saving.isLeft = true;
    this.displayContent();
    ventChannel.trigger(Events.ARTICLE_PROCESS);
  }

  private stopEditing(): void {
    this.editor = undefined;
    this.el.classList.remove('feed-viewer--editing');
    this.getRegion('editor').empty();
    this.displayFooter();
    // The list may have ended it, and keeps the focus.
    if (document.activeElement === document.body) this.el.parentElement?.focus();
  }

  /** A text that couldn't be saved is as the reader left it, for another try. */
  private onProcessError(failed?: { model: Document }): void {
    if (failed?.model !== this.model) return;
    const wasSaving = this.saving !== undefined;
    this.saving = undefined;
    if (!this.editor) {
      if (wasSaving) this.displayContent();
      return;
    }
    this.editor.keepContent();
    ventChannel.trigger(Events.ARTICLE_EDIT, failed);
  }
}
