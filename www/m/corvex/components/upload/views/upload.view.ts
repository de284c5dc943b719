/*
 * Uploads a picture and shows a preview of it that can be erased. The address of the last picture
 * is the only state: an answer sets it, erasing clears it, and the preview is rebuilt from it each
 * time. Erasing forgets the address here and sends nothing to the server.
 */
import { html, safeUrl, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { getImageUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import Upload from '@/ui/Upload/Upload.view';

/** The base of views that upload a picture and show it. */
export default class UploadLayoutView<O extends object = object> extends View<O> {
  /** The address of the picture that arrived last. */
  declare uploadedFilePath?: string;

  className() {
    return 'upload';
  }

  /**
   * The wide return type lets subclasses add regions of their own.
   */
  regions(): Record<string, string> {
    return { upload: '.js-upload' };
  }

  events(): Record<string, string> {
    return { 'click .js-erase': 'onErase' };
  }

  template() {
    return html`<div class="js-upload"></div>
      <div class="picture-upload__preview" hidden></div>`;
  }

  onRender() {
    const upload = new Upload({
      url: mainChannel.request('controller:getUploadUrl'),
      fieldName: 'files',
      accept: 'image/*',
    });
    // The handler is looked up on the instance, so a subclass's override is the one that runs.
    this.listenTo(upload, 'upload:success', this.onUploadSuccess);
    this.showChildView('upload', upload);
  }

  getUploadedFileTemplate(): Html {
    return html`<img src="${safeUrl(this.uploadedFilePath)}" width="50" alt="" />
      <button class="btn btn-flat js-erase" type="button">
        <i class="icon icon-trash"></i>${t('main:upload.delete')}
      </button>`;
  }

  onUploadSuccess({ id }: { id: Id }) {
    this.uploadedFilePath = getImageUrl(id);
    (this.getChildView('upload') as Upload).clear();
    this.showPreview();
  }

  onErase() {
    this.uploadedFilePath = undefined;
    this.showPreview();
    // The button that was clicked has just vanished with the preview, so the focus needs a new
    // place.
    (this.getChildView('upload') as Upload).focus();
  }

  protected showPreview(): void {
    const preview = this.el.querySelector<HTMLElement>('.picture-upload__preview')!;
    preview.hidden = !this.uploadedFilePath;
    // Clicks are delegated from the view's element, so the new buttons work without being bound
    // again.
    preview.innerHTML = this.uploadedFilePath ? this.getUploadedFileTemplate().text : '';
  }
}
