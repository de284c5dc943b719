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

type Header = Record<keyof PdfHeader, string>;

const HEADER = ['header_title', 'header_logo', 'recommendation_message'] as const;

function headerOf(values: object): Header {
  const { title, image, description } = values as Record<string, string | null | undefined>;
  return {
    header_title: title ?? '',
    header_logo: image ? getImageUrl(image) : '',
    recommendation_message: description ?? '',
  };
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

  getHeader(): Header {
    return headerOf(this.getValue());
  }

  /** The parts that the user has written. */
  getFilled(): (keyof PdfHeader)[] {
    const [header, first] = [this.getHeader(), headerOf(this.data())];
    return HEADER.filter((name) => header[name] && header[name] !== first[name]);
  }
}
