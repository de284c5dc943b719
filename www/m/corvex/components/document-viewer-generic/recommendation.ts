/*
 * Offers three ways to recommend documents: the reader's own mail program, a form that sends mail,
 * and a form for the inboxes of other users. Each first waits until the texts concerned are saved
 * and quietly stops if they are not. The forms are loaded lazily, when they are first needed.
 */
import { Consts } from '@/consts';
import { openForm } from '@/corvex/helpers/model-dialogs';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { areTextsSaved } from '@/lib/classic';
import { getConfig } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';

const loadMailForm = lazy(() => import('./views/advanced-recommendation-dialog.view'));
const loadInboxForm = lazy(() => import('./views/inbox-recommendation-dialog.view'));

/* Ways to draw somebody's attention to a document. */

/** Opens the reader's own mail program. */
export async function recommendInMailer(
  document: CapitalizedDocument,
  address = document.get('permalink'),
): Promise<void> {
  if (!(await areTextsSaved([document.id!]))) return;
  const { title } = document.attributes;
  // The address is given through a function because a plain replacement string would have
  // sequences such as "$&" interpreted.
  const body = t('diff:diff_i_recommend_you').replace('%s', () => address);
  // Both parts are encoded, or a title like "A & B" would end the subject at the ampersand.
  window.location.assign(`mailto:?subject=${encodeURIComponent(title)}&body=${encodeURIComponent(body)}`);
}

export async function recommendByMail(documentsIds: readonly Id[]): Promise<void> {
  if (!(await areTextsSaved(documentsIds))) return;
  await openForm(loadMailForm, {
    title: t('main:document-viewer:advanced-recommendation.header-title', {
      documentsCount: documentsIds.length,
    }),
    confirmLabel: t('main:button.send'),
    childViewOptions: { documentsIds },
    maxWidth: 720,
  });
}

export function canRecommendInInbox(): boolean {
  // The setting must be exactly true, so a missing one leaves the inboxes closed.
  return (
    getConfig('documentViewer.inboxRecommendations') === true &&
    checkUserRight(Consts.MODULE_ADDRESSBOOK, Consts.RIGHT_VIEW)
  );
}

export async function recommendInInbox(docId: Id): Promise<void> {
  // The right comes first, so nobody without it is held up by the check for unsaved texts.
  if (!canRecommendInInbox() || !(await areTextsSaved([docId]))) return;
  await openForm(loadInboxForm, {
    title: t('main:document-viewer:inbox-recommendation.header-title'),
    confirmLabel: t('main:button.send'),
    childViewOptions: { docId },
    maxWidth: 560,
  });
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'documentViewer.inboxRecommendations': boolean;
  }
}
