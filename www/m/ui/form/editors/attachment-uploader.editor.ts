import { getQivRestUrl } from '@/lib/helpers/helpers-urls';
import { loadModule } from '@/lib/modules';
import { modelFactory, type AnyModel } from '@/lib/mvc';
import { registerEditor } from '../registry';
import UploadEditor from '../upload-editor';

interface AttachmentSchema {
  multiple?: boolean;
  accept?: string;
}

/**
 * Sends a file that is to be joined to a document. It triggers "upload:success" with the new attachment; the last one
 * is its value.
 */
export default class AttachmentUploader extends UploadEditor<AnyModel, AttachmentSchema> {
  declare private attachments: Promise<unknown>;

  onRender() {
    super.onRender();
    this.attachments = loadModule('corvex/models/attachment.model');
    // Whoever waits for it hears of the failure.
    this.attachments.catch(() => {});
  }

  protected uploadOptions() {
    const { multiple, accept } = this.schema;
    return { url: getQivRestUrl('/attachments/upload'), multiple, accept };
  }

  protected async onUploaded(answer: unknown): Promise<void> {
    await this.attachments;
    if (this.isDestroyed()) return;
    this.upload().clearSent();
    const attachment = modelFactory.findOrCreate(answer)!;
    this.change(attachment);
    this.triggerMethod('upload:success', attachment);
  }
}

registerEditor('AttachmentUploader', AttachmentUploader);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    AttachmentUploader: AttachmentSchema;
  }
}
