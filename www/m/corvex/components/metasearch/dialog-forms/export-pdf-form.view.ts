import '@/corvex/components/upload/avatar-uploader.editor';
import { Model } from '@/lib/mvc';
import { getImageUrl } from '@/lib/helpers-urls';
import '@/ui/form/editors/rich-text.editor';
import Form from '@/ui/form/form.view';

/** What stands above the documents of an exported PDF file. */
export interface PdfHeader {
  header_title?: string;
  /** The address of a picture. */
  header_logo?: string;
  recommendation_message?: string;
}

/** A header of one's own for a PDF file, beginning with the platform's. */
export default class ExportPdfFormView extends Form<PdfHeader> {
  declare model: Model;

  initialize() {
    this.model = new Model();
  }

  data() {
    const { header_title, header_logo, recommendation_message } = this.options;
    return { title: header_title, image: header_logo, description: recommendation_message };
  }

  schema() {
    return {
      title: { title: 'main:export-dialog.export_title' },
      image: { type: 'AvatarUploader' as const, title: 'main:export-dialog.header_image', crop: false },
      description: { type: 'RichText' as const, title: 'main:export-dialog.display_description' },
    };
  }

  getHeader(): Record<keyof PdfHeader, string> {
    const { title, image, description } = this.getValue() as Record<string, string | null>;
    return {
      header_title: title ?? '',
      header_logo: image ? getImageUrl(image) : '',
      recommendation_message: description ?? '',
    };
  }
}
