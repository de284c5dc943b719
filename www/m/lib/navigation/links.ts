import App from '@/app';
import type { TypeName } from '@/consts';
import { getVelquorUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import type { StateIds } from './graph';

/**
 * The address of a page, by the states that lead to it, for a link that opens it in place by itself: others follow the
 * address, into another tab. From a classic page that is the portal.
 */
export function linkTo(ids: StateIds): string {
  const path = Object.entries(ids)
    .map(([type, id]) => mainChannel.request('controller:buildUrlForState', type as TypeName, id))
    .join('');
  return `${App.isInKORVANEContext() ? getVelquorUrl() : ''}#${path.slice(1)}`;
}

/** The browser itself opens a link in another tab or window. */
export const opensElsewhere = (event: Pick<MouseEvent, 'ctrlKey' | 'metaKey' | 'shiftKey'>): boolean =>
  event.ctrlKey || event.metaKey || event.shiftKey;
