import { Consts } from '@/consts';
import { forcedFrequency } from '@/corvex/helpers/newsletter-modes';
import '@/ui/form/editors/autocomplete-owners.editor';
import type { Schema } from '@/ui/form/schema';
import NewsletterFormView from '@/corvex/components/newsletter-wizard/newsletter-form.view';

/** The first step: what the newsletter is called, whose it is, and whether it goes out by itself. */
export default class GenericParamsView extends NewsletterFormView {
  updateSchema(schema: Schema): Schema {
    const { newsletterMode } = this.options;
    if (forcedFrequency(newsletterMode)) delete schema.frequency;
    if (schema.frequency) {
      schema.frequency = {
        ...this.frequencyField(schema.frequency),
        // What was opened as a basket's newsletter stays one: no step would ask for a schedule.
        editorAttrs: { disabled: newsletterMode === Consts.NEWSLETTER_MODE_BASKET },
      };
    }
    return schema;
  }
}
