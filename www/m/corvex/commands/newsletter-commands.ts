import { showEmptyBasketConfirm } from '@/corvex/helpers/helpers-baskets';
import { maybeSent } from '@/corvex/helpers/maybe-sent';
import { openDialog } from '@/corvex/helpers/model-dialogs';
import { BASKET_FREQUENCY, isBasketMode } from '@/corvex/helpers/newsletter-modes';
import { onceAtATime, whileLoading } from '@/corvex/helpers/while-loading';
import type { FailedResponse } from '@/corvex/stores/store-request';
import { t } from '@/lib/i18n';
import { change } from '@/lib/server';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import { holdPressed } from '@/ui/core/hold';
import { sendGuarded } from '@/ui/core/input-guard';
import { notePlace } from '@/ui/core/refusals';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type Newsletter from '@/corvex/models/newsletter.model';

/* What users do with a newsletter. */

export const toggleSubscribe = onceAtATime((newsletter: Newsletter) =>
  whileLoading(holdPressed(toggleSubscription(newsletter))),
);

async function toggleSubscription(newsletter: Newsletter): Promise<void> {
  const user = await mainChannel.request('store:user:getCurrent');
  const isSubscribed = newsletter.get('isSubscribed');
  if (!isSubscribed && !user.get('hasValidEmail')) return newsletter.displaySubscribeError();
  const request = { id: newsletter.id, state: !isSubscribed };
  const answered = await mainChannel.request('store:newsletter:toggleSubscription', request);
  const text = answered.get('isSubscribed') ? 'getSubscribed' : 'getUnsubscribed';
  SnackBarModule().success(t(`harrowby:newsletter-viewer.${text}`, { name: newsletter.get('name') }));
}

/** Names those who got nothing. The page may be left next, so it waits for the user. */
const tellUnreached = (message: string) =>
  new Promise<void>((resolve) => {
    openDialog({
      title: t('korvane:newsletter-wizard.admin.sent-not-to-all'),
      message,
      cancelButton: false,
      confirmLabel: t('main:dialog.close'),
      onClose: resolve,
    });
  });

/** Sends a newsletter. After a real sending, the user may empty the basket that it was made from. */
export async function sendMail(newsletter: Newsletter): Promise<boolean | undefined> {
  const lastSend = Math.floor(Date.now() / 1000);
  const { testMode: isTest, docList, besideSchedule } = newsletter.get('customOptions') ?? {};
  const path = `/newsletters/${encodeURIComponent(newsletter.id!)}/sendmail`;
  const tell = notePlace();
  let answer: { unreached?: string } | null | undefined;
  try {
    const sending = change<typeof answer>(getQivRestUrl(path, `testMode=${isTest ? 1 : 0}`), {
      data: docList
        ? { docList: docList.join() }
        : besideSchedule
          ? { frequency: BASKET_FREQUENCY }
          : undefined,
    });
    answer = await sendGuarded(sending);
  } catch (error) {
    // It was saved first, and may have a schedule: whoever gives up now has to know that it is there.
    const isKept = !isTest && !docList;
    const lost = isTest ? '' : maybeSent(error);
    const ownWords = lost || (isKept ? t('main:alertGeneric.alert-message') : '');
    const about = lost ? 'korvane:newsletter-wizard.admin.saved' : 'main:newsletter-sending.not-sent';
    if (!tell(error, ownWords, isKept ? t(about) : ''))
      mainChannel.trigger('controller:handleHTTPGlobalErrors', error as FailedResponse);
    throw error;
  }
  if (isTest) return undefined;
  // A schedule goes on from its own last sending: what it has found since is still to come.
  if (!besideSchedule) {
    // It has gone out, also if this fails: whoever was told so would send it again. But whoever leaves the page next must
    // not cut it off.
    const noting = new Promise<void>((resolve) => {
      void mainChannel
        .request('store:newsletter:update', {
          id: newsletter.id,
          data: { lastSend },
          error: (_newsletter, _response, event) => event.preventDefault(),
        })
        .always(resolve);
    });
    await sendGuarded(noting);
  }
  if (answer?.unreached) await tellUnreached(answer.unreached);
  // One with a schedule has sent what that found, and nothing of its basket.
  const isFromBasket = besideSchedule || isBasketMode(newsletter.get('frequency'));
  const basket = isFromBasket && newsletter.get('basket');
  return basket ? showEmptyBasketConfirm(basket.id!) : undefined;
}
