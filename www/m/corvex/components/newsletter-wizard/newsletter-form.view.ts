import WizardFormView from '@/corvex/components/wizard-generic/wizard-form.view';
import { isOfferedFrequency, type NewsletterMode } from '@/corvex/helpers/newsletter-modes';
import type { FieldSchema } from '@/ui/form/schema';

/** The base of the steps that are forms. */
export default class NewsletterFormView extends WizardFormView<{ newsletterMode?: NewsletterMode }> {
  /** The schedule codes that a user can choose, and the one that the newsletter has. */
  protected frequencyField(described: FieldSchema): FieldSchema {
    const { options = {} } = described as { options?: Record<string, string> };
    const own = String(this.model.get('frequency'));
    const offered = Object.entries(options).filter(([code]) => isOfferedFrequency(code) || code === own);
    return { ...described, type: 'Select', options: Object.fromEntries(offered) };
  }
}
