/*
 * Draws the bar above an open document and follows the course of editing and saving over
 * ventChannel. The eraser only sends ARTICLE_EDIT; hearing that same event is what replaces the
 * buttons with the hint, and the end of the editing brings them back. Each change of mode renders
 * the whole bar, so what must outlast a render is kept in the two flags.
 */
import BtnBase from '@/corvex/components/navbar-buttons-generic/views/btn.view';
import NavbarGeneric from '@/corvex/components/navbar-generic/views/navbar-generic.view';
import type { MenuItem } from '@/corvex/helpers/actions/menus';
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { uiChannel, ventChannel } from '@/message-channels';
import { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';
import { splitIntoBlocks } from '@/fenwold/quillet/components/article-editor/blocks';
import type { Referrer } from '@/fenwold/quillet/notifications';
import MenuButton from './menu-button.view';

interface NavbarOptions {
  document: Document;
  referrer: Referrer;
  /** What the document's own bar has no room for. */
  getMoreActions(): MenuItem[];
}

/** Above a document: the way back, the eraser and a menu. While the text is cleaned it says how. */
export default class ArticleViewerNavbar extends NavbarGeneric<NavbarOptions> {
  declare private editMode: boolean;
  /** What is cut out while the document is on its way wouldn't be saved with it. */
  declare private isProcessing: boolean;

  initialize() {
    this.editMode = this.isProcessing = false;
    this.listenTo(ventChannel, Events.ARTICLE_PROCESS, () => this.setProcessing(true));
    this.listenTo(ventChannel, Events.ARTICLE_PROCESSED, () => this.setProcessing(false));
    this.listenTo(ventChannel, Events.DOCUMENT_PROCESS_ERROR, () => this.setProcessing(false));
    // Also comes from the viewer after a failed save, so the hint returns together with the
    // editor.
    this.listenTo(ventChannel, Events.ARTICLE_EDIT, () => this.setEditMode(true));
    this.listenTo(ventChannel, Events.ARTICLE_EDITED, () => this.setEditMode(false));
    this.listenTo(ventChannel, Events.ARTICLE_EDITION_CANCELED, () => this.setEditMode(false));
  }

  /** Indexed documents tell no rights: the server decides when they are saved. */
  get canEdit(): boolean {
    const { document } = this.options;
    const permissions = document.get('permissions');
    // Where permissions are given, editing must be exactly true: a missing entry counts as a
    // refusal. A deleted document is refused in either case.
    return !document.isDeleted() && (!permissions || permissions.edit === true);
  }

  attributes() {
    return { 'aria-label': t('quillet:articleViewer.title') };
  }

  regions() {
    return { ...super.regions(), edit: '.right-1', menu: '.right-4' };
  }

  template() {
    if (this.editMode) return html`<p class="feed__hint">${t('quillet:articleViewer.editHint')}</p>`;
    return html`<div class="navbar__left"></div>
      <div class="navbar__center"></div>
      <div class="navbar__right">
        <div class="right-1"></div>
        <div class="right-4"></div>
      </div>`;
  }

  onRender() {
    // The hint has none of the elements that the regions point to, so there is nowhere to show a
    // button.
    if (this.editMode) return;
    const { document: model, getMoreActions, referrer } = this.options;
    const back = new BtnBase({
      cssClasses: 'btn-transparent feed__back',
      label: t('quillet:articleViewer.back'),
    });
    this.listenTo(back, Events.BTN_CLICK, () => ventChannel.trigger(Events.ARTICLE_HIDE, { referrer }));
    this.showChildView('left', back);
    this.showChildView('menu', new MenuButton({ model, getMoreActions }));
    if (!this.canEdit) return;
    const tooltip = t('main:articleReader.eraseButtonTooltip');
    // A bar that is drawn while a document is being processed starts with the eraser disabled;
    // later changes come through setProcessing.
    const disable = this.isProcessing;
    const edit = new ZELKBtn({ flat: true, round: true, icon: 'eraser', tooltip, disable });
    this.listenTo(edit, 'click', () => {
      // The text is read at the click, as it may have changed since the render. A body that is
      // missing, or holds just a paragraph with a space in it, gives 0 blocks and leads to the
      // notice instead of an empty editor.
      if (splitIntoBlocks(model.get('body') ?? '').blocks.length > 0)
        ventChannel.trigger(Events.ARTICLE_EDIT, { model });
      else uiChannel.trigger('notice:error', t('quillet:articleViewer.noText'));
    });
    // The button shows an icon alone, so the tooltip's text also serves as its name for screen
    // readers.
    this.showChildView('edit', edit).el.ariaLabel = tooltip;
  }

  private setProcessing(isProcessing: boolean): void {
    this.isProcessing = isProcessing;
    // There is no eraser during editing or without the right to edit; the flag is kept all the
    // same for the next render.
    (this.getChildView('edit') as ZELKBtn | undefined)?.setProp('disable', isProcessing);
  }

  private setEditMode(editMode: boolean): void {
    this.editMode = editMode;
    this.render();
  }
}
