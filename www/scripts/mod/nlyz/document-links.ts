/* The ways from a chart's element to the documents behind it. */
import { createViewPopup } from '@classic/bridges/frames';
import { whenStarted } from '@classic/bridges/front-end';
import { tellBridgeFailure } from '@classic/bridges/place';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { platformUrl } from '@classic/shell/io/addresses';
import { readQuery } from '@classic/shell/io/query';
import { inVelquorContext } from '@classic/shell/page-state';
import { openWindow } from '@classic/shell/windows';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';

const PAGE = 'mod.php?';

/** All behind the first "?": a search text may hold another. */
const queryOf = (url: string) => url.slice(url.indexOf('?') + 1);

const withoutHashes = (url: string) => url.replaceAll('#', '%23');

/** Asks the analysis in front for an inner tab with the answer to a query. */
export function nlyzAddTab(query: string): void {
  hub.fire(ClassicEvents.NLYZ_ON_EXTERNAL_ADD_INNERTAB, { ...readQuery(query), add_tab: '1', ajax: '1' });
}

export function nlyzShowDocListInTab(_event: Event | null, url: string): void {
  nlyzAddTab(withoutHashes(url));
}

/** In the portal the widget that was clicked shows the list instead. */
export function nlyzShowDocListInPopup(
  event: Event,
  url: string,
  height?: number,
  width?: number,
  concept = '',
) {
  const link = queryOf(url);
  if (!inVelquorContext()) {
    const highlights = concept && `&highlights=${encodeURIComponent(concept)}`;
    return createViewPopup('doc-list', `url=${link}${highlights}`, height, width);
  }
  const box = event.target instanceof Element ? event.target.closest('[item_id]') : null;
  const widgetId = box?.getAttribute('item_id');
  if (widgetId) ventChannel.trigger(Events.WIDGET_DISPLAY_DOCUMENT_LIST, { link, query: concept, widgetId });
  else console.warn(box ? 'Cannot get widget ID.' : 'Cannot get widget container.');
}

/** With a level an inner tab, else the one pop-up window. */
export function nlyzPopUp(given: string, width?: number, height?: number, level?: unknown): void {
  const url = withoutHashes(given);
  if (level) return nlyzAddTab(url);
  const address = url.includes(PAGE) ? url : platformUrl(PAGE + url.replaceAll('?', '&'));
  openWindow({ url: address, ...(width && { width }), ...(height && { height }), left: 192, top: 144 });
}

export function nlyzNavigateToDocList(url: string): void {
  const navigation = { route: [Consts.TYPE_DOC_LIST], ids: {}, cfg: { docListParams: queryOf(url) } };
  whenStarted().then(() => ventChannel.trigger(Events.STATES_NAVIGATE, navigation), tellBridgeFailure);
}
