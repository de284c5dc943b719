/** What administrators ask of the knowledge base's index and graph service. The dynamic pages do it, not the stores. */
import { onceAtATime, whileLoading } from '@/corvex/helpers/while-loading';
import { loadQivClassic } from '@/lib/classic';
import { cleanHtml } from '@/lib/html';
import { t } from '@/lib/i18n';
import { getDynamicQivUrl } from '@/lib/helpers-urls';
import confirmed from '@/ui/Dialog/confirmed';
import Dialog from '@/ui/Dialog/Dialog.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { notePlace } from '@/ui/core/refusals';
import { change } from '@/lib/server';

interface PageAnswer {
  html?: string;
}

/**
 * The three requests below go through this one wrapped function. A failed request ends in the
 * catch, so callers can drop the promise.
 */
const post = onceAtATime(
  async (action: string, failure: string, onSuccess: (answer: PageAnswer) => void): Promise<void> => {
    // The action goes into the query string as it is, which lets a caller append parameters, as in
    // "a_status_index&returnJSON=1".
    const url = getDynamicQivUrl('mod.php', `pos=right&mod=onto&section=admin_ontology&action=${action}`);
    const tell = notePlace();
    try {
      // A null answer becomes an empty object, so that onSuccess can destructure it. An error
      // thrown by onSuccess itself is also reported with the failure text.
      onSuccess((await whileLoading(change<PageAnswer | null>(url))) ?? {});
    } catch (problem) {
      tell(problem, t(failure));
    }
  },
);

export async function reindexEntities(): Promise<void> {
  const text = (name: string) => t(`main:entity.admin.text.reindex-confirm-${name}`);
  if (await confirmed({ title: text('title'), message: text('message') })) confirmReindexEntities();
}

/**
 * Sends the request at once, without a question; reindexEntities is the way in that asks first.
 */
export function confirmReindexEntities(): void {
  // The classic code is loaded only when the message's action is clicked; if loading fails, the
  // error goes to the console.
  const onClickAction = () => void loadQivClassic().then((classic) => classic.qWindow(), console.error);
  void post('a_onto_reindex_confirm&clearbase=1', 'diff:diff_reindex_failed_launched', () =>
    SnackBarModule().open(t('diff:diff_reindex_launched'), t('main:qjob_handler_window'), {
      type: 'success',
      onClickAction,
    }),
  );
}

export function indexStatus(): void {
  void post(
    'a_status_index&returnJSON=1',
    'main:entity.admin.flash.index-status-error',
    ({ html }) =>
      new Dialog({
        title: t('main:entity.admin.text.status-index-title'),
        message: cleanHtml(html),
        cancelButton: false,
        confirmLabel: t('main:dialog.close'),
      }),
  );
}

export function updateArangoServices(): void {
  void post('a_deploy_foxx_qiventities', 'main:entity.admin.flash.update-arango-error', () =>
    SnackBarModule().success(t('main:entity.admin.flash.update-arango-success')),
  );
}
