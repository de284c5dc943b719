import NewsletterWizardView, {
  type NewsletterWizardOptions,
} from '@/corvex/components/newsletter-wizard/views/newsletter-wizard.view';
import type Newsletter from '@/corvex/models/newsletter.model';
import { Events } from '@/events';
import { getVelquorUrl } from '@/lib/helpers-urls';
import { t } from '@/lib/i18n';
import { endPage } from '@/lib/navigation/leaving';
import { replacePage } from '@/lib/navigation/steps';
import { holdFor } from '@/ui/core/hold';

const goToPortal = (place = '') => replacePage(`${getVelquorUrl()}#${place}`);

/** A visit that began at an address has no page before it, until the user has gone on from there. */
const isOpenedHere = () => Boolean((history.state as { isOpenedHere?: boolean } | null)?.isOpenedHere);
const hasPlaceBefore = () => (document.referrer !== '' && history.length > 1) || isOpenedHere();

/** The wizard as a page of its own: it sends what the user wants sent, and ends at the newsletter in the portal. */
export default function createWizard(options: NewsletterWizardOptions): NewsletterWizardView {
  const wizard = new NewsletterWizardView(options);
  // What is still being saved, such as the order of the articles, would be cut off.
  wizard.on(Events.VIEW_CANCEL, () => endPage(() => (hasPlaceBefore() ? history.back() : goToPortal())));
  wizard.on(Events.VIEW_SUCCESS, async (newsletter: Newsletter) => {
    try {
      await holdFor(newsletter.sendMail(), [wizard.el]);
    } catch {
      // The user has been told. It is saved, and he can try again.
      return;
    }
    // Nobody can subscribe to an instant mail, so the portal has no page for it.
    if (newsletter.get('customOptions')?.sendInstantMail)
      return wizard.end(t('korvane:newsletter-wizard.admin.sent'));
    // Until the portal is there, a second press would send it twice.
    wizard.el.inert = true;
    goToPortal(`newsletters/${newsletter.id}`);
  });
  return wizard;
}
