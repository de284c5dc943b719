/*
 * Uploads a file and shows the picture it became. Normally the id in the server's answer becomes
 * the value, which decides whether the picture or nothing is shown. For a batch of contacts the
 * value stays untouched, and the answer is only passed on by the event.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { getImageUrl, getUploadUrl } from '@/lib/helpers-urls';
import { contactsUpload } from '@/ui/Upload/contacts';
import { registerEditor } from '@/ui/form/registry';
import UploadEditor from '@/ui/form/upload-editor';

interface FileSchema {
  /** The file holds contacts: the server only checks them. */
  batch?: boolean;
}

/** Sends a picture, whose id is the value. It triggers "upload:success" with the server's answer. */
export default class FileUploader extends UploadEditor<Id, FileSchema> {
  events() {
    return { 'click .js-remove-picture': 'onRemovePicture' };
  }

  template() {
    return html`<div class="form-picture" hidden>
        <img alt="" />
        <button class="btn btn-flat js-remove-picture" type="button">
          <i class="icon icon-trash"></i>${t('main:upload.delete')}
        </button>
      </div>
      <div class="js-upload"></div>`;
  }

  /**
   * Takes the picture out of the value only; no request is sent to delete the file.
   */
  onRemovePicture() {
    this.change('');
    this.showValue();
    this.focus();
  }

  protected uploadOptions() {
    return this.schema.batch ? contactsUpload() : { url: getUploadUrl(), accept: 'image/*' };
  }

  protected onUploaded(answer: { id: Id }): void {
    // The value is set before the event below is triggered, so a listener that reads the editor
    // finds the new id.
    if (!this.schema.batch) {
      this.upload().clear();
      this.change(answer.id);
      this.showValue();
    }
    this.triggerMethod('upload:success', answer);
  }

  protected showValue(): void {
    const picture = this.el.querySelector<HTMLElement>('.form-picture')!;
    // Any empty value hides the whole block, together with its remove button. The image address is
    // set only when there is an id to build it from.
    picture.hidden = !this.current;
    if (this.current) picture.querySelector('img')!.src = getImageUrl(this.current);
  }
}

registerEditor('FileUploader', FileUploader);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    FileUploader: FileSchema;
  }
}
