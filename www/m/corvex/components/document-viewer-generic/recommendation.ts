import { Consts } from '@/consts';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { getConfig } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { noteAsking } from '@/lib/navigation/leaving';
import Dialog from '@/ui/Dialog/Dialog.view';

const loadMailForm = lazy(() => import('./views/advanced-recommendation-dialog.view'));
const loadInboxForm = lazy(() => import('./views/inbox-recommendation-dialog.view'));

/* Ways to draw somebody's attention to a document. */

/** Opens the reader's own mail program. */
export function recommendInMailer(document: CapitalizedDocument, address = document.get('permalink')): void {
  const { title } = document.attributes;
  const body = t('diff:diff_i_recommend_you').replace('%s', () => address);
  window.location.assign(`mailto:?subject=${encodeURIComponent(title)}&body=${encodeURIComponent(body)}`);
}

export async function recommendByMail(documentsIds: readonly Id[]): Promise<void> {
  const isHere = noteAsking();
  const MailForm = await loadMailForm();
  if (!isHere()) return;
  new Dialog({
    title: t('main:document-viewer:advanced-recommendation.header-title', {
      documentsCount: documentsIds.length,
    }),
    confirmLabel: t('main:button.send'),
    childView: new MailForm({ documentsIds }),
    maxWidth: 720,
  });
}

export function canRecommendInInbox(): boolean {
  return (
    getConfig('documentViewer.inboxRecommendations') === true &&
    checkUserRight(Consts.MODULE_ADDRESSBOOK, Consts.RIGHT_VIEW)
  );
}

export async function recommendInInbox(docId: Id): Promise<void> {
  if (!canRecommendInInbox()) return;
  const isHere = noteAsking();
  const InboxForm = await loadInboxForm();
  if (!isHere()) return;
  new Dialog({
    title: t('main:document-viewer:inbox-recommendation.header-title'),
    confirmLabel: t('main:button.send'),
    childView: new InboxForm({ docId }),
    maxWidth: 560,
  });
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'documentViewer.inboxRecommendations': boolean;
  }
}
