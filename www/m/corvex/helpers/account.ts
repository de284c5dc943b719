import User from '@/corvex/models/user.model';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { isInputAtStake, releaseInput } from '@/ui/core/input-guard';

interface Account {
  id: Id;
  name: string;
}

const loadConfirmed = lazy(() => import('@/ui/Dialog/confirmed'));

let question: AbortController | undefined;

/** What was typed may still be copied, or saved once its writer has signed in again. */
async function offerReload({ name }: Account): Promise<void> {
  question?.abort();
  const { signal } = (question = new AbortController());
  const text = (part: string) => t(`main:other-account.${part}`, { name });
  const confirmed = await loadConfirmed();
  if (signal.aborted) return;
  const hasAgreed = await confirmed({
    title: text('title'),
    message: text('message'),
    confirmLabel: t('main:start.reload'),
    cancelLabel: t('main:unsaved-input.stay'),
    signal,
  });
  if (!hasAgreed) return;
  releaseInput();
  window.location.reload();
}

/**
 * The tabs of a browser share one session. Once somebody else has signed in, a page that still shows the one before would
 * read and write in the new one's name: it gives way to him.
 */
export function followAccount(): void {
  const { id, attributes } = User.current!;
  const tabs = new BroadcastChannel(`account ${config.restBaseUrl}`);
  tabs.addEventListener('message', ({ data: account }: MessageEvent<Account>) => {
    if (account.id === id) question?.abort();
    else if (isInputAtStake()) void offerReload(account).catch(console.error);
    else window.location.reload();
  });
  tabs.postMessage({ id, name: attributes.name });
}
