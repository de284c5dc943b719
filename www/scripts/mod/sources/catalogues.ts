import { createView, pendingViews, type ViewOptions } from '@classic/bridges/views';
import { T } from '@classic/shell/labels';
import { all, byId } from '@classic/shell/nodes';
import {
  getCairnelMenuId,
  NO_SERVER,
  type CatalogueOptions,
  type FocusOptions,
} from '@/corvex/helpers/source-catalogue';
import { noteChange, type AnyView, type Id } from '@/lib/mvc';
import { korvaneChannel, ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

export const LIST_ID = 'SourcesBrowserList';

/** Where a new catalogue stands, and who hears of it. */
type Placement = Pick<ViewOptions, 'target' | 'where' | 'onRender'>;

const BEFORE_LIST: Placement = { target: `#${LIST_ID}`, where: 'before' };

export const regionOf = (serverId: Id) => `source-store${serverId}`;

/** The server whose catalogue was asked for last: one that comes later than that stays hidden. */
let wanted: Id | undefined;

/** Makes the catalogue of a server. It ends with the pane. */
export function buildCairnelMenu(
  options: CatalogueOptions = {},
  { onRender, ...place } = BEFORE_LIST,
): Promise<AnyView> | false {
  const serverId = options.serverId || NO_SERVER;
  return createView({
    ...place,
    regionId: regionOf(serverId),
    cssClass: 'source-store-inner',
    viewPath: 'source/source-store-iframe/source-store.view',
    viewOptions: { ...options, serverId },
    onRender(view) {
      if (!options.hidden || String(wanted) === String(serverId)) showOnly(wanted ?? serverId);
      onRender?.(view);
    },
  });
}

function showOnly(serverId: Id): void {
  for (const catalogue of all('.cairnel-menu')) {
    const isHidden = catalogue.id !== getCairnelMenuId(serverId);
    catalogue.classList.toggle('hidden', isHidden);
    // Whoever comes back finds no form there: he has given it up, and isn't asked about it again.
    const frame = isHidden && catalogue.querySelector('iframe');
    if (frame) korvaneChannel.trigger(`formChanged_${frame.id}`, false, frame);
  }
}

/** Shows the catalogue of one server in the place of the others. The bridge tells of a failure. */
export async function focusCairnelMenu(
  { navigate, ...options }: FocusOptions = {},
  placement?: Placement,
): Promise<boolean> {
  const serverId = options.serverId || NO_SERVER;
  wanted = serverId;
  showOnly(serverId);
  const underWay: Promise<AnyView> | undefined = pendingViews[regionOf(serverId)];
  try {
    if (underWay === undefined && !byId(getCairnelMenuId(serverId)))
      return Boolean(await buildCairnelMenu(options, placement));
    await underWay;
  } catch {
    return false;
  }
  if (navigate && !options.isOrbelle) ventChannel.trigger('sourceStore:navigate', { ...navigate, serverId });
  return true;
}

/** A source was saved in a frame, or by the platform's own form: the page's stores know nothing of it. */
export function announceSaved(): void {
  noteChange();
  SnackBarModule().success(T('source_saved'));
}
