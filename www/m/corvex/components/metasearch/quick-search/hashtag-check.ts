import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { ask } from '@/lib/server';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { parseQueryAndHashtags } from './query-parts';

const loadSnackBar = lazy(() => import('@/ui/SnackBar/SnackBar.module'));

/**
 * Whether the server can read a text together with its hashtags. Where it can't, it can read each for itself: the
 * user is offered that search.
 */
export async function acceptsHashtags(
  query: string,
  searchParts: (parts: readonly string[]) => void,
): Promise<boolean> {
  if (query.length <= 1) return false;
  const options = { method: 'POST', data: { hashtagsQuery: query } } as const;
  const asked = ask<{ response: string }>(getQivRestUrl('/hashtags/query_check'), options);
  // If this request fails, the search runs all the same, and tells its own failure.
  const { response } = await asked.catch(() => ({ response: 'ok' }));
  if (response === 'ok') return true;
  const SnackBarModule = await loadSnackBar();
  SnackBarModule().open(
    t('main:form.hashtagqueryerrorQuickSearch', { query }),
    t('main:form.goToMetasearch'),
    {
      type: 'warning',
      onClickAction: () => searchParts(parseQueryAndHashtags(query)),
    },
  );
  return false;
}
