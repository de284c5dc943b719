/*
 * Adds cancelling, cropping and accepting to the plain picture upload. The button to accept
 * follows the address that the base class sets and clears, so the overriding handlers call the
 * base first. Accepting sends the address over the event channel and then asks for the modal to be
 * hidden; nothing is saved here.
 */
import { Events } from '@/events';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { getCropPathFromImage } from '@/lib/helpers-urls';
import { ventChannel } from '@/message-channels';
import FlatButton from '@/ui/Button/FlatButton.view';
import openCropEditor from '@/corvex/components/upload/open-crop-editor';
import UploadLayoutView from './upload.view';

/** Uploads a new avatar in the generic modal, and hands it over when the user accepts it. */
export default class UploadAvatarView extends UploadLayoutView {
  regions() {
    // The base's region for the upload must stay, since its onRender shows a child there.
    return { ...super.regions(), cancel: '.js-cancel', accept: '.js-accept' };
  }

  events() {
    return { ...super.events(), 'click .js-crop': 'onCrop' };
  }

  template() {
    return html`${super.template()}
      <div class="picture-upload__actions">
        <div class="js-cancel"></div>
        <div class="js-accept"></div>
      </div>`;
  }

  onRender() {
    super.onRender();
    const button = (label: string, onClick: () => void, disabled = false) =>
      new FlatButton({ label: t(label), styleType: 'primary', disabled, onClick });
    this.showChildView(
      'cancel',
      button('main:user-profile.reply-cancel', () => ventChannel.trigger(Events.HIDE_MODAL)),
    );
    // Starts disabled, as there is no picture yet; allowAccept changes that later.
    this.showChildView(
      'accept',
      button('main:user-profile.upload-accept', () => this.accept(), true),
    );
  }

  getUploadedFileTemplate(): Html {
    return html`${super.getUploadedFileTemplate()}
      <button class="btn btn-flat js-crop" type="button">
        <i class="icon icon-crop"></i>${t('main:upload.label.crop')}
      </button>`;
  }

  onUploadSuccess(answer: { id: Id }) {
    // The base sets the address that allowAccept reads. The other way round, the button would lag
    // one step behind.
    super.onUploadSuccess(answer);
    this.allowAccept();
  }

  onErase() {
    super.onErase();
    this.allowAccept();
  }

  onCrop() {
    openCropEditor({ url: this.uploadedFilePath!, cropType: 'avatar' }, () => {
      // Only the preview changes to the cropped form. The address to be accepted still names the
      // stored picture, which cropping leaves under the same id.
      const cropped = getCropPathFromImage(this.uploadedFilePath, { force: true });
      this.el.querySelector<HTMLImageElement>('.picture-upload__preview img')!.src = cropped;
    });
  }

  private accept(): void {
    // The address goes out before the modal is told to hide.
    ventChannel.trigger(Events.SAVE_AVATAR, { path: this.uploadedFilePath! });
    ventChannel.trigger(Events.HIDE_MODAL);
  }

  private allowAccept(): void {
    (this.getChildView('accept') as FlatButton).setDisabled(!this.uploadedFilePath);
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The user wants this picture as his avatar. */
    [Events.SAVE_AVATAR](avatar: { path: string }): void;
  }
}
