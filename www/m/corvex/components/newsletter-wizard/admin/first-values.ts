import { Consts } from '@/consts';
import { BASKET_FREQUENCY, type NewsletterMode } from '@/corvex/helpers/newsletter-modes';
import { t } from '@/lib/i18n';
import type { DeepModel } from '@/lib/mvc';
import { getFieldsFromContext, type FormContext } from '@/ui/form/context';

/** What the forms would propose for a new newsletter: it can be saved without any of them having been opened. */
export function proposeValues(newsletter: DeepModel, context: FormContext, mode?: NewsletterMode) {
  if (!newsletter.isNew()) return {};
  const { frequency, owners, ...proposed } = getFieldsFromContext(Object.keys(context), context).data;
  const missing = Object.entries(proposed).filter(([name]) => newsletter.get(name) === undefined);
  return {
    ...Object.fromEntries(missing),
    owners,
    ...(mode === Consts.NEWSLETTER_MODE_INSTANT
      ? { name: mode, 'presentation.header_title': t('korvane:newsletter-wizard.admin.instant-title') }
      : { frequency: mode ? BASKET_FREQUENCY : frequency }),
  };
}
