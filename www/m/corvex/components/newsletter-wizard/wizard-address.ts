import { Consts } from '@/consts';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import type { Id } from '@/lib/mvc';
import { getVelquorUrl } from '@/lib/helpers-urls';

/** The wizard's page, for those who may edit newsletters: of a basket, of a newsletter, or else of a new one. */
export function wizardAddress({ basketId = 0, newsletterId }: { basketId?: Id; newsletterId?: Id } = {}):
  string | undefined {
  if (!checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_EDIT)) return undefined;
  const query = newsletterId ? `?newsletterId=${newsletterId}` : '';
  return `${getVelquorUrl()}?${Consts.APP_KORVANE_URL}#wizard/${basketId}${query}`;
}
