import App from '@/app';
import { getVelquorUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import type { StateIds } from './graph';

/**
 * The address of a page, by the states that lead to it. The view that shows the link opens the page itself; the address
 * serves those who open it in another tab. On a classic page it leads to the portal.
 */
export function linkTo(ids: StateIds): string {
  const path = mainChannel.request('controller:getUrlTo', ids);
  return `${App.isInKORVANEContext() ? getVelquorUrl() : ''}#${path.slice(1)}`;
}

/** Whether a press on a line only ended the selection of some of its text. */
export function selectsText({ target }: Pick<MouseEvent, 'target'>, line: Element): boolean {
  const selection = window.getSelection();
  const isSelected = selection?.isCollapsed === false && line.contains(selection.anchorNode);
  return isSelected && !(target as Element).closest('a, button');
}

/** Whether a press on a line opens its link in another tab or window. The browser does so for the link itself only. */
export function opensElsewhere(
  event: Pick<MouseEvent, 'ctrlKey' | 'metaKey' | 'shiftKey' | 'target'>,
  link: HTMLAnchorElement | null,
): boolean {
  if (!link || !(event.ctrlKey || event.metaKey || event.shiftKey)) return false;
  if (!link.contains(event.target as Node)) window.open(link.href);
  return true;
}
