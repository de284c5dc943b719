import { Consts } from '@/consts';
import { BASKET_FREQUENCY, forcedFrequency, hasSchedule } from '@/corvex/helpers/newsletter-modes';
import type { DeepModel } from '@/lib/mvc';
import '@/ui/form/editors/autocomplete-owners.editor';
import type { Schema } from '@/ui/form/schema';
import NewsletterFormView from '@/corvex/components/newsletter-wizard/newsletter-form.view';

/** The first step: what the newsletter is called, whose it is, and whether it goes out by itself. */
export default class GenericParamsView extends NewsletterFormView {
  updateSchema(schema: Schema): Schema {
    const { newsletterMode } = this.options;
    // Whoever gives it away should know.
    if (schema.owners) schema.owners = { ...schema.owners, help: 'korvane:newsletter-wizard.owners-info' };
    if (forcedFrequency(newsletterMode)) delete schema.frequency;
    if (schema.frequency) schema.frequency = this.frequencyField(schema.frequency);
    if (schema.frequency && newsletterMode === Consts.NEWSLETTER_MODE_BASKET) {
      // What was opened as a basket's newsletter stays one, and no step asks for a schedule. One that it has can be ended.
      const saved: unknown = (this.model as DeepModel).originalModel?.get('frequency');
      const { options = {} } = schema.frequency as { options?: Record<string, string> };
      const codes = [saved, BASKET_FREQUENCY].map(String);
      const offered = Object.entries(options).filter(([code]) => codes.includes(code));
      Object.assign(
        schema.frequency,
        hasSchedule(saved) ? { options: Object.fromEntries(offered) } : { editorAttrs: { disabled: true } },
      );
    }
    return schema;
  }
}
