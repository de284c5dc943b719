/*
 * Draws an attachment as a card and opens the matching viewer from two sides: a press on the card,
 * or a message on ventChannel that carries the attachment's id. Both ways meet in openViewer,
 * which loads its code only then. A card whose model is marked as a simulation ignores presses and
 * shows no play overlay. The error message takes a third way and opens a plain dialog.
 */
import App from '@/app';
import type Attachment from '@/corvex/models/attachment.model';
import { Events } from '@/events';
import { cssUrl, html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';
import MDCCard from '@/ui/mdc-card/mdc-card.view';

const loadDialogManager = lazy(() => import('@/ui/mdc-dialog/mdc-dialog.manager'));
/**
 * The keys double as the type that openViewer accepts, so a new kind of media needs an entry here
 * and a case in onPress.
 */
const viewers = {
  image: lazy(() => import('./image-viewer-dialog.view')),
  video: lazy(() => import('@/corvex/components/media-list/video-viewer/video-viewer-dialog.view')),
};

/** A card for a picture or a video, which opens it. */
export default class MediaListItem extends MDCCard<object, Attachment> {
  initialize() {
    // Every card hears these channel events, so each must pick out its own. Comparing as strings
    // lets the id 12 match '12'.
    const isMine = (id: Id) => String(id) === String(this.model.id);
    this.listenTo(ventChannel, Events.DOCUMENT_CALLBACK_DISPLAY_VIDEO, (id: Id) => {
      if (isMine(id)) this.openViewer('video').catch(console.error);
    });
    this.listenTo(ventChannel, Events.DOCUMENT_CALLBACK_DISPLAY_VIDEO_ERROR, (id: Id) => {
      if (isMine(id)) this.showVideoError();
    });
    this.on(this.strings.PRIMARY_INTERACTION_EVENT, this.onPress);
  }

  className() {
    return `media-card ${this.isSimulation() ? 'simulation' : ''}`;
  }

  template() {
    const { model } = this;
    const [title, type] = [model.get('title'), model.get('mediaType')];
    // Only an image can serve as its own picture; other types need their thumbnail.
    const picture = type === 'image' ? model.get('viewUrl') : model.get('thumbnail');
    const isPlayable = type === 'video' && !this.isSimulation();
    return html`<div class="mdc-card__primary-action media-card__action" title="${title}">
      <div class="media-card__media" style="background-image: ${cssUrl(picture)}">
        ${isPlayable && html`<img src="${safeUrl(model.getVideoOverlayImage())}" alt="" />`}
      </div>
      <div class="media-card__title">${title || model.get('fileName')}</div>
    </div>`;
  }

  private onPress(): void {
    // Only presses are stopped here: the channel event calls openViewer directly and passes
    // neither this check nor the one on the type.
    if (this.isSimulation()) return;
    const type = this.model.get('mediaType');
    if (type === 'video' || type === 'image') this.openViewer(type).catch(console.error);
  }

  private async openViewer(type: keyof typeof viewers): Promise<void> {
    const [Viewer, DialogManager] = await Promise.all([viewers[type](), loadDialogManager()]);
    // The card may have been removed while the code was loading; without this check a dialog would
    // open for a card that is gone.
    if (this.isDestroyed()) return;
    const dialog = new Viewer({ isFullScreen: App.isMobileSize(), model: this.model });
    DialogManager().addDialog(dialog);
    dialog.open();
  }

  private showVideoError(): void {
    new Dialog({
      message: this.model.getInfoFileErrorMessage() || null,
      cancelButton: false,
      confirmLabel: t('main:dialog.close'),
    });
  }

  /** A place in advance for what a contribution will bring. */
  private isSimulation(): boolean {
    // Only the value true counts. A missing model or attribute gives false, and the card behaves
    // as an ordinary one.
    return this.options.model?.get('simulation') === true;
  }
}

/**
 * Merges the argument types of both events into the shared interface; it adds nothing at run time.
 */
declare module '@/events' {
  interface EventPayloads {
    /** Opens the video of an attachment, or says why it can't be played. */
    [Events.DOCUMENT_CALLBACK_DISPLAY_VIDEO](id: Id): void;
    [Events.DOCUMENT_CALLBACK_DISPLAY_VIDEO_ERROR](id: Id): void;
  }
}
