import { Consts } from '@/consts';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { getConfig } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import type { Id, ViewClass } from '@/lib/mvc';
import Dialog from '@/ui/Dialog/Dialog.view';
import { hasPart, loadPart } from './parts';

/* Ways to draw somebody's attention to a document. */

/** Opens the reader's own mail program. */
export function recommendInMailer(document: CapitalizedDocument): void {
  const { title } = document.attributes;
  const body = t('diff:diff_i_recommend_you').replace('%s', () => document.get('permalink'));
  window.location.assign(`mailto:?subject=${encodeURIComponent(title)}&body=${encodeURIComponent(body)}`);
}

export async function recommendByMail(documentsIds: readonly Id[]): Promise<void> {
  new Dialog({
    title: t('main:document-viewer:advanced-recommendation.header-title', {
      documentsCount: documentsIds.length,
    }),
    childView: await loadPart<ViewClass>('advancedRecommendation'),
    childViewOptions: { documentsIds } as object,
    maxWidth: 720,
  });
}

export function canRecommendInInbox(): boolean {
  return (
    hasPart('inboxRecommendation') &&
    getConfig<unknown>('documentViewer.inboxRecommendations', false) === true &&
    checkUserRight(Consts.MODULE_ADDRESSBOOK, Consts.RIGHT_VIEW)
  );
}

export async function recommendInInbox(docId: Id): Promise<void> {
  if (!canRecommendInInbox()) return;
  new Dialog({
    title: t('main:document-viewer:inbox-recommendation.header-title'),
    childView: await loadPart<ViewClass>('inboxRecommendation'),
    childViewOptions: { docId } as object,
    maxWidth: 560,
  });
}
