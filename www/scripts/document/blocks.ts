import { tellFailure } from '@classic/dialogs/tell-failure';
import { change } from '@classic/shell/io/ask';
import { all, byId, one } from '@classic/shell/nodes';
import type { DocumentView } from './document-view';
import { isShown, setShown } from './elements';
import { viewerValue } from './preferences';

/* What of a document opens, closes and scrolls into sight. */

export function toggleTriangle(
  blockId: string,
  iconId: string,
  onChange?: ((opened: boolean) => void) | null,
  wanted?: boolean,
): void {
  const [block, icon] = [byId(blockId), byId(iconId)];
  const opened = wanted ?? (block !== null && !isShown(block));
  setShown(block, opened);
  const picture = viewerValue(opened ? 'sm_down.gif' : 'sm_horiz.gif');
  if (picture) icon?.setAttribute('src', picture);
  icon?.closest('[aria-expanded]')?.setAttribute('aria-expanded', String(opened));
  if (block && icon) onChange?.(opened);
}

export function showPropertyTab(view: DocumentView, tab: string): void {
  const { id } = view;
  if (tab === 'attach') for (const syntheses of all('.synthesis-view')) setShown(syntheses, true);
  for (const child of byId(`tabs_content_${id}`)?.children ?? [])
    setShown(child, child.id === `${tab}_${id}`);
  const isKept = view.PropertyTabConf === 'preserved';
  // Each document that is shown again asks for the tab that is chosen already.
  if (isKept && tab && tab !== view.PropertyTabSelect)
    change('diff.save_preference_value', { what: 'viewer_selected_tab', value: tab }).catch(tellFailure);
  view.PropertyTabSelect = isKept ? tab : view.PropertyTabConf;
}

/** Whichever pane holds the element scrolls; its style keeps it clear of the toolbar. */
export function gotoScroll(selector: string): void {
  (byId(selector) ?? one(selector))?.scrollIntoView({ block: 'start' });
}

/** In pixels; what shows less than that of itself counts as out of sight. */
const LEAST_SEEN = 120;

/** For a block that has changed while others above it may fill the pane. */
export function bringIntoSight(block: Element | null): void {
  const { top = 0 } = block?.getBoundingClientRect() ?? {};
  if (top > window.innerHeight - LEAST_SEEN) block!.scrollIntoView({ block: 'start' });
}

export function smoothScroll(selector: string): void {
  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
  one(selector)?.scrollIntoView({ block: 'start', behavior: isCalm ? 'auto' : 'smooth' });
}
