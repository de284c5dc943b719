import { html, type Html } from '@/lib/html';
import Upload, { type UploadOptions } from '@/ui/Upload/Upload.view';
import NestedEditor from './nested-editor';
import type { FieldError } from './schema';

/** The base of editors whose value comes from a file that is sent at once. */
export default abstract class UploadEditor<V = unknown, S extends object = object> extends NestedEditor<
  V,
  S
> {
  regions() {
    return { upload: '.js-upload' };
  }

  template(): Html {
    return html`<div class="js-upload"></div>`;
  }

  onRender() {
    const upload = new Upload(this.uploadOptions());
    this.listenTo(upload, 'upload:success', this.onUploaded);
    this.showChildView('upload', upload);
  }

  focus(): void {
    this.upload().focus();
  }

  /** A form that goes now would leave the file behind. */
  validate(): FieldError | undefined {
    return this.isRendered() && this.upload().hasUnsent()
      ? { type: 'upload', message: 'main:upload.error-sending' }
      : undefined;
  }

  protected abstract uploadOptions(): UploadOptions;
  protected abstract onUploaded(answer: unknown, file: File): void;

  protected upload(): Upload {
    return this.getChildView('upload') as Upload;
  }
}
