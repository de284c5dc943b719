import App from '@/app';
import User from '@/corvex/models/user.model';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { ask } from '@/lib/server';
import { isInputAtStake, releaseInput } from '@/ui/core/input-guard';

const loadConfirmed = lazy(() => import('@/ui/Dialog/confirmed'));

/** Who stays isn't asked again with every page that another tab opens. */
let question: { about: Id; end: AbortController } | undefined;

function endQuestion(): void {
  question?.end.abort();
  question = undefined;
}

/** What was typed may still be copied, or saved once its writer has signed in again. */
async function offerReload(user: User): Promise<void> {
  if (question?.about === user.id) return;
  endQuestion();
  const end = new AbortController();
  question = { about: user.id!, end };
  const text = (part: string) => t(`main:other-account.${part}`, { name: user.get('presentationName') });
  const confirmed = await loadConfirmed();
  if (end.signal.aborted) return;
  const hasAgreed = await confirmed({
    title: text('title'),
    message: text('message'),
    confirmLabel: t('main:start.reload'),
    cancelLabel: t('main:unsaved-input.stay'),
    signal: end.signal,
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
  const { id } = User.current!;
  const tabs = new BroadcastChannel(`account ${config.restBaseUrl}`);
  const tell = () => tabs.postMessage(id);
  const follow = async () => {
    const user = User.fromAnswer(await ask(new User().url()));
    // The other tab was so slow to start that it still shows the one before.
    if (user.id === id) tell();
    else if (isInputAtStake()) await offerReload(user);
    else window.location.reload();
  };
  // A frame goes with the page around it.
  if (!App.isEmbeddedApp()) {
    tabs.addEventListener('message', ({ data }: MessageEvent<Id>) => {
      if (data === id) endQuestion();
      else follow().catch(console.error);
    });
  }
  tell();
}
