/*
 * Edits the header title, header logo and footer title through the shared presentation form, with
 * the logo field switched to an uploader.
 */
import { inPresentation } from '@/corvex/helpers/newsletter-modes';
import '@/ui/form/editors/file-uploader.editor';
import type { Schema } from '@/ui/form/schema';
import PresentationForm from '@/corvex/components/newsletter-wizard/presentation-form.view';

export const MARGINALS_FIELDS = inPresentation(['header_title', 'header_logo', 'footer_title']);

/** What stands above and below the articles. */
export default class MarginalsForm extends PresentationForm {
  fieldNames() {
    return MARGINALS_FIELDS;
  }

  schema(): Schema {
    const schema = super.schema();
    // Without a logo field in the schema, the type lands on a throwaway object.
    Object.assign(schema['presentation.header_logo'] ?? {}, { type: 'FileUploader' });
    return schema;
  }
}
