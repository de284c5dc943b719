import '@/corvex/models/attachment.model';
import { modelFactory, type AnyModel } from '@/lib/mvc';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { registerEditor } from '@/ui/form/registry';
import UploadEditor from '@/ui/form/upload-editor';

interface AttachmentSchema {
  multiple?: boolean;
  accept?: string;
}

/**
 * Sends a file that is to be joined to a document. It triggers "upload:success" with the new attachment; the last one
 * is its value.
 */
export default class AttachmentUploader extends UploadEditor<AnyModel, AttachmentSchema> {
  protected uploadOptions() {
    const { multiple, accept } = this.schema;
    return { url: getQivRestUrl('/attachments/upload'), multiple, accept };
  }

  protected onUploaded(answer: unknown): void {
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
